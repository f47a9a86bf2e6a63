/*
 * Works out line breaks in passes over one vector, where entry i speaks of a break between sign i
 * - 1 and sign i. A pass over neighbouring pairs fills it, Thai text then gains breaks from ICU,
 * and two last passes take some away again. The order of the passes matters, since a later one
 * overwrites what an earlier one wrote. Entry 0 stays None, as no sign stands before it.
 */
#include "view/line_breaks.h"

#include <algorithm>
#include <memory>
#include <string>
#include <unicode/ubrk.h>

static bool In(std::u32string_view set, char32_t sign) {
	return set.find(sign) != std::u32string_view::npos;
}

static bool IsThai(char32_t sign) {
	return sign >= 0x0E00 && sign <= 0x0E7F;
}

// Japanese and Chinese: kana, ideographs, their punctuation and full-width forms.
static bool IsIdeograph(char32_t sign) {
	return (sign >= 0x2E80 && sign <= 0x30FF) || (sign >= 0x31F0 && sign <= 0x4DBF) ||
	       (sign >= 0x4E00 && sign <= 0x9FFF) || (sign >= 0xF900 && sign <= 0xFAFF) ||
	       (sign >= 0xFF01 && sign <= 0xFF60) || (sign >= 0x20000 && sign <= 0x3FFFF);
}

static bool IsHiragana(char32_t sign) {
	return sign >= 0x3041 && sign <= 0x309F;
}

static bool IsKatakana(char32_t sign) {
	return sign >= 0x30A1 && sign <= 0x30FF;
}

// Hangul counts here but not in IsIdeograph, so MayBreak finds no break between two Korean
// syllables.
bool IsWide(char32_t sign) {
	return IsIdeograph(sign) || (sign >= 0x1100 && sign <= 0x11FF) || (sign >= 0x3130 && sign <= 0x318F) ||
	       (sign >= 0xAC00 && sign <= 0xD7A3);
}

static constexpr std::u32string_view neverFirst =
    U"!%),.:;?]}¢°·’”†‡›℃∶、。々〉》」』】〕〗〙〛〟゛゜ゝゞ・ーァィゥェォッャュョヮヵヶぁぃぅぇぉっ"
    U"ゃゅょゎ！％），．：；？］｝～…‥—";

static bool MayBreak(char32_t before, char32_t after) {
	constexpr std::u32string_view neverLast = U"([{‘“‹〈《「『【〔〖〘〚〝（［｛＄￥$£¥#@";
	// The order of the tests decides. In a run of spaces this one holds the break back until after
	// the last of them, and the next one then allows it whatever sign follows.
	if (after == U' ' || after == U'\u00A0' || before == U'\u00A0')
		return false;
	if (before == U' ' || before == U'\u200B' || before == U'\u3000')
		return true;
	if (In(neverFirst, after) || In(neverLast, before))
		return false;
	// A digit is not among these, so 3-5 stays whole while a compound word may part after its
	// hyphen.
	if (before == U'-' || before == U'/' || before == U'~')
		return IsWide(after) || (after >= U'a' && after <= U'z') || (after >= U'A' && after <= U'Z');
	return IsIdeograph(before) || IsIdeograph(after);
}

// A Japanese word begins where another script takes over from the last one. Hiragana are its ending, or the particle
// after it; only the polite お and ご stand before a word.
static bool BeginsJapaneseWord(std::u32string_view text, size_t place) {
	const char32_t before = text[place - 1], sign = text[place];
	const auto isPolite = [&](size_t at) {
		return In(U"おご", text[at]) && at + 1 < text.size() && IsIdeograph(text[at + 1]) && !IsHiragana(text[at + 1]);
	};
	if (In(U" \u200B\u3000、。！？…:,.!?", before))
		return true;
	if (before >= U'0' && before <= U'9')
		return false; // what is counted stays with its number
	if (IsHiragana(sign))
		return isPolite(place);
	// In 英雄の剣 a word begins at 剣, because the single の before it is in the list; the け of 付け替え is
	// not. After two or more hiragana a word begins too, unless the last of them is a polite お or
	// ご that belongs to what follows.
	if (IsHiragana(before)) {
		// A single one is a particle or the middle of a verb, as in 付け替え.
		const bool alone = place > 1 && !IsHiragana(text[place - 2]);
		return !isPolite(place - 1) && (!alone || In(U"のをにはがとでもへや", before));
	}
	return IsIdeograph(before) != IsIdeograph(sign) || IsKatakana(before) != IsKatakana(sign);
}

