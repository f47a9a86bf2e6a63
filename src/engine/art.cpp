/*
 * Answers which picture, clip or sound a name stands for, from an XML list of rules with patterns.
 * ArtReader fills the Rules in passes: folders, figures, then everything else. Picture, FindClip
 * and Sound take the first rule that fits, and the picks that Match collects choose among its
 * entries; units reach their figures through UnitOf. Answers are kept, failed ones too, so a name
 * is searched and noted as unknown once until the next load.
 */
#include "engine/art.h"

#include "engine/folders.h"
#include "engine/xml.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cstdio>
#include <optional>

// Parts lose the spaces round them and empty ones fall away: " a, ,b" cut at commas gives "a" and
// "b".
static std::vector<std::string> Split(std::string_view text, char separator) {
	std::vector<std::string> parts;
	while (!text.empty()) {
		const size_t end = std::min(text.find(separator), text.size());
		std::string_view part = text.substr(0, end);
		while (part.starts_with(' '))
			part.remove_prefix(1);
		while (part.ends_with(' '))
			part.remove_suffix(1);
		if (!part.empty())
			parts.emplace_back(part);
		text.remove_prefix(std::min(end + 1, text.size()));
	}
	return parts;
}

// The letters of a name alone, in lower case: "Mage of Light" and "mageoflight" are the same figure.
static std::string Plain(std::string_view name) {
	std::string plain;
	// The cast keeps bytes above 127 from arriving as negative numbers, for which isalnum is
	// undefined.
	for (const char letter : name)
		if (std::isalnum(uint8_t(letter)))
			plain += char(std::tolower(uint8_t(letter)));
	return plain;
}

namespace {

// Which entry of a list belongs to a name: the number or alternative that its pattern found there. Where a star stood,
// the text itself decides, so that one name always shows the same.
struct Pick {
	uint32_t value = 0;
	bool wraps = false;

	template<class T>
	const T& From(const std::vector<T>& list) const {
		// The list must not be empty. Without wrapping, a value past the end stays at the last
		// entry: 7 in a list of 3 gives index 2; wrapped, it gives 1.
		return list[wraps ? value % list.size() : std::min<size_t>(value, list.size() - 1)];
	}
};

// FNV-1a, which gives the same value in every run. The high bits are folded in at the end because
// a remainder by 2, 4 or 8 looks at the low ones alone.
uint32_t Hash(std::string_view text) {
	uint32_t hash = 2166136261u;
	for (const char letter : text)
		hash = (hash ^ uint8_t(letter)) * 16777619u;
	return hash ^ (hash >> 15);
}

// Compares a name with a pattern: * is any text, # a number, {a,b} one of these.
bool Match(std::string_view pattern, std::string_view name, std::vector<Pick>& picks) {
	// A match must use up the whole name. Picks are filled from left to right, one for each place
	// that varies.
	if (pattern.empty())
		return name.empty();
	const size_t before = picks.size();
	// Takes one choice for the front of the pattern and tries the remainder with it. When that
	// fails, the resize removes this pick and those behind it, so the next attempt finds the list
	// as it was.
	const auto rest = [&](size_t patternLength, size_t nameLength, Pick pick) {
		picks.push_back(pick);
		if (Match(pattern.substr(patternLength), name.substr(nameLength), picks))
			return true;
		picks.resize(before);
		return false;
	};
	if (pattern.front() == '*') {
		// The shortest text is tried first. For "*b" and "Xbb" the star takes "", then "X", and
		// fits with "Xb", whose hash is the pick.
		for (size_t length = 0; length <= name.size(); length++)
			if (rest(1, length, {Hash(name.substr(0, length)), true}))
				return true;
		return false;
	}
	if (pattern.front() == '#') {
		uint32_t number = 0;
		size_t length = 0;
		// Nine digits always fit 32 bits. Digits once taken are not given back, so "#0" does not
		// fit "10".
		while (length < name.size() && length < 9 && std::isdigit(uint8_t(name[length])))
			number = number * 10 + uint32_t(name[length++] - '0');
		// Names count from 1 and lists from 0: "3" picks index 2, while "0" and "1" both pick
		// index 0.
		return length > 0 && rest(1, length, {number > 0 ? number - 1 : 0, false});
	}
	if (pattern.front() == '{') {
		const size_t end = std::min(pattern.find('}'), pattern.size() - 1);
		std::string_view words = pattern.substr(1, end - 1);
		// Alternatives are tried in order, and one counts only if the remainder fits too: for
		// "abc", "{a,ab}c" passes over "a" and picks index 1.
		for (uint32_t index = 0;; index++) {
			const size_t comma = std::min(words.find(','), words.size());
			if (name.starts_with(words.substr(0, comma)) && rest(end + 1, comma, {index, false}))
				return true;
			if (comma == words.size())
				return false;
			words.remove_prefix(comma + 1);
		}
	}
	return !name.empty() && name.front() == pattern.front() && Match(pattern.substr(1), name.substr(1), picks);
}

// What all rules have: the names that they serve, and where they stand.
struct Rule {
	std::string pattern;
	std::string place; // "art/common.xml:7"

