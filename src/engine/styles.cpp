/*
 * Reads style files into the tables of a `Styles` and looks entries up by name. `Load` and
 * `LoadText` fill a fresh object through a `StylesReader` and replace the old one only at the end,
 * so an error leaves the previous styles in force. The reader takes elements in order and checks
 * names against what it has read so far: colours, lengths, fonts and frames must stand before the
 * styles that use them. Its helpers leave a value alone when the text for it is empty, which is
 * how the values of a base survive.
 */
#include "engine/styles.h"

#include "engine/xml.h"

#include <algorithm>
#include <array>
#include <charconv>

// Splits at spaces; several in a row, or at either end, give no empty words, so "39  16" is two
// words and a blank text is none.
static std::vector<std::string> Words(std::string_view text) {
	std::vector<std::string> words;
	while (!text.empty()) {
		// Without a further space `find` gives `npos`, and the minimum turns that into the rest of
		// the text.
		const size_t end = std::min(text.find(' '), text.size());
		if (end > 0)
			words.emplace_back(text.substr(0, end));
		// Also drops the space itself. After the last word there is none, and `remove_prefix` must
		// not go past the end.
		text.remove_prefix(std::min(end + 1, text.size()));
	}
	return words;
}

// Points into the table, so the result holds only until the next `Load` or `LoadText` replaces the
// tables. `std::less<>` lets a view be looked up without making a string of it.
template<class T>
static const T* Find(const std::map<std::string, T, std::less<>>& table, std::string_view name) {
	const auto found = table.find(name);
	return found == table.end() ? nullptr : &found->second;
}

// The names come sorted, as the map keeps them, not in the order of the files.
template<class T>
static std::string Names(const std::map<std::string, T, std::less<>>& table) {
	std::string names;
	for (const auto& [name, entry] : table)
		names += (names.empty() ? "" : ", ") + name;
	return names;
}

// Reads the elements of the styles files. What an element leaves out stays as it is in the style that it is based on.
class StylesReader {
public:
	// Keeps a reference: the `Styles` must outlive the reader.
	explicit StylesReader(Styles& styles) : styles(styles) {}

	// One call per file. The tables are shared by all files of a load, so a name may be used in a
	// later file and must not be defined twice across them. The code after a `Fail`, here and
	// below, counts on it not returning.
	void Read(const XmlElement& root) {
		if (root.name != "Styles")
			root.Fail("expected <Styles>, not <" + root.name + ">");
		for (const XmlElement& element : root.children) {
			if (element.name == "Colors")
				ReadColors(element);
			else if (element.name == "Lengths")
				ReadLengths(element);
			else if (element.name == "Font")
				ReadFont(element);
			else if (element.name == "Text")
				ReadNew(element, styles.texts, &StylesReader::ReadText);
			else if (element.name == "Frame")
				ReadNew(element, styles.frames, &StylesReader::ReadFrame);
			else if (element.name == "Button")
				ReadNew(element, styles.buttons, &StylesReader::ReadButton);
			else if (element.name == "Bar")
				ReadNew(element, styles.bars, &StylesReader::ReadBar);
			else
				element.Fail("expected Colors, Lengths, Font, Text, Frame, Button or Bar, not " + element.name);
		}
	}

private:
	// The common part of texts, frames, buttons and bars: checks the name, starts from a copy of
	// the base or from defaults, and lets `read` put the element's own values on top. The style
	// enters the table last, so it cannot be its own base.
	template<class T>
	void ReadNew(const XmlElement& element, std::map<std::string, T, std::less<>>& table,
	             void (StylesReader::*read)(const XmlElement&, Attributes&, T&)) {
		Attributes attributes = element.Read();
		std::string name;
		std::string base;
		attributes.Get("name", name);
		attributes.Get("base", base);
		if (name.empty() || table.contains(name))
			element.Fail("expected a name that is not used yet, not \"" + name + "\"");
		// A base comes from the same table, thus has the same kind, and must have been read
		// before. It is copied whole; nothing links the two afterwards.
		T style{};
		if (!base.empty())
			style = Known(element, table, base);
		// Has to follow the copy, which brings the name of the base along.
		style.name = name;
		(this->*read)(element, attributes, style);
		// Must come after `read`, which still takes attributes.
		attributes.Finish();
		table.emplace(name, std::move(style));
	}

	// Turns a missing name into an error that lists what could have been used. An empty name is
	// never known, because `ReadNew` and `ReadFont` refuse it; callers for whom empty is allowed
	// test that first.
	template<class T>
	const T& Known(const XmlElement& element, const std::map<std::string, T, std::less<>>& table,
	               const std::string& name) {
		const T* style = Find(table, name);
		if (!style)
			element.Fail("expected one of " + Names(table) + " above this line, not \"" + name + "\"");
		return *style;
	}

