#pragma once

#include "engine/math.h"
#include "foundation/enum.h"

#include <array>
#include <cstdint>
#include <string>

class Random;

ENUM(eTalismanSlotType, Weapon, Helmet, Glove, Armor, Pant, Boots, Max)
// A talisman fits a slot of its colour.
ENUM(eTalismanColorType, Aqua, Green, Purple, Red)

namespace Util {

// The slots that open with a hero's promotion, in this order.
constexpr std::array<eTalismanSlotType, 3> GetToExpandTalismanSlots() {
	return {eTalismanSlotType::Armor, eTalismanSlotType::Pant, eTalismanSlotType::Boots};
}

// The promotion grade at which such a slot opens.
constexpr int32_t GetPromoteLevelToExpandTalisSlot(eTalismanSlotType slot) {
	return slot == eTalismanSlotType::Pant ? 20 : slot == eTalismanSlotType::Boots ? 25 : 15;
}

// Draws the colours of a set of slots. Each colour is among them.
std::array<eTalismanColorType, 6> GetRandomTalismanFrameColors(Random& random);

// What a slot of the colour is drawn in.
Color GetTalismanFrameColor(eTalismanColorType color);
// The same as a tag that colours the text after it, "[00FFE6]".
std::string GetTalismanBBColorType(eTalismanColorType color);
// The colour's name, written in it.
std::string GetTalismanColorTypeTextWithColor(eTalismanColorType color);

} // namespace Util
