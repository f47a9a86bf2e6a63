#include "modes/training_ground.h"

#include "battle/battle_state.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "tests/data/test_player.h"
#include "tests/modes/test_road.h"

namespace {

struct TrainingTest : PlayerTest {
	TrainingTest() { player.userSaveData.rs[0] = 250; }
	bool Enter(int32_t level, std::array<bool, 9> places) {
		TrainingPositionInfo positions;
		positions.position = places;
		ground.Fight(level, positions);
		Run(0.1f);
		return road.entered;
	}

	TestRoad road;
	TrainingGround& ground = player.Get<TrainingGround>();
};

} // namespace

TEST_F(TrainingTest, TheChoiceIsRememberedOnceItIsFought) {
	const std::array<bool, 9> none{}, corners{true, false, false, false, false, false, false, false, true};
	std::array<bool, 9> middle{};
	middle[4] = true;
	EXPECT_EQ(ground.GetLevel(), 250);
	EXPECT_EQ(ground.GetPositions().position, middle);
	// No place is chosen here, and below the land fails to load; the level is still 250 after
	// both, because a choice is kept only once the fight is entered.
	EXPECT_FALSE(Enter(300, none));
	road.landLoads = false;
	EXPECT_FALSE(Enter(300, corners));
	EXPECT_EQ(ground.GetLevel(), 250);
	road.landLoads = true;
	ASSERT_TRUE(Enter(300, corners));
	EXPECT_EQ(ground.GetLevel(), 300);
	EXPECT_EQ(ground.GetPositions().position, corners);
	EXPECT_EQ(Preferences::GetText(Util::GetServerKey("TrainingPositionData")),
	          R"({"position":[true,false,false,false,false,false,false,false,true]})");
}

TEST_F(TrainingTest, ThePlayersOwnStageComesBack) {
	GameState& state = GameState::Current();
	state.stage = 77;
	state.stageMode = eStageMode::Desert;
	// Typing 0 gives 250 from rs[0], not the 1'000'000 fought just before, and 9'999'999 is cut to
	// 1'000'000.
	for (const auto& [typed, fought] : {std::pair(1, 1), {1'000'000, 1'000'000}, {0, 250}, {9'999'999, 1'000'000}}) {
		ASSERT_TRUE(Enter(typed, {true}));
		ground.SetUpBattle();
		EXPECT_EQ(state.stage, fought);
		EXPECT_EQ(state.stageMode, eStageMode::Forest);
		EXPECT_TRUE(BattleState::Current().trainingPlaces[0]);
		ground.End();
		// A second End must leave the restored 77 and Desert alone.
		ground.End();
		EXPECT_EQ(state.stage, 77);
		EXPECT_EQ(state.stageMode, eStageMode::Desert);
	}
}

TEST_F(TrainingTest, DamagedChoicesAreLeftOut) {
	Log::SetPrinting(false);
	Preferences::SetInt(Util::GetServerKey("TrainingLevel"), -5);
	Preferences::SetText(Util::GetServerKey("TrainingPositionData"), "{\"position\":[tr");
	EXPECT_EQ(ground.GetLevel(), 250);
	EXPECT_TRUE(ground.GetPositions().position[4]);
	Log::SetPrinting(true);
}