	std::string_view File() const { return std::string_view(place).substr(0, place.rfind(':')); }
	// Whether it serves what no other rule names.
	bool IsLast() const { return pattern.starts_with('*'); }
};

std::string PlaceOf(const XmlElement& element) {
	return element.file + ":" + std::to_string(element.line);
}

struct PictureRule : Rule {
	// Empty when the rule holds for every atlas.
	std::vector<std::string> atlases;
	std::vector<std::string> files;
	std::vector<std::string> frames;
	std::vector<std::string> signs;
	std::vector<std::string> shades;
	std::vector<Vector3> faces;
	ArtPicture rest{}; // what does not depend on the name
	bool unit = false; // shows the figure of the unit of this name
};

struct Figure {
	std::string file; // the standing picture
	std::string portrait;
	// Runs may be empty; Action and Blow then make do with `file`.
	std::vector<std::string> idle;
	std::vector<std::string> walk;
	std::vector<std::string> attack;
	std::vector<std::string> skill;
	std::vector<std::string> hit;
	size_t attackBlow = 0; // the picture in which the blow lands
	size_t skillBlow = 0;
};

struct UnitRule : Rule {
	std::vector<std::string> figures;
	std::vector<std::string> shades;
	float size = 1;
	bool skilled = false; // attacks with the figure's second weapon
};

// Here the files are all the frames of one clip, in order; elsewhere a pick takes one of them.
struct ClipRule : Rule {
	std::vector<std::string> files;
};

struct SoundRule : Rule {
	std::vector<std::string> files;
	float volume = 1;
};

// "-bow -bow-attack[1~4]" stands for five names.
std::vector<std::string> Expand(const std::string& text) {
	// Both ends belong to the range, which may also run down: "[3~1]" gives 3, 2, 1. Numbers come
	// out without leading zeros, and only the first bracket of a word is expanded.
	std::vector<std::string> names;
	for (const std::string& word : Split(text, ' ')) {
		const size_t open = word.find('[');
		const size_t middle = word.find('~', open);
		const size_t close = word.find(']', open);
		if (open == std::string::npos || middle == std::string::npos || close == std::string::npos) {
			names.push_back(word);
			continue;
		}
		const int first = std::atoi(word.c_str() + open + 1);
		const int last = std::atoi(word.c_str() + middle + 1);
		for (int number = first; number != last + (first <= last ? 1 : -1); number += first <= last ? 1 : -1)
			names.push_back(word.substr(0, open) + std::to_string(number) + word.substr(close + 1));
	}
	return names;
}

struct ChosenUnit {
	const Figure* figure;
	Color shade;
	float size;
	bool skilled;
};

constexpr int blowFrame = 6; // the seventh of twelve: where the rules deal the damage
constexpr int actionFrames = 12;

} // namespace

struct Art::Rules {
	std::vector<PictureRule> pictures;
	std::map<std::string, Figure> figures; // by plain name
	std::map<std::string, std::string> shortNames;
	std::vector<UnitRule> units;
	std::vector<ClipRule> clips;
	std::vector<SoundRule> sounds;

	// A full name goes before a short one. `at` finds its entry, because a short name is stored
	// only after its figure.
	const Figure* FigureOf(const std::string& plain) const {
		if (const auto figure = figures.find(plain); figure != figures.end())
			return &figure->second;
		const auto full = shortNames.find(plain);
		return full == shortNames.end() ? nullptr : &figures.at(full->second);
	}

