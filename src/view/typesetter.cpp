/*
 * Turns a block of text with mark-up into placed letters, underlines and link areas, and remembers
 * the results. Set looks a block up by its key and calls Make when it is new. Make has Read split
 * the text into signs, Shape turn them into clusters, and BreakLines and perhaps BalanceLines
 * divide these into lines; then it places everything. Signs, line breaks and letter numbers share
 * one index, the sign's, while lines count in clusters. Sizes stay unscaled until the letters are
 * placed. Place and LinkAt then relate the finished text to its block.
 */
#include "view/typesetter.h"

#include "engine/styles.h"
#include "engine/utf8.h"
#include "view/line_breaks.h"
#include "view/typeface.h"

#include <algorithm>
#include <cmath>
#include <cstring>

constexpr size_t mostRemembered = 2000;

// A sign of the text with what the mark-up says about it.
struct Typesetter::Sign {
	char32_t sign = 0;
	// Places in the tints and links of the result; -1 for none.
	int16_t tint = -1;
	int16_t link = -1;
	bool bold = false;
	bool underlined = false;
	bool lowered = false;
};

// What cannot be parted: a letter with its marks.
struct Typesetter::Cluster {
	// The first sign it shows, whose tint, link and underline hold for the whole cluster.
	size_t sign = 0;
	float advance = 0;
	std::vector<TypesetText::Letter> letters; // x and y from the writing position
};

// Such signs may hang over the end of a line. The no-break space is not among them: it has no
// letter either, but its width counts.
static bool IsSpace(char32_t sign) {
	return sign == U' ' || sign == U'\u200B' || sign == U'\u3000';
}

// Signs that belong to the font of the letter before them.
static bool Follows(char32_t sign) {
	// Combining marks, joiners and variation selectors must stay in one run with their letter, or
	// HarfBuzz could not place them on it.
	return sign == U' ' || (sign >= 0x0300 && sign <= 0x036F) || (sign >= 0x200B && sign <= 0x200F) ||
	       (sign >= 0xFE00 && sign <= 0xFE0F);
}

// What a bracket stands apart from in languages that part their words.
static bool EndsWord(char32_t sign) {
	return (sign >= U'0' && sign <= U'9') || (sign >= U'A' && sign <= U'Z') || (sign >= U'a' && sign <= U'z') ||
	       sign == U'%' || sign == U')' || sign == U'.' || sign == U'!' || sign == U'?' || sign == U'\u2605' ||
	       (sign >= 0xC0 && sign < 0x2000);
}

// Fonts and finished texts both depend on the language, so all are dropped. Letters point to
// typefaces without owning them: a text set before the change may point to one that is gone and
// has to be set again.
bool Typesetter::SetLanguage(std::string_view name) {
	if (name == language)
		return false;
	language = name;
	gapsBrackets = name != "Korean" && name != "Japanese" && !name.starts_with("Chinese");
	fonts.clear();
	known.clear();
	recent.clear();
	return true;
}

const std::vector<Typesetter::Fallback>& Typesetter::FontsOf(const std::string& font) {
	// A font without a style or without usable files is remembered as an empty list and not looked
	// up again.
	const auto [entry, added] = fonts.try_emplace(font);
	const FontStyle* files = added ? styles.Font(font) : nullptr;
	if (!files)
		return entry->second;
	for (const FontStyle::File& file : files->files) {
		const auto& languages = file.languages;
		// A file that names no languages serves them all. The order of the files is the order in
		// which Shape tries them.
		if (!languages.empty() && std::find(languages.begin(), languages.end(), language) == languages.end())
			continue;
		if (std::shared_ptr<Typeface> typeface = Typeface::Find(file.name, file.face))
			entry->second.push_back({std::move(typeface), file.scale});
	}
	return entry->second;
}

