/*
 * Turns places, grades and match types into the texts of the rankings, and gives the buffs of the
 * ten best places. Reward tiers are patterns with a gap for the ending of the place, which depends
 * on the language. Buffs are read from tables by place, and the tooltip asks the same functions,
 * so that it shows the values that they return.
 */
#include "data/ranks.h"

#include "data/name_table.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"

#include <span>

namespace {

// In the order of eRankGrade, whose number is the index.
constexpr const char* rankNames[] = {"브론즈2", "브론즈1",  "실버2",      "실버1",  "골드2",
                                     "골드1",   "플래티넘", "다이아몬드", "마스터", "챌린저"};

// In the order of ePvPType. The empty text holds the place of TotalServerPvP, so that the names
// after it keep their numbers.
constexpr const char* pvpNames[] = {
    "일반 PvP",        "시즌 PvP",      "일일 초보자 PvP", "일일 숙련자 PvP", "일일 중수 PvP", "",
    "일일 마스터 PvP", "일일 프로 PvP", "월드 초보자 PvP", "월드 일반 PvP",   "월드 시즌 PvP", "월드 스테이지"};

std::string TierText(int32_t tier, std::span<const char* const> patterns) {
	if (tier < 1 || tier > int32_t(patterns.size()))
		return {};
	// This only picks the ending: tier 1 ends at place 1 and tier 2 at place 3, and 4 stands for
	// all later ones, which end in "th" in English. Tier 2 thus reads "2~" with "3rd" on the next
	// line.
	const int32_t lastPlace = tier == 1 ? 1 : tier == 2 ? 3 : 4;
	return Format(patterns[size_t(tier - 1)], Util::GetRankInfoName(lastPlace));
}

// By place, from the first.
template<size_t count>
float OfPlace(const float (&bonuses)[count], int32_t ranking) {
	// Place 1 reads the first entry; with ten entries, places 0 and 11 both get nothing.
	return ranking >= 1 && ranking <= int32_t(count) ? bonuses[ranking - 1] : 0;
}

} // namespace

std::string Util::GetRankName(eRankGrade grade) {
	return NameIn(rankNames, grade);
}

std::string Util::GetRankIcon(eRankGrade grade) {
	// Icons count from 1: Bronze2 has the number 0 and the icon "1".
	return std::to_string(int32_t(grade) + 1);
}

std::string Util::GetPvPName(ePvPType type) {
	return NameIn(pvpNames, type);
}

std::string Util::GetOrdinal(int32_t ranking) {
	// Languages that are neither multibyte nor English use one translated ending for all places.
	if (!Locale::IsMultibyteLanguage() && Locale::GetCurrentSupportLanguage() != eSupportLanguage::English)
		return Locale::Text("위");
	return ranking == 1 ? "st" : ranking == 2 ? "nd" : ranking == 3 ? "rd" : "th";
}

std::string Util::GetRankInfoName(int32_t ranking) {
	// GetOrdinal gives the English endings for multibyte languages, so those are handled here
	// first.
	return Locale::IsMultibyteLanguage() ? Locale::Text("위") : GetOrdinal(ranking);
}

std::string Util::GetPvPRewardTierString(int32_t tier) {
	static constexpr const char* patterns[] = {
	    "1{0}",           "2~\r\n3{0}",      "4~\r\n20{0}",      "21~\r\n50{0}",     "51~\r\n200{0}",
	    "201~\r\n500{0}", "501~\r\n1000{0}", "1001~\r\n1500{0}", "1501~\r\n2000{0}", "2001{0}~"};
	return TierText(tier, patterns);
}

std::string Util::GetGuildBattleRewardTierString(int32_t tier) {
	static constexpr const char* patterns[] = {"1{0}",          "2~\r\n3{0}",   "4~\r\n8{0}",   "9~\r\n15{0}",
	                                           "16~\r\n25{0}",  "26~\r\n35{0}", "36~\r\n50{0}", "51~\r\n70{0}",
	                                           "71~\r\n100{0}", "101{0}~"};
	return TierText(tier, patterns);
}

float Util::GetTopRankerResistBuff(int32_t ranking) {
	return OfPlace({0.1f, 0.07f, 0.05f, 0.03f, 0.03f, 0.03f, 0.02f, 0.02f, 0.02f, 0.02f}, ranking);
}

float Util::GetTopRankerCooltimeBuff(int32_t ranking) {
	// Falls by half a percentage point with each place, from 7% to 2.5%.
	return OfPlace({0.07f, 0.065f, 0.06f, 0.055f, 0.05f, 0.045f, 0.04f, 0.035f, 0.03f, 0.025f}, ranking);
}

float Util::GetTopRankerGoldBuff(int32_t ranking) {
	return OfPlace({0.3f, 0.25f, 0.2f, 0.15f, 0.15f, 0.15f, 0.1f, 0.1f, 0.1f, 0.1f}, ranking);
}

std::string Util::GetTopRankerBuffInfo(int32_t ranking) {
	const auto line = [](const char* pattern, float gain) {
		// The pattern is translated before the gain goes in, because the text is looked up with
		// its "{0}" still in place.
		return Format(Locale::Text(pattern), ExtensionMethods::ToPlusColorPercent(gain, 0));
	};
	// A place outside the ten still gets all three lines, with gains of zero.
	return Format("[00FF00]{0}({1}{2})[-]\r\n{3}\r\n{4}\r\n{5}", Locale::Text("월드 스테이지 클리어 랭킹 버프"),
	              ranking, GetRankInfoName(ranking), line("상태 이상 저항력 {0}", GetTopRankerResistBuff(ranking)),
	              line("최대 쿨타임 {0}", GetTopRankerCooltimeBuff(ranking)),
	              line("스테이지 골드 획득량 {0}", GetTopRankerGoldBuff(ranking)));
}
