#pragma once

#include "data/pvp_record.h"

#include <cstdint>
#include <string>

// Names and rewards of places in rankings. A place counts from 1.
namespace Util {

std::string GetRankName(eRankGrade grade);
std::string GetRankIcon(eRankGrade grade);
// Empty for the types that have no name.
std::string GetPvPName(ePvPType type);

// What follows the number of a place: "st" or "th" in English and wherever "위" is usual, elsewhere what the language
// puts there. Each place above the third ends in "th".
std::string GetOrdinal(int32_t ranking);
// The same, and "위" where that is usual.
std::string GetRankInfoName(int32_t ranking);
// The places that a tier of rewards goes to, from 1 to 10: "4~", and "20위" on the next line.
std::string GetPvPRewardTierString(int32_t tier);
std::string GetGuildBattleRewardTierString(int32_t tier);

// What the ten best of the world's stage ranking get, as fractions.
float GetTopRankerResistBuff(int32_t ranking);
float GetTopRankerCooltimeBuff(int32_t ranking);
float GetTopRankerGoldBuff(int32_t ranking);
// All three, for a tooltip.
std::string GetTopRankerBuffInfo(int32_t ranking);

} // namespace Util