	std::optional<ChosenUnit> UnitOf(const std::string& name) const {
		const std::string plain = Plain(name);
		if (plain.empty())
			return std::nullopt;
		// Read has moved rules with a star in front to the end, so the figures' own names come
		// after all narrower rules. Patterns meet the plain name: a capital or a space in one
		// would never fit.
		for (const UnitRule& rule : units) {
			std::vector<Pick> picks;
			// The figures' own names go before rules that take whole families.
			if (rule.IsLast())
				if (const Figure* figure = FigureOf(plain))
					return ChosenUnit{figure, {1, 1, 1, 0}, 1, false};
			if (!Match(rule.pattern, plain, picks))
				continue;
			// A pattern in which nothing varies leaves no pick; this blank one then takes the
			// first entry. Behind other picks it changes nothing, as only the front is read:
			// "archer#" with three figures gives "archer2" the second.
			picks.emplace_back();
			const Color shade =
			    rule.shades.empty() ? Color{1, 1, 1, 0} : Color::FromHex(picks.front().From(rule.shades));
			return ChosenUnit{&figures.at(Plain(picks.front().From(rule.figures))), shade, rule.size, rule.skilled};
		}
		return std::nullopt;
	}
};

// Reads the files of the art list.
class ArtReader {
public:
	explicit ArtReader(Art::Rules& rules) : rules(rules) {}

	// The folders of all roots come first, because paths are put together from them while the rest
	// is read. They are shared: what one root sets holds for the others too.
	void Read(const std::vector<XmlElement>& roots) {
		for (const XmlElement& root : roots)
			ReadFolders(root);
		// Units of one file may have the figures of another.
		for (const XmlElement& root : roots)
			for (const XmlElement& element : root.children)
				if (element.name == "Figures")
					ReadFigures(element);
		for (const XmlElement& root : roots)
			ReadRules(root);
		// The first match wins, so a rule such as "*" must stand behind those of all files, or it
		// would take their names. Otherwise the order of the list remains, as it does for clips
		// and sounds altogether.
		const auto others = [](const Rule& rule) { return !rule.IsLast(); };
		std::stable_partition(rules.pictures.begin(), rules.pictures.end(), others);
		std::stable_partition(rules.units.begin(), rules.units.end(), others);
	}

private:
	void ReadFolders(const XmlElement& root) {
		if (root.name != "Art")
			root.Fail("expected <Art>, not <" + root.name + ">");
		Attributes attributes = root.Read();
		attributes.Get("pictures", pictureFolder);
		attributes.Get("sounds", soundFolder);
		attributes.Get("music", musicFolder);
		attributes.Finish();
	}

	void ReadRules(const XmlElement& root) {
		for (const XmlElement& element : root.children) {
			if (element.name == "Pictures")
				ReadPictures(element);
			else if (element.name == "Units")
				ReadUnits(element);
			else if (element.name == "Clips")
				ReadClips(element);
			else if (element.name == "Sounds")
				ReadSounds(element, soundFolder);
			else if (element.name == "Music")
				ReadSounds(element, musicFolder);
			else if (element.name != "Figures")
				element.Fail("expected Pictures, Figures, Units, Clips, Sounds or Music, not " + element.name);
		}
	}

	std::string PicturePath(const std::string& file) const {
		// With the folder "p", "a/b" becomes "p/a/b.png", and "/a/b.jpg" stays as it is. A shape
		// is no file and gets neither folder nor ending.
		if (file.starts_with("shape:"))
			return file;
		const bool ending = file.ends_with(".jpg") || file.ends_with(".png");
		const bool whole = file.starts_with('/');
		return (whole ? "" : pictureFolder + "/") + file + (ending ? "" : ".png");
	}

