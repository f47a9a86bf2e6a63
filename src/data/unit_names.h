#pragma once

#include "data/unit_kinds.h"

#include <string>

namespace Util {

// What the clips of a hero are called. The look follows the tier; `Max` stands for the tier of the unit's id.
std::string GetAniName(eUnitID unitID, eCardQuality quality);
// The sprite of a hero's portrait.
std::string GetPortraitName(eUnitID unitID, eCardQuality quality);

} // namespace Util
