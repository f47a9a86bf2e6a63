#pragma once

#include "view/image.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// One sign of a shaped text. Lengths count in ems: heights of the font.
struct ShapedGlyph {
	uint32_t glyph = 0;
	uint32_t cluster = 0; // the first sign of the text that it shows
	float advance = 0;
	float x = 0; // off the writing position, for marks above and below other letters
	float y = 0;
};

// How much of each pixel a letter covers, placed against its writing position.
struct Coverage {
	int left = 0;
	int top = 0; // above the base line
	int width = 0;
	int height = 0;
	std::vector<uint8_t> rows;

	uint8_t At(int x, int y) const {
		return x < 0 || y < 0 || x >= width || y >= height ? uint8_t(0) : rows[size_t(y) * size_t(width) + size_t(x)];
	}
};

// A font file, open as long as somebody keeps it.
class Typeface {
public:
	// Nothing when no folder of the system's fonts has this file.
	static std::shared_ptr<Typeface> Find(const std::string& file, int face);
	~Typeface();

	bool Has(char32_t sign) const;
	// Places the signs of one line beside each other, with kerning and marks.
	std::vector<ShapedGlyph> Shape(std::u32string_view text);
	// Draws a letter of this size in pixels. `fraction` moves it to the right by less than a pixel; `outline` widens it
	// on all sides.
	Coverage Draw(uint32_t glyph, float size, float fraction, float bold, float outline);

private:
	struct Files;
	struct Handles;
	explicit Typeface(std::unique_ptr<Handles> handles);

	std::unique_ptr<Handles> handles;
};