	// The group's attributes hold for all its pictures that do not say otherwise.
	void ReadPictures(const XmlElement& element) {
		PictureRule group;
		std::string atlases;
		std::string folder;
		Attributes common = element.Read();
		common.Get("atlas", atlases);
		common.Get("folder", folder);
		ReadLook(common, group);
		common.Finish();
		group.atlases = Split(atlases, ' ');
		for (const XmlElement& child : element.children) {
			PictureRule rule = group;
			rule.place = PlaceOf(child);
			Attributes attributes = child.Read();
			std::string files;
			std::string frames;
			std::string signs;
			std::string shades;
			std::string faces;
			bool none = false;
			attributes.Get("name", rule.pattern);
			attributes.Get("file", files);
			attributes.Get("frame", frames);
			attributes.Get("sign", signs);
			attributes.Get("shade", shades);
			attributes.Get("faces", faces);
			attributes.Get("unit", rule.unit);
			attributes.Get("none", none);
			ReadLook(attributes, rule);
			attributes.Finish();
			// The folder is joined without a slash, so it has to bring its own. Shapes go without
			// it, or PicturePath would not know them.
			for (const std::string& file : Expand(files))
				rule.files.push_back(PicturePath(file.starts_with("shape:") ? file : folder + file));
			rule.frames = Split(frames, ' ');
			rule.signs = Split(signs, ' ');
			rule.shades = Split(shades, ' ');
			for (const std::string& face : Split(faces, ' '))
				rule.faces.push_back(ToFace(child, face));
			rule.rest.kind = none ? ArtPicture::Kind::None : ArtPicture::Kind::Drawn;
			if (child.name != "Picture" || rule.pattern.empty())
				child.Fail("expected <Picture name=\"...\"/>");
			if (!none && !rule.unit && files.empty() && frames.empty() && signs.empty())
				child.Fail("expected a file, a frame, a sign, a unit or none for the picture " + rule.pattern);
			rules.pictures.push_back(std::move(rule));
		}
	}

	// "0.4,0.2,0.3": the middle of the head and its height.
	static Vector3 ToFace(const XmlElement& element, const std::string& text) {
		Vector3 face;
		if (std::sscanf(text.c_str(), "%f,%f,%f", &face.x, &face.y, &face.z) != 3)
			element.Fail("expected a face such as 0.4,0.2,0.3, not \"" + text + "\"");
		return face;
	}

	// Called for the group first and then for each picture's copy of it, so a value that is not
	// given keeps that of the group, or the default.
	static void ReadLook(Attributes& attributes, PictureRule& rule) {
		ArtPicture& look = rule.rest;
		attributes.Get("signStyle", look.signStyle);
		attributes.Get("signShare", look.signShare);
		attributes.Get("border", look.border);
		attributes.Get("width", look.width);
		attributes.Get("height", look.height);
		attributes.Get("figure", look.figure);
		attributes.Get("soft", look.soft);
		attributes.Get("lifted", look.lifted);
		attributes.Get("portrait", look.portrait);
		attributes.Get("landscape", look.landscape);
		attributes.Get("fade", look.fade);
		// Both start from the present part, so that one can be given without the other.
		Vector2 from{look.part.x, look.part.y};
		Vector2 size{look.part.width, look.part.height};
		attributes.Get("from", from);
		attributes.Get("size", size);
		look.part = {from.x, from.y, size.x, size.y};
	}

	void ReadFigures(const XmlElement& element) {
		Attributes common = element.Read();
		std::string folder;
		common.Get("folder", folder);
		common.Finish();
		for (const XmlElement& child : element.children) {
			Attributes attributes = child.Read();
			Figure figure;
			std::string name;
			std::string file;
			attributes.Get("name", name);
			attributes.Get("file", file);
			attributes.Get("portrait", figure.portrait);
			figure.file = PicturePath(folder + file);
			if (!figure.portrait.empty())
				figure.portrait = PicturePath("portraits/" + figure.portrait);
			size_t unused = 0;
			// The other pictures go on from the name of the standing one, or from the stem.
			std::string stem = file;
			attributes.Get("stem", stem);
			// The folder is added only now, because the attribute replaces the whole text. With
			// "units/" and "elf", the part "-walk" leads to "units/elf-walk".
			stem.insert(0, folder);
			ReadRun(attributes, "idle", stem, figure.idle, unused);
			ReadRun(attributes, "walk", stem, figure.walk, unused);
			ReadRun(attributes, "attack", stem, figure.attack, figure.attackBlow);
			ReadRun(attributes, "skill", stem, figure.skill, figure.skillBlow);
			ReadRun(attributes, "hit", stem, figure.hit, unused);
			attributes.Finish();
			if (child.name != "Figure" || name.empty() || file.empty())
				child.Fail("expected <Figure name=\"...\" file=\"...\"/>");
			const std::string plain = Plain(name);
			// Of two figures with the same plain name the later one stays; of two that share a
			// short name the earlier one does, since try_emplace leaves what is there.
			rules.figures[plain] = std::move(figure);
			// "Elvish Marksman" is also called "Marksman", unless another figure is.
			if (const size_t space = name.find(' '); space != std::string::npos)
				rules.shortNames.try_emplace(Plain(std::string_view(name).substr(space)), plain);
		}
	}

