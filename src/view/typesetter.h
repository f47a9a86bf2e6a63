#pragma once

#include "engine/fonts.h"
#include "engine/math.h"

#include <cstdint>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Styles;
class Typeface;
struct FontStyle;
struct TextStyle;

// A text whose letters have their places: px from the top left of its lines, y down.
struct TypesetText {
	struct Letter {
		Typeface* typeface = nullptr;
		uint32_t glyph = 0;
		float size = 0; // of this letter's font
		float x = 0;
		float y = 0;       // base line
		int number = 0;    // how many signs stand before it, for a typewriter
		int16_t tint = -1; // a colour of the mark-up
		bool bold = false;
	};
	struct Line {
		size_t first = 0; // letter
		size_t end = 0;
		float width = 0;
		float top = 0;
		float base = 0;
	};
	// A stroke below letters.
	struct Rule {
		float x = 0;
		float y = 0;
		float width = 0;
		float height = 0;
		size_t line = 0;
		int number = 0;
		int16_t tint = -1;
	};
	// A part that can be tapped.
	struct Link {
		std::string name;
		Rect area{}; // from the top left, y down
	};

	std::vector<Letter> letters;
	std::vector<Line> lines;
	std::vector<Rule> rules;
	std::vector<Link> links;
	std::vector<Color> tints;
	const TextStyle* style = nullptr;
	TextExtent extent;
};

// Breaks texts into lines and places their letters. Measuring and drawing ask the same answer, so a text never takes
// another room than it was given.
class Typesetter : public Fonts {
public:
	explicit Typesetter(const Styles& styles) : styles(styles) {}

	TextExtent Measure(const TextBlock& block) override { return Set(block)->extent; }
	std::string LinkAt(const TextBlock& block, Vector2 point) override;
	std::shared_ptr<const TypesetText> Set(const TextBlock& block);
	// Where the lines' top left corner stands in the block, y down.
	static Vector2 Place(const TypesetText& text, const TextBlock& block);

	// The name of the game's language; fonts follow it. Tells whether it is another one: then the fonts of the texts
	// that were set before may be closed.
	bool SetLanguage(std::string_view name);

private:
	struct Sign;
	struct Cluster;
	struct Fallback {
		std::shared_ptr<Typeface> typeface;
		float scale = 1;
	};
	using Key = std::string;

	std::shared_ptr<const TypesetText> Make(const TextBlock& block);
	std::vector<Sign> Read(const TextBlock& block, TypesetText& result) const;
	std::vector<Cluster> Shape(const std::vector<Sign>& signs, const TextBlock& block, const TextStyle& style);
	const std::vector<Fallback>& FontsOf(const std::string& font);
	static Key KeyOf(const TextBlock& block);

	const Styles& styles;
	std::string language = "Korean";
	bool gapsBrackets = false;
	std::map<std::string, std::vector<Fallback>> fonts;

	// What has been set, the latest first.
	std::list<std::pair<Key, std::shared_ptr<const TypesetText>>> recent;
	std::map<std::string_view, decltype(recent)::iterator> known;
};
