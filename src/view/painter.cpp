/*
 * Paints a frame pixel by pixel from signed distances to three nested boxes: the whole frame, what
 * lies within its border, and the face above the lip. For each place the haze outside, the filling
 * and then the border lines are laid over each other as colours with separate alpha; grain is
 * multiplied in last, on conversion to a pixel. How much grain a place shows is left in a member
 * by the step that mixes the colour and read by the step that finishes it, so the two have to
 * follow each other. The noise tiles are made once and shared by all frames.
 */
#include "view/painter.h"

#include "engine/styles.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int tileSize = 256;
using Tile = std::array<float, size_t(tileSize) * tileSize>; // -1 to 1

// The same place and seed give the same value, so a tile comes out alike on each run. The low 16
// bits are spread over -1 to 1: 0 gives -1 and 65535 gives 1. Unsigned overflow is part of the
// mixing.
float Random(uint32_t x, uint32_t y, uint32_t seed) {
	uint32_t hash = x * 374761393u + y * 668265263u + seed * 2246822519u;
	hash = (hash ^ (hash >> 13)) * 1274126177u;
	return float((hash ^ (hash >> 16)) & 0xFFFF) / 32767.5f - 1;
}

// Flat at both ends, so that neighbouring cells of noise meet without a visible crease.
float Ease(float share) {
	return share * share * (3 - 2 * share);
}

// Adds noise of cells of this size; the tile can be laid side by side.
void AddNoise(Tile& tile, int cellWidth, int cellHeight, float strength, uint32_t seed) {
	// The cell sizes have to divide 256 for the tile to join at its edges. With cells of 64 there
	// are 4 columns, and the right neighbour of column 3 is column 0 again.
	const int columns = tileSize / cellWidth;
	const int rows = tileSize / cellHeight;
	for (int y = 0; y < tileSize; y++) {
		const int row = y / cellHeight;
		const float down = Ease(float(y % cellHeight) / float(cellHeight));
		for (int x = 0; x < tileSize; x++) {
			const int column = x / cellWidth;
			const float across = Ease(float(x % cellWidth) / float(cellWidth));
			const auto at = [&](int dx, int dy) {
				return Random(uint32_t((column + dx) % columns), uint32_t((row + dy) % rows), seed);
			};
			const float upper = at(0, 0) + (at(1, 0) - at(0, 0)) * across;
			const float lower = at(0, 1) + (at(1, 1) - at(0, 1)) * across;
			tile[size_t(y) * tileSize + size_t(x)] += strength * (upper + (lower - upper) * down);
		}
	}
}

Tile MakeTile(Grain grain) {
	Tile tile{};
	if (grain == Grain::Wood) {
		// For wood, parchment and cloth the strengths add up to 1, which keeps the sum within -1
		// to 1. Cells that are wider than high give streaks along the width.
		AddNoise(tile, 64, 4, 0.62f, 1);
		AddNoise(tile, 16, 2, 0.38f, 2);
	} else if (grain == Grain::Parchment) {
		AddNoise(tile, 64, 64, 0.6f, 3);
		AddNoise(tile, 16, 16, 0.3f, 4);
		AddNoise(tile, 2, 2, 0.1f, 5);
	} else if (grain == Grain::Cloth) {
		AddNoise(tile, 32, 32, 0.5f, 6);
		AddNoise(tile, 8, 2, 0.3f, 7);
		AddNoise(tile, 2, 8, 0.2f, 8);
	} else if (grain == Grain::Stone) {
		// Where the large noise crosses zero, the rock has a crack with a lit edge below it.
		AddNoise(tile, 64, 64, 0.7f, 9);
		AddNoise(tile, 16, 16, 0.3f, 10);
		const Tile heights = tile;
		tile = {};
		AddNoise(tile, 32, 16, 0.25f, 13);
		AddNoise(tile, 8, 4, 0.2f, 11);
		AddNoise(tile, 2, 2, 0.15f, 12);
		for (size_t i = 0; i < tile.size(); i++) {
			// Not zero where the height is within 1/14, about 0.07, of zero; at zero itself it is
			// 1 and darkens the stone by 0.8.
			const float crack = std::max(0.0f, 1 - std::abs(heights[i]) * 14);
			// Looks three rows up, so the light falls three rows below a crack. The size is added
			// first because the index is unsigned, and the top rows thereby wrap to the bottom
			// ones.
			const float edge =
			    std::max(0.0f, 1 - std::abs(heights[(i + tile.size() - 3 * tileSize) % tile.size()]) * 14);
			tile[i] = std::clamp(tile[i] + heights[i] * 0.35f - crack * 0.8f + edge * 0.3f, -1.0f, 1.0f);
		}
	}
	return tile;
}

