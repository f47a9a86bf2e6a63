#include "data/data_manager.h"
#include "data/guild_research.h"
#include "data/item_kinds.h"
#include "data/signals.h"
#include "data/stats.h"
#include "engine/game.h"
#include "foundation/time.h"
#include "tests/data/test_link.h"

#include <gtest/gtest.h>

namespace {

using enum eStageMode;

class Guild : public UserPart, public GuildResearch {
public:
	using UserPart::UserPart;
	float GetMasterEffectValue(eMasterResearchType type) const override {
		return type == eMasterResearchType::MagicItemChangeB ? 0.01f : 0.0001f;
	}
	int32_t GetUserResearchValue(eUserResearchType) const override { return 0; }
};

struct Progress : testing::Test {
	Progress() {
		game.clock.MoveByHand(1'800'000'000);
		DataManager::Instance().Init();
		link.AnswerAll();
		link.sent.clear();
	}

	UserData& player() { return *DataManager::Instance().userData; }

	Game game;
	TestLink link;
};

TEST_F(Progress, AClearCountsOnlyWhereItIsARecord) {
	std::vector<std::array<int32_t, 3>> heard;
	PlayerSignals::Current().stageCleared.Connect(&link, [&](const StageCleared& cleared) {
		heard.push_back({cleared.stage, cleared.oldCurrentMax, cleared.oldRealMax});
	});
	player().userSaveData.currentStageMode = Desert;
	player().userSaveData.ms[1] = 10;
	player().userSaveData.rs[1] = 50;
	for (const int32_t stage : {8, 11, 51})
		player().SetClearedStageLevel(stage);
	EXPECT_EQ(heard, (std::vector<std::array<int32_t, 3>>{{8, 10, 50}, {11, 10, 50}, {51, 11, 50}}));
	EXPECT_EQ(player().GetCurrentStage(Desert), 51);
	EXPECT_EQ(player().GetRealMaxStage(Forest), 0);
	player().ResetMaxStageLevel();
	EXPECT_EQ(player().GetCurrentMaxStage(Desert), 0);
	EXPECT_EQ(player().GetRealMaxStage(Desert), 51);
	EXPECT_TRUE(link.sent.empty());
}

TEST_F(Progress, OthersHearOfSomeRecords) {
	game.random.Script([](uint64_t) { return 0; });
	for (int32_t stage = 1; stage <= 45; stage++)
		player().SetClearedStageLevel(stage);
	player().SetClearedStageLevel(40);
	ASSERT_EQ(link.waiting.size(), 2u) << "stages 20 and 40";
	EXPECT_EQ(link.waiting.front().api, eServerAPIType::SendEventInfo);
	EXPECT_NE(link.waiting.front().data.find(R"("3":"","4":1,"5":20,"6":0)"), std::string::npos);
	game.random.Script([](uint64_t) { return 1; });
	player().SetClearedStageLevel(60);
	EXPECT_EQ(link.waiting.size(), 2u) << "four of five are not told";
}

TEST_F(Progress, RebirthsBringMoreFurtherOn) {
	EXPECT_EQ(player().GetAmountRebirthPoint(0, 5), 0);
	EXPECT_EQ(player().GetAmountRebirthPoint(1, 1), 6);
	EXPECT_EQ(player().GetAmountRebirthPoint(100), 1197);
	player().userSaveData.currentStageMode = Heaven;
	EXPECT_EQ(player().GetAmountRebirthPoint(1), 42);

	EXPECT_EQ(player().GetAmountJewelForDoubleRebirthPoint(), 5);
	player().userSaveData.ms[5] = 100;
	EXPECT_EQ(player().GetAmountJewelForDoubleRebirthPoint(), 11);
}

TEST_F(Progress, DropsDependOnStageAndResearch) {
	EXPECT_FLOAT_EQ(player().GetItemDropRate(Forest), 0.25f);
	player().userSaveData.rs[0] = 100;
	EXPECT_FLOAT_EQ(player().GetItemDropRate(Forest), 0.05f);
	EXPECT_FLOAT_EQ(UserData::GetMaterialDropRate(0), 0.4f);
	EXPECT_FLOAT_EQ(UserData::GetMaterialDropRate(50), 0.5f);
	EXPECT_FLOAT_EQ(UserData::GetMaterialDropRate(200), 0.6f);

	EXPECT_FLOAT_EQ(player().GetItemDropQualityRate(eItemQuality::S, 1024), 0.0001f);
	EXPECT_FLOAT_EQ(player().GetItemDropQualityRate(eItemQuality::A, 1024), 0.001f);
	EXPECT_FLOAT_EQ(player().GetItemDropQualityRate(eItemQuality::B, 1024), 0.07f);
	EXPECT_FLOAT_EQ(player().GetItemDropQualityRate(eItemQuality::B, 0), 0);
	EXPECT_FLOAT_EQ(player().GetItemDropQualityRate(eItemQuality::C, 1024), 1);

	const RegisterPart<Guild> part;
	const UserData member;
	EXPECT_FLOAT_EQ(member.GetItemDropQualityRate(eItemQuality::A, 1024), 0.0011f);
	EXPECT_FLOAT_EQ(member.GetItemDropQualityRate(eItemQuality::B, 1024), 0.08f);
}

TEST_F(Progress, PricesRiseUpToTheirLastStep) {
	std::vector<int64_t> prices;
	for (int32_t& rows = player().userSaveData.expandedInventoryRow; rows < 7; rows++)
		prices.push_back(player().GetAmountForExpandInventorySlot());
	EXPECT_EQ(prices, (std::vector<int64_t>{100, 200, 400, 600, 800, 1000, 1000}));
	player().userSaveData.expandedRuneInventoryCol = 4;
	EXPECT_EQ(player().GetAmountForExpandRuneSlot(), 1000);

	player().IncreaseAutoLevelUpHour(0);
	EXPECT_EQ(player().userSaveData.autoLevelUpTotalHour, 1);
	player().IncreaseAutoLevelUpHour(4);
	EXPECT_EQ(player().userSaveData.autoLevelUpTotalHour, 4);
}

TEST_F(Progress, TheProfileKnowsAgeAndRecord) {
	player().userSaveData.createDate = Util::GetAddDayTime(-6);
	EXPECT_TRUE(player().IsNewbie());
	player().userSaveData.createDate = Util::GetAddDayTime(-7);
	EXPECT_FALSE(player().IsNewbie());

	player().userSaveData.myPvPInfo.totalBattleWin = 2;
	player().userSaveData.myPvPInfo.totalBattleLose = 1;
	EXPECT_EQ(player().GetTotalBattleRecord(), "총 전적: 2승, 1패   승률: 67%");

	player().userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 2;
	EXPECT_FLOAT_EQ(player().GetTopRankerPlusFloatValue(eStatType::Resist), 0.07f);
	EXPECT_FLOAT_EQ(player().GetTopRankerPlusFloatValue(eStatType::Cooltime), 0);
	EXPECT_FLOAT_EQ(player().GetTopRankerPlusMaxFloatValue(eStatType::Cooltime), 0.065f);
	player().userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 11;
	EXPECT_FLOAT_EQ(player().GetTopRankerPlusFloatValue(eStatType::Resist), 0);
}

} // namespace