	// Each attribute is one colour, its name being the colour's name. Only hex digits are taken
	// here, so a colour cannot refer to another one.
	void ReadColors(const XmlElement& element) {
		for (const Attributes::Entry& entry : element.entries) {
			if (!Color::IsHex(entry.value))
				element.Fail("expected a colour such as FFE28C for " + entry.name + ", not \"" + entry.value + "\"");
			if (!styles.colors.emplace(entry.name, Color::FromHex(entry.value)).second)
				element.Fail("expected a name that is not used yet, not \"" + entry.name + "\"");
		}
	}

	void ReadLengths(const XmlElement& element) {
		Attributes attributes = element.Read();
		for (const Attributes::Entry& entry : element.entries) {
			// The entry is made with 0 first and then filled in place. A second <Lengths> element
			// cannot change a length of the first, since its name is no longer new.
			const auto [length, isNew] = styles.lengths.try_emplace(entry.name);
			if (!isNew)
				element.Fail("expected a name that is not used yet, not \"" + entry.name + "\"");
			attributes.Get(entry.name, length->second);
		}
	}

	// Fonts have no base. The order of the <File/> children is kept, as it is the order of the
	// search for a sign.
	void ReadFont(const XmlElement& element) {
		Attributes attributes = element.Read();
		FontStyle font;
		attributes.Get("name", font.name);
		attributes.Finish();
		for (const XmlElement& child : element.children) {
			Attributes file = child.Read();
			FontStyle::File& entry = font.files.emplace_back();
			std::string languages;
			file.Get("name", entry.name);
			file.Get("face", entry.face);
			file.Get("scale", entry.scale);
			file.Get("languages", languages);
			file.Finish();
			entry.languages = Words(languages);
			if (child.name != "File" || entry.name.empty())
				child.Fail("expected <File name=\"...\"/>");
		}
		if (font.name.empty() || font.files.empty())
			element.Fail("expected a name and at least one <File/>");
		// The name is copied beforehand, because the message may need it after `font` has been
		// moved from.
		if (const std::string name = font.name; !styles.fonts.emplace(name, std::move(font)).second)
			element.Fail("expected a name that is not used yet, not \"" + name + "\"");
	}

	// Inks are added to those of the base; one with the same `from` replaces the inherited colour.
	void ReadText(const XmlElement& element, Attributes& attributes, TextStyle& text) {
		attributes.Get("font", text.font);
		attributes.Get("size", text.size);
		attributes.Get("lineHeight", text.lineHeight);
		attributes.Get("spacing", text.spacing);
		ReadRamp(element, attributes, "color", text.color);
		attributes.Get("outline", text.outline);
		ReadColor(element, attributes, "outlineColor", text.outlineColor);
		attributes.Get("shadow", text.shadow);
		ReadColor(element, attributes, "shadowColor", text.shadowColor);
		// Every text needs a font, its own or that of its base.
		Known(element, styles.fonts, text.font);
		for (const XmlElement& child : element.children) {
			Attributes ink = child.Read();
			std::string from;
			std::string to;
			ink.Get("from", from);
			ink.Get("to", to);
			ink.Finish();
			// `from` must have exactly six digits, as the key of `inks` is 0xRRGGBB without alpha.
			// `to` may have any form that `IsHex` accepts.
			if (child.name != "Ink" || from.size() != 6 || !Color::IsHex(from) || !Color::IsHex(to))
				child.Fail("expected <Ink from=\"BD00FF\" to=\"8A2FC0\"/>");
			// "BD00FF" becomes 0xBD00FF, which is 12386559.
			uint32_t tone = 0;
			std::from_chars(from.data(), from.data() + from.size(), tone, 16);
			text.inks[tone] = Color::FromHex(to);
		}
	}

