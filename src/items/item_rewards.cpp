/*
 * Converts between items and reward records, and uses those records to mail items, to count what a
 * player holds and to report what is short. A record keeps the seeds and the ability rather than
 * finished stats, so `ToItem` has to work the stats out again.
 */
#include "items/item_rewards.h"

#include "data/mail_data.h"
#include "data/user_data.h"
#include "items/item_data.h"
#include "items/user_inventory_data.h"

#include <algorithm>

// A count of zero or less still goes out as one piece.
AssetInfoClass Util::ToReward(const ItemInfo& item) {
	return {.assetType = eAssetType::Item,
	        .amount = std::max(item.itemCount, 1),
	        .itemID = int32_t(item.row->itemID),
	        .itemQuility = int32_t(item.itemQuality),
	        .reinforce = item.reinforceLevel,
	        .randomSeed = item.randomSeed,
	        .randomSeed2 = item.randomSeed2,
	        .itemSpecialAbility = int32_t(item.itemSpecialAbility),
	        .binded = item.isBinded};
}

std::optional<ItemInfo> Util::ToItem(const AssetInfoClass& reward) {
	std::optional<ItemInfo> item = ItemData::GetItem(eItemID(reward.itemID), eItemQuality(reward.itemQuility));
	// Stacking items carry no seeds, ability or level of their own, so the record's other fields
	// are passed over.
	if (!item || item->row->CanStack())
		return item;
	item->reinforceLevel = std::max(reward.reinforce, 0);
	item->randomSeed = reward.randomSeed;
	item->randomSeed2 = reward.randomSeed2;
	item->itemSpecialAbility = eItemSpecialAbility(reward.itemSpecialAbility);
	item->isBinded = reward.binded != 0;
	// Must come last, because the stats are derived from the seeds and ability set above.
	item->SetData();
	return item;
}

int64_t Util::GetHeldAmount(const UserData& player, const AssetInfoClass& asset) {
	if (asset.assetType != eAssetType::Item)
		return player.GetAssetAmount(asset.assetType);
	int64_t count = 0;
	// Adds up stacks and single pieces alike; reinforcement and seeds do not matter.
	for (const auto& item : player.Get<UserInventoryData>().inventoryItemList)
		if (int32_t(item->row->itemID) == asset.itemID && int32_t(item->itemQuality) == asset.itemQuility)
			count += item->itemCount;
	return count;
}

void Util::MailItems(UserData& player, const std::string& title, std::span<const ItemInfo> items) {
	std::vector<AssetInfoClass> rewards;
	for (const ItemInfo& item : items)
		rewards.push_back(ToReward(item));
	SendMails(player, title, rewards);
}

Outcome NotEnough(const ItemInfo& item, int64_t needed) {
	Outcome outcome(eOutcome::NotEnoughMaterial);
	outcome.missing = Util::ToReward(item);
	outcome.missing.amount = needed;
	return outcome;
}
