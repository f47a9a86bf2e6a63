/*
 * Checks the village data without any UI: what is saved and loaded, what levelling costs, and how
 * souls, materials and free forges are counted. Tests load JSON text or raise the player's records
 * and assets, act on the village, and compare its numbers or the text of ToJson. That text is
 * empty when there is nothing new to save, so several tests use it to see whether a change is
 * pending.
 */
#include "battle/battle_sources.h"
#include "tests/mining/test_village.h"

using enum eMineOreID;
using enum eOutcome;

namespace {

struct VillageDataTest : VillageTest {
	// Supplies members 0 and 1 with values a new player doesn't have, so a row varies only what
	// follows them.
	static std::string Stored(const std::string& members) { return R"({"0":{"o":"3"},"1":{"o":"1"},)" + members + '}'; }
	std::string Bag() {
		std::string text;
		for (const MineItemInfo& stack : village.GetMineItemList())
			text += Format("{0}:{1} ", int32_t(stack.id), stack.count);
		return text;
	}
};

constexpr const char* startingBag = "0:300 1:200 100:100 101:80 ";

TEST_F(VillageDataTest, ANewPlayerHasABagThatIsSaved) {
	Load(village, "");
	EXPECT_EQ(Bag(), startingBag);
	EXPECT_EQ(village.GetRefineryLevel(), 1);
	const std::string saved = village.ToJson(1);
	EXPECT_EQ(saved, R"({"0":{"o":"0"},"1":{"o":"0"},"2":{"o":"1"},"3":{"o":"0"},"4":{"o":"1"},"5":{"o":"0"},)"
	                 R"("6":{"o":"0"},"7":{"o":"0"},"8":[{"0":0,"1":{"o":"300"}},{"0":1,"1":{"o":"200"}},)"
	                 R"({"0":100,"1":{"o":"100"}},{"0":101,"1":{"o":"80"}}],"9":[],"10":[null,null,null,null]})");
	// A failed save leaves its changes pending, so the next call gives the same text under a new
	// number. Only SetSavedData settles them.
	village.SetFailedData(1);
	EXPECT_EQ(village.ToJson(2), saved);
	village.SetSavedData(2);
	EXPECT_EQ(village.ToJson(3), "");
}

TEST_F(VillageDataTest, TheBagIsGivenOnlyToWhoNeverPlayed) {
	const std::string rest = R"("4":{"o":"1"},"8":[],"9":[],)";
	const std::string idle = R"("10":[null,null,null,null])";
	// The first row has level 1, no experience and idle slots, so it gets the bag. Each other row
	// differs in one thing that proves play: 5 experience, level 2, or a slot holding 50 ore.
	const std::tuple<std::string, bool> cases[] = {
	    {R"("2":{"o":"1"},"3":{"o":"0"},)" + rest + idle, true},
	    {R"("2":{"o":"1"},"3":{"o":"5"},)" + rest + idle, false},
	    {R"("2":{"o":"2"},"3":{"o":"0"},)" + rest + idle, false},
	    {R"("2":{"o":"1"},"3":{"o":"0"},)" + rest +
	         R"("10":[{"0":{"0":2,"1":{"o":"50"}},"1":"","2":""},null,null,null])",
	     false},
	};
	for (const auto& [members, given] : cases) {
		Load(village, Stored(members));
		EXPECT_EQ(Bag(), given ? startingBag : "") << members;
		// The gift itself is a change to be saved, while a load without it leaves nothing pending.
		EXPECT_EQ(!village.ToJson(1).empty(), given);
		// One village object serves all rows, so the gift is settled before the next load.
		village.SetSavedData(1);
	}
}

TEST_F(VillageDataTest, LoadedNumbersAreHeldToTheirRange) {
	// Each number lies outside its range or close to it: 900 slots come down to 120, -4 refineries
	// go up to 1, and a stack of 20000 ends at 9999. Item 55 is unknown, so the list leaves it
	// out, but it must survive the next save.
	Load(village, R"({"0":{"o":"900"},"1":{"o":"-4"},"2":{"o":"0"},"3":{"o":"99999"},"4":{"o":"77"},"5":{"o":"-1"},)"
	              R"("6":{"o":"99999"},"7":{"o":"12"},"8":[{"0":3,"1":{"o":"20000"}},{"0":55,"1":{"o":"5"}}],"9":[],)"
	              R"("10":[{"0":{"0":77,"1":{"o":"9"}},"1":"x","2":""}]})");
	EXPECT_EQ(village.GetOpenedPendingSlotCount(), 120);
	EXPECT_EQ(village.GetOpenedRefineryCount(), 1);
	EXPECT_EQ(village.GetRefineryLevel(), 1);
	EXPECT_EQ(village.GetRefineryExp(), 640);
	EXPECT_EQ(village.GetSmithyLevel(), 5);
	EXPECT_EQ(village.GetSoulCount(), 2500);
	EXPECT_EQ(Bag(), "3:9999 ");
	EXPECT_TRUE(village.IsAllEmptyRefiningSlots());
	// A real change is needed here, as ToJson would otherwise have nothing to write.
	village.AddItem(Ore1, 1);
	EXPECT_NE(village.ToJson(1).find(R"({"0":55,"1":{"o":"5"}})"), std::string::npos) << "kept for who knows it";

	Load(village, "[]");
	EXPECT_EQ(village.ToJson(2), "") << "an unreadable text stays on the server";
}

TEST_F(VillageDataTest, BuildingsLevelUpForJewelsAndGold) {
	Asset(eAssetType::Jewel) = 1001;
	Asset(eAssetType::Gold) = 299'999;
	const auto levelUp = [this] {
		// The refinery is levelled in a statement of its own, because C++ doesn't fix the order in
		// which function arguments are evaluated and both buildings draw on the same gold.
		const eOutcome refinery = village.LevelUpRefinery().kind;
		return std::pair(refinery, village.LevelUpSmithy().kind);
	};
	// Everything is lacking at this point, so the answers that follow show the order of the
	// checks: stage first, then experience, then jewels and gold.
	EXPECT_EQ(levelUp(), std::pair(StageLocked, StageLocked));
	Record(eStageMode::Forest) = 50;
	EXPECT_EQ(levelUp(), std::pair(NotEnoughExp, NotEnoughExp));
	village.IncreaseRefineryExp(9999);
	village.IncreaseSmithyExp(9999);
	EXPECT_EQ(village.GetRefineryProgressInfo(), "1 Lv(100%)");
	EXPECT_EQ(levelUp(), std::pair(NotEnoughAsset, NotEnoughAsset));
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Jewel), 1001) << "nothing is taken";
	// One more gold coin is enough for the refinery. It takes all 300,000, so the smithy, asked
	// second, finds none left.
	Asset(eAssetType::Gold) = 300'000;
	EXPECT_EQ(levelUp(), std::pair(Done, NotEnoughAsset));
	EXPECT_EQ(village.GetRefineryExp(), 0);
	EXPECT_EQ(village.GetRefiningOreCount(0), 60);

	Record(eStageMode::Forest) = 100'000;
	Asset(eAssetType::Jewel) = 1'000'000;
	Asset(eAssetType::Gold) = 1'000'000'000;
	// The refinery needs eight rounds from level 2 to 10 and the smithy four from 1 to 5. The
	// rounds left over must change nothing.
	for (int i = 0; i < 10; i++) {
		if (village.GetRefineryLevel() == 6) {
			EXPECT_EQ(village.GetNeedAmountJewelForRefineryLevelUp(), 12'000);
			EXPECT_EQ(village.GetNeedAmountGoldForRefineryLevelUp(), 18'000'000);
		}
		village.IncreaseRefineryExp(INT32_MAX);
		village.IncreaseSmithyExp(INT32_MAX);
		levelUp();
	}
	EXPECT_EQ(levelUp(), std::pair(AtMaximum, AtMaximum));
	EXPECT_EQ(village.GetRefineryLevel(), 10);
	EXPECT_EQ(village.GetSmithyLevel(), 5);
}

