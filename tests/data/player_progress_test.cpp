/*
 * Checks the numbers that follow from a player's progress: stage records, rebirth points, drop
 * rates, prices, age and ranking. The fixture starts a game on a hand-moved clock, loads the
 * player through a TestLink and then forgets the loading requests, so whatever the link holds
 * later was caused by the test. Most tests write straight into userSaveData and then ask MyPlayer
 * for the result.
 */
#include "data/data_manager.h"
#include "data/guild_research.h"
#include "data/item_kinds.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "data/stats.h"
#include "engine/game.h"
#include "foundation/time.h"
#include "tests/data/test_link.h"

#include <gtest/gtest.h>

namespace {

using enum eStageMode;

// Stands in for guild research with fixed values: 0.01 for MagicItemChangeB, 0.0001 for any other
// master research and nothing for the user's own.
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
		// Init sends requests and the player is loaded once they are answered. The list is cleared
		// after that, or tests that expect nothing sent would find the loading requests.
		link.AnswerAll();
		link.sent.clear();
	}

	Game game;
	TestLink link;
};

TEST_F(Progress, AClearCountsOnlyWhereItIsARecord) {
	std::vector<std::array<int32_t, 3>> heard;
	// Keeps the stage and both old records of each signal, which is sent even when no record
	// falls.
	PlayerSignals::Current().stageCleared.Connect(&link, [&](const StageCleared& cleared) {
		heard.push_back({cleared.stage, cleared.oldCurrentMax, cleared.oldRealMax});
	});
	MyPlayer().userSaveData.currentStageMode = Desert;
	// There are two records for each mode: ms is the current one, which a reset clears, and rs the
	// real one, which stays.
	MyPlayer().userSaveData.ms[1] = 10;
	MyPlayer().userSaveData.rs[1] = 50;
	// Stage 8 beats neither record, 11 beats the current one and 51 beats both. The third signal
	// therefore names 11 as the old current record, set by the clear before it.
	for (const int32_t stage : {8, 11, 51})
		MyPlayer().SetClearedStageLevel(stage);
	EXPECT_EQ(heard, (std::vector<std::array<int32_t, 3>>{{8, 10, 50}, {11, 10, 50}, {51, 11, 50}}));
	EXPECT_EQ(MyPlayer().GetCurrentStage(Desert), 51);
	EXPECT_EQ(MyPlayer().GetRealMaxStage(Forest), 0);
	MyPlayer().ResetMaxStageLevel();
	EXPECT_EQ(MyPlayer().GetCurrentMaxStage(Desert), 0);
	EXPECT_EQ(MyPlayer().GetRealMaxStage(Desert), 51);
	EXPECT_TRUE(link.sent.empty());
}

TEST_F(Progress, OthersHearOfSomeRecords) {
	// The draw decides whether a record is told to others. With 0 it is, so the stages that
	// qualify are all sent and can be counted.
	game.random.Script([](uint64_t) { return 0; });
	for (int32_t stage = 1; stage <= 45; stage++)
		MyPlayer().SetClearedStageLevel(stage);
	// Stage 40 again is no record, so it must not add a third request.
	MyPlayer().SetClearedStageLevel(40);
	ASSERT_EQ(link.waiting.size(), 2u) << "stages 20 and 40";
	EXPECT_EQ(link.waiting.front().api, eServerAPIType::SendEventInfo);
	EXPECT_NE(link.waiting.front().data.find(R"("3":"","4":1,"5":20,"6":0)"), std::string::npos);
	game.random.Script([](uint64_t) { return 1; });
	// Stage 60 would qualify like 20 and 40, but a draw of 1 keeps it quiet. The two earlier
	// requests were never answered and still wait.
	MyPlayer().SetClearedStageLevel(60);
	EXPECT_EQ(link.waiting.size(), 2u) << "four of five are not told";
}

TEST_F(Progress, RebirthsBringMoreFurtherOn) {
	EXPECT_EQ(MyPlayer().GetAmountRebirthPoint(0, 5), 0);
	EXPECT_EQ(MyPlayer().GetAmountRebirthPoint(1, 1), 6);
	EXPECT_EQ(MyPlayer().GetAmountRebirthPoint(100), 1197);
	MyPlayer().userSaveData.currentStageMode = Heaven;
	EXPECT_EQ(MyPlayer().GetAmountRebirthPoint(1), 42);

	EXPECT_EQ(MyPlayer().GetAmountJewelForDoubleRebirthPoint(), 5);
	// Doubling gets dearer with the record in the current mode: 5 jewels without one, 11 at stage
	// 100.
	MyPlayer().userSaveData.ms[5] = 100;
	EXPECT_EQ(MyPlayer().GetAmountJewelForDoubleRebirthPoint(), 11);
}