const Tile& TileOf(Grain grain) {
	// The grain's number is the index, so the order here has to match the enum. All five tiles are
	// made on the first call.
	static const std::array<Tile, 5> tiles = {MakeTile(Grain::None), MakeTile(Grain::Wood), MakeTile(Grain::Parchment),
	                                          MakeTile(Grain::Cloth), MakeTile(Grain::Stone)};
	return tiles[size_t(grain)];
}

// A rounded box; negative distances lie inside.
struct RoundBox {
	float left, top, right, bottom, radius;

	// The radius shrinks along with the box, so that the corners of both share their centres.
	RoundBox Inset(float by) const {
		return {left + by, top + by, right - by, bottom - by, std::max(radius - by, 0.0f)};
	}
	float Distance(float x, float y) const {
		// Both values count from the centres of the corner arcs. In a box of 100 by 40 with radius
		// 10, the place (95, 20) has across 5 and down -10, which gives 5 + 0 - 10 = -5: five
		// pixels inside the right edge.
		const float across = std::abs(x - (left + right) / 2) - (right - left) / 2 + radius;
		const float down = std::abs(y - (top + bottom) / 2) - (bottom - top) / 2 + radius;
		const float outside =
		    std::sqrt(std::max(across, 0.0f) * std::max(across, 0.0f) + std::max(down, 0.0f) * std::max(down, 0.0f));
		return outside + std::min(std::max(across, down), 0.0f) - radius;
	}
	// How much of the pixel around this place lies in the box.
	float Cover(float x, float y) const { return std::clamp(0.5f - Distance(x, y), 0.0f, 1.0f); }
	float Share(float y) const { return std::clamp((y - top) / std::max(bottom - top, 1.0f), 0.0f, 1.0f); }
};

// A colour that is laid over what is there, with its alpha multiplied by a share.
void Lay(Color& below, const Color& color, float share) {
	const float own = color.a * share;
	if (own <= 0)
		return;
	// Over an empty colour, whole equals own and part is 1, so the new colour is taken as it is
	// and not darkened by the black beneath. The return above also keeps this from dividing zero
	// by zero.
	const float whole = own + below.a * (1 - own);
	const float part = own / whole;
	below = {below.r + (color.r - below.r) * part, below.g + (color.g - below.g) * part,
	         below.b + (color.b - below.b) * part, whole};
}

Color Light(const Color& color, float factor) {
	return {color.r * factor, color.g * factor, color.b * factor, color.a};
}

class FramePainter {
public:
	FramePainter(const FrameStyle& style, int width, int height, float scale, const Image* picture)
	    : style(style), scale(scale), picture(picture), width(width), height(height) {
		// A radius beyond half the shorter side would make the corner arcs overlap.
		const float radius = std::min({style.radius * scale, float(width) / 2, float(height) / 2});
		outer = {0, 0, float(width), float(height), radius};
		inner = outer.Inset(Painter::Border(style) * scale);
		face = inner;
		face.bottom -= style.lip * scale;
		face.radius = std::min(face.radius, (face.bottom - face.top) / 2);
		// The lines are listed from the outside inwards; each starts where the widths before it
		// end.
		for (float ring = 0; const FrameStyle::Ring& line : style.rings) {
			starts.push_back(ring * scale);
			ring += line.width;
		}
	}

