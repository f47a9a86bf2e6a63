/*
 * Stores the player's sort and dismantling settings as text in the preferences and checks that
 * they are read back, also when the text is damaged. Keys come from GetServerKey, so another
 * server does not see the same settings.
 */
#include "items/item_filters.h"

#include "engine/game.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"

#include <gtest/gtest.h>

TEST(ItemFilters, AreReadAsTheyWereStored) {
	Game game;
	const std::string key = Util::GetServerKey("ItemSortOption");
	const Util::ItemSortOption first = {true, false, true, false, false, false};
	EXPECT_EQ(Util::GetItemSortOption(), first);
	EXPECT_EQ(Preferences::GetText(key), "1,0,1,0,0,0,");

	// An entry that is not a number counts as set, so x and the blank both read as true. A missing
	// last comma does no harm, but five entries instead of six bring back the defaults.
	const std::pair<const char*, Util::ItemSortOption> rows[] = {
	    {"0,x,,0,1,0,", {false, true, true, false, true, false}},
	    {"0,1,0,1,0,0", {false, true, false, true, false, false}},
	    {"0,1,0,1,0", first},
	    {"", first},
	};
	for (const auto& [text, option] : rows) {
		Preferences::SetText(key, text);
		EXPECT_EQ(Util::GetItemSortOption(), option) << text;
	}

	auto qualities = Util::GetItemSellQualityOption();
	EXPECT_EQ(qualities[5], (Util::ItemSellQualityOption{true, false, false, false}));
	qualities[5] = {false, false, false, true};
	Util::SaveItemSellQualityOption(qualities);
	EXPECT_EQ(Util::GetItemSellQualityOption(), qualities);
	Preferences::SetInt("MainServer", 2);
	EXPECT_NE(Util::GetItemSellQualityOption(), qualities);
}

TEST(ExcludeItemList, SurvivesRestartsAndDamage) {
	const auto excluded = [] {
		std::string text;
		for (const ExcludeItemInfo& info : Util::ExcludeItemList())
			text += std::to_string(info.itemID) + ":" + std::to_string(info.itemQuality) + " ";
		return text;
	};
	std::string key;
	{
		Game game;
		key = Util::GetServerKey("ExcludeItemList");
		Util::InitPrefabOption();
		EXPECT_EQ(Preferences::GetText(key), "[]");
		Util::ExcludeItemList().push_back({7, 3});
		Util::SaveExcludeItemList();
		EXPECT_EQ(Preferences::GetText(key), R"([{"itemID":7,"itemQuality":3}])");
	}
	// The first Game has ended, so the list must come from the preferences. Loading it twice must
	// not double the entries.
	Game game;
	Util::InitPrefabOption();
	Util::InitPrefabOption();
	EXPECT_EQ(excluded(), "7:3 ");
	EXPECT_TRUE(Util::IsExcludeItem(7, 3));
	EXPECT_FALSE(Util::IsExcludeItem(7, 2));

	Log::SetPrinting(false);
	for (const char* damaged : {R"([{"itemID":7,"itemQuality":3},{"itemID":"x"},{"itemID":8,"itemQuality":1}])",
	                            R"([{"itemID":7,"itemQuality":3},{"itemID":8,"itemQuality":1},)"}) {
		Preferences::SetText(key, damaged);
		Util::InitPrefabOption();
		// The entry with the unreadable ID is skipped, and the text cut off at its end still gives
		// both whole entries. The stored text is left as it was.
		EXPECT_EQ(excluded(), "7:3 8:1 ");
		EXPECT_EQ(Preferences::GetText(key), damaged);
	}
	Log::SetPrinting(true);
}
