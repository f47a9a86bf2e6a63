#pragma once

#include "data/item_kinds.h"
#include "data/stats.h"
#include "foundation/record.h"

#include <cstdint>
#include <string>
#include <vector>

class ItemInfo;

// What the auction house knows of an item's stats.
struct AuctionItemStatDataClass {
	eStatType statType{};
	eItemSpecialAbility specialStatType{};
	eStatValueType statValueType{};
	eStatValueCalcType statValueCalcType{};
	int64_t longStatValue = 0;
	float floatStatValue = 0;
	FIELDS(AuctionItemStatDataClass, statType, specialStatType, statValueType, statValueCalcType, longStatValue,
	       floatStatValue)
};

ENUM(eAuctionItemType, All, SocketJewelry, Charm)

namespace Util {

std::vector<AuctionItemStatDataClass> GetAuctionItemStatsList(const ItemInfo& item);
std::string GetAuctionItemStatsData(const ItemInfo& item); // the same as JSON
// The same for all items with the same kinds of stats, whatever their values.
int32_t GetAutionItemStatsHashCode(const ItemInfo& item);
eAuctionItemType GetItemTypeCodeForSearchAuction(const ItemInfo& item);

} // namespace Util
