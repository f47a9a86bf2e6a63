/*
 * Paints small square pictures by arithmetic alone from a name, a size in pixels and a colour.
 * Shapes::Draw looks the name up in three constant tables, one after another: pictures with a
 * routine of their own, solids made of flat polygons, and soft shapes given by a strength at each
 * place. Solids are painted face over face and shaded by Lit, while soft shapes keep one colour
 * and put their strength into the alpha. Solids, crest, ticket and hand are drawn several times
 * too large and then scaled down to the size asked for. Nothing is kept between calls.
 */
#include "view/shapes.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>

namespace {

// -- solid things: polygons within a square of 1, each lighter or darker than the thing's colour

struct Face {
	float light; // 1 is the colour itself, 0 black, 2 white
	// Corners follow the outline in order, in either direction, as shares of the picture's side
	// with y down. Places beyond count stay zero and are not read.
	std::array<Vector2, 6> corners;
	// Has to match the corners given wherever a face is written out in braces. Too small a number
	// cuts the shape short, too large a one pulls in a zero corner at the top left.
	size_t count;
};

constexpr Face Facet(float light, Vector2 a, Vector2 b, Vector2 c) {
	return {light, {a, b, c}, 3};
}
constexpr Face Side(float light, Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
	return {light, {a, b, c, d}, 4};
}

// Later faces cover earlier ones, so the glint of 1.8 comes last, as it lies on top of the first
// side. Neighbouring facets repeat the same corners: one that moves has to move in each facet that
// uses it, or a gap opens.
constexpr Face gem[] = {
    Side(1.45f, {0.24f, 0.14f}, {0.76f, 0.14f}, {0.68f, 0.38f}, {0.32f, 0.38f}),
    Facet(1.1f, {0.24f, 0.14f}, {0.32f, 0.38f}, {0.03f, 0.38f}),
    Facet(0.85f, {0.76f, 0.14f}, {0.97f, 0.38f}, {0.68f, 0.38f}),
    Facet(1.25f, {0.03f, 0.38f}, {0.32f, 0.38f}, {0.5f, 0.94f}),
    Facet(0.95f, {0.32f, 0.38f}, {0.68f, 0.38f}, {0.5f, 0.94f}),
    Facet(0.62f, {0.68f, 0.38f}, {0.97f, 0.38f}, {0.5f, 0.94f}),
    Facet(1.8f, {0.28f, 0.17f}, {0.46f, 0.17f}, {0.34f, 0.33f}),
};
// The same, cut finer, where it is large.
constexpr Face fineGem[] = {
    Facet(1.3f, {0.24f, 0.14f}, {0.03f, 0.38f}, {0.2f, 0.4f}),
    Facet(1.05f, {0.24f, 0.14f}, {0.2f, 0.4f}, {0.36f, 0.405f}),
    Facet(1.5f, {0.24f, 0.14f}, {0.42f, 0.14f}, {0.36f, 0.405f}),
    Facet(1.22f, {0.42f, 0.14f}, {0.36f, 0.405f}, {0.5f, 0.41f}),
    Facet(1.62f, {0.42f, 0.14f}, {0.58f, 0.14f}, {0.5f, 0.41f}),
    Facet(1.15f, {0.58f, 0.14f}, {0.5f, 0.41f}, {0.64f, 0.405f}),
    Facet(1.32f, {0.58f, 0.14f}, {0.76f, 0.14f}, {0.64f, 0.405f}),
    Facet(0.85f, {0.76f, 0.14f}, {0.64f, 0.405f}, {0.8f, 0.4f}),
    Facet(1.08f, {0.76f, 0.14f}, {0.8f, 0.4f}, {0.97f, 0.38f}),
    Facet(1.12f, {0.03f, 0.38f}, {0.2f, 0.4f}, {0.27f, 0.62f}),
    Facet(1.38f, {0.2f, 0.4f}, {0.36f, 0.405f}, {0.27f, 0.62f}),
    Facet(1.02f, {0.36f, 0.405f}, {0.27f, 0.62f}, {0.42f, 0.6f}),
    Facet(0.8f, {0.36f, 0.405f}, {0.5f, 0.41f}, {0.42f, 0.6f}),
    Facet(1.24f, {0.5f, 0.41f}, {0.42f, 0.6f}, {0.58f, 0.6f}),
    Facet(0.72f, {0.5f, 0.41f}, {0.64f, 0.405f}, {0.58f, 0.6f}),
    Facet(0.95f, {0.64f, 0.405f}, {0.58f, 0.6f}, {0.73f, 0.62f}),
    Facet(0.62f, {0.64f, 0.405f}, {0.8f, 0.4f}, {0.73f, 0.62f}),
    Facet(0.8f, {0.8f, 0.4f}, {0.97f, 0.38f}, {0.73f, 0.62f}),
    Facet(0.92f, {0.03f, 0.38f}, {0.27f, 0.62f}, {0.5f, 0.94f}),
    Facet(1.2f, {0.27f, 0.62f}, {0.42f, 0.6f}, {0.5f, 0.94f}),
    Facet(0.78f, {0.42f, 0.6f}, {0.58f, 0.6f}, {0.5f, 0.94f}),
    Facet(0.98f, {0.58f, 0.6f}, {0.73f, 0.62f}, {0.5f, 0.94f}),
    Facet(0.52f, {0.73f, 0.62f}, {0.97f, 0.38f}, {0.5f, 0.94f}),
    Facet(1.95f, {0.27f, 0.165f}, {0.4f, 0.165f}, {0.34f, 0.25f}),
};
// The tall crystal comes first, so that the two small ones stand in front of its foot.
constexpr Face crystal[] = {
    Side(1.3f, {0.4f, 0.05f}, {0.5f, 0.25f}, {0.5f, 0.92f}, {0.3f, 0.88f}),
    Side(0.8f, {0.4f, 0.05f}, {0.62f, 0.22f}, {0.66f, 0.88f}, {0.5f, 0.92f}),
    Side(1.5f, {0.2f, 0.42f}, {0.3f, 0.52f}, {0.34f, 0.94f}, {0.14f, 0.88f}),
    Side(0.9f, {0.2f, 0.42f}, {0.34f, 0.5f}, {0.42f, 0.92f}, {0.32f, 0.94f}),
    Side(1.15f, {0.78f, 0.34f}, {0.74f, 0.54f}, {0.66f, 0.94f}, {0.6f, 0.86f}),
    Side(0.65f, {0.78f, 0.34f}, {0.88f, 0.52f}, {0.86f, 0.88f}, {0.66f, 0.94f}),
};
// Facet and Side take three and four corners only, so the faces with five are written out, with
// their count at the end.
constexpr Face ore[] = {
    {1.0f, {{{0.12f, 0.5f}, {0.3f, 0.22f}, {0.55f, 0.16f}, {0.62f, 0.45f}, {0.4f, 0.62f}}}, 5},
    {0.72f, {{{0.55f, 0.16f}, {0.82f, 0.3f}, {0.92f, 0.58f}, {0.62f, 0.45f}}}, 4},
    {0.55f, {{{0.62f, 0.45f}, {0.92f, 0.58f}, {0.78f, 0.84f}, {0.5f, 0.88f}, {0.4f, 0.62f}}}, 5},
    {0.78f, {{{0.12f, 0.5f}, {0.4f, 0.62f}, {0.5f, 0.88f}, {0.22f, 0.8f}}}, 4},
    Facet(1.5f, {0.3f, 0.27f}, {0.5f, 0.21f}, {0.38f, 0.42f}),
    Facet(1.3f, {0.66f, 0.52f}, {0.82f, 0.6f}, {0.7f, 0.72f}),
    Facet(1.35f, {0.22f, 0.58f}, {0.34f, 0.64f}, {0.28f, 0.74f}),
};
constexpr Face ingot[] = {
    Side(1.35f, {0.28f, 0.28f}, {0.9f, 0.38f}, {0.76f, 0.54f}, {0.14f, 0.44f}),
    Side(0.95f, {0.14f, 0.44f}, {0.76f, 0.54f}, {0.72f, 0.82f}, {0.05f, 0.7f}),
    Side(0.6f, {0.9f, 0.38f}, {0.97f, 0.62f}, {0.72f, 0.82f}, {0.76f, 0.54f}),
    Side(1.7f, {0.3f, 0.31f}, {0.55f, 0.35f}, {0.48f, 0.42f}, {0.23f, 0.38f}),
};
// The last facet covers the upper left half of the inner panel and so splits it along the diagonal
// into a light and a dark part.
constexpr Face plate[] = {
    Side(1.15f, {0.16f, 0.2f}, {0.84f, 0.2f}, {0.84f, 0.8f}, {0.16f, 0.8f}),
    Side(0.6f, {0.16f, 0.8f}, {0.84f, 0.8f}, {0.78f, 0.72f}, {0.22f, 0.72f}),
    Side(1.5f, {0.16f, 0.2f}, {0.84f, 0.2f}, {0.78f, 0.28f}, {0.22f, 0.28f}),
    Side(0.9f, {0.3f, 0.36f}, {0.7f, 0.36f}, {0.7f, 0.64f}, {0.3f, 0.64f}),
    Facet(1.5f, {0.3f, 0.36f}, {0.7f, 0.36f}, {0.3f, 0.64f}),
};
// Layers from the bottom up, each overlapping the one below by a little, such as 0.62 to 0.64, so
// that no gap shows between them. The band goes last because it runs across them all.
constexpr Face cloth[] = {
    Side(0.7f, {0.14f, 0.62f}, {0.86f, 0.62f}, {0.82f, 0.84f}, {0.1f, 0.84f}),
    Side(0.9f, {0.12f, 0.44f}, {0.88f, 0.44f}, {0.86f, 0.64f}, {0.14f, 0.64f}),
    Side(1.15f, {0.16f, 0.26f}, {0.9f, 0.26f}, {0.88f, 0.46f}, {0.12f, 0.46f}),
    Side(1.45f, {0.26f, 0.16f}, {0.84f, 0.16f}, {0.9f, 0.27f}, {0.16f, 0.27f}),
    Side(1.5f, {0.42f, 0.16f}, {0.54f, 0.16f}, {0.5f, 0.84f}, {0.38f, 0.84f}),
};
constexpr Face trousers[] = {
    {1.0f, {{{0.24f, 0.1f}, {0.5f, 0.1f}, {0.5f, 0.36f}, {0.42f, 0.92f}, {0.14f, 0.92f}}}, 5},
    {0.75f, {{{0.5f, 0.1f}, {0.76f, 0.1f}, {0.86f, 0.92f}, {0.58f, 0.92f}, {0.5f, 0.36f}}}, 5},
    Side(1.35f, {0.3f, 0.24f}, {0.36f, 0.24f}, {0.28f, 0.84f}, {0.21f, 0.84f}),
    Side(0.5f, {0.23f, 0.1f}, {0.77f, 0.1f}, {0.78f, 0.2f}, {0.22f, 0.2f}),
    Side(1.6f, {0.45f, 0.11f}, {0.55f, 0.11f}, {0.55f, 0.19f}, {0.45f, 0.19f}),
};
// The whole heap is laid down dark, then its lit left part over it.
constexpr Face powder[] = {
    {0.8f, {{{0.06f, 0.82f}, {0.34f, 0.42f}, {0.52f, 0.28f}, {0.7f, 0.46f}, {0.95f, 0.82f}}}, 5},
    {1.3f, {{{0.06f, 0.82f}, {0.34f, 0.42f}, {0.52f, 0.28f}, {0.5f, 0.6f}, {0.36f, 0.82f}}}, 5},
    Facet(1.7f, {0.42f, 0.42f}, {0.5f, 0.34f}, {0.48f, 0.52f}),
    Side(1.5f, {0.14f, 0.34f}, {0.19f, 0.29f}, {0.24f, 0.34f}, {0.19f, 0.39f}),
    Side(1.5f, {0.76f, 0.26f}, {0.82f, 0.2f}, {0.88f, 0.26f}, {0.82f, 0.32f}),
};
// The dark triangle reaches down to 0.66 and the bright flap over it only to 0.6, so a strip stays
// visible as the flap's shadow.
constexpr Face letter[] = {
    Side(0.9f, {0.05f, 0.2f}, {0.95f, 0.2f}, {0.95f, 0.82f}, {0.05f, 0.82f}),
    Facet(1.0f, {0.05f, 0.2f}, {0.52f, 0.52f}, {0.05f, 0.82f}),
    Facet(0.82f, {0.95f, 0.2f}, {0.48f, 0.52f}, {0.95f, 0.82f}),
    Facet(1.15f, {0.05f, 0.82f}, {0.5f, 0.44f}, {0.95f, 0.82f}),
    Facet(0.45f, {0.05f, 0.2f}, {0.95f, 0.2f}, {0.5f, 0.66f}),
    Facet(1.2f, {0.05f, 0.2f}, {0.95f, 0.2f}, {0.5f, 0.6f}),
};
// Points down at what is to be tapped.
constexpr Face pointer[] = {
    Side(0.72f, {0.36f, 0.04f}, {0.66f, 0.04f}, {0.66f, 0.5f}, {0.36f, 0.5f}),
    {0.72f, {{{0.08f, 0.46f}, {0.94f, 0.46f}, {0.51f, 0.97f}}}, 3},
    Side(1.2f, {0.34f, 0.04f}, {0.52f, 0.04f}, {0.52f, 0.5f}, {0.34f, 0.5f}),
    {1.2f, {{{0.06f, 0.46f}, {0.51f, 0.46f}, {0.51f, 0.97f}}}, 3},
    Side(1.75f, {0.34f, 0.04f}, {0.4f, 0.04f}, {0.4f, 0.46f}, {0.34f, 0.46f}),
    {1.75f, {{{0.06f, 0.46f}, {0.4f, 0.46f}, {0.4f, 0.52f}, {0.14f, 0.52f}}}, 4},
};

// Only refers to its faces, so the table behind the span has to outlive it.
struct Solid {
	std::string_view name;
	std::span<const Face> faces;
};
// The gem has to stay first: DrawGems takes solids[0] without looking at the name.
constexpr Solid solids[] = {{"gem", gem},       {"crystal", crystal}, {"ore", ore},           {"ingot", ingot},
                            {"plate", plate},   {"cloth", cloth},     {"trousers", trousers}, {"powder", powder},
                            {"letter", letter}, {"pointer", pointer}};

// Counts the edges that a line from the point to the right crosses; an odd number means inside.
// For the gem's first side and the point (0.5, 0.25), the right edge crosses at x 0.72 and counts,
// the left one at 0.28 does not, so the point is inside.
bool Inside(const Face& face, float x, float y) {
	bool inside = false;
	for (size_t i = 0, j = face.count - 1; i < face.count; j = i++) {
		const Vector2 a = face.corners[i];
		const Vector2 b = face.corners[j];
		// The first comparison also keeps level edges away from the division, where b.y - a.y
		// would be zero. Being strict on one side only, it counts a corner shared by two edges
		// once when the outline passes through it.
		if ((a.y > y) != (b.y > y) && x < (b.x - a.x) * (y - a.y) / (b.y - a.y) + a.x)
			inside = !inside;
	}
	return inside;
}

// Up to 1 the colour is mixed with black, above that with white by the part beyond 1: a channel of
// 0.5 becomes 0.25 at light 0.5 and 0.75 at light 1.5. Alpha is mixed too, which is why callers
// set it afterwards.
Color Lit(Color color, float light) {
	return light <= 1 ? Lerp({0, 0, 0, 1}, color, light) : Lerp(color, {1, 1, 1, 1}, light - 1);
}

Image DrawSolid(const Solid& solid, int size, Color color) {
	constexpr int fine = 4; // so many points a pixel, in both directions
	Image image(size * fine, size * fine);
	for (int y = 0; y < image.Height(); y++) {
		for (int x = 0; x < image.Width(); x++) {
			const float across = (float(x) + 0.5f) / float(image.Width());
			const float down = (float(y) + 0.5f) / float(image.Height());
			// Does not stop at the first hit: the last face that holds the point wins, which makes
			// the order in the tables the order of painting.
			for (const Face& face : solid.faces)
				if (Inside(face, across, down))
					image.At(x, y) = ToPixel(Lit(color, face.light).WithAlpha(1));
		}
	}
	return image.Scaled(size, size);
}

Image DrawGems(int size, Color color) {
	Image image(size, size);
	// Whole-number division: a size of 64 gives gems of 40 pixels.
	const int small = size * 5 / 8;
	// The outline is put on once, before the copies are placed, so each gem stands out against
	// those behind it. Positions below use the width of the outlined picture, not small, and so
	// hold even if the outline widens it.
	const Image one = DrawSolid(solids[0], small, color).Outlined(1, {0.05f, 0.03f, 0.08f, 0.6f});
	image.Draw(one, 0, size / 10);
	image.Draw(one, size - one.Width(), size / 6);
	image.Draw(one, (size - one.Width()) / 2, size - one.Height());
	return image;
}

// -- soft shapes: how strong they are at a place from -1 to 1 in both directions, y down

float Soft(float value) {
	// The clamp lets callers pass values far outside 0 to 1, which most shapes rely on to be zero
	// beyond their edge. The curve is flat at both ends: 0.25 becomes 0.16, 0.5 stays 0.5.
	const float share = std::clamp(value, 0.0f, 1.0f);
	return share * share * (3 - 2 * share);
}

// Width counts to each side: radius 0.82 with width 0.16 runs from 0.66 to 0.98 and is strongest
// at 0.82.
float Ring(float radius, float at, float width) {
	return Soft(1 - std::abs(radius - at) / width);
}

float Smoke(float x, float y) {
	float strength = 0;
	// Middle of each puff in x and y, its radius in z.
	constexpr std::array<Vector3, 6> puffs = {Vector3{0, 0.1f, 0.62f}, {-0.4f, 0.2f, 0.45f},  {0.42f, 0.18f, 0.46f},
	                                          {-0.2f, -0.32f, 0.45f},  {0.26f, -0.3f, 0.42f}, {0.02f, 0.45f, 0.4f}};
	// Each puff covers a share of what is still clear, so overlaps thicken without reaching 1: two
	// puffs at their full 0.6 make 0.84.
	for (const Vector3 puff : puffs)
		strength = 1 - (1 - strength) * (1 - 0.6f * Soft(1 - std::hypot(x - puff.x, y - puff.y) / puff.z));
	return strength;
}

float Flame(float x, float y) {
	const float height = (1 - y) / 2; // 0 below, 1 at the tip
	// Widest about a quarter of the way up and closing towards both ends. The 0.02 keeps the
	// divisor below from becoming zero there. Height must not be negative, as pow with a broken
	// exponent gives no number then; pixel centres stay within the range.
	const float width = 0.62f * std::pow(height, 0.35f) * (1 - height) * 1.7f + 0.02f;
	// The sine bends the middle line sideways with height. The factor 1.6 gives a solid core over
	// the inner 0.375 of the width, and the last term fades out the bottom sixth.
	return Soft((1 - std::abs(x + 0.16f * std::sin(height * 6)) / width) * 1.6f) * Soft(height * 6);
}

float Drop(float x, float y) {
	// Below 0.3 it is half a circle of radius 0.5, above that a cone that starts at -0.95. Both
	// give 0.5 at y 0.3, so the outline has no step there.
	const float width =
	    y > 0.3f ? std::sqrt(std::max(0.0f, 0.25f - (y - 0.3f) * (y - 0.3f))) : 0.5f * (y + 0.95f) / 1.25f;
	return width <= 0 ? 0 : Soft((1 - std::abs(x) / width) * 3);
}

float Star(float x, float y) {
	const float glow = Soft(1 - std::hypot(x, y) * 2.4f);
	// The factor in brackets grows outwards, so a beam narrows from about 0.36 to each side at the
	// middle to 0.06 at its tip. The sum reaches 3 in the middle; DrawSoft cuts it to 1.
	const float beams = Soft(1 - std::abs(x) * 14 * (0.2f + std::abs(y))) * Soft(1 - std::abs(y)) +
	                    Soft(1 - std::abs(y) * 14 * (0.2f + std::abs(x))) * Soft(1 - std::abs(x));
	return glow + beams;
}

// Twelve strokes round the middle, each fainter than the one before it.
float Spinner(float x, float y) {
	constexpr float stroke = 6.28318530718f / 12;
	// The nearest stroke, counted clockwise from the top, from -6 to 6. Both ends mean the stroke
	// that points down.
	const int number = int(std::lround(std::atan2(x, -y) / stroke));
	const float angle = float(number) * stroke;
	// Turns the point into the stroke's own directions: along it from the middle outwards, and
	// across it.
	const float along = x * std::sin(angle) - y * std::cos(angle);
	const float aside = x * std::cos(angle) + y * std::sin(angle);
	// Distance to the line from 0.5 to 0.84 along the stroke, which gives it round ends.
	const float distance = std::hypot(aside, std::max({0.0f, 0.5f - along, along - 0.84f}));
	// The remainder gives -6 and 6 the same strength, 7/13, so the bottom stroke is not split. The
	// top one has 1, its left neighbour 12/13, and so on round to 2/13 on its right.
	return Soft((0.1f - distance) * 25) * (1 - float((12 - number) % 12) / 13);
}

// Light that breaks out behind something: beams of two lengths, gone at the edge.
float Rays(float x, float y) {
	const float radius = std::hypot(x, y);
	// Sixteen narrow beams a turn, and eight wide ones from half the angle below. Both have to be
	// whole numbers, or a seam shows on the left, where atan2 jumps from one end of its range to
	// the other.
	const float turn = std::atan2(y, x) * 16;
	const float beam = std::pow(0.5f + 0.5f * std::cos(turn), 1.6f);
	const float wide = std::pow(0.5f + 0.5f * std::cos(turn / 2 + 0.9f), 3.0f);
	const float fade = Soft((1 - radius) * 1.5f) * (1 - radius * 0.55f);
	// In the middle they are finer than pixels and melt into one light.
	const float middle = Soft((0.13f - radius) * 12);
	return fade * std::lerp(std::clamp(0.7f * beam + 0.45f * wide, 0.0f, 1.0f), 0.75f, middle);
}

// Strength may go above 1 where parts are added up, since DrawSoft clamps it. The lambdas must
// capture nothing to fit the plain function pointer.
struct SoftShape {
	std::string_view name;
	float (*strength)(float x, float y);
};
constexpr SoftShape softShapes[] = {
    {"light", [](float x, float y) { return std::pow(std::max(0.0f, 1 - std::hypot(x, y)), 1.8f); }},
    {"ring", [](float x, float y) { return Ring(std::hypot(x, y), 0.82f, 0.16f); }},
    {"spark",
     [](float x, float y) { return Soft(1 - std::hypot(x, y * 5)) + 0.5f * Soft(1 - std::hypot(x, y * 2.2f)); }},
    {"smoke", Smoke},
    {"rays", Rays},
    {"burst",
     [](float x, float y) {
	     // The max keeps pow from a negative base, which has no result with a broken exponent. At
	     // the centre the rays give 0.45 and the glow another 0.45, which stays below full
	     // strength.
	     return 0.6f * Rays(x, y) + 0.45f * std::pow(std::max(0.0f, 1 - std::hypot(x, y) * 1.25f), 1.6f);
     }},
    {"veil", [](float x, float) { return Soft((x + 1) * 0.85f); }},
    {"flame", Flame},
    {"star", Star},
    {"drop", Drop},
    {"spinner", Spinner},
    {"shard", [](float x, float y) { return Soft((1 - std::abs(y) / (0.3f * (1 - std::abs(x)) + 0.001f)) * 3); }},
    {"beam",
     [](float x, float y) { return std::pow(std::max(0.0f, 1 - std::abs(x)), 2.0f) * Soft((1 - std::abs(y)) * 2); }},
    {"slash",
     [](float x, float y) {
	     // A crescent: inside a circle of radius 1.1 but outside one of 0.98 whose middle lies
	     // further left. At y 0 it runs from x 0.43 to 0.85, and the last factor fades the tips
	     // above and below.
	     const float outer = std::hypot(x + 0.25f, y);
	     const float inner = std::hypot(x + 0.55f, y);
	     return Soft((1.1f - outer) * 6) * Soft((inner - 0.98f) * 5) * Soft((1 - std::abs(y)) * 2);
     }},
    {"wisp",
     [](float x, float y) {
	     // A tall faint body with a small bright core a little above its middle.
	     return Soft(1 - std::hypot(x * 1.6f, y)) * 0.8f + Soft(1 - std::hypot(x, y + 0.2f) * 2.4f);
     }},
    {"bubble",
     [](float x, float y) {
	     const float radius = std::hypot(x, y);
	     // A thin rim, a faint filling that ends under the rim, and a gleam at the upper left.
	     return Ring(radius, 0.82f, 0.12f) + 0.16f * Soft((0.8f - radius) * 8) +
	            Soft(1 - std::hypot(x + 0.35f, y + 0.38f) * 5);
     }},
};

Image DrawSoft(const SoftShape& shape, int size, Color color) {
	// Light has no fine lines: a large one takes a tenth of the time when it is enlarged.
	constexpr int finest = 320;
	// The inner call gets exactly the limit, so it goes no deeper than once.
	if (size > finest)
		return DrawSoft(shape, finest, color).Scaled(size, size);
	Image image(size, size);
	for (int y = 0; y < size; y++) {
		for (int x = 0; x < size; x++) {
			const float across = (float(x) + 0.5f) / float(size) * 2 - 1;
			const float down = (float(y) + 0.5f) / float(size) * 2 - 1;
			const float strength = std::clamp(shape.strength(across, down), 0.0f, 1.0f);
			if (strength > 0.004f)
				image.At(x, y) = ToPixel(color.WithAlpha(strength));
		}
	}
	return image;
}

Image DrawOrb(int size, Color color) {
	Image image(size, size);
	for (int y = 0; y < size; y++) {
		for (int x = 0; x < size; x++) {
			const float across = (float(x) + 0.5f) / float(size) * 2 - 1;
			const float down = (float(y) + 0.5f) / float(size) * 2 - 1;
			const float radius = std::hypot(across, down) / 0.88f;
			// Turns the distance from the edge into pixels, so the rim fades over about one pixel
			// at any size and the orb needs no enlarged drawing.
			const float cover = std::clamp((1 - radius) * float(size) / 2, 0.0f, 1.0f);
			if (cover <= 0)
				continue;
			// Distances from the bright spot at the upper left and from a weaker reflection at the
			// lower right. At the spot itself the light comes to 2.4 and is cut to 2, which is
			// white.
			const float towards = std::hypot(across + 0.3f, down + 0.35f);
			const float back = std::hypot(across - 0.2f, down - 0.4f);
			const float light = 1.5f - towards * 0.95f + 0.35f * Soft(1 - back * 1.6f) + 0.9f * Soft(1 - towards * 4);
			image.At(x, y) = ToPixel(Lit(color, std::clamp(light, 0.25f, 2.0f)).WithAlpha(cover));
		}
	}
	return image;
}

// A shield with a golden rim, parted down the middle: the ground of a guild's mark.
Image DrawCrest(int size, Color color) {
	constexpr int fine = 4;
	// Tests a shield shrunk to share about the point (0, -0.06) by enlarging the place instead.
	// Taking x without its sign makes both halves alike. Down to y -0.05 the sides are straight at
	// 0.82; from there they close to a point at 0.95.
	const auto within = [](float x, float y, float share) {
		x = std::abs(x) / share;
		y = (y + 0.06f) / share;
		const float below = std::max(0.0f, y + 0.05f);
		const float width = 0.8f * std::sqrt(std::max(0.0f, 1 - std::pow(below, 2.2f))) + 0.02f * (1 - below);
		return y > -0.91f + 0.05f * x + 0.1f * x * x && y < 0.95f && x < width;
	};
	Image image(size * fine, size * fine);
	for (int y = 0; y < image.Height(); y++) {
		for (int x = 0; x < image.Width(); x++) {
			const float across = (float(x) + 0.5f) / float(image.Width()) * 2 - 1;
			const float down = (float(y) + 0.5f) / float(image.Height()) * 2 - 1;
			if (!within(across, down, 1))
				continue;
			Color here;
			// From the inside outwards, as a place in the smaller shield also lies in the larger
			// ones. This leaves a dark line between 0.78 and 0.82 and the rim outside it.
			if (within(across, down, 0.78f)) {
				// The step of 0.22 at the middle is what parts the shield into a light left and a
				// darker right half.
				const float light = 1.32f - 0.42f * (down + 0.9f) - (across > 0 ? 0.22f : 0.0f) +
				                    0.2f * Soft(1 - std::hypot(across + 0.3f, down + 0.5f) * 2);
				here = Lit(color, std::clamp(light, 0.2f, 1.7f));
			} else if (within(across, down, 0.82f)) {
				here = {0.12f, 0.06f, 0.02f, 1};
			} else {
				const float light = 1.45f - 0.4f * (down + 0.9f) - 0.28f * across;
				here = Lit({0.91f, 0.68f, 0.3f, 1}, std::clamp(light, 0.45f, 1.75f));
			}
			image.At(x, y) = ToPixel(here.WithAlpha(1));
		}
	}
	return image.Scaled(size, size);
}

// A card with a golden rim and bitten corners, whose ends tear off.
Image DrawTicket(int size, Color color) {
	constexpr float width = 0.97f, height = 0.6f, corner = 0.14f, bite = 0.15f, rim = 0.085f, tear = 0.6f;
	constexpr int fine = 4;
	Image image(size * fine, size * fine);
	for (int y = 0; y < image.Height(); y++) {
		for (int x = 0; x < image.Width(); x++) {
			const float across = (float(x) + 0.5f) / float(image.Width()) * 2 - 1;
			const float down = (float(y) + 0.5f) / float(image.Height()) * 2 - 1;
			const float aside = std::abs(across), away = std::abs(down);
			// How far inside the card a place lies: the least of its distances to the sides, to
			// the circles cut from the corners and to those bitten from the left and right ends.
			// At across 0.8 and down 0 the bite gives 0.17 - 0.15 = 0.02, so the rim follows the
			// bites too.
			const float edge =
			    std::min({width - aside, height - away, std::hypot(aside - width, away - height) - corner,
			              std::hypot(aside - width, away) - bite});
			if (edge <= 0)
				continue;
			if (edge < rim) {
				const float light = 1.3f - 0.55f * down - 0.15f * across;
				image.At(x, y) = ToPixel(Lit({0.91f, 0.68f, 0.3f, 1}, std::clamp(light, 0.5f, 1.75f)).WithAlpha(1));
				continue;
			}
			// A dark line just inside the rim sets it off from the ground.
			float light = edge < rim + 0.03f ? 0.45f : 1.12f - 0.5f * down;
			if (aside > tear)
				light *= 0.82f;
			light += 0.22f * Soft(1 - std::abs(across + 0.6f * down + 0.25f) * 6); // a gleam
			// Dashes about 0.08 long with gaps of the same length. They replace the light, so they
			// come after the gleam, which would otherwise brighten them.
			if (std::abs(aside - tear) < 0.025f && std::sin(down * 40) > 0)
				light = 0.4f;
			image.At(x, y) = ToPixel(Lit(color, std::clamp(light, 0.3f, 1.7f)).WithAlpha(1));
		}
	}
	return image.Scaled(size, size);
}

// Balls of mist, lit from above, with soft edges.
Image DrawCloud(int size, Color color) {
	// Middle in x and y, radius in z.
	constexpr Vector3 balls[] = {{0, 0.1f, 0.6f},         {-0.5f, 0.2f, 0.42f},  {0.5f, 0.18f, 0.44f},
	                             {-0.28f, -0.26f, 0.44f}, {0.24f, -0.3f, 0.46f}, {-0.74f, 0.34f, 0.24f},
	                             {0.75f, 0.36f, 0.23f},   {-0.3f, 0.42f, 0.38f}, {0.3f, 0.44f, 0.38f},
	                             {-0.62f, -0.06f, 0.3f},  {0.62f, -0.08f, 0.3f}, {0, -0.5f, 0.3f}};
	Image image(size, size);
	for (int y = 0; y < size; y++) {
		for (int x = 0; x < size; x++) {
			const float across = (float(x) + 0.5f) / float(size) * 2 - 1;
			const float down = (float(y) + 0.5f) / float(size) * 2 - 1;
			// The edges billow a little.
			const float billow = 0.03f * (std::sin(across * 11 + 3 * std::sin(down * 5)) +
			                              std::sin(down * 13 + 2 * std::sin(across * 7)));
			float cover = 0, light = 0, weights = 0;
			for (const Vector3& ball : balls) {
				// Measured in the ball's own radius, with 1 at its edge, so billow shifts the edge
				// of a large ball further than that of a small one.
				const float away = std::hypot(across - ball.x, down - ball.y) / ball.z + billow;
				if (away >= 1)
					continue;
				const float near = Soft(1 - away);
				cover += near * 3;
				// Whoever is nearest gives the light, and nobody has an edge against the next one.
				const float weight = near * near;
				// Positive above the ball's middle, as y runs down, so tops come out lighter than
				// undersides.
				light += weight * std::clamp((ball.y - down) / ball.z, -1.0f, 1.0f);
				weights += weight;
			}
			cover = Soft(cover);
			// Also guards the division by weights: cover above zero means that at least one ball
			// added a weight.
			if (cover > 0.004f)
				image.At(x, y) = ToPixel(Lit(color, 0.93f + 0.1f * light / weights + 0.3f * billow).WithAlpha(cover));
		}
	}
	return image;
}

// A hand in a glove that points up, lit from the left.
Image DrawHand(int size, Color color) {
	struct Finger {
		Vector2 from, to;
		float radius;
	};
	constexpr Finger parts[] = {{{-0.2f, -0.72f}, {-0.2f, 0.1f}, 0.155f},  {{-0.2f, 0.0f}, {-0.16f, 0.42f}, 0.2f},
	                            {{0.09f, -0.06f}, {0.09f, 0.42f}, 0.155f}, {{0.36f, 0.02f}, {0.34f, 0.42f}, 0.15f},
	                            {{0.6f, 0.12f}, {0.52f, 0.44f}, 0.13f},    {{-0.62f, 0.02f}, {-0.26f, 0.42f}, 0.135f},
	                            {{-0.14f, 0.5f}, {0.42f, 0.5f}, 0.22f}};
	constexpr Finger cuff{{-0.18f, 0.8f}, {0.46f, 0.8f}, 0.13f};
	// Distance to the line between the two ends, in radii, so less than 1 is inside. Clamping
	// along rounds the ends: (-0.2, -0.8) lies beyond the tip of the first finger, along becomes
	// 0, and 0.08 / 0.155 gives 0.52. The two ends must differ, or the divisor is zero.
	const auto away = [](const Finger& part, float x, float y) {
		const float dx = part.to.x - part.from.x, dy = part.to.y - part.from.y;
		const float along =
		    std::clamp(((x - part.from.x) * dx + (y - part.from.y) * dy) / (dx * dx + dy * dy), 0.0f, 1.0f);
		return std::hypot(x - part.from.x - along * dx, y - part.from.y - along * dy) / part.radius;
	};
	constexpr int fine = 3;
	Image image(size * fine, size * fine);
	for (int y = 0; y < image.Height(); y++) {
		for (int x = 0; x < image.Width(); x++) {
			const float across = (float(x) + 0.5f) / float(image.Width()) * 2 - 1;
			const float down = (float(y) + 0.5f) / float(image.Height()) * 2 - 1;
			// The cuff goes first and ends the work on this place, so it lies over the palm where
			// they overlap. Its colour is fixed and does not follow the one asked for.
			if (away(cuff, across, down) < 1) {
				image.At(x, y) =
				    ToPixel(Lit({0.85f, 0.55f, 0.16f, 1}, 1.25f - 0.5f * across - 0.6f * (down - 0.8f)).WithAlpha(1));
				continue;
			}
			// Starting at 1 means that a place outside all parts stays at 1 and is skipped. Taking
			// the least over all of them melts the parts into one hand without edges at the
			// joints.
			float nearest = 1;
			for (const Finger& part : parts)
				nearest = std::min(nearest, away(part, across, down));
			if (nearest >= 1)
				continue;
			// The folded fingers are parted by shadows.
			float light = 1.12f - 0.3f * across - 0.22f * down - 0.5f * nearest * nearest * nearest;
			// Each line lies between two neighbouring fingers. The shadows start below -0.1,
			// beside the folded fingers, and fade out over the last 0.2 before 0.34, where the
			// palm begins.
			for (const float line : {-0.05f, 0.225f, 0.475f})
				if (down > -0.1f && down < 0.34f)
					light -= 0.55f * Soft(1 - std::abs(across - line) / 0.07f) * Soft((0.34f - down) * 5);
			image.At(x, y) = ToPixel(Lit(color, std::clamp(light, 0.3f, 1.6f)).WithAlpha(1));
		}
	}
	return image.Scaled(size, size);
}

struct Picture {
	std::string_view name;
	Image (*draw)(int size, Color color);
};
constexpr Picture pictures[] = {{"orb", DrawOrb},     {"gems", DrawGems}, {"cloud", DrawCloud},
                                {"crest", DrawCrest}, {"hand", DrawHand}, {"ticket", DrawTicket}};

// The size is deduced, so this takes real arrays only, not pointers or spans. The result points
// into the table, or is null if no entry has the name; with equal names the first one wins.
template<class T, size_t count>
const T* Find(const T (&list)[count], std::string_view name) {
	const auto found =
	    std::find_if(std::begin(list), std::end(list), [&](const T& entry) { return entry.name == name; });
	return found == std::end(list) ? nullptr : found;
}

} // namespace

Image Shapes::Draw(std::string_view name, int size, Color color) {
	if (const Picture* picture = Find(pictures, name))
		return picture->draw(size, color);
	// Has to come before the search in solids, which would find the coarse gem under the same
	// name. A gem of 79 pixels is the coarse one, one of 80 the fine one; DrawGems keeps the
	// coarse one at any size.
	if (name == "gem" && size >= 80)
		return DrawSolid({"gem", fineGem}, size, color);
	if (const Solid* solid = Find(solids, name))
		return DrawSolid(*solid, size, color);
	if (const SoftShape* shape = Find(softShapes, name))
		return DrawSoft(*shape, size, color);
	// An unknown name gives a default image instead of an error, so a misspelt one shows only in
	// the result.
	return {};
}
