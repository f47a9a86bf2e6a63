/*
 * Plays a fight of the first stage to its end and checks that victory is reported once, even some
 * seconds later.
 */
#include "tests/battle/test_battle.h"

#include "foundation/game_state.h"

TEST_F(BattleTest, AStageFightHasOneResult) {
	GameState::Current().stage = 1;
	units.CreateTeams();
	EXPECT_EQ(units.allyList.size(), 6u);
	EXPECT_EQ(units.enemyList.size(), 3u);
	Fight(120);
	ASSERT_EQ(results.size(), 1u);
	EXPECT_EQ(results[0], eBattleResult::Win);
	game.Run(5);
	EXPECT_EQ(results.size(), 1u);
	EXPECT_TRUE(units.enemyList.empty());
}
