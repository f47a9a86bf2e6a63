/*
 * Puts chosen items into the player's bag and hands out references to them. Everything goes
 * through Put, which returns the item already there if its row, grade, level and random seed
 * match, and adds one otherwise. The generators start from fixed numbers, so that repeated calls
 * draw alike.
 */
#include "items/screens/item_samples.h"

#include "data/my_player.h"
#include "data/signals.h"
#include "engine/random.h"
#include "items/random_items.h"
#include "items/user_inventory_data.h"

ItemInfo& ItemSamples::Put(const ItemInfo& item, int32_t level) {
	const UserData& player = MyPlayer();
	UserInventoryData& bag = player.Get<UserInventoryData>();
	for (const std::unique_ptr<ItemInfo>& held : bag.inventoryItemList)
		if (held->row == item.row && held->itemQuality == item.itemQuality && held->reinforceLevel == level &&
		    held->randomSeed == item.randomSeed)
			return *held;
	ItemInfo& added = bag.AddItem(item);
	added.reinforceLevel = level;
	// Told only after the level is set, so that listeners see the finished item.
	player.Tell(&PlayerSignals::itemAdded, added);
	return added;
}

void ItemSamples::PutMaterial(const ItemInfo& kind, int64_t count) {
	// Sets the count and does not add to it, so calling this again does not pile up material.
	Put(kind).itemCount = int32_t(count);
}

ItemInfo& ItemSamples::Gem() {
	Random random(3);
	return Put(ItemData::GetRandomJewel(random, eItemQuality::S), 12);
}

ItemInfo& ItemSamples::Weapon() {
	ItemInfo& weapon = Put(ItemInfo(eItemID::Sword, eItemQuality::S), 37);
	weapon.DoMakeSocket();
	weapon.SetSocketItem(Gem());
	return weapon;
}

ItemInfo& ItemSamples::Talisman() {
	Random random(11);
	return Put(ItemData::GetNewTalismanItem(random, 24));
}

void ItemSamples::PutGems() {
	Random random(5);
	// The grade is S for 0, 3 and 6, and the levels run 0, 5, 10, 4, 9, 3, 8, 2, 7, all different.
	for (int32_t i = 0; i < 9; i++)
		Put(ItemData::GetRandomJewel(random, i % 3 == 0 ? eItemQuality::S : eItemQuality::A), i * 5 % 11);
}

void ItemSamples::PutScrolls() {
	static constexpr auto row = [](eItemID id) {
		return ItemRow{.itemID = id,
		               .itemType = eItemType::Consumeable,
		               .consumeType = eConsumeType::MagicScroll,
		               .maxStackCount = 50};
	};
	// Static, because the items in the bag keep pointers to these rows after the function has
	// returned, and Put compares rows by address.
	static constexpr ItemRow rows[] = {row(eItemID::MagicScrollSplash), row(eItemID::MagicScrollFrozen2),
	                                   row(eItemID::MagicScrollPiercing3)};
	for (const ItemRow& scroll : rows) {
		ItemInfo item(eItemID::ReturnTicket);
		item.row = &scroll;
		Put(item);
	}
}
