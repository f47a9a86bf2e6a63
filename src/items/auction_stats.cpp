/*
 * Describes the stats of talismans and jewels in the form the auction uses: as a list, as
 * serialized text and as a hash for comparing kinds of items. The text and the hash are both made
 * from the list, so a change there reaches both.
 */
#include "items/auction_stats.h"

#include "foundation/text_hash.h"
#include "items/item_info.h"

std::vector<AuctionItemStatDataClass> Util::GetAuctionItemStatsList(const ItemInfo& item) {
	std::vector<AuctionItemStatDataClass> list;
	const eItemSpecialAbility ability = item.itemSpecialAbility;
	const bool isOfStats =
	    ability >= eItemSpecialAbility::PlusAttack && ability <= eItemSpecialAbility::IncreaseMDamageReduce;
	// A talisman with an ability outside that range of enumerators gets a single entry, which
	// carries the ability and its value and no stat type.
	if (item.IsTalisman() && !isOfStats) {
		list.push_back({.specialStatType = ability, .longStatValue = item.GetItemSpecialAbilityValue()});
		return list;
	}
	if (!item.IsTalisman() && !item.IsJewel())
		return list;
	for (const StatAddInfo& line : item.GetStatAddList()) {
		const eStatValueCalcType calc = line.statValueCalcType;
		const bool isLong = IsLongValueType(line.statType);
		// A talisman's line is a float when it is a percentage, a jewel's when its stat is not of
		// the long type.
		const bool isRate = item.IsTalisman() ? calc == eStatValueCalcType::Percentage : !isLong;
		AuctionItemStatDataClass& entry = list.emplace_back();
		entry.statType = line.statType;
		entry.statValueType = isRate ? eStatValueType::Float : eStatValueType::Long;
		entry.statValueCalcType = calc;
		if (isRate)
			entry.floatStatValue =
			    item.IsTalisman() ? item.GetTalismanFloatValue() : item.GetStatFloatValue(line.statType);
		else
			entry.longStatValue = item.GetStatLongValue(line.statType, calc);
	}
	return list;
}

std::string Util::GetAuctionItemStatsData(const ItemInfo& item) {
	return Serialize(GetAuctionItemStatsList(item));
}

// Only the kinds go into the hash and not the values, so two jewels with the same stats in
// different amounts get the same code. The order of the stats counts, and so do the names of the
// enumerators.
int32_t Util::GetAutionItemStatsHashCode(const ItemInfo& item) {
	std::string kinds = std::to_string(int32_t(GetItemTypeCodeForSearchAuction(item)));
	for (const AuctionItemStatDataClass& entry : GetAuctionItemStatsList(item))
		kinds.append(EnumName(entry.statType))
		    .append(EnumName(entry.specialStatType))
		    .append(EnumName(entry.statValueType))
		    .append(EnumName(entry.statValueCalcType));
	return TextHash(kinds);
}

eAuctionItemType Util::GetItemTypeCodeForSearchAuction(const ItemInfo& item) {
	// Everything that is not a jewel counts as a charm here, even an item for which the list is
	// empty.
	return item.IsJewel() ? eAuctionItemType::SocketJewelry : eAuctionItemType::Charm;
}
