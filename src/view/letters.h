#pragma once

#include "engine/styles.h"
#include "view/canvas.h"

#include <climits>
#include <map>
#include <tuple>

class Typeface;
struct TypesetText;

// The colours and edges that the letters of a text get.
struct Ink {
	Ramp color{};
	float outline = 0;
	Color outlineColor{0, 0, 0, 1};
	float shadow = 0;
	Color shadowColor{0, 0, 0, 0};

	Ink() = default;
	explicit Ink(const TextStyle& style)
	    : color(style.color), outline(style.outline), outlineColor(style.outlineColor), shadow(style.shadow),
	      shadowColor(style.shadowColor) {}
};

// A text as a picture of its own, for icons that carry one.
Image DrawText(const TypesetText& text, const Ink& ink, float scale);

// Draws set texts. Each letter is made once for a size and ink, with its gradient; its outline and shadow are a second
// picture, so that the edge of one letter never covers the next one.
class Letters {
public:
	explicit Letters(Canvas& canvas) : canvas(canvas) {}

	// The text's top left corner in pixels; `scale` is how many of them a px has.
	void Draw(const TypesetText& text, const Ink& ink, float x, float y, float scale, float alpha = 1,
	          int shown = INT_MAX);
	void Forget();

private:
	struct Made {
		Picture picture;
		int left = 0;
		int top = 0;
	};
	using Cache = std::map<std::array<uint32_t, 8>, Made>;

	const Made& Face(Typeface* typeface, uint32_t glyph, float size, int fraction, float bold, const Ramp& color,
	                 float height);
	const Made& Edge(Typeface* typeface, uint32_t glyph, float size, int fraction, float bold, const Ink& ink,
	                 float scale);

	Canvas& canvas;
	Cache faces;
	Cache edges;
};
