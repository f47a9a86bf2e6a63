/*
 * Draws typeset text in two ways: DrawText paints it into one image, while Letters::Draw sets
 * single letters on the canvas from two stores of uploaded pictures, one for faces and one for
 * outlines with shadows. Both shape letters with DrawFace and DrawEdge from the coverage that a
 * typeface gives. Edges go beneath faces, or an outline would cover the letter beside it;
 * Letters::Draw does this line by line.
 */
#include "view/letters.h"

#include "view/typeface.h"
#include "view/typesetter.h"

#include <algorithm>
#include <cmath>

constexpr int fractions = 2; // places within a pixel for which a letter is made
// For both stores together, checked before a text is drawn, so a single text may go beyond it.
constexpr size_t mostLetters = 6000;

static uint32_t Pack(Color color) {
	const Pixel pixel = ToPixel(color);
	return uint32_t(pixel.r) << 24 | uint32_t(pixel.g) << 16 | uint32_t(pixel.b) << 8 | pixel.a;
}

// Sixteenths: 12.3 becomes 197. Values that round alike share one letter.
static uint32_t Fixed(float value) {
	return uint32_t(std::lround(value * 16));
}

// A typeface is told by its address alone, so stored letters must be forgotten before another one
// may take its place in memory. The fraction sits in the eight bits below the size: size 12 with
// fraction 1 gives 192 * 256 + 1.
static std::array<uint32_t, 8> KeyOf(const Typeface* typeface, uint32_t glyph, float size, int fraction, float bold,
                                     uint32_t first, uint32_t second, uint32_t third) {
	const auto address = reinterpret_cast<uintptr_t>(typeface);
	return {uint32_t(address),
	        uint32_t(uint64_t(address) >> 32),
	        glyph,
	        Fixed(size) << 8 | uint32_t(fraction),
	        Fixed(bold),
	        first,
	        second,
	        third};
}

namespace {

struct LetterImage {
	Image image;
	int left = 0;
	int top = 0; // above the base line
};

LetterImage DrawFace(const Coverage& cover, const Ramp& color, float height) {
	LetterImage face{Image(cover.width, cover.height), cover.left, cover.top};
	for (int y = 0; y < cover.height; y++) {
		// The colour runs over the height of a capital letter, the same for all letters of a line.
		const float above = float(cover.top - y) / (height * 0.74f);
		// At size 50, a row 37 above the base line has the top colour, and the base line the
		// bottom one.
		const Color tone = Lerp(color.bottom, color.top, above);
		for (int x = 0; x < cover.width; x++)
			if (const uint8_t share = cover.At(x, y))
				face.image.At(x, y) = ToPixel(tone.WithAlpha(tone.a * float(share) / 255));
	}
	return face;
}

// The shadow is the same coverage `drop` rows lower, so the image grows by as much. Coverage is
// therefore asked for rows above and below its own, which its At has to allow.
LetterImage DrawEdge(const Coverage& cover, const Ink& ink, float scale) {
	const int drop = ink.shadowColor.a > 0 ? int(std::lround(ink.shadow * scale)) : 0;
	LetterImage edge{Image(cover.width, cover.height + drop), cover.left, cover.top};
	for (int y = 0; y < edge.image.Height(); y++) {
		for (int x = 0; x < edge.image.Width(); x++) {
			const float line = ink.outline > 0 ? float(cover.At(x, y)) / 255 * ink.outlineColor.a : 0.0f;
			const float shade = drop > 0 ? float(cover.At(x, y - drop)) / 255 * ink.shadowColor.a : 0.0f;
			// The line lies over the shadow: 0.5 of each gives 0.75, two thirds of it in the
			// line's colour.
			const float whole = line + shade * (1 - line);
			if (whole > 0)
				edge.image.At(x, y) = ToPixel(Lerp(ink.shadowColor, ink.outlineColor, line / whole).WithAlpha(whole));
		}
	}
	return edge;
}

} // namespace

Image DrawText(const TypesetText& text, const Ink& ink, float scale) {
	// Room for outline and shadow on all sides. The text's origin lands at `border`, `border` in
	// the image.
	const int border = int(std::ceil((ink.outline + ink.shadow) * scale)) + 2;
	Image image(int(std::ceil(text.extent.width * scale)) + 2 * border,
	            int(std::ceil(text.extent.height * scale)) + 2 * border);
	for (const bool face : {false, true}) {
		for (const TypesetText::Letter& letter : text.letters) {
			if (!face && ink.outline <= 0 && ink.shadow <= 0)
				continue;
			const float size = letter.size * scale;
			const Coverage cover = letter.typeface->Draw(letter.glyph, size, 0, 0, face ? 0 : ink.outline * scale);
			const LetterImage drawn = face ? DrawFace(cover, ink.color, size) : DrawEdge(cover, ink, scale);
			image.Draw(drawn.image, border + int(std::lround(letter.x * scale)) + drawn.left,
			           border + int(std::lround(letter.y * scale)) - drawn.top);
		}
	}
	return image;
}

