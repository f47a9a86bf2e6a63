#include "foundation/locale.h"

std::string Locale::Text(std::string_view korean) {
	return std::string(korean);
}

eSupportLanguage Locale::GetCurrentSupportLanguage() {
	return eSupportLanguage::Korean;
}
