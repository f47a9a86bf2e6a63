#pragma once

#include "items/soul_item_record.h"

#include <string>

// A hero's slots for soul equipment, and the material that souls are forged from.
namespace Util {

// Both ring slots take rings.
eSoulItemEquipmentType GetEquipmentType(eSoulItemEquipSlotType slot);
std::string GetEquipmentTypeString(eSoulItemEquipSlotType slot);
// What an empty slot shows.
std::string GetEquipmentSlotTypeIcon(eSoulItemEquipSlotType slot);

std::string GetSoulAtlas();
std::string GetSoulIcon();

} // namespace Util
