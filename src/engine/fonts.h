#pragma once

#include "engine/math.h"

#include <string>
#include <string_view>
#include <vector>

enum class TextAlign { Left, Center, Right };

// What a text does when it is longer than its room.
enum class TextRoom {
	Cut,    // lines end at the width, and what does not fit into the height is not shown
	Shrink, // gets smaller until it fits
	Down,   // keeps its width and grows downwards
	Free,   // one line for each line of the text, as long as it is
};

// Everything that decides how a text breaks and how much place it takes.
struct TextBlock {
	std::string text;
	std::string style = "reading"; // a text style
	float size = 0;                // height of the letters in px; 0: that of the style
	float spacing = 0;             // between letters, in px
	float width = 0;               // the room; 0: no limit
	float height = 0;
	int maxLines = 0;
	TextRoom room = TextRoom::Free;
	TextAlign align = TextAlign::Center;
	bool markup = true;
	bool bold = false;
};

struct TextExtent {
	float width = 0;
	float height = 0;
	int lines = 0;
	float scale = 1; // below 1 when it had to shrink
	int letters = 0; // shown signs, without mark-up
};

// Measures texts. The view answers with the fonts and the line breaking that it draws with, also without a screen.
class Fonts {
public:
	virtual ~Fonts() = default;
	virtual TextExtent Measure(const TextBlock& block) = 0;
	// The name in the [url=NAME] whose letters stand at this point, px from the top left of the block; empty for none.
	// Without knowing the letters' places, the first link of the text answers for all of it.
	virtual std::string LinkAt(const TextBlock& block, Vector2 point);
};

// Every sign is half as wide as high, one beyond the Latin ones as wide as high. Serves where no view is linked.
class PlainFonts : public Fonts {
public:
	TextExtent Measure(const TextBlock& block) override;
};

// Mark-up: [RRGGBB] and [RRGGBBAA] up to [-], [b], [u], [sub] with closing tags. Everything else in brackets prints.
namespace Markup {

// A private sign that prints as "[" and never opens a tag.
constexpr std::string_view bracket = "\xEE\x80\x80"; // U+E000

// Makes a text from outside safe inside a marked-up one.
std::string Escape(std::string_view text);
// The length of the tag at the start of the text; 0 when there is none.
size_t TagLength(std::string_view text);
// The text as it prints.
std::string Plain(std::string_view text);

} // namespace Markup