	PaintedFrame Paint() {
		// Haze of size 8 that is moved down by 3 reaches 8 to the sides, 5 above and 11 below at
		// scale 1.
		const auto reach = [&](const Haze& haze, float way) {
			return haze.color.a > 0 ? std::max(0, int(std::ceil((haze.size + way * haze.down) * scale))) : 0;
		};
		const int sides = std::max(reach(style.shadow, 0), reach(style.glow, 0));
		const int above = std::max(reach(style.shadow, -1), reach(style.glow, -1));
		const int below = std::max(reach(style.shadow, 1), reach(style.glow, 1));
		PaintedFrame result{Image(width + 2 * sides, height + above + below), sides, above};

		// Further in than this, a pixel depends on its line alone: one is painted and the others take its colour.
		const float deep = std::max(outer.radius, Painter::Border(style) * scale + style.inner.size * scale) + 2;
		const int plainFrom = std::min(int(std::ceil(deep)), width / 2);
		// A picture or a spot changes along the line, so there the plain stretch is left empty and
		// each pixel is painted by itself.
		const int plainTo = picture || style.spot > 0 ? plainFrom : std::max(width - plainFrom, plainFrom);
		for (int y = -above; y < height + below; y++) {
			Pixel* row = result.image.Row(y + above) + sides;
			const auto paint = [&](int x) { row[x] = Finish(At(float(x) + 0.5f, float(y) + 0.5f), x, y); };
			for (int x = -sides; x < plainFrom; x++)
				paint(x);
			if (plainTo > plainFrom) {
				const Color plain = At(float(width) / 2, float(y) + 0.5f);
				// Read after At has set the share for this line. No other call of At comes in
				// between, so each pixel of the stretch is finished with that share; with grain
				// they differ and cannot be copied from their neighbour.
				const bool grained = style.grain != Grain::None && grainShare > 0;
				for (int x = plainFrom; x < plainTo; x++)
					row[x] = x == plainFrom || grained ? Finish(plain, x, y) : row[x - 1];
			}
			for (int x = plainTo; x < width + sides; x++)
				paint(x);
		}
		return result;
	}

private:
	// Also sets how much grain the place shows.
	Color At(float x, float y) {
		grainShare = 0;
		Color color{0, 0, 0, 0};
		const float distance = outer.Distance(x, y);
		// Further in, the haze is left out, so it does not show through a filling that is partly
		// clear.
		if (distance > -1)
			Around(color, x, y);
		if (distance > 0.5f)
			return color;
		const float cover = std::clamp(0.5f - distance, 0.0f, 1.0f);
		Color body{0, 0, 0, 0};
		// Reaches one pixel under the border, so that the soft inner edge of the last line has
		// filling to blend with.
		if (inner.Distance(x, y) < 1)
			Inside(body, x, y);
		Rings(body, -distance, outer.Share(y));
		Lay(color, {body.r, body.g, body.b, 1}, cover * body.a);
		grainShare *= cover;
		return color;
	}

	void Around(Color& color, float x, float y) const {
		// Falls off with the square: at half its size the haze has a quarter of its strength.
		// Moving the place up by haze.down moves the shape down.
		const auto fade = [&](const Haze& haze) {
			if (haze.color.a <= 0 || haze.size <= 0)
				return 0.0f;
			const float away = outer.Distance(x, y - haze.down * scale) / (haze.size * scale);
			const float share = 1 - std::clamp(away, 0.0f, 1.0f);
			return share * share;
		};
		Lay(color, style.shadow.color, fade(style.shadow));
		Lay(color, style.glow.color, fade(style.glow));
	}

