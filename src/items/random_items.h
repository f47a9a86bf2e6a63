#pragma once

#include "items/item_info.h"

#include <cstdint>
#include <span>

class Random;
class UserData;

// Makes new items by chance, which the caller brings: mostly that of the game.
namespace ItemData {

// What an enemy of the stage leaves to this player.
ItemInfo GetRandomItem(Random& random, const UserData& player, int32_t stage);

// One of a quality, as boxes and the cube give it. Each kind has to exist in that quality.
ItemInfo GetRandomWeapon(Random& random, eItemQuality quality);
ItemInfo GetRandomArmor(Random& random, eItemQuality quality);
ItemInfo GetRandomAccessory(Random& random, eItemQuality quality);
ItemInfo GetRandomRune(Random& random, eItemQuality quality);
ItemInfo GetRandomJewel(Random& random, eItemQuality quality);

// A harder boss gives stronger ones; levels count from 1 to 30.
ItemInfo GetNewTalismanItem(Random& random, int32_t bossLevel);

// -- Raid items

// An ability that raid items can have.
struct ItemSpecialAbilityInfo {
	eItemSpecialAbility itemAbility;
	int32_t rate; // of 1000: how often it is not even among those to choose from
	int32_t startValue;
	int32_t endValue;
};
// Weapons have abilities of their own.
std::span<const ItemSpecialAbilityInfo> GetSpecialAbilityList(eEquipmentCategoryType category);

ItemInfo GetNewRaidItem(Random& random, eItemID itemID);
// Rolls the values anew, and the ability too when the item has none.
void SetRaidItemRandomValue(Random& random, ItemInfo& item);

} // namespace ItemData