// Tags change the current state, and each sign takes a copy of it.
std::vector<Typesetter::Sign> Typesetter::Read(const TextBlock& block, TypesetText& result) const {
	std::vector<Sign> signs;
	std::vector<int16_t> tints;
	Sign now;
	now.bold = block.bold;
	std::string_view text = block.text;
	while (!text.empty()) {
		const size_t length = block.markup ? Markup::TagLength(text) : 0;
		if (length == 0) {
			now.sign = Utf8::Take(text);
			// A carriage return, alone or with a line feed after it, becomes one line feed.
			if (now.sign == U'\r') {
				now.sign = U'\n';
				if (text.starts_with('\n'))
					text.remove_prefix(1);
			}
			const bool opens = now.sign == U'(' || now.sign == U'[';
			if (now.sign == 0xE000)
				now.sign = U'[';
			if (opens && gapsBrackets && !signs.empty() && EndsWord(signs.back().sign)) {
				Sign gap = now;
				gap.sign = U' ';
				gap.underlined = false;
				signs.push_back(gap);
			}
			// Other control signs, such as tabs, are dropped.
			if (now.sign >= 32 || now.sign == U'\n')
				signs.push_back(now);
			continue;
		}
		const std::string_view tag = text.substr(1, length - 2);
		text.remove_prefix(length);
		if (tag == "-") {
			// Colours nest: the end of one brings back the one around it, and surplus ends leave
			// no tint.
			if (!tints.empty())
				tints.pop_back();
			now.tint = tints.empty() ? int16_t(-1) : tints.back();
		} else if (tag == "b" || tag == "/b") {
			// The end tag goes back to what the block asks for, so a bold block stays bold.
			now.bold = tag == "b" || block.bold;
		} else if (tag == "u" || tag == "/u") {
			now.underlined = tag == "u";
		} else if (tag == "sub") {
			now.lowered = !now.lowered;
		} else if (tag == "/sub") {
			now.lowered = false;
		} else if (tag.starts_with("url=")) {
			// The area stays empty until Make has placed the letters.
			now.link = int16_t(result.links.size());
			result.links.push_back({std::string(tag.substr(4)), {}});
		} else if (tag == "/url") {
			now.link = -1;
		} else {
			Color color = Color::FromHex(tag);
			// Inks are found by red, green and blue alone: 1, 0.5 and 0 give 0xFF8000. The tag's
			// alpha is kept.
			const uint32_t tone = uint32_t(std::lround(color.r * 255)) << 16 |
			                      uint32_t(std::lround(color.g * 255)) << 8 | uint32_t(std::lround(color.b * 255));
			if (const auto ink = result.style->inks.find(tone); ink != result.style->inks.end())
				color = ink->second.WithAlpha(color.a);
			// Equal colours share one place, so tints can be compared by number.
			const auto place = std::find(result.tints.begin(), result.tints.end(), color);
			now.tint = int16_t(place - result.tints.begin());
			if (place == result.tints.end())
				result.tints.push_back(color);
			tints.push_back(now.tint);
		}
	}
	return signs;
}

