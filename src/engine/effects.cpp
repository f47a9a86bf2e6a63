/*
 * Reads palettes, families and effects from XML and builds nodes with particles from the result. A
 * Reader collects entries over the files in turn, so a name has to be defined before it is used.
 * ReadEffect copies a family, adapts the copy and freezes each part into a shared emitter. Effects
 * takes the finished table over at the very end, so an error on the way leaves the old one in
 * place. Make then looks an effect up and hangs one child for each part below a node that stands
 * for the whole.
 */
#include "engine/effects.h"

#include "engine/folders.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/xml.h"

#include <algorithm>

namespace {

using Colors = std::vector<Color>;

Colors ReadColors(const Attributes& attributes, std::string_view text) {
	Colors colors;
	while (!text.empty()) {
		// The last word has no space after it, so its end is the end of the text. "FFE28C
		// FF8A2A00" loses 7 signs in the first round and the remaining 8 in the second.
		const size_t end = std::min(text.find(' '), text.size());
		const std::string_view word = text.substr(0, end);
		if (!Color::IsHex(word))
			attributes.Fail("expected colours such as \"FFE28C FF8A2A00\", not \"" + std::string(word) + "\"");
		colors.push_back(Color::FromHex(word));
		text.remove_prefix(std::min(end + 1, text.size()));
	}
	return colors;
}

// Finds an entry or fails with the names that would have been possible, in alphabetical order.
// Nothing is returned after Fail, so it has to throw. The reference points into the table.
template<class T>
const T& Known(const std::map<std::string, T, std::less<>>& table, const std::string& name, const char* what,
               const Attributes& attributes) {
	const auto found = table.find(name);
	if (found != table.end())
		return found->second;
	std::string names;
	for (const auto& [known, entry] : table)
		names += (names.empty() ? "" : ", ") + known;
	attributes.Fail("expected one of the " + std::string(what) + " " + names + ", not \"" + name + "\"");
}

// Reads the files from top to bottom: palettes and families stand above the effects that use them.
class Reader {
public:
	// Can be called for several roots. The tables stay between the calls, so palettes and families
	// of an earlier file serve the later ones.
	void Read(const XmlElement& root) {
		if (root.name != "Effects")
			root.Fail("expected Effects, not " + root.name);
		for (const XmlElement& element : root.children) {
			Attributes attributes = element.Read();
			std::string name;
			attributes.Get("name", name);
			if (name.empty())
				element.Fail("expected a name");
			if (element.name == "Palette")
				Keep(palettes, name, ReadPalette(attributes), attributes);
			else if (element.name == "Family")
				Keep(families, name, ReadFamily(element, attributes), attributes);
			else if (element.name == "Effect")
				Keep(effects, name, ReadEffect(element, attributes), attributes);
			else
				element.Fail("expected Palette, Family or Effect, not " + element.name);
			attributes.Finish();
		}
	}

	std::map<std::string, Effect, std::less<>> effects;

private:
	// An emitter whose colours and picture an effect can still choose.
	struct Part {
		Emitter emitter;
		// Set when the part names its colours itself. Those of the effect then leave it alone.
		bool ownColors = false;
	};
	// Also the working copy in which ReadEffect puts an effect together.
	struct Family {
		std::vector<Part> parts;
		float duration = 0.5f;
		bool loops = false;
	};

	template<class T>
	static void Keep(std::map<std::string, T, std::less<>>& table, const std::string& name, T entry,
	                 const Attributes& attributes) {
		// `emplace` leaves an existing entry as it is and reports false. As the tables last over
		// all files of a load, the same name in two files fails too.
		if (!table.emplace(name, std::move(entry)).second)
			attributes.Fail("expected " + name + " only once");
	}

	static Colors ReadPalette(Attributes& attributes) {
		std::string text;
		attributes.Get("colors", text);
		Colors colors = ReadColors(attributes, text);
		if (colors.empty())
			attributes.Fail("expected colors");
		return colors;
	}

	Family ReadFamily(const XmlElement& element, Attributes& attributes) const {
		Family family;
		// Duration and looping have to be known before the parts are read, because each part
		// starts from them.
		attributes.Get("duration", family.duration);
		attributes.Get("loops", family.loops);
		ReadParts(element, family);
		return family;
	}

	void ReadParts(const XmlElement& element, Family& family) const {
		for (const XmlElement& child : element.children) {
			if (child.name != "Part")
				child.Fail("expected Part, not " + child.name);
			Attributes attributes = child.Read();
			family.parts.push_back(ReadPart(attributes, family));
			attributes.Finish();
		}
	}

	Part ReadPart(Attributes& attributes, const Family& family) const {
		Part part;
		Emitter& emitter = part.emitter;
		emitter.duration = family.duration;
		emitter.loops = family.loops;
		attributes.Get("picture", emitter.picture);
		attributes.Get("duration", emitter.duration);
		attributes.Get("delay", emitter.delay);
		attributes.Get("rate", emitter.rate);
		attributes.Get("burst", emitter.burst);
		// The 0 stands until ReadEffect puts the emitter's duration in its place. That cannot
		// happen here, as an effect may still stretch the duration.
		emitter.life = 0; // as long as it emits
		attributes.Get("life", emitter.life);
		attributes.Get("lifeSpread", emitter.lifeSpread);
		attributes.Get("speed", emitter.speed);
		attributes.Get("speedSpread", emitter.speedSpread);
		attributes.Get("angle", emitter.angle);
		attributes.Get("spread", emitter.spread);
		attributes.Get("gravity", emitter.gravity);
		attributes.Get("height", emitter.height);
		attributes.Get("radius", emitter.radius);
		attributes.Get("size", emitter.size);
		// Has to follow the reading of `size`: a part that names no size at its end keeps the one
		// it starts with.
		emitter.sizeAtEnd = emitter.size;
		attributes.Get("sizeAtEnd", emitter.sizeAtEnd);
		attributes.Get("turn", emitter.turn);
		attributes.Get("turnSpread", emitter.turnSpread);
		attributes.Get("spin", emitter.spin);
		attributes.Get("adds", emitter.adds);
		attributes.Get("follows", emitter.follows);
		attributes.Get("forward", emitter.forward);
		part.ownColors = attributes.Has("colors");
		if (part.ownColors)
			emitter.colors = ChosenColors(attributes);
		return part;
	}

