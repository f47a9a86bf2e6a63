#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Util {

// Whether a name that the player typed holds a sign that names may not have, such as one that nobody sees.
bool CheckingSpecialText(std::string_view txt);

// How wide a name prints: 10 for each sign, 20 for a Korean, Japanese or Chinese one. Limits of names count in this.
int32_t GetPrintedWidth(std::string_view name);

// Two digits at least: "05", "12".
std::string GetNumber(int32_t number);
inline std::string GetPortraitIndex(int32_t index) {
	return GetNumber(index);
}
// The sprite of a player's portrait: "m_05".
std::string GetPortrait(int32_t index);
// The sprite of a country's flag, and how the player's record names the country: "de".
std::string GetFlag(std::string_view code);
// The sprite of a guild's mark.
std::string GetGuildIcon(int32_t index);

// The sign with a blank behind it at which no line breaks.
std::string GetNonBreakSpecialChar(std::string_view text);

} // namespace Util
