/*
 * Follows the player's bag from stored text to the next save. Loading sorts out the records it can
 * use, arranges them and keeps the others as text. Saving writes only after a change, and a change
 * stays pending until the server confirms the bundle that carried it. Save() and the calls to
 * SetSavedData and SetFailedData share the bundle counter, so a confirmation always refers to the
 * latest save.
 */
#include "items/user_inventory_data.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "engine/log.h"
#include "net/link.h"

#include <gtest/gtest.h>

namespace {

// The numbers of an item record: kind, quality, level, count.
std::string Record(int32_t id, int32_t itemID, int32_t quality = 0, int32_t level = 0, int32_t count = 1) {
	ItemInfoClass record;
	record.i1.h = id;
	// The count lies at index 3, where Save() reads it back.
	record.i1.a = {itemID, quality, level, count, 0, 0, 0, 0, 0, 0, 0};
	return Util::Serialize(record);
}

// A loaded bag is sorted by level.
struct InventoryData : testing::Test {
	InventoryData() {
		// The function is static and shared by all bags, so the destructor must put the earlier
		// one back for the tests that follow.
		UserInventoryData::arrange = [](UserInventoryData& bag) {
			std::ranges::sort(bag.inventoryItemList, {}, [](const auto& item) { return item->reinforceLevel; });
			// False tells the bag that nothing in the items themselves has changed.
			return false;
		};
		Log::SetPrinting(false);
	}
	~InventoryData() override {
		UserInventoryData::arrange = arrangeBefore;
		Log::SetPrinting(true);
	}

	void Load(const std::string& text) {
		bag.SetData(text);
		bag.SetLoadedData();
	}

	// What the next save holds, which the server takes: "id:count" of each item.
	std::string Save() {
		// With no change ToJson gives no list, and the failed parse is reported as "nothing".
		const auto saved = Util::Deserialize<std::vector<ItemInfoClass>>(bag.ToJson(++bundle));
		if (!saved)
			return "nothing";
		std::string items;
		for (const ItemInfoClass& item : *saved)
			items += std::to_string(item.i1.h) + ':' + std::to_string(item.i1.a[3]) + ' ';
		return items;
	}

	// Set before the constructor's body runs, so it still holds the function from before the test.
	bool (*const arrangeBefore)(UserInventoryData& bag) = UserInventoryData::arrange;
	Game game;
	UserData player;
	UserInventoryData& bag = player.Get<UserInventoryData>();
	int64_t bundle = 0;
};

} // namespace

TEST_F(InventoryData, LoadsWhatItKnowsAndKeepsTheRest) {
	// Only the first two records can be used. The others have a count of 0 or -2, an unknown kind,
	// a level below 0, or the wrong shape.
	Load('[' + Record(1, 4, 0, 5) + ',' + Record(2, 4, 0, 2, 7) + ',' + Record(3, 4, 0, 0, 0) + ',' +
	     Record(4, 4, 0, 0, -2) + ',' + Record(5, 999) + ',' + Record(6, 4, 0, -1) + R"(,{"0":7},{"0":{"1":[4]}}])");
	ASSERT_EQ(bag.inventoryItemList.size(), 2u);
	// Item 2 has level 2 and item 1 level 5, so the sort puts item 2 first.
	EXPECT_EQ(bag.inventoryItemList[0]->uniqueID, 2);
	EXPECT_EQ(Save(), "nothing") << "a new order alone is no change";

	// One changed count is enough to write the bag again, and the records that were not understood
	// must go along.
	bag.inventoryItemList[0]->itemCount = 8;
	const std::string text = bag.ToJson(++bundle);
	EXPECT_NE(text.find(Record(5, 999)), text.npos);
	EXPECT_NE(text.find(Record(6, 4, 0, -1)), text.npos);
	EXPECT_TRUE(text.ends_with(R"({"0":7}])") || text.find(R"({"0":7})") != text.npos);
}

TEST_F(InventoryData, WhatLoadingChangedIsSaved) {
	UserInventoryData::arrange = [](UserInventoryData& bag) {
		bag.inventoryItemList[0]->randomSeed = 7;
		// True reports a change, so the bag is saved although nobody touched it after the load.
		return true;
	};
	Load('[' + Record(1, 4) + ']');
	EXPECT_EQ(Save(), "1:1 ");
	bag.SetSavedData(bundle);
	EXPECT_EQ(Save(), "nothing");
}

TEST_F(InventoryData, RemovedItemsAreNamedUntilTheServerKnows) {
	for (const bool newMode : {false, true}) {
		LinkState::Current().newInventoryMode = newMode;
		bag.inventoryItemList.clear();
		// The Ref becomes empty when the item goes, which the test checks below.
		Ref<ItemInfo> first = &bag.AddItem(ItemInfo(eItemID::Sword));
		const ItemInfo& second = bag.AddItem(ItemInfo(eItemID::Sword));
		ASSERT_NE(first->uniqueID, second.uniqueID);
		Save();
		bag.SetSavedData(bundle);

		// The text is built before the removal, while the ID can still be read. A count of -2
		// marks an item as removed.
		const std::string gone = std::to_string(first->uniqueID) + ":-2 ";
		const std::string left = std::to_string(second.uniqueID) + ":1 ";
		bag.RemoveItem(0);
		EXPECT_FALSE(first);
		// Only the new mode names removed items; the old one just leaves them out.
		EXPECT_EQ(Save(), newMode ? left + gone : left);
		bag.SetFailedData(bundle);
		// After a failed save the removal must be named again, or the server would never learn of
		// it.
		EXPECT_EQ(Save(), newMode ? left + gone : left);
		bag.SetSavedData(bundle);
		EXPECT_EQ(Save(), "nothing");
		bag.AddItem(ItemInfo(eItemID::Sword));
		// The confirmed removal is forgotten and does not show up in later saves.
		EXPECT_EQ(Save().find(":-2"), std::string::npos);
		bag.SetSavedData(bundle);
	}
}