std::vector<Typesetter::Cluster> Typesetter::Shape(const std::vector<Sign>& signs, const TextBlock& block,
                                                   const TextStyle& style) {
	const std::vector<Fallback>& fallbacks = FontsOf(style.font);
	std::vector<Cluster> clusters;
	// Without a font there are no clusters at all, and the text becomes one empty line.
	if (fallbacks.empty())
		return clusters;
	const float size = block.size > 0 ? block.size : style.size;
	const float spacing = block.spacing + style.spacing;

	// Each sign takes the first font that has it; neighbours of one font are shaped together.
	std::vector<size_t> chosen(signs.size());
	for (size_t i = 0; i < signs.size(); i++) {
		if (i > 0 && Follows(signs[i].sign)) {
			chosen[i] = chosen[i - 1];
			continue;
		}
		const auto has = [&](const Fallback& font) { return font.typeface->Has(signs[i].sign); };
		const auto font = std::find_if(fallbacks.begin(), fallbacks.end(), has);
		// When no font has the sign, the first one shows its glyph for missing signs.
		chosen[i] = font == fallbacks.end() ? 0 : size_t(font - fallbacks.begin());
	}
	std::u32string run;
	// A run ends where the font, boldness or lowering changes. Tints and links do not end it, so
	// kerning works across them.
	for (size_t first = 0; first < signs.size();) {
		if (signs[first].sign == U'\n') {
			// Line feeds get a cluster without letters, for BreakLines to end the line at.
			clusters.push_back({first++, 0, {}});
			continue;
		}
		size_t end = first;
		run.clear();
		while (end < signs.size() && signs[end].sign != U'\n' && chosen[end] == chosen[first] &&
		       signs[end].bold == signs[first].bold && signs[end].lowered == signs[first].lowered)
			run += signs[end++].sign;
		const Fallback& font = fallbacks[chosen[first]];
		// At size 20 and font scale 1 a lowered sign is 16 high and sits 2 pixels deeper.
		const float height = size * font.scale * (signs[first].lowered ? 0.8f : 1.0f);
		const float drop = signs[first].lowered ? size * 0.1f : 0.0f;
		const size_t before = clusters.size();
		for (const ShapedGlyph& glyph : font.typeface->Shape(run)) {
			// The shaper counts from the start of the run, the clusters from the start of the
			// text.
			const size_t sign = first + glyph.cluster;
			if (clusters.size() == before || clusters.back().sign != sign)
				clusters.push_back({sign, spacing, {}});
			Cluster& cluster = clusters.back();
			// A cluster's advance begins with the spacing, which belongs behind it, so it is taken
			// off for the letter's place. Fonts count y upwards and the screen downwards, hence
			// the minus.
			if (!IsSpace(signs[sign].sign) && signs[sign].sign != U'\u00A0')
				cluster.letters.push_back({font.typeface.get(), glyph.glyph, height,
				                           cluster.advance - spacing + glyph.x * height, drop - glyph.y * height, 0,
				                           signs[sign].tint, signs[sign].bold});
			cluster.advance += glyph.advance * height;
		}
		first = end;
	}
	return clusters;
}