// Thai writes no spaces between words.
static void AddThaiBreaks(std::u32string_view text, std::vector<LineBreak>& breaks) {
	struct Closer {
		void operator()(UBreakIterator* iterator) const { ubrk_close(iterator); }
	};
	UErrorCode error = U_ZERO_ERROR;
	static const std::unique_ptr<UBreakIterator, Closer> words(ubrk_open(UBRK_LINE, "th", nullptr, 0, &error));
	if (!words)
		return;
	std::u16string units;
	// Each sign becomes exactly one unit, if need be a replacement character, so that the
	// positions ICU returns are indices into the text as well.
	for (const char32_t sign : text)
		units += sign > 0xFFFF ? u'\uFFFD' : char16_t(sign);
	error = U_ZERO_ERROR;
	ubrk_setText(words.get(), units.data(), int32_t(units.size()), &error);
	if (U_FAILURE(error))
		return;
	for (int32_t place = ubrk_first(words.get()); place != UBRK_DONE; place = ubrk_next(words.get()))
		if (place > 0 && size_t(place) < text.size() && IsThai(text[size_t(place)]) && IsThai(text[size_t(place) - 1]))
			breaks[size_t(place)] = LineBreak::Free;
}

// The last ideograph of a paragraph takes the one before it along: 召唤 / 英雄, not 召唤英 / 雄.
static void KeepLastTogether(std::u32string_view text, std::vector<LineBreak>& breaks) {
	for (size_t end = text.size(); end > 1; end--) {
		if (end < text.size() && text[end] != U'\n')
			continue;
		// In 召唤英雄。 the full stop at 4 is passed over, so last is 3 and the break before 雄 goes.
		size_t last = end - 1;
		while (last > 0 && In(neverFirst, text[last]))
			last--;
		if (last > 0 && IsIdeograph(text[last]) && IsIdeograph(text[last - 1]))
			breaks[last] = LineBreak::None;
	}
}

// 16h 35m is one time, not two.
static void KeepTimesTogether(std::u32string_view text, std::vector<LineBreak>& breaks) {
	constexpr size_t longestUnit = 3;
	const auto isDigit = [&](size_t place) { return text[place] >= U'0' && text[place] <= U'9'; };
	const auto isUnit = [&](size_t place) {
		return !isDigit(place) && !In(U" \n", text[place]) && !In(neverFirst, text[place]);
	};
	for (size_t space = 2; space + 2 < text.size(); space++) {
		if (text[space] != U' ' || !isDigit(space + 1))
			continue;
		// In "16h 35m" the space is at 3: before steps over the h to the digit at 1, after runs to
		// the m at 6, and the break at 4 goes. A unit of one to three signs must stand before the
		// space, so "5 10m" keeps its break.
		size_t before = space - 1, after = space + 1;
		while (before > 0 && space - before <= longestUnit && isUnit(before))
			before--;
		while (after < text.size() && isDigit(after))
			after++;
		if (before + 1 < space && isDigit(before) && after < text.size() && isUnit(after))
			breaks[space + 1] = LineBreak::None;
	}
}

std::vector<LineBreak> FindLineBreaks(std::u32string_view text) {
	std::vector<LineBreak> breaks(text.size());
	const bool japanese =
	    std::any_of(text.begin(), text.end(), [](char32_t sign) { return IsHiragana(sign) || IsKatakana(sign); });
	// Asked only where MayBreak allows a break. Text without kana is taken for Chinese, whose
	// breaks stay Free.
	const auto isInWord = [&](size_t place) {
		const char32_t before = text[place - 1], after = text[place];
		return before == U'-' ||
		       (japanese && (IsIdeograph(before) || IsIdeograph(after)) && !BeginsJapaneseWord(text, place));
	};
	for (size_t i = 1; i < text.size(); i++)
		if (MayBreak(text[i - 1], text[i]))
			breaks[i] = isInWord(i) ? LineBreak::InWord : LineBreak::Free;
	if (std::any_of(text.begin(), text.end(), IsThai))
		AddThaiBreaks(text, breaks);
	KeepLastTogether(text, breaks);
	KeepTimesTogether(text, breaks);
	return breaks;
}
