/*
 * Lets simulated teams fight at the stage they are made for, which they must win, and with the
 * same seed at three times that stage, which they must not.
 */
#include "foundation/game_state.h"
#include "heroes/simulated_gear.h"
#include "tests/battle/test_battle.h"

namespace {

struct MadeUpTeam : BattleTest {
	void TestBody() override {}

	bool Wins(uint64_t seed, int32_t ofStage, int32_t stage) {
		GameState::Current().stage = stage;
		Util::MakeSimulatedTeam(player, seed, ofStage);
		units.CreateTeams();
		Fight(120);
		// No result after Fight(120) counts as not won; front() needs a list that is not empty.
		return !results.empty() && results.front() == eBattleResult::Win;
	}
};

} // namespace

TEST(MadeUpTeams, JustWinTheirHighestStage) {
	uint64_t seed = 1;
	for (const int32_t stage : {50, 100, 250, 700, 2'000, 4'000, 12'000, 45'000}) {
		seed++;
		EXPECT_TRUE(MadeUpTeam().Wins(seed, stage, stage)) << "stage " << stage;
		EXPECT_FALSE(MadeUpTeam().Wins(seed, stage, stage * 3)) << "stage " << stage;
	}
}
