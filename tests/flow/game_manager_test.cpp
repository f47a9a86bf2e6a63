/*
 * Plays the way from the title into the first fight and checks what GameManager runs in a frame,
 * when it pauses, how it asks for the server's time and how it quits. Features join the GameFlow
 * by filling named places; the fixture fills three of them with counters, so StepsOf can tell
 * which parts of a frame ran. Requests to the server are counted by Count, and next sets the reply
 * that comes back.
 */
#include "flow/game_manager.h"

#include "battle/battle_state.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/server_prefab_data.h"
#include "flow/loading_manager.h"
#include "foundation/game_state.h"
#include "modes/offline_battle_manager.h"
#include "tests/flow/start_test.h"
#include "ui/device_manager.h"
#include "ui/doors/dialogs.h"

namespace {

struct GameManagerTest : StartTest {
	GameManagerTest() {
		// The members below are set before this body runs, so flow can already be used here.
		SystemPopupManager::Instance();
		LoadingManager::Join(flow);
		OfflineBattleManager::Join(flow);
		flow.frame.Fill("MineBag", [this] { frames++; });
		flow.battle.Fill("ChatManager", [this] { battleSteps++; });
		flow.screen.Fill("Mines", [this] { screenSteps++; });
	}

	// From the title to the fight, as a guest.
	void Play() {
		// The layout has to stand before the manager is made and before anything can be tapped.
		// The waits between the taps let each screen appear.
		Layouts::Load("StartManager", screen);
		GameManager::Instance();
		game.Run(2);
		Tap("guest");
		game.Run(1);
		Tap("touchToStartContainer");
		game.Run(5);
	}
	std::vector<int> StepsOf(float seconds) {
		// Starts from zero so that the result covers these seconds alone: frames, steps of the
		// battle, steps of the screen.
		frames = battleSteps = screenSteps = 0;
		game.Run(seconds);
		return {frames, battleSteps, screenSteps};
	}

	GameFlow& flow = GameFlow::Current();
	GameState& state = GameState::Current();
	int frames = 0, battleSteps = 0, screenSteps = 0;
};

} // namespace

TEST_F(GameManagerTest, TheWayToTheFirstFightEndsInFiveSeconds) {
	std::string order;
	// The listeners must be in place before Play, which runs the whole course they write down.
	flow.inited.Connect(screen->Get<ScreenRoot>(), [&] { order += "inited "; });
	flow.stageStarted.Connect(screen->Get<ScreenRoot>(), [&](int32_t) { order += "stage "; });
	flow.allInited.Connect(screen->Get<ScreenRoot>(), [&] { order += "all "; });
	flow.start.Fill("MissionManager", [&] { order += "missions "; });
	flow.firstStage.Fill("GuideManager", [&] { order += "Guide "; });
	Play();
	// Compared by its beginning, since a later stage may add to the text.
	EXPECT_TRUE(order.starts_with("missions inited stage Guide all ")) << order;
	EXPECT_FALSE(state.IsPause());
	EXPECT_EQ(UnitManager::Instance().allyList.size(), 6u);
	EXPECT_TRUE(LoadingManager::Instance().finishedLoading) << "the clouds have opened";
	EXPECT_FALSE(Shows("cloudContainer"));
	EXPECT_GE(Count(CheckMail), 1) << "mails come from now on";
	EXPECT_EQ(ServerPrefabData::GetInt("ResetSkillCost"), 1);

	MessageBoxManager& windows = MessageBoxManager::Instance();
	// The second round opens another window first, which stays open. Closing the one for the
	// server must still let the fight go on.
	for (const bool isReading : {false, true}) {
		if (isReading)
			Open::SimpleOK(nullptr, "text");
		windows.Show(nullptr, eMessageBoxType::SyncToServer);
		EXPECT_TRUE(state.IsPause()) << "the fight waits for the server's clock";
		windows.Close(eMessageBoxType::SyncToServer);
		EXPECT_FALSE(state.IsPause()) << "and not for a window that stays";
	}
}

