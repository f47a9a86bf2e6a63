#include "flow/scenery.h"

#include "battle/battle_state.h"
#include "engine/assets.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "foundation/game_option.h"

#include <gtest/gtest.h>

namespace {

struct SceneryTest : testing::Test {
	SceneryTest() {
		state.inited = true;
		scenery.readyToNextBattle = true;
	}

	// Walks on or back by one screen, as the flow of the stages asks for it.
	void Walk(bool next) {
		scenery.coChangeBG(0, next);
		EXPECT_FALSE(scenery.finishedChangeBG);
		for (int frame = 0; frame < 600 && !scenery.finishedChangeBG; frame++)
			game.Step(1.0f / 60);
		EXPECT_TRUE(scenery.finishedChangeBG);
	}

	std::vector<std::string> ShownProps() {
		std::vector<std::string> names;
		for (const auto& prop : scenery.GetNode()->Children())
			if (prop->ActiveSelf())
				names.push_back(prop->name);
		return names;
	}

	Game game;
	GameState& state = GameState::Current();
	BattleState& battle = BattleState::Current();
	BGLayerManager& land = BGLayerManager::Instance();
	Scenery& scenery = Scenery::Instance();
};

TEST_F(SceneryTest, TheLandMovesByAScreenAndBeginsAnewAfterItsLast) {
	land.SetBg(eBGMode::StageBattle, -1);
	const int32_t screens = land.GetBGCount();
	ASSERT_GT(screens, 1);
	for (int32_t screen = 1; screen < screens; screen++) {
		Walk(true);
		EXPECT_EQ(land.GetCurPosX(), -720 * float(screen));
		EXPECT_EQ(land.GetCurPos().x, land.GetCurPosX());
	}
	Walk(true);
	EXPECT_EQ(land.GetCurPosX(), 0);
}

} // namespace
