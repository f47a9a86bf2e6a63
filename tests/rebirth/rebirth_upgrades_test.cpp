/*
 * Checks the two upgrades of the rebirth, the blessing and the shoes: what a level gives, what the
 * next one costs, and how a level is paid, stored and restored. Both follow the same
 * RebirthUpgrade rules but keep their level in different members of the save data, adVipLevel and
 * vipLevel. The tests set these members directly to reach a level, then ask for prices or call
 * DoLevelUp.
 */
#include "rebirth/rebirth_upgrades.h"

#include "data/game_flow.h"
#include "engine/http.h"
#include "tests/data/test_player.h"

using enum eOutcome;
using enum eStageMode;

namespace {

struct Upgrades : PlayerTest {
	int64_t& Jewels() { return Asset(eAssetType::Jewel); }
	int64_t& Honor() { return Asset(eAssetType::HonorPoint); }
	// Puts exactly the asked amounts into the bag, so an empty bag after a level up proves that
	// all of them were taken.
	void GiveMaterials(const RebirthUpgrade& upgrade) {
		for (const ItemCost& cost : upgrade.GetMaterials())
			ASSERT_EQ(bag.AddItem(cost.kind, cost.count), 0);
	}

	InventoryManager& bag = player.Get<InventoryManager>();
	RebirthGodManager& blessing = player.Get<RebirthGodManager>();
	ShoesManager& shoes = player.Get<ShoesManager>();
};

} // namespace

TEST_F(Upgrades, EachLevelRaisesOneRegion) {
	// Level, region and how often that region was raised. Level 1 gives each region one, then the
	// six take turns: levels 2 to 7 go from Forest to Heaven, and level 8 is Forest again.
	const std::tuple<int32_t, eStageMode, int32_t> steps[] = {
	    {1, Forest, 1}, {1, Heaven, 1}, {2, Forest, 2},  {2, Desert, 1},   {6, Dark, 2},
	    {7, Heaven, 2}, {8, Forest, 3}, {25, Heaven, 5}, {50, Forest, 10}, {50, Desert, 9},
	};
	for (const auto& [level, region, count] : steps) {
		EXPECT_EQ(ShoesManager::GetStageSkipCount(level, region), 2 * count) << level;
		EXPECT_EQ(RebirthGodManager::GetRebirhPointBonus(level, region), 0.1f * float(count)) << level;
	}
	// Names the region that the next level will raise: Heaven at level 6, as level 7 belongs to
	// it.
	for (const auto& [level, region] : {std::pair{1, Forest}, std::pair{6, Heaven}, std::pair{7, Forest}}) {
		player.userSaveData.vipLevel = level;
		EXPECT_EQ(shoes.GetLevelUpStageMode(), region);
	}
}

TEST_F(Upgrades, PricesGrowWithTheLevel) {
	const std::tuple<int32_t, int64_t> prices[] = {{1, 2000}, {2, 3000}, {6, 8000}, {24, 62000}};
	for (const auto& [level, jewels] : prices) {
		player.userSaveData.adVipLevel = player.userSaveData.vipLevel = level;
		EXPECT_EQ(blessing.GetJewelAmountForLevelUp(), jewels);
		EXPECT_EQ(blessing.GetHonorAmountForLevelUp(), jewels / 2);
		// The shoes cost 3000 jewels more than the blessing at the same level, so 5000 at level 1,
		// and half of that in honor.
		EXPECT_EQ(shoes.GetJewelAmountForLevelUp(), jewels + 3000);
	}
	const auto materials = [](const RebirthUpgrade& upgrade) {
		std::string text;
		for (const ItemCost& cost : upgrade.GetMaterials())
			text += std::to_string(int32_t(cost.kind.row->itemID)) + 'x' + std::to_string(cost.count) + ' ';
		return text;
	};
	player.userSaveData.adVipLevel = player.userSaveData.vipLevel = 1;
	EXPECT_EQ(materials(blessing), "261x106 264x106 267x106 263x11 266x11 269x11 ");
	EXPECT_EQ(materials(shoes), "261x107 264x107 267x107 263x12 266x12 269x12 ");
	player.userSaveData.adVipLevel = 4;
	EXPECT_EQ(materials(blessing), "262x35 265x35 268x35 263x16 266x16 269x16 ");
	player.userSaveData.vipLevel = 49;
	EXPECT_EQ(materials(shoes).substr(0, 8), "261x3407");
}

