#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Util {

// Two digits at least: "07".
std::string GetNumber(int32_t number);
// The sign, and a blank at which no line breaks.
std::string GetNonBreakSpecialChar(std::string_view text);
// The picture of a guild's mark.
std::string GetGuildIcon(int32_t index);

} // namespace Util
