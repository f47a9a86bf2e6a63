#pragma once

#include "data/asset_record.h"
#include "data/item_kinds.h"

#include <cstdint>
#include <span>
#include <string>

ENUM(eMagicCubeProductID, SocketJewelry3, SocketJewelry, SocketJewelry2, TransformReinforceLevel,
     TransformReinforceLevelB, CombineRaidItemA, CombineRaidItemB, RerollTalisman, Max)

// `Normal`: the materials are used up for a new item. The others work on items that stay.
ENUM(eMagicCubeItemType, Normal, TransferReinforceA, TransferReinforceB, CombineRaidItemA, CombineRaidItemB)

// A recipe of the magic cube: what goes in, what comes out, and the price.
struct MagicCubeInfo {
	eMagicCubeProductID productID;
	eMagicCubeItemType magicCubeItemType;
	const char* productSprite;

	int32_t needMaterialCount;
	eItemType materialItemType; // of the materials and of the result
	eItemQuality materialItemQuality;
	eItemQuality resultItemQuality;

	eAssetType productAsset;
	int64_t productAmount; // a transfer costs by its levels instead

	int32_t materialReinfoceLevel = 0; // the least
	int32_t resultAmount = 1;          // of a transfer: the per cent of the level that arrive

	std::string GetTitle() const;
	std::string GetDescript() const;
};

// All that the cube offers.
std::span<const MagicCubeInfo> GetMagicCubeList();
