/*
 * Checks the rules of ores and miners: what a miner brings, who may be placed in which mine, what
 * a level costs, and how records are written and read back. The fixture gives a miner his card,
 * without which he cannot be placed; a placed miner then delivers loads, which fill the village's
 * stock and his experience. Damaged records come last and have to end up within the same rules.
 */
#include "data/server_prefab_data.h"
#include "tests/mining/test_village.h"

using enum eMineType;
using enum eMinerID;
using enum eOutcome;

namespace {

struct MinersTest : VillageTest {
	UserMinerInfo& Miner(eMinerID id) { return *miners.GetMiner(id); }
	// Ownership comes from the card's count, so one more card is enough to make a miner available
	// for a mine. A second call for the same miner adds a second card.
	UserMinerInfo& Own(eMinerID id) {
		Miner(id).GetCard()->IncreaseCount(1);
		return Miner(id);
	}
};

TEST_F(MinersTest, OresHaveTheirRatesTimesAndIngots) {
	const std::tuple<eMineOreID, int32_t, std::string, float, eMineOreID, int64_t> cases[] = {
	    {eMineOreID::Ore1, 30, "30s", 0.8f, eMineOreID::RefinedOre1, 200},
	    {eMineOreID::Ore4, 60, "1m", 0.65f, eMineOreID::RefinedOre4, 2000},
	    {eMineOreID::Ore7, 90, "1m", 0.5f, eMineOreID::RefinedOre7, 6000},
	};
	for (const auto& [id, seconds, text, rate, ingot, gold] : cases) {
		const MineItemInfo ore{id};
		EXPECT_EQ(ore.GetNeedSecToRefine(), seconds);
		EXPECT_EQ(ore.GetNeedTimeForRefine(), text);
		EXPECT_EQ(ore.GetRefineRate(), rate);
		EXPECT_EQ(MineItemData::GetRefinedItem(id).id, ingot);
		EXPECT_EQ(MineItemData::GetRefinedItem(id).GetGoldAMountForPurchase(), gold);
	}
	// A stack holds 0 to 9,999: 9,995 + 10 stops at the top, and taking 30 out of 20 leaves 0
	// instead of a debt.
	MineItemInfo stack{eMineOreID::Ore1, 9995};
	stack.IncreaseCount(10);
	EXPECT_EQ(stack.count, 9999);
	stack.count = 20;
	stack.ConsumeCount(30);
	EXPECT_EQ(stack.count, 0);
	EXPECT_EQ(MineItemInfo({eMineOreID::Ore2, 7}).GetToolTip(),
	          "아연(7개)\r\n미정제된 광물로 정제소에서 정제를 해야 사용할 수 있습니다.(기본 정제율: 75%)");
	EXPECT_FALSE(MineItemData::GetItem(7));
	EXPECT_FALSE(MineItemData::GetItem(-1));
	EXPECT_FALSE(MineItemData::GetItem(107));
}

TEST_F(MinersTest, KindTierAndGradeMakeTheMiner) {
	EXPECT_EQ(miners.minerList.size(), 12u);
	EXPECT_EQ(Miner(Miner1C).GetMiningAmount(Mine1), 3);
	EXPECT_EQ(Miner(Miner1C).GetIncreaseExpAmount(), 10);
	EXPECT_EQ(Miner(Miner4C).GetIncreaseExpAmount(), 15);
	// The absence of 600 counts as 120 loads: 3 x 120 = 360 here, and 4 x 120 = 480 for another
	// miner further down.
	EXPECT_EQ(Miner(Miner1C).GetOfflineMiningAmount(Mine1, 600), 360);
	Miner(Miner1A).grade = Miner(Miner1C).grade = 35;
	EXPECT_FLOAT_EQ(Miner(Miner1A).GetMiningSpeed(), 10);
	EXPECT_FLOAT_EQ(Miner(Miner1C).GetMiningSpeed(), 8.8f);
	EXPECT_EQ(Miner(Miner3B).quality, 1);
	EXPECT_EQ(Miner(Miner3B).GetMinerName(), "케른");
	EXPECT_EQ(Miner(Miner3B).GetPortrait(), "Miner3B");
}

TEST_F(MinersTest, ACardMakesAMinerOwned) {
	EXPECT_TRUE(miners.GetAllocatableMiners().empty());
	Own(Miner2B);
	ASSERT_EQ(miners.GetAllocatableMiners().size(), 1u);
	EXPECT_EQ(miners.GetAllocatableMiners()[0], &Miner(Miner2B));
	Asset(eAssetType::Jewel) = 1000;
	EXPECT_EQ(player.Get<MinerCardData>().DoRecall(20, eRecallPayment::Jewel).outcome, eOutcome::Done);
}

TEST_F(MinersTest, OneMinerWorksInEachOpenMine) {
	UserMinerInfo& first = Own(Miner1C);
	UserMinerInfo& second = Own(Miner4A);
	std::vector<eMineType> placed;
	MiningSignals::Current().minerPlaced.Connect(&player, [&](eMineType mine) { placed.push_back(mine); });

	EXPECT_EQ(miners.PlaceMiner(first, Mine2), StageLocked);
	EXPECT_EQ(miners.PlaceMiner(Miner(Miner3A), Mine1), NotOffered);
	EXPECT_EQ(miners.PlaceMiner(first, Mine1), Done);
	EXPECT_EQ(first.lastGetExpTime, Util::Now());
	EXPECT_EQ(miners.PlaceMiner(second, Mine1), Done);
	EXPECT_FALSE(first.IsAllocated());
	EXPECT_EQ(miners.GetAllocatedMiner(Mine1), &second);
	Record(eStageMode::Forest) = 5000;
	EXPECT_EQ(miners.PlaceMiner(second, Mine2), NotOffered) << "who works already";
	EXPECT_EQ(miners.PlaceMiner(first, Mine7), StageLocked) << "it has no floor";
	EXPECT_EQ(miners.PlaceMiner(first, Mine6), Done);
	EXPECT_EQ(placed, (std::vector{Mine1, Mine1, Mine6}));

	// Of 4A: 0.8 x 2.2 x 1.3 rounded up is 3.
	const int32_t before = village.GetItemCount(eMineOreID::Ore1);
	EXPECT_EQ(miners.DeliverLoad(Mine1), (MineItemInfo{eMineOreID::Ore1, 4}));
	EXPECT_EQ(village.GetItemCount(eMineOreID::Ore1), before + 4);
	EXPECT_EQ(second.GetExp(Mine1), second.GetIncreaseExpAmount());
	EXPECT_EQ(miners.DeliverLoad(Mine2).count, 0);
	EXPECT_EQ(miners.GetOfflineMineItemList(600),
	          (std::vector<MineItemInfo>{{eMineOreID::Ore1, 480}, {eMineOreID::Ore6, 240}}));
}

TEST_F(MinersTest, TheBestMinerForAMineIsOfferedFirst) {
	// Index 1 is the second mine, so this skill counts there and not in the first one, where
	// Miner2A still leads.
	Own(Miner1C).mineLevel[1] = 50;
	Own(Miner2A);
	Own(Miner3C);
	const auto first = [this](eMineType mine) { return miners.GetAllocatableMiners(mine)[0]->id; };
	EXPECT_EQ(first(Mine1), Miner2A);
	EXPECT_EQ(first(Mine2), Miner1C);
}

TEST_F(MinersTest, ALevelOfAMineCostsCardsAndGold) {
	UserMinerInfo& miner = Own(Miner1C);
	// The need grows with the mine's number: the seventh asks 7 x 51,200 = 358,400. At level 100
	// it no longer fits into 32 bits, so the result needs a wider type.
	EXPECT_EQ(UserMinerInfo::GetNeedMineExpForLevelUp(Mine1, 4), 51'200);
	EXPECT_EQ(UserMinerInfo::GetNeedMineExpForLevelUp(Mine7, 4), 358'400);
	EXPECT_GT(UserMinerInfo::GetNeedMineExpForLevelUp(Mine7, 100), INT32_MAX);

	EXPECT_EQ(miners.LevelUpMine(miner, Mine1), NotEnoughExp);
	miner.SetExp(Mine1, 1000);
	EXPECT_EQ(miner.GetMineProgressInfo(Mine1), "200/200(100%)");
	EXPECT_EQ(miners.LevelUpMine(miner, Mine1), NotEnoughMaterial) << "one card";
	miner.GetCard()->SetCount(6);
	Asset(eAssetType::Gold) = 49'999;
	EXPECT_EQ(miners.LevelUpMine(miner, Mine1), NotEnoughMaterial);
	EXPECT_EQ(miner.GetHaveCardCount(), 6);
	// The level takes five cards and 50,000 gold, so 6 cards and 50,001 gold end as 1 and 1. One
	// gold short, nothing was taken, not even the cards.
	Asset(eAssetType::Gold) = 50'001;
	EXPECT_EQ(miners.LevelUpMine(miner, Mine1), Done);
	EXPECT_EQ(miner.GetHaveCardCount(), 1);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Gold), 1);
	EXPECT_EQ(miner.GetMineLevel(Mine1), 2);
	EXPECT_EQ(miner.GetMineProgressInfo(Mine1), "0/3,000(0%)");
	EXPECT_EQ(miner.GetNeedGoldAmountForMineLevelUp(Mine1), 150'000);
	// The price for an absurd level has to stay huge and positive, since a wrapped one would be
	// payable by anybody.
	miner.mineLevel[0] = 1'000'000'000;
	EXPECT_GT(miner.GetNeedGoldAmountForMineLevelUp(Mine1), int64_t(1) << 60) << "and not below 0";
}

TEST_F(MinersTest, SavesHoldTheMinersThatChanged) {
	const std::string all = miners.ToJson(1);
	// The text is cut before the second record, which also cuts the closing brace, so it is put
	// back. The two lists hold level and experience, one entry for each of seven mines, and -1
	// means no mine.
	EXPECT_EQ(all.substr(0, all.find("},{\"0\":1,")) + '}',
	          R"([{"0":0,"1":{"o":"1"},"2":[{"o":"1"},{"o":"1"},{"o":"1"},{"o":"1"},{"o":"1"},{"o":"1"},{"o":"1"}],)"
	          R"("3":[{"o":"0"},{"o":"0"},{"o":"0"},{"o":"0"},{"o":"0"},{"o":"0"},{"o":"0"}],)"
	          R"("4":{"o":"0"},"5":{"o":"-1"},"6":""})");
	// Confirming a save by its number leaves nothing for the next one; reporting it as failed
	// brings the same changes into the following one again.
	miners.SetSavedData(1);
	EXPECT_EQ(miners.ToJson(2), "");
	miners.PlaceMiner(Own(Miner2C), Mine1);
	const std::string changed = miners.ToJson(3);
	miners.SetFailedData(3);
	EXPECT_EQ(miners.ToJson(4), changed);

	UserData restarted;
	UserMinerData& loaded = restarted.Get<UserMinerData>();
	Load(loaded, changed);
	EXPECT_EQ(loaded.GetAllocatedMiner(Mine1)->id, Miner2C);
	EXPECT_TRUE(loaded.GetMiner(Miner2C)->IsPurchased());
}

TEST_F(MinersTest, WhatCannotBeIsHeldToTheRules) {
	const auto record = [](int id, const char* level, const char* exp, int mine) {
		return R"({"0":)" + std::to_string(id) + R"(,"1":{"o":"3"},"2":[{"o":")" + level + R"("}],"3":[{"o":")" + exp +
		       R"("}],"4":{"o":"1"},"5":{"o":")" + std::to_string(mine) + R"("},"6":""})";
	};
	// The level -5 becomes 1, the experience is held between 0 and the 200 that level 1 needs, two
	// miners claim the third mine (index 2), and index 9 is no mine at all. The last record has a
	// number where an object belongs.
	Load(miners, '[' + record(0, "-5", "99999999999", 2) + ',' + record(30, "2", "-4", 2) + ',' +
	                 record(60, "1", "7", 9) + ',' + record(5, "1", "7", 3) + R"(,{"0":90,"4":7}])");
	EXPECT_EQ(Miner(Miner1C).GetMineLevel(Mine1), 1);
	EXPECT_EQ(Miner(Miner1C).GetExp(Mine1), 200);
	EXPECT_FALSE(Miner(Miner1C).IsAllocated()) << "the later one has the mine";
	EXPECT_EQ(miners.GetAllocatedMiner(Mine3), &Miner(Miner2C));
	EXPECT_EQ(Miner(Miner2C).GetExp(Mine1), 0);
	EXPECT_FALSE(Miner(Miner3C).IsAllocated());
	// Position 1 is right after the bracket: the miner who lost the mine is written, because the
	// stored record still gives it to him. The winner is left out although his experience was
	// raised from -4 to 0.
	const std::string saved = miners.ToJson(1);
	EXPECT_EQ(saved.find(R"({"0":0,)"), 1u) << "who lost the mine";
	EXPECT_EQ(saved.find(R"({"0":30,)"), saved.npos);
	EXPECT_EQ(saved.find(R"({"0":90,)"), saved.npos) << "the server keeps what cannot be read";
}

} // namespace