namespace {

struct Broken {
	std::vector<std::pair<size_t, size_t>> lines; // clusters
	float width = 0;
	size_t inWords = 0; // lines that end within a word
	bool partedWord = false;
};

// Fills lines up to the room's width; 0 breaks only where the text does.
template<class Cluster, class Sign>
Broken BreakLines(const std::vector<Cluster>& clusters, const std::vector<Sign>& signs,
                  const std::vector<LineBreak>& breaks, float room) {
	Broken result;
	size_t start = 0;
	size_t chance = 0; // the last place at which the line may end
	float width = 0;   // with the spaces at its end
	float solid = 0;   // without them
	float wordEnd = 0; // how much of the line its last whole word ends
	// Closes the line before this cluster and starts the next one with it.
	const auto end = [&](size_t place) {
		result.lines.emplace_back(start, place);
		result.width = std::max(result.width, solid);
		start = chance = place;
		width = solid = wordEnd = 0;
	};
	for (size_t i = 0; i < clusters.size(); i++) {
		const char32_t sign = signs[clusters[i].sign].sign;
		if (sign == U'\n') {
			// The line feed belongs to no line. BalanceLines knows paragraphs by this gap.
			end(i);
			start = chance = i + 1;
			continue;
		}
		// Within a word a line ends only if it would else stay half empty.
		if (const LineBreak at = breaks[clusters[i].sign]; i > start && at != LineBreak::None) {
			if (at == LineBreak::Free)
				wordEnd = width;
			// With a room of 200, a break within a word counts if the last whole word ends before
			// 100.
			if (at == LineBreak::Free || wordEnd < room / 2)
				chance = i;
		}
		// Spaces never force a break, and a line takes at least one cluster however narrow the
		// room, so the loop gets on. The small margin is for rounding.
		if (room > 0 && !IsSpace(sign) && i > start && width + clusters[i].advance > room + 0.01f) {
			if (chance > start) {
				// The line ends earlier: what it loses has to be taken off again.
				const size_t place = chance;
				result.inWords += breaks[clusters[place].sign] == LineBreak::InWord;
				solid = width = 0;
				for (size_t j = start; j < place; j++) {
					width += clusters[j].advance;
					if (!IsSpace(signs[clusters[j].sign].sign))
						solid = width;
				}
				end(place);
				// The loop's own step then leads to the first cluster of the new line. The place
				// lies after the line's start, so it is at least 1.
				i = place - 1; // what goes to the next line may need a break of its own
				continue;
			}
			// No allowed place was found, so the line ends right here. Only signs that are not
			// wide count as a parted word, which keeps Make shrinking.
			result.inWords++;
			result.partedWord = result.partedWord || !IsWide(sign);
			end(i);
		}
		width += clusters[i].advance;
		if (!IsSpace(sign))
			solid = width;
	}
	// A text that ends in a line feed gets an empty last line from this.
	end(clusters.size());
	return result;
}

// Each paragraph keeps its number of lines, made so narrow that no line is left with a single word.
template<class Cluster, class Sign>
Broken BalanceLines(const std::vector<Cluster>& clusters, const std::vector<Sign>& signs,
                    const std::vector<LineBreak>& breaks, const Broken& lines, float widest) {
	Broken result;
	for (size_t line = 0; line < lines.lines.size();) {
		const size_t first = lines.lines[line].first;
		size_t count = 1;
		// Lines of one paragraph touch: each starts at the cluster where the one before ended.
		while (line + count < lines.lines.size() &&
		       lines.lines[line + count].first == lines.lines[line + count - 1].second)
			count++;
		const std::vector<Cluster> paragraph(clusters.begin() + ptrdiff_t(first),
		                                     clusters.begin() + ptrdiff_t(lines.lines[line + count - 1].second));
		Broken best = BreakLines(paragraph, signs, breaks, std::max(widest, lines.width));
		// Halves the span between a width that is too narrow and the best so far until 4 pixels
		// are left. From 300 it tries 225; if that needs more lines, 262.5 is next.
		for (float tooNarrow = best.width / 2; count > 1 && best.width - tooNarrow > 4;) {
			const float room = (best.width + tooNarrow) / 2;
			Broken narrower = BreakLines(paragraph, signs, breaks, room);
			// A trial also fails if it parts more words or if a single cluster sticks out of the
			// room.
			if (narrower.lines.size() > count || narrower.inWords > best.inWords || narrower.width > room + 0.01f)
				tooNarrow = room;
			else
				best = std::move(narrower);
		}
		// The trial counted clusters from the start of the paragraph.
		for (const auto& [start, end] : best.lines)
			result.lines.emplace_back(first + start, first + end);
		result.width = std::max(result.width, best.width);
		line += count;
	}
	return result;
}

} // namespace