TEST_F(GameManagerTest, AfterASleepTheServersTimeIsAskedForAnew) {
	Play();
	DeviceManager::Instance();
	DataManager& data = DataManager::Instance();
	const int before = Count(GetServerTime);
	// Gives the clock a reading to measure the gap from. 9 s do not count as sleep, 11 s do.
	game.Frame();
	game.clock.Advance(9);
	game.Frame();
	EXPECT_EQ(Count(GetServerTime), before);

	// The first answer fails. Until a later try succeeds, within the 6 s below, the time of the
	// last save must not move.
	next[GetServerTime] = {Broken()};
	game.clock.Advance(11);
	game.Frame();
	EXPECT_EQ(Count(GetServerTime), before + 1);
	game.Run(1);
	EXPECT_FALSE(data.canUpdateLastSaveTime) << "the absence would be paid twice";
	game.Run(6);
	EXPECT_TRUE(data.canUpdateLastSaveTime);

	// Behind a popup it waits until that has closed.
	const int asked = Count(GetServerTime);
	SystemPopupManager::Instance().ShowPopup({eSystemPopupType::Warning});
	game.clock.Advance(11);
	game.Frame();
	game.Run(1);
	EXPECT_EQ(Count(GetServerTime), asked);
	SystemPopupManager::Instance().Close();
	game.Run(1);
	EXPECT_EQ(Count(GetServerTime), asked + 1);
	EXPECT_TRUE(data.canUpdateLastSaveTime);
}

TEST_F(GameManagerTest, ALimitedRateSkipsFramesOfTheBattleAlone) {
	Play();
	BattleState& battle = BattleState::Current();
	// 60 frames at a limit of 1/30 s leave about 30 for the battle, and the screen steps with it.
	// Over these steps battleTime gains 1.5, about 0.05 for each.
	battle.limitedFrame = 1.0f / 30;
	const float before = battle.battleTime;
	const std::vector<int> steps = StepsOf(1);
	EXPECT_EQ(steps[0], 60);
	EXPECT_NEAR(steps[1], 30, 1);
	EXPECT_EQ(steps[1], steps[2]);
	EXPECT_NEAR(battle.battleTime - before, 1.5f, 0.01f);
}

TEST_F(GameManagerTest, PauseStopAndPopupHoldTheirPartOfAFrame) {
	// Before there is a fight none of the three parts runs.
	EXPECT_EQ(StepsOf(0.5f), (std::vector{0, 0, 0}));
	Play();
	EXPECT_EQ(StepsOf(0.5f), (std::vector{30, 30, 30}));
	// stopBattle holds the battle alone, a pause the battle and the screen, a system popup all
	// three.
	state.stopBattle = true;
	EXPECT_EQ(StepsOf(0.1f), (std::vector{6, 0, 6}));
	state.stopBattle = false;
	GameManager::Instance().SetPause(true);
	EXPECT_EQ(StepsOf(0.5f), (std::vector{30, 0, 0}));
	// The player's own pause still holds the game.
	state.uiPause = true;
	GameManager::Instance().SetPause(false);
	EXPECT_EQ(StepsOf(0.5f), (std::vector{30, 0, 0}));
	state.uiPause = false;
	state.systemPopupShown = true;
	EXPECT_EQ(StepsOf(0.5f), (std::vector{0, 0, 0}));
}

TEST_F(GameManagerTest, QuittingSavesBehindAPopupAndEndsWithoutANetwork) {
	Play();
	// A popup holds the frames, as the test above shows, but must hold up neither the save nor the
	// end.
	state.systemPopupShown = true;
	const int saves = Count(SaveUserData);
	game.Quit();
	game.Run(5);
	EXPECT_GT(Count(SaveUserData), saves);
	EXPECT_TRUE(game.Ended());
}

TEST_F(GameManagerTest, QuittingEndsAtOnceBeforeThereIsAPlayer) {
	// No one has signed in yet, so there is nothing to save, and 0.1 s is enough to end.
	GameManager::Instance();
	game.Run(0.5f);
	game.Quit();
	game.Run(0.1f);
	EXPECT_TRUE(game.Ended());
}

TEST_F(GameManagerTest, APlaceIsTakenOnce) {
	// The fixture has filled this place already. The second name belongs to no place at all; both
	// throw, so a slip in a name shows at once.
	EXPECT_THROW(flow.frame.Fill("MineBag", [] {}), std::logic_error);
	EXPECT_THROW(flow.frame.Fill("Nobody", [] {}), std::logic_error);
}

// Uses StartTest because GameManagerTest fills three places with its counters, and a feature
// joining there afterwards would throw.
TEST_F(StartTest, EachPlaceOfTheCourseHasAFeature) {
	GameFlow& flow = GameFlow::Current();
	flow.LetAllJoin();
	GameManager::Instance();
	// The orders hold calls of different types, so both lambdas are generic, and the fold looks
	// through one order after the other.
	const auto expectTaken = [](const auto&... orders) {
		const auto look = [](const auto& order) {
			for (const auto& place : order.All())
				EXPECT_TRUE(place.call) << "nobody fills " << place.name;
		};
		(look(orders), ...);
	};
	expectTaken(flow.start, flow.firstStage, flow.signs, flow.greetings, flow.frame, flow.battle, flow.screen,
	            flow.second, flow.backKeyFirst, flow.backKey, flow.fieldTouch, flow.stageGoldFactor, flow.stageGold,
	            flow.skippedStages);
}