	void ReadFrame(const XmlElement& element, Attributes& attributes, FrameStyle& frame) {
		// "10" sets all four sides to 10. "10 4" sets left and right to 10, top and bottom to 4.
		// "1 2 3 4" goes left, top, right, bottom. Without padding the values of the base stay.
		if (const std::vector<float> sides = Lengths(element, attributes, "padding"); !sides.empty()) {
			if (sides.size() != 1 && sides.size() != 2 && sides.size() != 4)
				element.Fail("expected 1, 2 (sides, ends) or 4 (left, top, right, bottom) lengths for padding");
			frame.paddingLeft = sides[0];
			frame.paddingTop = sides[sides.size() > 1 ? 1 : 0];
			frame.paddingRight = sides[sides.size() > 2 ? 2 : 0];
			frame.paddingBottom = sides.size() > 2 ? sides[3] : frame.paddingTop;
		}
		ReadLength(element, attributes, "gap", frame.gap);
		ReadLength(element, attributes, "width", frame.width);
		ReadLength(element, attributes, "height", frame.height);
		ReadLength(element, attributes, "radius", frame.radius);
		ReadRamp(element, attributes, "fill", frame.fill);
		static constexpr std::pair<std::string_view, Grain> grains[] = {{"none", Grain::None},
		                                                                {"wood", Grain::Wood},
		                                                                {"parchment", Grain::Parchment},
		                                                                {"cloth", Grain::Cloth},
		                                                                {"stone", Grain::Stone}};
		attributes.Get("grain", frame.grain, grains);
		attributes.Get("grainStrength", frame.grainStrength);
		ReadHaze(element, attributes, "shadow", frame.shadow);
		ReadHaze(element, attributes, "glow", frame.glow);
		ReadHaze(element, attributes, "inner", frame.inner);
		attributes.Get("lip", frame.lip);
		attributes.Get("lipShade", frame.lipShade);
		attributes.Get("shine", frame.shine);
		attributes.Get("shineHeight", frame.shineHeight);
		attributes.Get("edge", frame.edge);
		attributes.Get("spot", frame.spot);
		// Rings are not merged: a single <Ring> of its own drops all those of the base, and
		// without one they are kept.
		if (!element.children.empty())
			frame.rings.clear();
		for (const XmlElement& child : element.children) {
			Attributes line = child.Read();
			FrameStyle::Ring& ring = frame.rings.emplace_back();
			line.Get("width", ring.width);
			ReadRamp(child, line, "color", ring.color);
			line.Get("peak", ring.peak);
			line.Finish();
			if (child.name != "Ring" || ring.width <= 0)
				child.Fail("expected <Ring width=\"7\" color=\"FFE28C 965C1E\"/>");
		}
	}

	// The attributes of the element itself describe the normal state, its children the others. A
	// child changes the state copied from the base, if there is one.
	void ReadButton(const XmlElement& element, Attributes& attributes, ButtonStyle& button) {
		ReadLook(element, attributes, button.normal);
		for (const XmlElement& child : element.children) {
			// Member pointers let one loop read any state; a further state needs a line here and a
			// field in `ButtonStyle`.
			static const std::pair<std::string_view, ButtonLook ButtonStyle::*> states[] = {
			    {"Hover", &ButtonStyle::hover},
			    {"Pressed", &ButtonStyle::pressed},
			    {"Disabled", &ButtonStyle::disabled},
			    {"Chosen", &ButtonStyle::chosen}};
			const auto state = std::find_if(std::begin(states), std::end(states),
			                                [&](const auto& candidate) { return candidate.first == child.name; });
			if (state == std::end(states))
				child.Fail("expected Hover, Pressed, Disabled or Chosen, not " + child.name);
			Attributes look = child.Read();
			ReadLook(child, look, button.*state->second);
			look.Finish();
		}
		// `ReadLook` lets an empty frame pass, which is right for the other states, but the normal
		// one must have a frame.
		Known(element, styles.frames, button.normal.frame);
	}

	// Light, grey and down of a state begin at their defaults or at those of the base's same
	// state; the normal look of this button is not copied into them.
	void ReadLook(const XmlElement& element, Attributes& attributes, ButtonLook& look) {
		attributes.Get("frame", look.frame);
		attributes.Get("text", look.text);
		attributes.Get("light", look.light);
		attributes.Get("grey", look.grey);
		attributes.Get("down", look.down);
		if (!look.frame.empty())
			Known(element, styles.frames, look.frame);
		if (!look.text.empty())
			Known(element, styles.texts, look.text);
	}

	// Only the fill is required; trough, knob and text may stay empty.
	void ReadBar(const XmlElement& element, Attributes& attributes, BarStyle& bar) {
		attributes.Get("trough", bar.trough);
		attributes.Get("fill", bar.fill);
		attributes.Get("knob", bar.knob);
		attributes.Get("text", bar.text);
		attributes.Get("inset", bar.inset);
		if (!bar.trough.empty())
			Known(element, styles.frames, bar.trough);
		Known(element, styles.frames, bar.fill);
		if (!bar.knob.empty())
			Known(element, styles.frames, bar.knob);
		if (!bar.text.empty())
			Known(element, styles.texts, bar.text);
	}

	// Each word may be a named length or a number, also mixed, as in "gap 12". The result is empty
	// when the attribute is missing or blank, and callers then keep what they have.
	std::vector<float> Lengths(const XmlElement& element, Attributes& attributes, std::string_view name) {
		std::string text;
		attributes.Get(name, text);
		std::vector<float> lengths;
		for (const std::string& word : Words(text))
			if (!styles.ReadLength(word, lengths.emplace_back()))
				element.Fail("expected a length for " + std::string(name) + ", not \"" + word + "\"");
		return lengths;
	}