	// The name of a palette, or colours.
	Colors ChosenColors(Attributes& attributes) const {
		std::string text;
		attributes.Get("colors", text);
		// The first word decides. When it is a hex colour the whole text is read as colours, so a
		// palette named like one, such as "FACADE", cannot be reached. An empty text fails in
		// Known, since no palette has an empty name.
		const Colors colors = !text.empty() && Color::IsHex(text.substr(0, text.find(' ')))
		                          ? ReadColors(attributes, text)
		                          : Known(palettes, text, "palettes", attributes);
		return colors;
	}

	Effect ReadEffect(const XmlElement& element, Attributes& attributes) const {
		Family family;
		if (attributes.Has("family")) {
			std::string name;
			attributes.Get("family", name);
			family = Known(families, name, "families", attributes);
		}
		// The family's own duration is kept before the effect's can replace it. With 0.5 in the
		// family and 1 in the effect, `slower` is 2, and a part that emits for 0.2 emits for 0.4.
		// Delay, rate and a life given in the file are not stretched. A designed duration of 0
		// would divide by zero, so it stretches nothing.
		const float designed = family.duration;
		attributes.Get("duration", family.duration);
		attributes.Get("loops", family.loops);
		const float slower = designed > 0 ? family.duration / designed : 1;
		for (Part& part : family.parts) {
			part.emitter.duration *= slower;
			part.emitter.loops = family.loops;
		}
		// The effect's own parts come after the stretching. They already start from the effect's
		// duration and would otherwise be stretched a second time.
		ReadParts(element, family);
		if (family.parts.empty())
			element.Fail("expected a family or a Part");

		std::string picture;
		attributes.Get("picture", picture);
		float size = 1, turn = 0;
		attributes.Get("size", size);
		attributes.Get("turn", turn);
		Colors colors;
		if (attributes.Has("colors"))
			colors = ChosenColors(attributes);

		Effect effect;
		effect.duration = family.duration;
		effect.loops = family.loops;
		for (Part& part : family.parts) {
			Emitter& emitter = part.emitter;
			// The picture of the effect only fills gaps: a part with its own keeps it.
			if (emitter.picture.empty())
				emitter.picture = picture;
			if (emitter.picture.empty())
				element.Fail("expected a picture: the family leaves it to its effects");
			if (!part.ownColors && !colors.empty())
				emitter.colors = colors;
			// By now the duration is final, so a part without a life gets the stretched one.
			if (emitter.life <= 0)
				emitter.life = emitter.duration;
			emitter.turn += turn;
			// Everything measured in lengths grows together, speed and gravity included, while
			// times stay. At size 2 a particle flies twice as far in the same life, so the effect
			// keeps its shape.
			for (float* length : {&emitter.size, &emitter.sizeAtEnd, &emitter.speed, &emitter.speedSpread,
			                      &emitter.height, &emitter.radius, &emitter.gravity})
				*length *= size;
			// The emitter can be moved out because `family` is a copy. The stored family stays
			// whole for the next effect.
			effect.parts.push_back(std::make_shared<const Emitter>(std::move(emitter)));
		}
		return effect;
	}

	std::map<std::string, Colors, std::less<>> palettes;
	std::map<std::string, Family, std::less<>> families;
};

} // namespace

Effects& Effects::Current() {
	Effects& effects = Game::Current().Slot<Effects>();
	// Loads while the table is empty, so a failed load is tried again at the next call. Effects
	// set by LoadText beforehand keep the folder from being read.
	if (effects.effects.empty())
		effects.Load(Folders::Assets() / "effects");
	return effects;
}

void Effects::Load(const std::filesystem::path& folder) {
	Reader reader;
	for (const XmlElement& root : ReadXmlOfFeatures(folder))
		reader.Read(root);
	// Replaces the whole table instead of adding to it. Pointers that Find gave out before are no
	// longer valid after this.
	effects = std::move(reader.effects);
}

void Effects::LoadText(const std::string& text, const std::string& name) {
	Reader reader;
	reader.Read(ReadXmlText(text, name));
	effects = std::move(reader.effects);
}

const Effect* Effects::Find(std::string_view name) const {
	// The table compares with `std::less<>`, so the view is looked up without making a string of
	// it.
	const auto found = effects.find(name);
	return found == effects.end() ? nullptr : &found->second;
}

Particles* Effects::Make(std::string_view name, Node* parent) const {
	const Effect* effect = Find(name);
	if (!effect)
		return nullptr;
	Node* node = parent->AddChild(std::string(name));
	// It shows nothing itself, but lasts as long as the whole.
	Emitter whole;
	whole.duration = effect->duration;
	whole.loops = effect->loops;
	Particles* particles = node->Add<Particles>(std::make_shared<const Emitter>(std::move(whole)));
	// The children are named after their pictures, so two parts with the same picture give two
	// nodes of the same name.
	for (const auto& part : effect->parts)
		node->AddChild(part->picture)->Add<Particles>(part);
	return particles;
}
