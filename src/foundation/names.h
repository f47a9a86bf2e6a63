#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Util {

// Whether a name that the player typed holds a sign that names may not have.
bool CheckingSpecialText(std::string_view txt);

// "05", "12"
std::string GetPortraitIndex(int32_t index);
// The sprite of a player's portrait: "m_05".
std::string GetPortrait(int32_t index);

} // namespace Util
