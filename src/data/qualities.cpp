/*
 * Turns qualities and grades into sprite names, colour tags, words and stars. The tables are
 * indexed by the number of the quality, so their order must follow the enums. Grounds and tinted
 * pictures take their ending from the last letter of a frame name, which ties them to the frame
 * functions. The functions at the end work out quality, grade and stars from plain numbers.
 */
#include "data/qualities.h"

#include "data/name_table.h"
#include "foundation/bi.h"
#include "foundation/format.h"

#include <algorithm>

namespace {

// The two scales of seven look the same.
std::string ColorOfSeven(int32_t quality) {
	static constexpr const char* colors[] = {"[FFFFFF]", "[00FF00]", "[0054FF]", "[BD00FF]",
	                                         "[FF0000]", "[00C6FF]", "[FFDB00]"};
	// An empty text means that the table has nothing for this number; white then stands in.
	const char* const color = TextIn(colors, quality);
	return *color ? color : colors[0];
}

std::string NameOfSeven(int32_t quality) {
	static constexpr const char* names[] = {"일반", "고급", "마법", "에픽", "전설", "신비", "신화"};
	return NameIn(names, quality);
}

} // namespace

std::string Util::GetItemQualityFrame(eItemQuality quality) {
	switch (quality) {
	case eItemQuality::B:
		return "quality_b";
	case eItemQuality::A:
		return "quality_a";
	case eItemQuality::S:
		return "quality_s";
	// Takes in numbers outside the enum too, which GetItemQualityByNo can return for high or
	// negative input.
	default:
		return "quality_c";
	}
}

std::string Util::GetItemQualityFrame(eVillageItemQuality quality) {
	static constexpr const char* frames[] = {"bg11", "bg2", "bg3", "bg4", "bg5", "bg6", "bg7"};
	const char* const frame = TextIn(frames, quality);
	return *frame ? frame : frames[0];
}

std::string Util::GetItemQualityFrame(eCardQuality quality) {
	static constexpr const char* frames[] = {"quality_c", "quality_b", "quality_a", "quality_s",
	                                         "quality_l", "quality_m", "quality_g", "quality_s"};
	// Clamped to the nearest end instead of falling back to the first: -1 gives "quality_c" and 9
	// the last entry, "quality_s".
	return frames[std::clamp(int32_t(quality), 0, 7)];
}

std::string Util::GetCountQualityFrame(eCardQuality quality) {
	static constexpr const char* frames[] = {"itemNR_c", "itemNR_b", "itemNR_a", "itemNR_s",
	                                         "itemNR_l", "itemNR_m", "itemNR_g"};
	const char* const frame = TextIn(frames, quality);
	return *frame ? frame : frames[0];
}

std::string Util::GetItemGround(eItemQuality quality) {
	// The last letter of the frame is the tier: "quality_s" gives "item_s". A frame renamed with
	// another ending would change the ground as well.
	return std::string("item_") + GetItemQualityFrame(quality).back();
}

std::string Util::GetQualityPicture(std::string_view picture, eCardQuality quality) {
	return std::string(picture) + '_' + GetItemQualityFrame(quality).back();
}

// Only A departs from the letter of its frame: "glow" becomes "glow_g" for A, but "glow_b" for B.
std::string Util::GetQualityPicture(std::string_view picture, eItemQuality quality) {
	// In the colours of item names, where A is golden.
	return std::string(picture) + '_' + (quality == eItemQuality::A ? 'g' : GetItemQualityFrame(quality).back());
}

std::string Util::GetItemQualityColorCode(eItemQuality quality) {
	switch (quality) {
	case eItemQuality::B:
		return "[00FF00]";
	case eItemQuality::A:
		return "[FFDB00]";
	case eItemQuality::S:
		return "[BD00FF]";
	default:
		return "[FFFFFF]";
	}
}

std::string Util::GetItemQualityColorCode(eCardQuality quality) {
	return ColorOfSeven(int32_t(quality));
}

std::string Util::GetItemQualityColorCode(eVillageItemQuality quality) {
	return ColorOfSeven(int32_t(quality));
}

std::string Util::GetItemQualityName(eCardQuality quality) {
	return NameOfSeven(int32_t(quality));
}

std::string Util::GetItemQualityName(eVillageItemQuality quality) {
	return NameOfSeven(int32_t(quality));
}

std::string Util::GetItemQualityBBCode(eItemQuality itemQuality, const std::string& addString) {
	// A quality without a name shows its number instead of a letter.
	std::string letter(EnumName(itemQuality));
	if (letter.empty())
		letter = std::to_string(int32_t(itemQuality));
	// The added text stands before the closing tag and so takes the colour too.
	return Format("{0}{1} {2}{3}[-]", GetItemQualityColorCode(itemQuality), letter, Locale::Text("등급"), addString);
}

eItemQuality Util::GetItemQualityByNo(const Bi& no) {
	const int64_t number = no.Clamp(INT32_MIN, INT32_MAX);
	// Division in C++ cuts towards zero, so negative numbers are shifted by 3 first to round down:
	// 3 gives 0, 7 gives 1, -1 gives -1 and -5 gives -2.
	return eItemQuality(number >= 0 ? number / 4 : (number - 3) / 4);
}

int32_t Util::GetItemGradeByNo(const Bi& no) {
	// Counts down within each four, for numbers from 1: 1 gives 4, 4 gives 1, and 5 gives 4 again.
	return int32_t(4 - (no.Clamp(INT32_MIN, INT32_MAX) - 1) % 4);
}

int32_t Util::GetStarKind(int32_t grade) {
	// Grades 1 to 5 give kind 1 and grade 6 gives 2; from 31 on it stays at 7.
	return std::clamp((grade - 1) / 5 + 1, 1, 7);
}

std::string Util::GetStarPrefab(int32_t grade) {
	return "StarItem" + std::to_string(GetStarKind(grade));
}

int32_t Util::GetStarCount(int32_t grade) {
	// No remainder means a full row: grade 10 shows five stars, grade 11 one.
	const int32_t count = grade % 5;
	return count == 0 ? 5 : count;
}
