#pragma once

#include <string_view>
#include <vector>

// For each sign, whether a line may end before it. Korean breaks between words, Japanese and Chinese between most
// signs, Thai between the words of a dictionary.
std::vector<bool> FindLineBreaks(std::u32string_view text);

// Signs that stand alone when a word of them is longer than a line.
bool IsWide(char32_t sign);
