#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

enum class LineBreak : uint8_t {
	None,
	InWord, // for lines that would else stay half empty
	Free
};

// For each sign, whether a line may end before it. Korean breaks between words, Chinese between most signs, Thai
// between the words of a dictionary. Japanese may break between most signs, too, but reads better between words.
std::vector<LineBreak> FindLineBreaks(std::u32string_view text);

// Signs that stand alone when a word of them is longer than a line.
bool IsWide(char32_t sign);
