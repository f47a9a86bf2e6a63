#pragma once

#include "items/item_info.h"

#include <optional>
#include <vector>

// The table of all items that can exist. It needs no set-up and never changes; the lists point into it.
namespace ItemData {

// A new piece of each kind and quality.
const std::vector<ItemInfo>& GetItemList();
// Nothing when there is no such kind.
const ItemRow* FindRow(eItemID itemID);

// A new piece, in the lowest quality that there is of it; nothing when there is no such item.
std::optional<ItemInfo> GetItem(eItemID itemID);
std::optional<ItemInfo> GetItem(eItemID itemID, eItemQuality quality);

// What heroes wear, for the collection.
std::vector<const ItemInfo*> GetEquipmentItem(eItemQuality quality);
// What the player can exempt from dismantling: materials, or equipment of one category.
std::vector<const ItemInfo*> GetSellExcludeAllItem(eItemType type, eEquipmentCategoryType category);
std::vector<const ItemInfo*> GetSellExcludeAllItem(eItemType type, eEquipmentCategoryType category,
                                                   eItemQuality quality);
// The materials that enemies drop.
std::vector<const ItemInfo*> GetAllStageDropMaterialList();
// What raids give, weapons first.
std::vector<const ItemInfo*> GetRaidDropItemList();

} // namespace ItemData