	// A bar between two pictures says where the blow lands; else it is a little after the middle.
	void ReadRun(Attributes& attributes, std::string_view name, const std::string& stem,
	             std::vector<std::string>& pictures, size_t& blow) const {
		std::string text;
		attributes.Get(name, text);
		bool marked = false;
		for (const std::string& part : Expand(text)) {
			// The bar is a word of its own. In "-1 -2 | -3 -4" it follows two pictures, so the
			// blow is 2, the index of "-3".
			if (part == "|") {
				blow = pictures.size();
				marked = true;
			} else {
				pictures.push_back(PicturePath(stem + (part == "." ? "" : part)));
			}
		}
		// Three fifths, rounded up: 5 pictures give 3, the fourth. A single one gives 1, which the
		// limit below brings back to 0.
		if (!marked)
			blow = (pictures.size() * 3 + 4) / 5;
		blow = std::min(blow, pictures.empty() ? 0 : pictures.size() - 1);
	}

	void ReadUnits(const XmlElement& element) {
		for (const XmlElement& child : element.children) {
			Attributes attributes = child.Read();
			UnitRule& rule = rules.units.emplace_back();
			std::string names;
			std::string figures;
			std::string shades;
			attributes.Get("name", names);
			attributes.Get("figures", figures);
			attributes.Get("shade", shades);
			attributes.Get("size", rule.size);
			attributes.Get("skilled", rule.skilled);
			attributes.Finish();
			rule.pattern = names;
			rule.place = PlaceOf(child);
			rule.figures = Split(figures, ',');
			rule.shades = Split(shades, ' ');
			if (child.name != "Unit" || names.empty() || rule.figures.empty())
				child.Fail("expected <Unit name=\"...\" figures=\"...\"/>");
			// Needs the figures of all files to be read already. UnitOf relies on this check when
			// it looks them up with `at`.
			for (const std::string& figure : rule.figures)
				if (!rules.figures.contains(Plain(figure)))
					child.Fail("expected a figure of the list, not \"" + figure + "\"");
		}
	}

	void ReadClips(const XmlElement& element) {
		for (const XmlElement& child : element.children) {
			Attributes attributes = child.Read();
			ClipRule& rule = rules.clips.emplace_back();
			rule.place = PlaceOf(child);
			std::string files;
			attributes.Get("name", rule.pattern);
			attributes.Get("file", files);
			for (const std::string& file : Expand(files))
				rule.files.push_back(PicturePath(file));
			attributes.Finish();
			if (child.name != "Clip" || rule.pattern.empty() || rule.files.empty())
				child.Fail("expected <Clip name=\"...\" file=\"...\"/>");
		}
	}

	// Sounds and music differ only in their folder. Both land in one list, where the first match
	// wins, so a name in one can cover the same name in the other. No ending is added to the
	// files.
	void ReadSounds(const XmlElement& element, const std::string& folder) {
		for (const XmlElement& child : element.children) {
			Attributes attributes = child.Read();
			SoundRule& rule = rules.sounds.emplace_back();
			rule.place = PlaceOf(child);
			std::string files;
			attributes.Get("name", rule.pattern);
			attributes.Get("file", files);
			attributes.Get("volume", rule.volume);
			attributes.Finish();
			for (const std::string& file : Expand(files))
				rule.files.push_back(folder + "/" + file);
			if (child.name != "Sound" || rule.pattern.empty())
				child.Fail("expected <Sound name=\"...\" file=\"...\"/>");
		}
	}

