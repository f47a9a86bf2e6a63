#include "foundation/names.h"

bool Util::CheckingSpecialText(std::string_view txt) {
	return txt.find_first_of("~!@#$%^&*()=+|\\/:;?\"<>'") != txt.npos;
}

std::string Util::GetNumber(int32_t number) {
	return (number <= 9 ? "0" : "") + std::to_string(number);
}

std::string Util::GetPortrait(int32_t index) {
	return "m_" + GetPortraitIndex(index);
}

std::string Util::GetGuildIcon(int32_t index) {
	return "Kh_guildCastle_Icon_" + GetNumber(index);
}

std::string Util::GetNonBreakSpecialChar(std::string_view text) {
	return std::string(text) + "\u00A0";
}