TEST_F(Upgrades, ALevelTakesAllOrNothing) {
	// One jewel too few, but just enough honor, so only the second way of paying can succeed.
	Jewels() = 4999;
	Honor() = 2500;
	EXPECT_EQ(shoes.DoLevelUp(eAssetType::HonorPoint), NotEnoughMaterial);
	GiveMaterials(shoes);
	EXPECT_EQ(shoes.DoLevelUp(eAssetType::Jewel), NotEnoughAsset);
	Http::SetNetworkReachable(false);
	EXPECT_EQ(shoes.DoLevelUp(eAssetType::HonorPoint), NoNetwork);
	Http::SetNetworkReachable(true);
	EXPECT_EQ(Honor(), 2500);
	// Two refusals with the materials at hand have taken nothing from the bag.
	EXPECT_EQ(bag.GetItemCount(eItemID::StrangeEgg), 107);

	EXPECT_EQ(shoes.DoLevelUp(eAssetType::HonorPoint), Done);
	EXPECT_EQ(Honor(), 0);
	EXPECT_TRUE(bag.GetItemDataList().empty());
	EXPECT_EQ(shoes.GetLevel(), 2);
	EXPECT_EQ(player.userSaveData.vipLevel, 2);

	// The limits are 50 for the shoes and 25 for the blessing. The bag is empty by now, so the
	// limit is checked before the materials.
	player.userSaveData.vipLevel = 50;
	player.userSaveData.adVipLevel = 25;
	EXPECT_EQ(shoes.DoLevelUp(eAssetType::Jewel), AtMaximum);
	EXPECT_EQ(blessing.DoLevelUp(eAssetType::Jewel), AtMaximum);
}

TEST_F(Upgrades, PaidLevelsSurviveTheLossOfOneCopy) {
	// Stored text, level in the save data, expected level. The higher of the two copies wins,
	// never less than 1, and an unreadable text leaves the level to the save data.
	const std::tuple<const char*, int32_t, int32_t> cases[] = {
	    {"", 5, 5},
	    {"", 0, 1},
	    {R"({"0":{"o":"3"},"1":{"o":"1"}})", 5, 5},
	    {R"({"0":{"o":"3"},"1":{"o":"1"}})", 1, 3},
	    {R"({"0":{"o":"0"},"1":{"o":"1"}})", 1, 1},
	    {"{", 7, 7},
	};
	Log::SetPrinting(false);
	for (const auto& [stored, copy, level] : cases) {
		ServerPrefabData::SetString("ShoesData", stored, false);
		player.userSaveData.vipLevel = copy;
		shoes.Init();
		EXPECT_EQ(shoes.GetLevel(), level) << stored;
		EXPECT_EQ(player.userSaveData.vipLevel, level);
		// Init only reads: even a lower or broken text stays as it was stored.
		EXPECT_EQ(ServerPrefabData::GetString("ShoesData"), stored);
	}
	Log::SetPrinting(true);
}

TEST_F(Upgrades, ShoesLeadOverStagesWhileTheyAreOn) {
	ShoesManager::Join(GameFlow::Current());
	int32_t skipped = 0;
	// Asks the joined source again each time, so switching the shoes off shows without joining
	// anew.
	const auto ask = [&] { GameFlow::Current().skippedStages.ForEach([&](const auto& count) { skipped = count(); }); };
	ask();
	EXPECT_EQ(skipped, 2);
	shoes.SetEnabled(false);
	ask();
	EXPECT_EQ(skipped, 0);
	ServerPrefabData::SetString("ShoesData", R"({"0":{"o":"3"},"1":{"o":"0"}})", false);
	shoes.Init();
	EXPECT_FALSE(shoes.IsEnabled());
}
