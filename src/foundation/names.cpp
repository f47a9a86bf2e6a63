#include "foundation/names.h"

bool Util::CheckingSpecialText(std::string_view txt) {
	return txt.find_first_of("~!@#$%^&*()=+|\\/:;?\"<>'") != txt.npos;
}

std::string Util::GetPortraitIndex(int32_t index) {
	return (index <= 9 ? "0" : "") + std::to_string(index);
}

std::string Util::GetPortrait(int32_t index) {
	return "m_" + GetPortraitIndex(index);
}
