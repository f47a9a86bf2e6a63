#pragma once

#include "engine/math.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// A colour that changes from the top of a thing to its bottom.
struct Ramp {
	Color top;
	Color bottom;

	bool operator==(const Ramp&) const = default;
};

// Darkness or light round a shape, or inside of it: it fades out over `size` px and is moved `down`.
struct Haze {
	float size = 0;
	float down = 0;
	Color color{0, 0, 0, 0};

	bool operator==(const Haze&) const = default;
};

enum class Grain { None, Wood, Parchment, Cloth, Stone };

// A box of the interface: the room it takes, for layouts, and what it looks like, for the painter. All lengths in px.
struct FrameStyle {
	// One line of the border; `peak` tells at which share of its width it is brightest.
	struct Ring {
		float width = 0;
		Ramp color{};
		float peak = -1;
	};

	std::string name;

	float paddingLeft = 0;
	float paddingTop = 0;
	float paddingRight = 0;
	float paddingBottom = 0;
	float gap = 0;   // between the things in it
	float width = 0; // 0: as its content needs
	float height = 0;

	float radius = 0;
	std::vector<Ring> rings; // from the outside inwards
	Ramp fill{{0, 0, 0, 0}, {0, 0, 0, 0}};
	Grain grain = Grain::None;
	float grainStrength = 0;
	Haze shadow{};
	Haze glow{};   // light round the box
	Haze inner{};  // shadow from the border inwards
	float lip = 0; // the darker lower edge that makes a button thick
	float lipShade = 0.38f;
	float shine = 0; // white at the top, gone at `shineHeight` of the height
	float shineHeight = 0.6f;
	float edge = 0; // a light line below the upper border
	float spot = 0; // a soft light in the middle, for what stands behind a portrait
};

// A button in one state. What a state leaves empty is as in the normal one.
struct ButtonLook {
	std::string frame;
	std::string text;
	float light = 1;
	float grey = 0;
	float down = 0; // px that the whole button sinks
};

struct ButtonStyle {
	std::string name;
	ButtonLook normal;
	ButtonLook hover;
	ButtonLook pressed;
	ButtonLook disabled;
	ButtonLook chosen; // a toggle or tab that is on
};

// A trough, and what fills it.
struct BarStyle {
	std::string name;
	std::string trough; // both are frames; a bar over another one has no trough
	std::string fill;
	std::string knob; // of a slider
	std::string text;
	float inset = 0; // from the trough's edge to its filling
};

struct TextStyle {
	std::string name;
	std::string font;
	float size = 24;
	float lineHeight = 1.28f; // of the size
	float spacing = 0;        // between letters
	Ramp color{};
	float outline = 0;
	Color outlineColor{0, 0, 0, 1};
	float shadow = 0; // px below the letters
	Color shadowColor{0, 0, 0, 0.6f};
	// Colours of the mark-up that would be hard to read on this ground, as 0xRRGGBB, and what to take instead.
	std::map<uint32_t, Color> inks;
};

// The files of a font, in the order in which they are searched for a sign.
struct FontStyle {
	struct File {
		std::string name;
		int face = 0;                       // in a collection
		std::vector<std::string> languages; // as in `eSupportLanguage`; empty: all
		float scale = 1;                    // letters of some fonts are smaller than those of others
	};

	std::string name;
	std::vector<File> files;
};

// Colours, frames, buttons, fonts and lengths of the whole game, read from `assets/styles`, where each feature has
// a file. A name that a style uses and nobody has is refused when it is read, with its line.
class Styles {
public:
	// Throws FileError.
	void Load(const std::filesystem::path& folder);
	void LoadText(const std::string& text, const std::string& name);

	// Nothing when there is none of that name.
	const FrameStyle* Frame(std::string_view name) const;
	const ButtonStyle* Button(std::string_view name) const;
	const BarStyle* Bar(std::string_view name) const;
	const TextStyle* Text(std::string_view name) const;
	const FontStyle* Font(std::string_view name) const;
	// A named colour or hex digits; a named length such as "gap" or digits. Tells whether it is one.
	bool ReadColor(std::string_view text, Color& color) const;
	bool ReadLength(std::string_view text, float& length) const;

	// "window, parchment, list, ...": for messages about a wrong name.
	std::string FrameNames() const;
	std::string ButtonNames() const;
	std::string BarNames() const;
	std::string TextNames() const;

private:
	friend class StylesReader;

	std::map<std::string, FrameStyle, std::less<>> frames;
	std::map<std::string, ButtonStyle, std::less<>> buttons;
	std::map<std::string, BarStyle, std::less<>> bars;
	std::map<std::string, TextStyle, std::less<>> texts;
	std::map<std::string, FontStyle, std::less<>> fonts;
	std::map<std::string, Color, std::less<>> colors;
	std::map<std::string, float, std::less<>> lengths;
};
