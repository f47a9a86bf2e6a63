#pragma once

#include "data/item_kinds.h"
#include "engine/math.h"

#include <string>

class ItemInfo;

// What items are called, in the game's language, and what they look like.
namespace Util {

std::string GetItemName(const ItemInfo& item);
// In the colour of its quality.
std::string GetItemNameBBCode(const ItemInfo& item);
// With a line below it that tells what the item is for.
std::string GetItemTooltipWithTitle(const ItemInfo& item);
// The letter of its quality, coloured: "[BD00FF]S[-]".
std::string GetItemQualityBBCode(const ItemInfo& item);

// "장비", "재료".
std::string GetItemTypeString(const ItemInfo& item);
// Empty for what has a name of its own.
std::string GetConsumeTypeString(const ItemInfo& item);
// The place on a hero: "무기", "반지".
std::string GetEquipmentTypeString(eEquipmentType type);
std::string GetEquipmentTypeString(eEquipSlotType slot);

// The stats that a rune strengthens: "공격력(주문력),체력".
std::string GetRuneStatString(const ItemInfo& rune);
// The levels that the wearing hero adds, "([00FF00]+2[-])"; empty when there are none.
std::string GetPlusReinforceLevelText(const ItemInfo& item);

// -- The icon. An item without one is not drawn.

std::string GetAtlas(const ItemInfo& item);
std::string GetSprite(const ItemInfo& item);
// For a gem in a socket and for the currency bars.
std::string GetTransparentSprite(const ItemInfo& item);
// That of its quality.
Color GetItemColor(const ItemInfo& item);

} // namespace Util