const Letters::Made& Letters::Face(Typeface* typeface, uint32_t glyph, float size, int fraction, float bold,
                                   const Ramp& color, float height) {
	// A new key gets an empty entry that is filled below; a known one costs just the search.
	const auto [entry, added] = faces.try_emplace(
	    KeyOf(typeface, glyph, size, fraction, bold, Pack(color.top), Pack(color.bottom), Fixed(height)));
	if (added) {
		const LetterImage face =
		    DrawFace(typeface->Draw(glyph, size, float(fraction) / fractions, bold, 0), color, height);
		entry->second = {canvas.UploadSmall(face.image), face.left, face.top};
	}
	return entry->second;
}

const Letters::Made& Letters::Edge(Typeface* typeface, uint32_t glyph, float size, int fraction, float bold,
                                   const Ink& ink, float scale) {
	// Outline and shadow share one number, so the scaled shadow has to stay below 4096 pixels or
	// it would run into the outline's bits.
	const auto [entry, added] =
	    edges.try_emplace(KeyOf(typeface, glyph, size, fraction, bold, Pack(ink.outlineColor), Pack(ink.shadowColor),
	                            Fixed(ink.outline * scale) << 16 | Fixed(ink.shadow * scale)));
	if (added) {
		const LetterImage edge =
		    DrawEdge(typeface->Draw(glyph, size, float(fraction) / fractions, bold, ink.outline * scale), ink, scale);
		entry->second = {canvas.UploadSmall(edge.image), edge.left, edge.top};
	}
	return entry->second;
}

void Letters::Draw(const TypesetText& text, const Ink& ink, float x, float y, float scale, float alpha, int shown) {
	if (faces.size() + edges.size() > mostLetters)
		Forget();
	const Color tint{1, 1, 1, alpha};
	const auto each = [&](const TypesetText::Line& line, const auto& draw) {
		// Rounded once for the line, so its letters stand on the same row of pixels.
		const int base = int(std::lround(y + line.base * scale));
		for (size_t i = line.first; i < line.end; i++) {
			const TypesetText::Letter& letter = text.letters[i];
			if (letter.number >= shown)
				continue;
			const float place = x + letter.x * scale;
			// Snaps to half pixels: 10.3 gives 21 steps, column 10 and fraction 1; 10.8 gives 22,
			// column 11 and fraction 0. Rounding down keeps the fraction at 0 or 1 left of zero as
			// well.
			const auto steps = int(std::floor(place * fractions + 0.5f));
			const int column = int(std::floor(float(steps) / fractions));
			const int row = base + int(std::lround((letter.y - line.base) * scale));
			const float size = letter.size * scale;
			const Made& made = draw(letter, size, steps - column * fractions, letter.bold ? size / 24 : 0.0f);
			canvas.Draw(made.picture, column + made.left, row - made.top, tint);
		}
	};
	// A thin rule keeps at least one row at small scales.
	const auto area = [&](const TypesetText::Rule& rule, float wider) {
		const int left = int(std::lround(x + (rule.x - wider) * scale));
		const int top = int(std::lround(y + (rule.y - wider) * scale));
		return Area{left, top, int(std::lround((rule.width + 2 * wider) * scale)),
		            std::max(1, int(std::lround((rule.height + 2 * wider) * scale)))};
	};
	// A negative index means the ink's own run of colours, others a single tint from the text.
	const auto ramp = [&](int16_t color) {
		return color < 0 ? ink.color : Ramp{text.tints[size_t(color)], text.tints[size_t(color)]};
	};
	for (size_t number = 0; number < text.lines.size(); number++) {
		const TypesetText::Line& line = text.lines[number];
		if (ink.outline > 0 || ink.shadow > 0)
			each(line, [&](const TypesetText::Letter& letter, float size, int fraction, float bold) -> const Made& {
				return Edge(letter.typeface, letter.glyph, size, fraction, bold, ink, scale);
			});
		// Rules come after the edges and before the faces, so letters stay readable across them.
		for (const TypesetText::Rule& rule : text.rules)
			if (rule.line == number && rule.number < shown) {
				if (ink.outline > 0)
					canvas.Fill(area(rule, ink.outline), ink.outlineColor.WithAlpha(ink.outlineColor.a * alpha));
				const Color color = ramp(rule.tint).bottom;
				canvas.Fill(area(rule, 0), color.WithAlpha(color.a * alpha));
			}
		each(line, [&](const TypesetText::Letter& letter, float size, int fraction, float bold) -> const Made& {
			return Face(letter.typeface, letter.glyph, size, fraction, bold, ramp(letter.tint), size);
		});
	}
}

// Later draws make and upload again what they need.
void Letters::Forget() {
	faces.clear();
	edges.clear();
}
