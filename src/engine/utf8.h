#pragma once

#include <string>
#include <string_view>

// Signs of UTF-8 texts. A byte that belongs to no sign counts as one and reads as U+FFFD.
namespace Utf8 {

// Takes the first sign off the text.
char32_t Take(std::string_view& text);
// Bytes of the first and of the last sign.
size_t First(std::string_view text);
size_t Last(std::string_view text);
int Count(std::string_view text);

} // namespace Utf8
