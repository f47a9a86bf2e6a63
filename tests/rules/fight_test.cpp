#include "foundation/game_state.h"
#include "heroes/simulated_gear.h"
#include "tests/battle/test_battle.h"

// This program has the rules and nothing that shows them.
TEST_F(BattleTest, ADressedTeamFightsWithoutTheInterface) {
	GameState::Current().stage = 1;
	Util::DressSimulatedPlayer(player, 1, 1);
	units.CreateTeams();
	Fight(120);
	EXPECT_EQ(results, std::vector{eBattleResult::Win});
}