TEST_F(Progress, DropsDependOnStageAndResearch) {
	EXPECT_FLOAT_EQ(MyPlayer().GetItemDropRate(Forest), 0.25f);
	// A record of 100 in the forest lowers the item rate from 0.25 to 0.05, while the material
	// rate below rises with the stage.
	MyPlayer().userSaveData.rs[0] = 100;
	EXPECT_FLOAT_EQ(MyPlayer().GetItemDropRate(Forest), 0.05f);
	EXPECT_FLOAT_EQ(UserData::GetMaterialDropRate(0), 0.4f);
	EXPECT_FLOAT_EQ(UserData::GetMaterialDropRate(50), 0.5f);
	EXPECT_FLOAT_EQ(UserData::GetMaterialDropRate(200), 0.6f);

	EXPECT_FLOAT_EQ(MyPlayer().GetItemDropQualityRate(eItemQuality::S, 1024), 0.0001f);
	EXPECT_FLOAT_EQ(MyPlayer().GetItemDropQualityRate(eItemQuality::A, 1024), 0.001f);
	EXPECT_FLOAT_EQ(MyPlayer().GetItemDropQualityRate(eItemQuality::B, 1024), 0.07f);
	EXPECT_FLOAT_EQ(MyPlayer().GetItemDropQualityRate(eItemQuality::B, 0), 0);
	EXPECT_FLOAT_EQ(MyPlayer().GetItemDropQualityRate(eItemQuality::C, 1024), 1);

	// Register the part before making the player that shall have it. MyPlayer was made earlier, so
	// the research is tested on a new UserData.
	const RegisterPart<Guild> part;
	const UserData member;
	// Research is added to the plain rate: 0.001 + 0.0001 for A, and 0.07 + 0.01 for B below.
	EXPECT_FLOAT_EQ(member.GetItemDropQualityRate(eItemQuality::A, 1024), 0.0011f);
	EXPECT_FLOAT_EQ(member.GetItemDropQualityRate(eItemQuality::B, 1024), 0.08f);
}

TEST_F(Progress, PricesRiseUpToTheirLastStep) {
	std::vector<int64_t> prices;
	// The loop counts with the player's own row number, so each step is an added row and the next
	// price follows from it. Rows 5 and 6 both cost 1000, the last step.
	for (int32_t& rows = MyPlayer().userSaveData.expandedInventoryRow; rows < 7; rows++)
		prices.push_back(MyPlayer().GetAmountForExpandInventorySlot());
	EXPECT_EQ(prices, (std::vector<int64_t>{100, 200, 400, 600, 800, 1000, 1000}));
	MyPlayer().userSaveData.expandedRuneInventoryCol = 4;
	EXPECT_EQ(MyPlayer().GetAmountForExpandRuneSlot(), 1000);

	// The hours stay between 1 and 4: adding nothing to none gives 1, and 4 more give 4 rather
	// than 5.
	MyPlayer().IncreaseAutoLevelUpHour(0);
	EXPECT_EQ(MyPlayer().userSaveData.autoLevelUpTotalHour, 1);
	MyPlayer().IncreaseAutoLevelUpHour(4);
	EXPECT_EQ(MyPlayer().userSaveData.autoLevelUpTotalHour, 4);
}

TEST_F(Progress, TheProfileKnowsAgeAndRecord) {
	MyPlayer().userSaveData.createDate = Util::GetAddDayTime(-6);
	EXPECT_TRUE(MyPlayer().IsNewbie());
	// Six days after creation a player is still new, and exactly seven days end it.
	MyPlayer().userSaveData.createDate = Util::GetAddDayTime(-7);
	EXPECT_FALSE(MyPlayer().IsNewbie());

	MyPlayer().userSaveData.myPvPInfo.totalBattleWin = 2;
	MyPlayer().userSaveData.myPvPInfo.totalBattleLose = 1;
	// Two wins in three battles are 66.7 percent, which is rounded up to 67.
	EXPECT_EQ(MyPlayer().GetTotalBattleRecord(), "총 전적: 2승, 1패   승률: 67%");

	MyPlayer().userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 2;
	EXPECT_FLOAT_EQ(MyPlayer().GetTopRankerPlusFloatValue(eStatType::Resist), 0.07f);
	EXPECT_FLOAT_EQ(MyPlayer().GetTopRankerPlusFloatValue(eStatType::Cooltime), 0);
	EXPECT_FLOAT_EQ(MyPlayer().GetTopRankerPlusMaxFloatValue(eStatType::Cooltime), 0.065f);
	// Second place earns a bonus and eleventh earns none.
	MyPlayer().userSaveData.myPvPInfo.ranking[size_t(ePvPType::WorldStage)] = 11;
	EXPECT_FLOAT_EQ(MyPlayer().GetTopRankerPlusFloatValue(eStatType::Resist), 0);
}

} // namespace