	// For attributes that take a single length; none leaves `length` as it was.
	void ReadLength(const XmlElement& element, Attributes& attributes, std::string_view name, float& length) {
		const std::vector<float> lengths = Lengths(element, attributes, name);
		if (lengths.size() > 1)
			element.Fail("expected one length for " + std::string(name));
		if (!lengths.empty())
			length = lengths.front();
	}

	void ReadColor(const XmlElement& element, Attributes& attributes, std::string_view name, Color& color) {
		std::string text;
		attributes.Get(name, text);
		if (!text.empty())
			color = ColorOf(element, name, text);
	}

	// Gives the colour for a name or hex digits; `name` is the attribute and serves only the
	// message.
	Color ColorOf(const XmlElement& element, std::string_view name, const std::string& text) {
		Color color;
		if (!styles.ReadColor(text, color))
			element.Fail("expected a colour such as FFE28C or one of " + Names(styles.colors) + " for " +
			             std::string(name) + ", not \"" + text + "\"");
		return color;
	}

	// "FFE28C 965C1E": the colour above and the one below; one colour for both.
	void ReadRamp(const XmlElement& element, Attributes& attributes, std::string_view name, Ramp& ramp) {
		std::string text;
		attributes.Get(name, text);
		const std::vector<std::string> words = Words(text);
		if (words.size() > 2)
			element.Fail("expected one or two colours for " + std::string(name));
		// With one word, front and back are the same, so top and bottom get the same colour.
		if (!words.empty())
			ramp = {ColorOf(element, name, words.front()), ColorOf(element, name, words.back())};
	}

	// "39 16 0000008C": over which length it fades, how far it is moved down, its colour.
	void ReadHaze(const XmlElement& element, Attributes& attributes, std::string_view name, Haze& haze) {
		std::string text;
		attributes.Get(name, text);
		const std::vector<std::string> words = Words(text);
		if (words.empty())
			return;
		// The count is tested first, so the words are there when they are read. Size and way down
		// may be named lengths.
		if (words.size() != 3 || !styles.ReadLength(words[0], haze.size) || !styles.ReadLength(words[1], haze.down))
			element.Fail("expected size, way down and colour for " + std::string(name) +
			             ", such as \"39 16 0000008C\"");
		haze.color = ColorOf(element, name, words[2]);
	}

	Styles& styles;
};

// The order in which `ReadXmlOfFeatures` gives the files decides which of them can use the names
// of another.
void Styles::Load(const std::filesystem::path& folder) {
	Styles fresh;
	for (const XmlElement& root : ReadXmlOfFeatures(folder))
		StylesReader(fresh).Read(root);
	*this = std::move(fresh);
}

// Replaces everything loaded before; it does not add to it. `name` goes along to the XML reader.
void Styles::LoadText(const std::string& text, const std::string& name) {
	Styles fresh;
	StylesReader(fresh).Read(ReadXmlText(text, name));
	*this = std::move(fresh);
}

const FrameStyle* Styles::Frame(std::string_view name) const {
	return Find(frames, name);
}

const ButtonStyle* Styles::Button(std::string_view name) const {
	return Find(buttons, name);
}

const BarStyle* Styles::Bar(std::string_view name) const {
	return Find(bars, name);
}

const TextStyle* Styles::Text(std::string_view name) const {
	return Find(texts, name);
}

const FontStyle* Styles::Font(std::string_view name) const {
	return Find(fonts, name);
}

// A named colour comes before hex digits, so a name that looks like digits hides them. `color` is
// untouched when the result is false.
bool Styles::ReadColor(std::string_view text, Color& color) const {
	if (const Color* named = Find(colors, text))
		color = *named;
	else if (Color::IsHex(text))
		color = Color::FromHex(text);
	else
		return false;
	return true;
}

bool Styles::ReadLength(std::string_view text, float& length) const {
	if (const float* named = Find(lengths, text)) {
		length = *named;
		return true;
	}
	float number = 0;
	// The whole text has to be the number: for "12px" the reading ends at the "p", and the text is
	// refused. `length` is written only on success.
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	if (error != std::errc() || end != text.data() + text.size())
		return false;
	length = number;
	return true;
}

// This and the three below give an empty text while their table is empty.
std::string Styles::FrameNames() const {
	return Names(frames);
}

std::string Styles::ButtonNames() const {
	return Names(buttons);
}

std::string Styles::BarNames() const {
	return Names(bars);
}

std::string Styles::TextNames() const {
	return Names(texts);
}
