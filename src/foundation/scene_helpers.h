#pragma once

#include "engine/math.h"

#include <cstdint>
#include <string_view>

class Label;

namespace ExtensionMethods {

// The place among the widgets that lies over a point of the battle.
Vector2 ToUIPosFromWorldPos(Vector2 point);

// The colour of a tag, "[FF8000]" or "FF8000", with an alpha up to 255. Anything else is logged and gives white.
Color HexToColor(std::string_view hex, uint8_t alpha);

} // namespace ExtensionMethods

namespace Util {

// How large the label's text prints when nothing limits it.
Vector2 GetTextSize(const Label& label);

// The place of a projectile, with time from 0 at the start to 1 at the end. The arc rises early and by `height`.
Vector2 Bezier(Vector2 startPos, Vector2 endPos, float time, float height);

} // namespace Util