TEST_F(VillageDataTest, SoulsOfKillsFillTheStore) {
	SoulStore& souls = *player.Find<SoulStore>();
	souls.IncreaseSoulCount(499);
	// 499 + 29 would be 528, but the store holds 500. Taking 50 then leaves 450 of 500, or 0.9.
	souls.IncreaseSoulCount(29);
	EXPECT_EQ(village.GetSoulCount(), 500);
	village.ConsumeSoulCount(50);
	EXPECT_EQ(village.GetSoulCount(), 450);
	EXPECT_FLOAT_EQ(village.GetProgressForSoulCount(), 0.9f);
}

TEST_F(VillageDataTest, ForgesNeedMoreKindsOfIngotsWithTheLevel) {
	EXPECT_EQ(village.GetMaterialsForItemProduct(1), (std::vector<MineItemInfo>{{RefinedOre1, 4}, {RefinedOre2, 2}}));
	Record(eStageMode::Forest) = 50;
	Asset(eAssetType::Jewel) = 1000;
	Asset(eAssetType::Gold) = 300'000;
	village.IncreaseSmithyExp(640);
	ASSERT_EQ(village.LevelUpSmithy(), Done);
	// Three items at level 2 take 6, 4 and 2 ingots each, hence 18, 12 and 6. At level 1 one item
	// takes 4 and 2 of only two kinds.
	EXPECT_EQ(village.GetMaterialsForItemProduct(3),
	          (std::vector<MineItemInfo>{{RefinedOre1, 18}, {RefinedOre2, 12}, {RefinedOre3, 6}}));
}

TEST_F(VillageDataTest, TheFirstForgesAreFree) {
	// The limits are met exactly: 290 made still allows a free set and 291 doesn't, 299 is still
	// beginner mode and 300 isn't. The quest follows the same total, 290 + 1 + 8 + 1.
	village.IncreaseTotalProductCount(290);
	EXPECT_TRUE(village.CanProductOneSetForFree());
	village.IncreaseTotalProductCount(1);
	EXPECT_FALSE(village.CanProductOneSetForFree());
	village.IncreaseTotalProductCount(8);
	EXPECT_TRUE(village.IsBeginnerMode());
	village.IncreaseTotalProductCount(1);
	EXPECT_FALSE(village.IsBeginnerMode());
	EXPECT_EQ(quests[eQuestID::VillageProductingItem], 300);
}

} // namespace
