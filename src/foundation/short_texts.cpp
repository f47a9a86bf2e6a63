/*
 * Builds short strings; GetGuildIcon takes its number through GetNumber, so index 7 ends in "07"
 * and 12 in "12".
 */
#include "foundation/short_texts.h"

std::string Util::GetNumber(int32_t number) {
	return (number > 9 ? "" : "0") + std::to_string(number);
}

std::string Util::GetNonBreakSpecialChar(std::string_view text) {
	return std::string(text) + "\u00A0";
}

std::string Util::GetGuildIcon(int32_t index) {
	return "Kh_guildCastle_Icon_" + GetNumber(index);
}
