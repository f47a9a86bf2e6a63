/*
 * Fights stages and follows the flow from a result to the next stage, covering gold, falling back,
 * restarts and music. Begin sets up a stage, Kill decides the fight by removing one team, and
 * game.Run gives the flow time to move on. The fixture records the stages that GameFlow announces
 * as won, lost or started, while the current stage and the stop flag are read from the shared
 * GameState.
 */
#include "flow/stage_flow.h"

#include "data/game_flow.h"
#include "data/stages.h"
#include "flow/scenery.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "shop/buff_manager.h"
#include "tests/battle/test_battle.h"
#include "ui/fade_in_out.h"
#include "ui/sound_manager.h"

namespace {

struct StageFlowTest : BattleTest {
	StageFlowTest() {
		flow.stageWon.Connect(&stages, [this](int32_t stage) { won.push_back(stage); });
		flow.stageLost.Connect(&stages, [this](int32_t stage) { lost.push_back(stage); });
		flow.stageStarted.Connect(&stages, [this](int32_t stage) { started.push_back(stage); });
	}

	// Reached before the test.
	void Begin(int32_t stage) {
		state.stopBattle = true;
		stages.SetCurrentStage(stage);
		stages.StartStage(true, true);
		// Gives the stage time to begin, so that the teams stand before a test kills one.
		game.Run(1.5f);
	}
	void Kill(eUnitTeam team) {
		// Works on a copy, because units may leave the team's list while they die.
		for (const Ref<Unit>& unit : std::vector(units.GetTeam(team)))
			unit->ProcessDieImmediately();
	}
	int64_t Gold() const { return player.GetAssetAmount(eAssetType::Gold); }

	GameFlow& flow = GameFlow::Current();
	StageFlow& stages = StageFlow::Instance();
	GameState& state = GameState::Current();
	std::vector<int32_t> won, lost, started;
};

} // namespace

TEST_F(StageFlowTest, AWinBringsGoldOnceAndLeadsOn) {
	Begin(1);
	ASSERT_FALSE(units.enemyList.empty());
	const int64_t before = Gold();
	Kill(eUnitTeam::Enemy);
	game.Run(0.1f);
	// The fight is already won, so this late defeat must neither count as a loss nor change the
	// gold.
	battle.FinishBattle(eBattleResult::Lose); // a timer that ends just after
	EXPECT_EQ(Gold() - before, 166);
	game.Run(12);
	EXPECT_EQ(won, std::vector<int32_t>{1});
	EXPECT_TRUE(lost.empty());
	EXPECT_EQ(started, (std::vector<int32_t>{1, 2}));
	EXPECT_EQ(player.GetCurrentMaxStage(state.stageMode), 1);
	EXPECT_FALSE(units.enemyList.empty());
}

TEST_F(StageFlowTest, ALossLeadsBackAndRevivesAll) {
	Begin(50);
	Kill(eUnitTeam::Ally);
	game.Run(3.2f);
	// The stage then becomes 44, which is 50 - 1 - 5, the same rule as for a restart.
	EXPECT_EQ(lost, std::vector<int32_t>{50});
	// The land has not moved yet, so the stages begin anew below the highest one.
	EXPECT_EQ(state.stage, 44);
	EXPECT_EQ(units.allyList.size(), 6u);
	EXPECT_FALSE(state.stopBattle);
}

TEST_F(StageFlowTest, AWeakerTeamFallsBackUntilItWins) {
	// Sets the record to 999, far above the stages fought below.
	Begin(1000);
	Begin(9);
	std::vector<int32_t> fought;
	for (int defeat = 0; defeat < 4; defeat++) {
		fought.push_back(state.stage);
		Kill(eUnitTeam::Ally);
		game.Run(3.2f);
	}
	// Each loss leads four stages back, from 9 to 5 to 1, and stage 1 is the floor.
	EXPECT_EQ(fought, (std::vector<int32_t>{9, 5, 1, 1}));
	EXPECT_EQ(player.GetCurrentMaxStage(state.stageMode), 999) << "the record stays";
}

TEST_F(StageFlowTest, ARestartStepsBackByTheStage) {
	for (const auto& [stage, step] :
	     {std::pair{99, 5}, std::pair{100, 5}, std::pair{101, 6}, std::pair{3980, 199}, std::pair{3981, 200}}) {
		SCOPED_TRACE(stage);
		stages.SetCurrentStage(stage);
		stages.RestartStage(false);
		// The steps are a twentieth of the stage, rounded up: 101 gives 6 and leads to 94, while
		// 3980 gives 199 and leads to 3780. Stage 50 still steps by 5, as the loss above shows.
		EXPECT_EQ(state.stage, stage - 1 - step);
	}
}

