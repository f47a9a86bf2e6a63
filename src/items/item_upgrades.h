#pragma once

#include "data/asset_record.h"
#include "items/item_info.h"

#include <cstdint>
#include <vector>

// What can be made of an item, and what that takes and gives.
namespace Util {

struct NeededItem {
	eItemID itemID;
	int64_t count;
};

// -- Reinforcing: a level costs essences and a material, both in the quality of the item.

bool CanReinforce(const ItemInfo& item);
eItemID GetMaterialByArmorType(eArmorType type);
eItemID GetMaterialForReinforce(const ItemInfo& item);
int64_t GetNeedMaterialCountForReinforce(const ItemInfo& item);
int64_t GetNeedEssenceCountForReinforce(const ItemInfo& item);
// Weapons and armour of quality S take these instead, if the player prefers. Higher levels need more kinds.
std::vector<NeededItem> GetStageJewelsForReinforce(const ItemInfo& item);

// -- Promotion: an item at its highest level becomes one of the next quality.

bool CanPromote(const ItemInfo& item);
bool CanItemPromotion(const ItemInfo& item);
// Stones in the quality of the item.
int64_t GetNeedMaterialCountForPromotion(const ItemInfo& item);
void Promote(ItemInfo& item);

// -- Conversion: so many materials and so much gold make one of the next quality. Of quality S there is no next one.

int64_t GetMaterialAmountForConvert(eItemQuality quality);
int64_t GetGoldAmountForConvert(eItemQuality quality);

// -- Dismantling

bool CanSellItem(const ItemInfo& item);
// Materials bring gold, all else brings essences.
AssetInfoClass GetAssetForSell(const ItemInfo& item);

// -- The shop for materials

struct MaterialPack {
	int32_t amount = 20;
	eAssetType asset = eAssetType::Gold;
	int64_t price = 0; // 0 when it is not for sale

	int64_t GetPriceForSingle() const { return price / amount; }
};
MaterialPack GetMaterialPack(eItemID itemID, eItemQuality quality);

} // namespace Util
