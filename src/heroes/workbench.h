#pragma once

#include "data/outcome.h"
#include "items/inventory_manager.h"

#include <cstdint>
#include <vector>

// What the player makes of his items, whether they lie in the bag or a hero wears them. Each press tests everything
// anew, pays, changes the item and tells of it.
namespace Workbench {

// -- One more level, for an item or for the gem in its socket

// The second way takes the jewels of the regions, and is only open to the best weapons and armour.
enum class Way { Essences, StageJewels };

// In the order in which windows list it; empty when the way is closed.
std::vector<ItemCost> GetReinforceCost(const ItemInfo& target, Way way);
Outcome Reinforce(UserData& player, ItemInfo& item, bool gem, Way way);

// The gold for the essences and the material that the bag lacks; 0 when it lacks nothing.
int64_t GetPriceOfMaterials(const UserData& player, const ItemInfo& target);
Outcome BuyMaterials(UserData& player, const ItemInfo& target);

// -- The next grade, for an item at its highest level

ItemCost GetPromotionCost(const ItemInfo& item);
Outcome CanPromote(const ItemInfo& item);
Outcome Promote(UserData& player, ItemInfo& item);

// -- The socket and its gem

constexpr int64_t socketPrice = 100; // jewels
// For who has paid already.
Outcome MakeSocket(UserData& player, ItemInfo& item);
Outcome SetGem(UserData& player, ItemInfo& item, const ItemInfo* gem);
Outcome TakeGem(UserData& player, ItemInfo& item);

// -- Magic scrolls. A weapon keeps its enchantment until a stronger one comes.

// Those in the bag that suit the weapon.
std::vector<ItemInfo*> GetMagicScrollItemList(const UserData& player, const ItemInfo& weapon);
Outcome CanEnchant(const ItemInfo& weapon, const ItemInfo& scroll);
Outcome Enchant(UserData& player, ItemInfo& weapon, const ItemInfo* scroll);

// -- Runes strengthen all heroes, from the slots of the active set

Outcome EquipRune(UserData& player, const ItemInfo* rune);
Outcome UnequipRune(UserData& player, const ItemInfo* rune);

// Whether dismantling has to leave the item alone.
void SetLock(UserData& player, ItemInfo& item, bool locked);

// -- Materials

// What pieces of it turn into.
ItemInfo OfNextQuality(const ItemInfo& material);
// How often all that the bag holds of the material can be turned into the next grade.
int64_t GetConvertCount(const UserData& player, const ItemInfo& material);
Outcome Convert(UserData& player, const ItemInfo& material, int64_t times = 1);

// 0 for what is not for sale.
int64_t GetMaterialPrice(const ItemInfo& material, int64_t amount);
Outcome BuyMaterial(UserData& player, const ItemInfo& material, int64_t amount);

} // namespace Workbench