	Art::Rules& rules;
	std::string pictureFolder;
	std::string soundFolder;
	std::string musicFolder;
};

// The static is made by the first call alone; if Load throws, nothing is kept and the next call
// reads again.
Art& Art::Current() {
	static Art art = [] {
		Art read;
		read.Load(Folders::Assets() / "art");
		return read;
	}();
	return art;
}

// These stand here because deleting Rules needs its whole type, which the header only declares. A
// new Art has empty rules, so lookups need no test for null; one that was moved from has none.
Art::Art() : rules(std::make_unique<Rules>()) {}
Art::~Art() = default;
Art::Art(Art&&) noexcept = default;
Art& Art::operator=(Art&&) noexcept = default;

// Everything is read into fresh rules first: when that throws, the old list and its answers
// remain. Afterwards the empty Art drops all kept answers, so pointers and references handed out
// before are no longer valid.
void Art::Load(const std::filesystem::path& folder) {
	auto fresh = std::make_unique<Rules>();
	ArtReader(*fresh).Read(ReadXmlOfFeatures(folder));
	*this = Art();
	rules = std::move(fresh);
}

void Art::LoadText(const std::string& text, const std::string& name) {
	auto fresh = std::make_unique<Rules>();
	ArtReader(*fresh).Read({ReadXmlText(text, name)});
	*this = Art();
	rules = std::move(fresh);
}

// -- pictures

const ArtPicture& Art::Picture(const std::string& atlas, const std::string& name) {
	// The entry is made before the search, so that a second call finds it whatever came of the
	// first. The reference stays valid while the map grows.
	const auto [entry, added] = pictures.try_emplace({atlas, name});
	ArtPicture& picture = entry->second;
	if (!added)
		return picture;
	picture.name = name;
	if (name.empty()) {
		picture.kind = ArtPicture::Kind::None;
		return picture;
	}
	for (const PictureRule& rule : rules->pictures) {
		if (!rule.atlases.empty() && std::find(rule.atlases.begin(), rule.atlases.end(), atlas) == rule.atlases.end())
			continue;
		std::vector<Pick> picks;
		if (!Match(rule.pattern, name, picks))
			continue;
		picture = rule.rest;
		picture.name = name;
		// The first thing that varies in a name chooses the picture, the last one the colour.
		if (picks.empty())
			picks.emplace_back();
		// For "gem#_{red,blue}" and the name "gem3_blue" the picks are 2 and 1: the third file,
		// face, frame and sign, but the second shade.
		if (!rule.files.empty())
			picture.file = picks.front().From(rule.files);
		// The star takes the whole name that was asked for, so one rule can serve a folder of
		// pictures.
		if (const size_t star = picture.file.find('*'); star != std::string::npos)
			picture.file.replace(star, 1, name);
		if (!rule.faces.empty())
			picture.face = picks.front().From(rule.faces);
		if (!rule.frames.empty())
			picture.frame = picks.front().From(rule.frames);
		if (!rule.signs.empty())
			picture.sign = picks.front().From(rule.signs);
		if (!rule.shades.empty())
			picture.shade = Color::FromHex(picks.back().From(rule.shades));
		// The unit's picture and shade go over what the rule has set. A portrait is preferred;
		// without one the standing figure is shown and marked as such.
		if (rule.unit) {
			const std::optional<ChosenUnit> unit = rules->UnitOf(name);
			if (!unit)
				continue;
			picture.figure = unit->figure->portrait.empty();
			picture.file = picture.figure ? unit->figure->file : unit->figure->portrait;
			picture.shade = unit->shade;
		}
		return picture;
	}
	unknown.push_back(atlas + "/" + name);
	return picture;
}

// -- clips

const ArtFrame& ArtClip::At(float share) const {
	// Of 12 frames, share 0.5 gives index 6; share 1 would give 12 and is held at 11. The clip
	// must have frames.
	const auto place = size_t(std::max(share, 0.0f) * float(frames.size()));
	return frames[std::min(place, frames.size() - 1)];
}

static std::vector<ArtFrame> ToFrames(const std::vector<std::string>& files) {
	std::vector<ArtFrame> frames;
	for (const std::string& file : files)
		frames.push_back({file});
	return frames;
}

