#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// Signs of UTF-8 texts. What is no UTF-8 reads as U+FFFD, one for each wrong sequence.
namespace Utf8 {

// Takes the first sign off the text; 0 when there is none.
constexpr char32_t Take(std::string_view& text) {
	if (text.empty())
		return 0;
	const auto byte = [&](size_t at) { return at < text.size() ? uint8_t(text[at]) : 0u; };
	const uint32_t first = byte(0);
	if (first < 0x80) {
		text.remove_prefix(1);
		return first;
	}
	const size_t length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
	// Overlong forms, surrogates and values above U+10FFFF show in the second byte.
	const uint32_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
	const uint32_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
	if (first < 0xC2 || first > 0xF4 || byte(1) < low || byte(1) > high) {
		text.remove_prefix(1);
		return 0xFFFD;
	}
	char32_t character = first & (0x7F >> length);
	for (size_t at = 1; at < length; at++) {
		if ((byte(at) & 0xC0) != 0x80) {
			text.remove_prefix(at);
			return 0xFFFD;
		}
		character = character << 6 | (byte(at) & 0x3F);
	}
	text.remove_prefix(length);
	return character;
}
// Bytes of the first and of the last sign.
size_t First(std::string_view text);
size_t Last(std::string_view text);
int Count(std::string_view text);

} // namespace Utf8
