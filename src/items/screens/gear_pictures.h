#pragma once

#include "data/item_kinds.h"
#include "data/unit_kinds.h"

#include <string>

namespace Util {

// What belongs into an empty place of a hero.
std::string GetPictureOfSlot(eEquipSlotType slot, eUnitJob job);

} // namespace Util