// The pictures before the blow share the frames before it, the others the rest.
static std::vector<ArtFrame> Blow(const Figure& figure, const std::vector<std::string>& pictures, size_t blow) {
	std::vector<ArtFrame> frames(actionFrames);
	if (pictures.empty()) {
		// Without pictures of its own, a figure draws back and lunges.
		static constexpr std::array<int, actionFrames> way = {-2, -4, -6, -6, -3, 5, 12, 11, 9, 6, 3, 1};
		for (size_t i = 0; i < frames.size(); i++)
			frames[i] = {figure.file, 0, way[i]};
		return frames;
	}
	for (size_t i = 0; i < frames.size(); i++) {
		// 5 pictures with the blow at 3 are shown as 0 0 1 1 2 2, then 3 3 3 4 4 4, so the blow
		// falls in frame 6 whatever their number. `after` is 0 up to there; without the min it
		// would wrap round.
		const size_t after = i - std::min<size_t>(i, blowFrame);
		size_t picture =
		    i < blowFrame ? i * blow / blowFrame : blow + after * (pictures.size() - blow) / (actionFrames - blowFrame);
		frames[i] = {pictures[picture]};
	}
	if (pictures.size() < 5) {
		frames.front() = {figure.file};
		frames.back() = {figure.file};
	}
	return frames;
}

static std::vector<ArtFrame> Action(const ChosenUnit& unit, std::string_view action) {
	const Figure& figure = *unit.figure;
	std::vector<ArtFrame> frames;
	if (action == "Idle" || action == "idle") {
		frames = ToFrames(figure.idle);
		if (frames.empty()) {
			frames.assign(12, {figure.file});
			for (size_t i = 6; i < frames.size(); i++)
				frames[i].sunk = true;
		}
	} else if (action == "Walk" || action == "walk" || action == "carry") {
		frames = ToFrames(figure.walk);
		if (frames.empty())
			for (const int lift : {0, 3, 4, 3, 0, 3, 4, 3})
				frames.push_back({figure.file, lift});
	} else if (action == "Hit") {
		frames.assign(actionFrames, {figure.hit.empty() ? figure.file : figure.hit.front(), 0, -4});
		for (size_t i = 8; i < frames.size(); i++)
			frames[i] = {figure.file};
	} else {
		const bool first = action == "AttackSE" || action == "attack";
		// A skilled unit swaps its weapons: its attack shows the skill pictures and its skill
		// those of the attack. A figure without skill pictures uses the attack for both.
		const bool second = first == unit.skilled && !figure.skill.empty();
		frames = second ? Blow(figure, figure.skill, figure.skillBlow) : Blow(figure, figure.attack, figure.attackBlow);
	}
	return frames;
}

const ArtClip* Art::FindClip(const std::string& sheet, const std::string& name) {
	// As in Picture, the entry comes before the search; a null one remembers that nothing was
	// found. An empty name is not noted as unknown.
	const auto [entry, added] = clips.try_emplace({sheet, name});
	if (!added || name.empty())
		return entry->second.get();
	for (const ClipRule& rule : rules->clips) {
		std::vector<Pick> picks;
		if (!Match(rule.pattern, name, picks))
			continue;
		entry->second = std::make_unique<ArtClip>();
		entry->second->frames = ToFrames(rule.files);
		return entry->second.get();
	}
	for (const std::string_view action :
	     {"Idle", "Walk", "AttackSE", "Skill1", "Skill", "Hit", "idle", "walk", "carry", "attack"}) {
		if (!name.ends_with(action))
			continue;
		// "NewArcher1Idle" leaves "NewArcher1", and the sheet is not asked; a bare "Idle" leaves
		// nothing, and the sheet names the unit.
		const std::string unit = name.substr(0, name.size() - action.size());
		if (const std::optional<ChosenUnit> chosen = rules->UnitOf(unit.empty() ? sheet : unit)) {
			entry->second = std::make_unique<ArtClip>();
			ArtClip& clip = *entry->second;
			clip.frames = Action(*chosen, action);
			clip.standing = chosen->figure->file;
			clip.shade = chosen->shade;
			clip.size = chosen->size;
			// Eight frames a second: 12 frames breathe in 1.5 seconds.
			clip.seconds = action == "Idle" || action == "idle" ? float(clip.frames.size()) / 8 : 0;
		}
		break;
	}
	if (!entry->second)
		unknown.push_back(sheet + "/" + name);
	return entry->second.get();
}