std::shared_ptr<const TypesetText> Typesetter::Make(const TextBlock& block) {
	// Static because the result keeps a pointer to its style.
	static const TextStyle plain{.name = "plain", .font = "text", .inks = {}};
	auto result = std::make_shared<TypesetText>();
	result->style = styles.Text(block.style);
	if (!result->style)
		result->style = &plain;
	const TextStyle& style = *result->style;
	const std::vector<Sign> signs = Read(block, *result);
	const std::vector<Cluster> clusters = Shape(signs, block, style);
	// One character for each sign, so a line break is found by the sign's number.
	std::u32string text;
	for (const Sign& sign : signs)
		text += sign.sign;
	const std::vector<LineBreak> breaks = FindLineBreaks(text);

	const float size = block.size > 0 ? block.size : style.size;
	const float height = size * style.lineHeight;
	float scale = 1;
	// The other kinds of room begin with the line feeds of the text alone.
	const bool wraps = block.room == TextRoom::Cut || block.room == TextRoom::Down;
	Broken broken = BreakLines(clusters, signs, breaks, wraps ? block.width : 0);
	if (block.room == TextRoom::Shrink) {
		const auto most = [&] { return block.maxLines > 0 ? size_t(block.maxLines) : SIZE_MAX; };
		const auto fits = [&](const Broken& lines, float at) {
			return lines.lines.size() <= most() && !lines.partedWord &&
			       (block.width <= 0 || lines.width * at <= block.width + 0.01f) &&
			       (block.height <= 0 || float(lines.lines.size()) * height * at <= block.height + 0.01f);
		};
		// A high room is used for more lines before the letters get smaller; else the one line is.
		const bool high = block.height > 0 && block.width > 0;
		// A text 250 wide in a room of 200 ends at a scale of 0.8. Near 0.3 the loop gives up,
		// whether the text fits or not.
		while (!fits(broken, scale) && scale > 0.3f) {
			if (high)
				if (Broken lines = BreakLines(clusters, signs, breaks, block.width / scale); fits(lines, scale)) {
					broken = std::move(lines);
					break;
				}
			scale -= 0.02f;
		}
	}
	const bool breaksLines = block.room == TextRoom::Down || block.room == TextRoom::Shrink;
	if (breaksLines && block.align == TextAlign::Center && block.width > 0 && broken.lines.size() > 1)
		broken = BalanceLines(clusters, signs, breaks, broken, block.width / scale);
	size_t shown = broken.lines.size();
	if (block.maxLines > 0)
		shown = std::min(shown, size_t(block.maxLines));
	// At least one line is shown, and one that lacks less than a tenth of its height still counts:
	// 59 pixels hold three lines of 20.
	if (block.room == TextRoom::Cut && block.height > 0)
		shown = std::min(shown, size_t(std::max(1.0f, std::floor(block.height / height + 0.1f))));
	broken.lines.resize(shown);

	// Line feeds are no letters for the typewriter.
	std::vector<int> numbers(signs.size() + 1);
	// Each entry counts the signs before it, and the last one counts them all: "ab", a line feed
	// and "c" give 0, 1, 2, 2, 3.
	for (size_t i = 0; i < signs.size(); i++)
		numbers[i + 1] = numbers[i] + (signs[i].sign == U'\n' ? 0 : 1);

	const auto isSpace = [&](size_t cluster) { return IsSpace(signs[clusters[cluster].sign].sign); };
	std::vector<float> widths;
	// Works on copies: spaces at the end do not count for the alignment, but stay in the line.
	for (auto [first, end] : broken.lines) {
		while (end > first && isSpace(end - 1))
			end--;
		float width = 0;
		for (size_t i = first; i < end; i++)
			width += clusters[i].advance * scale;
		widths.push_back(width);
		result->extent.width = std::max(result->extent.width, width);
	}
	const float share = block.align == TextAlign::Left ? 0.0f : block.align == TextAlign::Center ? 0.5f : 1.0f;
	for (size_t line = 0; line < broken.lines.size(); line++) {
		const float top = float(line) * height * scale;
		// Seen, the middle of a letter lies 0.35 of its size above the base line, whatever its font says.
		const float base = top + (height / 2 + size * 0.35f) * scale;
		TypesetText::Line& placed = result->lines.emplace_back();
		placed = {result->letters.size(), 0, widths[line], top, base};
		// Lines align within the widest one, not within the block; Place does the rest. A line of
		// 60 in a text of 100 starts at 20 when centred.
		float x = (result->extent.width - widths[line]) * share;
		for (size_t i = broken.lines[line].first; i < broken.lines[line].second; i++) {
			const Cluster& cluster = clusters[i];
			const Sign& sign = signs[cluster.sign];
			const float advance = cluster.advance * scale;
			// A copy, so the cluster's own letters stay unscaled.
			for (TypesetText::Letter letter : cluster.letters) {
				letter.size *= scale;
				letter.x = x + letter.x * scale;
				letter.y = base + letter.y * scale;
				letter.number = numbers[cluster.sign];
				result->letters.push_back(letter);
			}
			if (sign.underlined) {
				// An underline goes on while line and tint stay the same and no gap lies between;
				// otherwise a new one begins.
				TypesetText::Rule* last = result->rules.empty() ? nullptr : &result->rules.back();
				const float y = base + size * 0.12f * scale;
				if (last && last->line == line && last->tint == sign.tint && std::abs(last->x + last->width - x) < 0.1f)
					last->width += advance;
				else
					result->rules.push_back(
					    {x, y, advance, std::max(size * 0.07f * scale, 1.0f), line, numbers[cluster.sign], sign.tint});
			}
			if (sign.link >= 0) {
				Rect& area = result->links[size_t(sign.link)].area;
				const Rect letter{x, top, advance, height * scale};
				// The area grows around all letters of the link, so one that runs over two lines
				// gets a box around both.
				if (area.width <= 0) {
					area = letter;
				} else {
					// The far edges must be known before x moves. The top stays, as lines come
					// from above.
					const float right = std::max(area.x + area.width, letter.x + letter.width);
					const float bottom = std::max(area.y + area.height, letter.y + letter.height);
					area.x = std::min(area.x, letter.x);
					area = {area.x, area.y, right - area.x, bottom - area.y};
				}
			}
			x += advance;
		}
		placed.end = result->letters.size();
	}
	result->extent.height = float(result->lines.size()) * height * scale;
	result->extent.lines = int(result->lines.size());
	result->extent.scale = scale;
	// Spaces and the signs of lines left out count too.
	result->extent.letters = numbers.back();
	return result;
}

