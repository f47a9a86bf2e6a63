#include "engine/utf8.h"

#include <cstdint>

static bool Continues(char letter) {
	return (uint8_t(letter) & 0xC0) == 0x80;
}

char32_t Utf8::Take(std::string_view& text) {
	constexpr char32_t unknown = 0xFFFD;
	if (text.empty())
		return 0;
	const auto first = uint8_t(text.front());
	const size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : first >= 0xC0 ? 2 : 0;
	if (length == 0 || length > text.size()) {
		text.remove_prefix(1);
		return unknown;
	}
	char32_t sign = length == 1 ? first : first & (0x7F >> length);
	for (size_t i = 1; i < length; i++) {
		if (!Continues(text[i])) {
			text.remove_prefix(1);
			return unknown;
		}
		sign = sign << 6 | (uint8_t(text[i]) & 0x3F);
	}
	text.remove_prefix(length);
	return sign;
}

size_t Utf8::First(std::string_view text) {
	std::string_view rest = text;
	Take(rest);
	return text.size() - rest.size();
}

size_t Utf8::Last(std::string_view text) {
	size_t start = text.size();
	while (start > 0 && text.size() - start < 4) {
		start--;
		if (!Continues(text[start]))
			break;
	}
	// A torn sign is a sign for each of its bytes.
	return start < text.size() && First(text.substr(start)) == text.size() - start ? text.size() - start
	       : text.empty()                                                          ? 0
	                                                                               : 1;
}

int Utf8::Count(std::string_view text) {
	int count = 0;
	for (; !text.empty(); count++)
		Take(text);
	return count;
}