// In the middle of a stage that just begins, of a win and of the way to the next stage.
TEST_F(StageFlowTest, ARestartFitsAnyMoment) {
	for (const float moment : {0.02f, 0.3f, 0.6f, 2.0f, 4.0f}) {
		SCOPED_TRACE(moment);
		Begin(30);
		Kill(eUnitTeam::Enemy);
		game.Run(moment);
		// Whatever the win had still pending must be dropped, or it would end or halt the new
		// fight within the next three seconds.
		stages.RestartStage(true);
		game.Run(3);
		EXPECT_FALSE(state.stopBattle);
		EXPECT_FALSE(battle.finishedBattle);
		EXPECT_EQ(units.allyList.size(), 6u);
		EXPECT_FALSE(units.enemyList.empty());
	}
}

TEST_F(StageFlowTest, ARestartEndsTheWayIntoAnotherMode) {
	struct Caller : Object, iFadeInOut {
		void OnComplete(eFadeType, eFadeEffectType) override { called = true; }
		bool called = false;
	} caller;
	FadeInOut& fade = FadeInOut::Instance();
	Begin(30);
	fade.DoFadeOut(&caller, false, 0.4f);
	// Stops short of the 0.4 seconds of the fade, so its caller has not been told yet. The restart
	// has to cancel that call and clear the half-dark screen.
	game.Run(0.3f);
	stages.RestartStage(false);
	game.Run(2);
	EXPECT_FALSE(caller.called);
	EXPECT_EQ(fade.GetNode()->FindBelow("screen")->Get<Widget>()->color.a, 0);
}

// As a rebirth needs it, right after a win.
TEST_F(StageFlowTest, AStoppedStageLeadsNowhere) {
	Begin(30);
	Kill(eUnitTeam::Enemy);
	game.Run(0.5f);
	ASSERT_EQ(won, std::vector<int32_t>{30});
	stages.StopStage();
	player.ResetMaxStageLevel();
	// Long enough for the next stage to have started if the win were still being followed up. The
	// win must not bring the record back after the reset either.
	game.Run(10);
	EXPECT_TRUE(state.stopBattle);
	EXPECT_EQ(started, std::vector<int32_t>{30});
	EXPECT_EQ(player.GetCurrentMaxStage(state.stageMode), 0);
	stages.RestartStage(true);
	game.Run(3);
	EXPECT_EQ(started, (std::vector<int32_t>{30, 1}));
	EXPECT_EQ(player.GetCurrentMaxStage(state.stageMode), 0);
}

TEST_F(StageFlowTest, ShoesSkipStagesThatWereReachedBefore) {
	flow.skippedStages.Fill("ShoesManager", [] { return 2; });
	player.userSaveData.rs[0] = 20;
	Begin(10);
	Kill(eUnitTeam::Enemy);
	game.Run(4);
	// One stage on and two skipped: 10 + 1 + 2.
	EXPECT_EQ(state.stage, 13);
	Begin(19);
	Kill(eUnitTeam::Enemy);
	game.Run(4);
	// The same sum would give 22, but skipping ends at 20.
	EXPECT_EQ(state.stage, 20);
}

TEST_F(StageFlowTest, TheBoostDoublesTheGoldBeforeAllBonuses) {
	flow.stageGold.Fill("Guild", [] { return 0.5f; });
	BuffManager::Join(flow);
	player.Get<BuffManager>().AddBuff(eBuffMenuType::StageGold2x, 600);
	Begin(1);
	const int64_t before = Gold();
	Kill(eUnitTeam::Enemy);
	game.Run(0.1f);
	// The boost doubles 166 to 332, and the guild's half is taken from that. Added up as plain
	// bonuses, the two would give only 415.
	EXPECT_EQ(Gold() - before, 332 + 166);
}

TEST_F(StageFlowTest, BonusesRaiseTheGoldOfAStage) {
	flow.stageGold.Fill("Guild", [] { return 0.5f; });
	flow.stageGold.Fill("Store", [] { return -1.0f; });
	Begin(1);
	const int64_t before = Gold();
	Kill(eUnitTeam::Enemy);
	game.Run(0.1f);
	// The negative bonus counts as nothing. If it were added, the stage would bring 83 instead of
	// 249.
	EXPECT_EQ(Gold() - before, 166 + 83);
	EXPECT_EQ(Util::GetGoldAmountCleardStage(1), 69);
	EXPECT_EQ(Util::GetGoldAmountCleardStage(100), 273);
}

TEST_F(StageFlowTest, DragonsHaveTheirOwnMusic) {
	GameOption::Init();
	SoundManager& sound = SoundManager::Instance();
	const auto dragonPlays = [&] { return sound.IsPlaying("promotion_001"); };
	Begin(19);
	EXPECT_FALSE(dragonPlays());
	Begin(20);
	EXPECT_TRUE(dragonPlays());
	Kill(eUnitTeam::Enemy);
	game.Run(0.1f);
	EXPECT_FALSE(dragonPlays()) << "the fight is over";

	Begin(40);
	// Another track has taken over, so beginning stage 40 again must start the dragon's music
	// although it was chosen for this stage before.
	sound.PlayBGM("Tension-Rising-Loop"); // of a mode that was entered meanwhile
	Begin(40);
	EXPECT_TRUE(dragonPlays());
	// Leads back to stage 34, which has no dragon.
	stages.RestartStage(false);
	EXPECT_FALSE(dragonPlays()) << "the stage was left without a result";
}