// -- sounds

const ArtSound* Art::Sound(const std::string& name) {
	const auto [entry, added] = sounds.try_emplace(name);
	if (!added || name.empty())
		return entry->second.get();
	for (const SoundRule& rule : rules->sounds) {
		std::vector<Pick> picks;
		if (!Match(rule.pattern, name, picks))
			continue;
		picks.emplace_back();
		entry->second = std::make_unique<ArtSound>();
		// A rule without files still gives a sound, with an empty file; only a name without a rule
		// gives null.
		if (!rule.files.empty())
			entry->second->file = picks.front().From(rule.files);
		entry->second->volume = rule.volume;
		return entry->second.get();
	}
	unknown.push_back("sounds/" + name);
	return nullptr;
}

// Files come as the rules hold them, so "shape:" entries, stars not yet replaced and repeated
// names can be among them.
std::vector<std::string> Art::Files() const {
	std::vector<std::string> files;
	const auto add = [&](const std::vector<std::string>& more) { files.insert(files.end(), more.begin(), more.end()); };
	for (const PictureRule& rule : rules->pictures)
		add(rule.files);
	for (const auto& [name, figure] : rules->figures) {
		files.push_back(figure.file);
		if (!figure.portrait.empty())
			files.push_back(figure.portrait);
		for (const auto* run : {&figure.idle, &figure.walk, &figure.attack, &figure.skill, &figure.hit})
			add(*run);
	}
	for (const ClipRule& rule : rules->clips)
		add(rule.files);
	for (const SoundRule& rule : rules->sounds)
		add(rule.files);
	return files;
}

// Names that a pattern serves, one for each thing that can stand in its places.
static std::vector<std::string> Examples(std::string_view pattern) {
	// Expands the first place and calls itself for the remainder: "a{b,c}#" gives "ab1" and "ac1".
	// A star is tried only as "x".
	const size_t place = pattern.find_first_of("*#{");
	if (place == pattern.npos)
		return {std::string(pattern)};
	std::vector<std::string> words = {pattern[place] == '#' ? "1" : "x"};
	size_t end = place + 1;
	if (pattern[place] == '{') {
		end = pattern.find('}') + 1;
		words = Split(pattern.substr(place + 1, end - place - 2), ',');
	}
	std::vector<std::string> names;
	for (const std::string& rest : Examples(pattern.substr(end)))
		for (const std::string& word : words)
			names.push_back(std::string(pattern.substr(0, place)) + word + rest);
	return names;
}

template<class T, class Serves>
static void AddHidden(const std::vector<T>& rules, const Serves& serves, std::vector<std::string>& hidden) {
	// The rules stand in the order of the lookups. The search ends at the rule itself at the
	// latest, so `first` can always be read. A taker in the same file is not reported.
	for (const T& rule : rules)
		for (const std::string& name : Examples(rule.pattern)) {
			std::vector<Pick> picks;
			const auto first = std::find_if(rules.begin(), rules.end(), [&](const T& other) {
				return &other == &rule || (serves(other, rule) && Match(other.pattern, name, picks));
			});
			if (first->File() != rule.File())
				hidden.push_back(name + " of " + rule.place + " is taken by " + first->place);
		}
}

std::vector<std::string> Art::Hidden() const {
	std::vector<std::string> hidden;
	const auto anywhere = [](const Rule&, const Rule&) { return true; };
	// A rule for certain atlases does not hide one for all of them: find_first_of finds nothing in
	// an empty list, and the other atlases still reach that rule.
	const auto inItsAtlases = [](const PictureRule& other, const PictureRule& rule) {
		return other.atlases.empty() ||
		       std::find_first_of(other.atlases.begin(), other.atlases.end(), rule.atlases.begin(),
		                          rule.atlases.end()) != other.atlases.end();
	};
	AddHidden(rules->pictures, inItsAtlases, hidden);
	AddHidden(rules->units, anywhere, hidden);
	AddHidden(rules->clips, anywhere, hidden);
	AddHidden(rules->sounds, anywhere, hidden);
	return hidden;
}
