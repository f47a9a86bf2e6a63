#pragma once

#include "data/item_kinds.h"

#include <string>

class ItemInfo;

// What the abilities of items do, in the game's language.
namespace Util {

// Of raid items and talismans. A talisman that raises a stat has a line of stats for it instead.
std::string GetItemSpecialAbilityInfo(const ItemInfo& item);
// The abilities that raid items can have, each with the range of its values.
std::string GetRaidAbilityDesc();

// Of weapons that a magic scroll enchanted: the name with its rank, a tag that colours it, and what it does.
std::string GetItemAbilityName(eItemAbility ability);
std::string GetItemAbilityColor(eItemAbility ability);
std::string GetItemAbilityDesc(eItemAbility ability);

} // namespace Util
