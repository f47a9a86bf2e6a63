#pragma once

#include "data/outcome.h"
#include "items/inventory_manager.h"

#include <span>
#include <vector>

class UserCharacterInfo;

// The gear of heroes, as the player changes it. An item goes from the bag to a hero or back as a whole, and one that
// the hero refuses stays where it was.
namespace Wardrobe {

// Where it belongs. What was there takes its place in the bag. A talisman goes to the first free slot of its colour.
Outcome Equip(UserCharacterInfo& hero, const ItemInfo* item);
// Those of them that still fit.
Outcome Equip(UserCharacterInfo& hero, std::span<const SelectItemInfo> items);
Outcome UnEquip(UserCharacterInfo& hero, const ItemInfo* worn);
// Slot by slot, as long as there is room.
Outcome UnEquipAll(UserCharacterInfo& hero);

// What the filter takes from the bag, except for what the heroes of the team could wear as an improvement.
std::vector<ItemInfo*> GetSpareItems(UserData& player, const DismantleFilter& filter);

// Talismans stay for good, until they are destroyed.
Outcome EquipTalisman(UserCharacterInfo& hero, const ItemInfo* item, int32_t slot);
Outcome DeleteTalisman(UserCharacterInfo& hero, int32_t slot);
// All of the active set, which also gets new colours. Whoever asks has been paid.
constexpr int64_t resetPrice = 200; // jewels
Outcome ResetTalismans(UserCharacterInfo& hero);

} // namespace Wardrobe
