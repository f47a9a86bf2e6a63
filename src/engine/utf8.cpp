/*
 * Measures and counts the signs of a UTF-8 text by letting Take cut them off a copy of the view.
 */
#include "engine/utf8.h"

#include <cstdint>

static bool Continues(char letter) {
	return (uint8_t(letter) & 0xC0) == 0x80;
}

size_t Utf8::First(std::string_view text) {
	std::string_view rest = text;
	Take(rest);
	return text.size() - rest.size();
}

size_t Utf8::Last(std::string_view text) {
	size_t start = text.size();
	// Four bytes are the longest sign. For E2 82 AC it steps back to E2, and First confirms 3
	// bytes.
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