// Holds all that Make reads from the block, so a new field that changes the layout has to go in
// here as well. The zero keeps style and text apart: "a" with "bc" is not "ab" with "c". The
// language is missing because SetLanguage empties the memory.
Typesetter::Key Typesetter::KeyOf(const TextBlock& block) {
	const float numbers[] = {block.size, block.spacing, block.width, block.height, float(block.maxLines)};
	const char choices[] = {char(block.room), char(block.align), char(block.markup), char(block.bold)};
	Key key;
	key.reserve(sizeof numbers + sizeof choices + block.style.size() + block.text.size() + 1);
	key.append(reinterpret_cast<const char*>(numbers), sizeof numbers);
	key.append(choices, sizeof choices);
	key.append(block.style).append(1, '\0').append(block.text);
	return key;
}

std::shared_ptr<const TypesetText> Typesetter::Set(const TextBlock& block) {
	Key key = KeyOf(block);
	if (const auto found = known.find(key); found != known.end()) {
		// Moves the entry to the front without copying it, and iterators to it stay valid.
		recent.splice(recent.begin(), recent, found->second);
		return found->second->second;
	}
	recent.emplace_front(std::move(key), Make(block));
	known.emplace(recent.front().first, recent.begin());
	if (recent.size() > mostRemembered) {
		// The key is read from the entry, so the map lets go first. A caller who still holds the
		// text keeps it.
		known.erase(recent.back().first);
		recent.pop_back();
	}
	return recent.front().second;
}

// The height is always centred. A text larger than its block gives negative values and sticks out
// evenly when centred.
Vector2 Typesetter::Place(const TypesetText& text, const TextBlock& block) {
	const float share = block.align == TextAlign::Left ? 0.0f : block.align == TextAlign::Center ? 0.5f : 1.0f;
	return {(block.width - text.extent.width) * share, (block.height - text.extent.height) / 2};
}

// The point counts from the block's corner and link areas from the text's, so the text's place is
// taken off. Empty when no link is there.
std::string Typesetter::LinkAt(const TextBlock& block, Vector2 point) {
	const std::shared_ptr<const TypesetText> text = Set(block);
	const Vector2 letter = point - Place(*text, block);
	for (const TypesetText::Link& link : text->links)
		if (link.area.Contains(letter))
			return link.name;
	return {};
}