	void Inside(Color& body, float x, float y) {
		const float share = face.Share(y);
		// The steps below build on each other: light goes under the picture, edge and inner shade
		// go over it, and the lip comes last because it replaces all of them beneath the face.
		body = Lerp(style.fill.top, style.fill.bottom, share);
		grainShare = 1;
		if (style.spot > 0) {
			const float across = (x - (face.left + face.right) / 2) / (face.right - face.left) * 2;
			const float down = (y - (face.top + (face.bottom - face.top) * 0.4f)) / (face.bottom - face.top) * 2;
			// The centre lies at 40% of the height, and across runs from -1 to 1. Halfway up the
			// light, at a side edge, 1 - 1 / 1.6 leaves 0.375 of it.
			const float near = std::max(0.0f, 1 - (across * across + down * down) / 1.6f);
			body = Light(body, 1 + style.spot * near);
		}
		if (style.shine > 0) {
			const float fade = 1 - std::min(share / style.shineHeight, 1.0f);
			Lay(body, {1, 1, 1, 1}, style.shine * fade);
		}
		if (picture) {
			const int column = int(x - (inner.left + inner.right - float(picture->Width())) / 2);
			const int row = int(y - (inner.top + inner.bottom - float(picture->Height())) / 2);
			if (column >= 0 && row >= 0 && column < picture->Width() && row < picture->Height()) {
				const Pixel& pixel = picture->At(column, row);
				const float alpha = float(pixel.a) / 255;
				Lay(body, {float(pixel.r) / 255, float(pixel.g) / 255, float(pixel.b) / 255, 1}, alpha);
				grainShare *= 1 - alpha;
			}
		}
		const float depth = -face.Distance(x, y);
		if (style.edge > 0) {
			// A thin light line, strongest 1.1 px below the face's edge and gone at 2.2 px. The
			// second factor ends it a little above the middle of the face.
			const float upper = std::clamp(1 - std::abs(depth - 1.1f * scale) / (1.1f * scale), 0.0f, 1.0f);
			Lay(body, {1, 1, 1, 1}, style.edge * upper * std::clamp(1 - share * 2.2f, 0.0f, 1.0f));
		}
		if (style.inner.color.a > 0) {
			const float away = -inner.Distance(x, y - style.inner.down * scale) / (style.inner.size * scale);
			const float near = 1 - std::clamp(away, 0.0f, 1.0f);
			Lay(body, {style.inner.color.r, style.inner.color.g, style.inner.color.b, 1},
			    style.inner.color.a * near * near);
		}
		if (style.lip > 0) {
			const float covered = std::clamp(0.5f + depth, 0.0f, 1.0f);
			const Color lip = Light(style.fill.bottom, 1 - style.lipShade);
			body = Lerp(lip, body, covered);
		}
	}

	void Rings(Color& body, float depth, float share) {
		// Goes from the innermost line to the outermost, so that the outer one covers the seam.
		// With lines of 2 and 3 px at scale 1, both cover half of a place at depth 2.
		for (size_t i = style.rings.size(); i-- > 0;) {
			const FrameStyle::Ring& ring = style.rings[i];
			const float start = starts[i];
			const float width = ring.width * scale;
			// The outermost line has no outer edge of its own: the box's edge is soft already.
			const float from = i == 0 ? 1.0f : std::clamp(depth - start + 0.5f, 0.0f, 1.0f);
			const float to = std::clamp(start + width - depth + 0.5f, 0.0f, 1.0f);
			const float cover = std::min(from, to);
			if (cover <= 0)
				continue;
			Color color = Lerp(ring.color.top, ring.color.bottom, share);
			if (ring.peak >= 0) {
				const float place = std::clamp((depth - start) / width, 0.0f, 1.0f);
				// Measured against the longer side of the peak, so the far end of the line gets
				// 1.12 - 0.5 = 0.62 of its colour and the peak 1.12.
				const float away = std::abs(place - ring.peak) / std::max(ring.peak, 1 - ring.peak);
				color = Light(color, 1.12f - 0.5f * away * away);
			}
			Lay(body, color, cover);
			grainShare *= 1 - cover;
		}
	}

	Pixel Finish(Color color, int x, int y) const {
		if (grainShare > 0 && style.grain != Grain::None) {
			// Grain keeps its size in px of the style.
			const auto column = size_t(int(float(x) / scale) & (tileSize - 1));
			// The mask works as a remainder because 256 is a power of two, also for the negative
			// places in the margins. At scale 2, pixel 514 reads place 257, which is 1.
			const auto row = size_t(int(float(y) / scale) & (tileSize - 1));
			const float noise = TileOf(style.grain)[row * tileSize + column];
			color = Light(color, 1 + noise * style.grainStrength * grainShare);
		}
		return ToPixel(color);
	}

	const FrameStyle& style;
	const float scale;
	const Image* picture;
	const int width;
	const int height;
	RoundBox outer{};
	RoundBox inner{}; // within the border
	RoundBox face{};  // above the lip
	std::vector<float> starts;
	float grainShare = 0;
};

} // namespace

PaintedFrame Painter::Frame(const FrameStyle& style, int width, int height, float scale, const Image* picture) {
	if (width <= 0 || height <= 0)
		return {};
	return FramePainter(style, width, height, scale, picture).Paint();
}

// In px of the style; whoever needs pixels multiplies by the scale.
float Painter::Border(const FrameStyle& style) {
	float border = 0;
	for (const FrameStyle::Ring& ring : style.rings)
		border += ring.width;
	return border;
}
