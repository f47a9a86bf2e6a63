#pragma once

#include "engine/math.h"

#include <cstdint>
#include <string_view>

namespace ExtensionMethods {

// The place among the widgets that lies over a point of the battle.
Vector2 ToUIPosFromWorldPos(Vector2 point);

// The colour of a tag, "[FF8000]" or "FF8000", with an alpha up to 255. Anything else is logged and gives white.
Color HexToColor(std::string_view hex, uint8_t alpha);

} // namespace ExtensionMethods
