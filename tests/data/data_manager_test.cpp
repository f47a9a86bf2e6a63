/*
 * Checks how the player's data is loaded, saved by period or on demand, and saved once more on
 * quitting. The test link plays the server: requests wait in it until the test answers, loses or
 * refuses them, and their kinds are listed in the order they were sent. A save has two steps,
 * since the answer to JustCheckConnect is what sends SaveUserData out. Tests therefore move the
 * time, look at what was sent, answer, and compare what the server holds.
 */
#include "data/data_manager.h"

#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/http.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "tests/data/test_link.h"

#include <gtest/gtest.h>

namespace {

using enum eServerAPIType;
using Fate = TestLink::Fate;

struct DataManagerTest : testing::Test {
	DataManagerTest() {
		game.clock.MoveByHand(1'800'000'000);
		Load();
		// Set after the load, because no save starts while the game does not count as running.
		GameState::Current().inited = true;
	}

	void Load() {
		manager.Init();
		link.AnswerAll();
		// Forgets the requests of the load, so that a test sees only its own.
		link.sent.clear();
	}

	// Frames of the running game.
	void Run(double seconds) {
		// Ten frames make a second. The clock, the frame and the manager's update move together,
		// since the saving period is driven from here.
		for (int frame = 0; frame < int(seconds * 10); frame++) {
			game.clock.Advance(0.1);
			game.Step(0.1f);
			manager.BattleUpdate();
		}
	}

	// Empties the list as it returns it, so each check covers just the requests since the one
	// before.
	std::vector<eServerAPIType> Sent() { return std::exchange(link.sent, {}); }

	int64_t StoredGold() { return link.Record().asset[1]; }

	Game game;
	TestLink link;
	DataManager& manager = DataManager::Instance();
};

using Requests = std::vector<eServerAPIType>;

TEST_F(DataManagerTest, LoadsWhatTheServerKeeps) {
	EXPECT_EQ(manager.initLoadUserDataResult, eLoadingDataResult::Done);
	EXPECT_EQ(manager.userData->userSaveData.asset[1], 5000);
	EXPECT_EQ(Util::GetUserNo(), link.Record().no);
	EXPECT_EQ(LinkState::Current().saveToken.size(), 32u);
}

TEST_F(DataManagerTest, SavesByPeriod) {
	manager.userData->userSaveData.asset[1] = 7;
	Run(6);
	EXPECT_EQ(Sent(), Requests{JustCheckConnect});
	link.AnswerAll();
	EXPECT_EQ(Sent(), Requests{SaveUserData});
	EXPECT_EQ(StoredGold(), 7);

	LinkState::Current().saveTimeDelay = 30;
	// The new delay of 30 seconds is met from both sides: nothing after 28, the next check after
	// 28 + 2.
	Run(28);
	EXPECT_EQ(Sent(), Requests{});
	Run(2);
	EXPECT_EQ(Sent(), Requests{JustCheckConnect});
	link.AnswerAll();

	// Matches against others save only what is forced.
	GameState::Current().gameType = eGameType::PvP;
	Run(61);
	// This request is the second step of the save answered before the mode changed. No new
	// JustCheckConnect follows it in 61 seconds, so the period is off in this mode.
	EXPECT_EQ(Sent(), (Requests{SaveUserData}));
	manager.ForceSaveData(true, false, true);
	EXPECT_EQ(Sent(), Requests{JustCheckConnect});
}

TEST_F(DataManagerTest, AForcedSaveWaitsForThePeriod) {
	std::vector<std::string> seen;
	PlayerSignals& signals = PlayerSignals::Current();
	signals.saveBegun.Connect(&link, [&](bool asked) { seen.push_back(asked ? "begun" : "-"); });
	signals.saveDone.Connect(&link, [&](bool asked) { seen.push_back(asked ? "done" : "-"); });
	signals.saveFailed.Connect(
	    &link, [&](bool asked, bool told) { seen.push_back(std::string(asked ? "failed" : "-") + (told ? "!" : "")); });

	manager.ForceSaveData(true, false, true);
	EXPECT_EQ(Sent(), Requests{JustCheckConnect}) << "the first one starts at once";
	// Answers only the check, so the bundle leaves with the old gold. The 8 set next has to wait
	// for another save.
	link.Answer();
	manager.userData->userSaveData.asset[1] = 8;
	manager.ForceSaveData(false, true, true);
	// Both requests join the one waiting save. The second argument says that the player asked, and
	// the later false must not wipe out the earlier true.
	manager.ForceSaveData(false, false, false);
	EXPECT_EQ(seen, (std::vector<std::string>{"-"})) << "nothing shows while the save waits";
	// After 4 seconds the answers finish the first save, but the second has not begun. It starts
	// within the next 1.5 seconds and shows its signals once for both requests.
	Run(4);
	link.AnswerAll();
	EXPECT_EQ(StoredGold(), 5000);
	Run(1.5);
	link.AnswerAll();
	EXPECT_EQ(StoredGold(), 8);
	EXPECT_EQ(seen, (std::vector<std::string>{"-", "-", "begun", "done"}));

	seen.clear();
	manager.ForceSaveData(false, true, true);
	Run(5.5);
	link.Answer(Fate::Lost);
	EXPECT_EQ(seen, (std::vector<std::string>{"begun", "failed!"}));
}

TEST_F(DataManagerTest, NoSaveStartsWhileItWouldDoHarm) {
	GameState& state = GameState::Current();
	LinkState& network = LinkState::Current();
	struct {
		const char* what;
		std::function<void(bool)> set;
		// Whether RealForceSaveData gets through although the ordinary forced save is held back.
		bool realForcedPasses;
	} const cases[] = {
	    {"before the game runs", [&](bool on) { state.inited = !on; }, false},
	    {"a popup is shown", [&](bool on) { state.systemPopupShown = on; }, true},
	    {"the time is unknown", [&](bool on) { network.waitingForTime = on; }, false},
	    {"there is no network", [&](bool on) { Http::SetNetworkReachable(!on); }, false},
	    {"this device never saves", [&](bool on) { Preferences::SetInt("DNS", on); }, false},
	    {"the game is paused", [&](bool on) { state.pause = on; }, true},
	};
	for (const auto& [what, set, realForcedPasses] : cases) {
		// Six seconds let the wait after the previous case run out, so silence below comes from
		// the obstacle alone.
		for (int i = 0; i < 60; i++)
			game.Step(0.1f);
		Sent();
		set(true);
		manager.ForceSaveData(false, false, true);
		for (int i = 0; i < 10; i++)
			game.Step(0.1f);
		EXPECT_EQ(Sent(), Requests{}) << what;
		manager.RealForceSaveData();
		game.Step(0.1f);
		EXPECT_EQ(Sent().size(), size_t(realForcedPasses)) << what;
		set(false);
		// The held save may start once the obstacle is gone. It is answered here so that it does
		// not reach into the next case.
		link.AnswerAll();
	}
}

TEST_F(DataManagerTest, QuittingSavesEverythingOnceMore) {
	ServerPrefabData::Instance().Init();
	link.AnswerAll();
	// A save has just been made, so the next would normally have to wait. Quitting must not wait
	// for it, nor for the popup shown below.
	manager.ForceSaveData(true, false, true);
	link.AnswerAll();
	manager.userData->userSaveData.asset[1] = 9;
	ServerPrefabData::SetString("LastActionType", "Quit", false);
	GameState::Current().systemPopupShown = true;
	Sent();

	const Task<bool> quitting = manager.SaveForQuitting();
	EXPECT_EQ(Sent(), (Requests{SetServerPrefabDataOrg, JustCheckConnect}));
	for (const TestLink::Request& request : link.waiting)
		EXPECT_TRUE(request.mark.passPopup);
	game.Step(0.1f);
	EXPECT_FALSE(quitting.Done());
	// Two answers settle the list and the check, and the second sends out the bundle. That bundle
	// must carry the mark for passing the popup too, and quitting is done only after its own
	// answer.
	link.Answer();
	link.Answer();
	EXPECT_TRUE(link.waiting.front().mark.passPopup);
	EXPECT_NE(link.waiting.front().mark.check, 0);
	game.Step(0.1f);
	EXPECT_FALSE(quitting.Done());
	link.Answer();
	game.Step(0.1f);
	EXPECT_TRUE(quitting.Done());
	EXPECT_EQ(StoredGold(), 9);
	EXPECT_EQ(link.client.Call(GetServerPrefabData).text, R"([{"0":"LastActionType","1":1,"2":"Quit"}])");
}

TEST_F(DataManagerTest, QuittingNeverHangs) {
	const Task<bool> unanswered = manager.SaveForQuitting();
	// After 9.5 seconds quitting still waits and after 10.5 it has given up, so a silent server
	// holds the player for about ten seconds.
	for (int i = 0; i < 95; i++)
		game.Step(0.1f);
	EXPECT_FALSE(unanswered.Done());
	for (int i = 0; i < 10; i++)
		game.Step(0.1f);
	EXPECT_TRUE(unanswered.Done());

	// What fails is tried again after a second.
	const auto waitASecond = [&] {
		for (int i = 0; i < 12; i++)
			game.Step(0.1f);
	};
	const Task<bool> lost = manager.SaveForQuitting();
	// The first entry still belongs to the attempt that gave up. It has to go, or the loss would
	// hit the old request instead of the new one.
	link.waiting.pop_front();
	link.Answer(Fate::Lost);
	waitASecond();
	EXPECT_FALSE(lost.Done());
	link.AnswerAll();
	game.Step(0.1f);
	EXPECT_TRUE(lost.Done());

	ServerPrefabData::Instance().Init();
	link.AnswerAll();
	ServerPrefabData::SetInt("a", 1);
	const Task<bool> listLost = manager.SaveForQuitting();
	link.Answer(Fate::Lost);
	// The save itself succeeds here, but quitting goes on waiting until the lost list has been
	// sent again and answered.
	link.AnswerAll();
	waitASecond();
	EXPECT_FALSE(listLost.Done());
	link.AnswerAll();
	game.Step(0.1f);
	EXPECT_TRUE(listLost.Done());

	Http::SetNetworkReachable(false);
	EXPECT_TRUE(manager.SaveForQuitting().Done()) << "no save is possible";
	Http::SetNetworkReachable(true);
	link.AnswerAll();
	link.refuses = true;
	const Task<bool> refused = manager.SaveForQuitting();
	// Eleven seconds are past the time limit seen above, so repeated refusals end the same way as
	// silence.
	for (int i = 0; i < 110; i++)
		game.Step(0.1f);
	EXPECT_TRUE(refused.Done());
}

TEST_F(DataManagerTest, AFailedLoadCanBeAskedForAgain) {
	Log::SetPrinting(false);
	int popups = 0;
	Util::SystemPopupNeeded().Connect(&link, [&](const SystemPopupInfo&) { popups++; });
	const std::string good = link.Stored(0);
	for (const std::string& record : {std::string(), std::string("[]"), std::string("{\"0\":"), good}) {
		manager.userData.reset();
		// Puts back the loading state, so that a result left over from the round before cannot
		// pass for a new one.
		manager.initLoadUserDataResult = eLoadingDataResult::Loading;
		link.Store(0, record);
		manager.Init();
		link.AnswerAll();
		EXPECT_EQ(manager.initLoadUserDataResult == eLoadingDataResult::Done, record == good) << record;
	}
	// One popup for each of the three damaged records, none for the good one.
	EXPECT_EQ(popups, 3);

	manager.userData.reset();
	manager.Init();
	link.Answer(Fate::Lost);
	EXPECT_EQ(manager.initLoadUserDataResult, eLoadingDataResult::Error);
	manager.Init();
	link.Answer();
	EXPECT_EQ(manager.initLoadUserDataResult, eLoadingDataResult::Done);
	Log::SetPrinting(true);
}

TEST_F(DataManagerTest, APartWithoutSenseStaysOnTheServer) {
	Log::SetPrinting(false);
	std::vector<eSystemPopupType> popups;
	Util::SystemPopupNeeded().Connect(&link, [&](const SystemPopupInfo& info) { popups.push_back(info.popup); });
	constexpr int mailbox = 8;
	link.Store(mailbox, "nonsense");
	manager.userData.reset();
	Load();
	EXPECT_EQ(manager.initLoadUserDataResult, eLoadingDataResult::Done) << "the rest of the game goes on";
	EXPECT_EQ(popups, std::vector{eSystemPopupType::Custom2}) << "and the player is told";

	// The save must store the new gold without writing an empty mailbox over the text that could
	// not be read, or its content would be lost for good.
	manager.userData->userSaveData.asset[1] = 3;
	manager.ForceSaveData(true, false, true);
	link.AnswerAll();
	EXPECT_EQ(StoredGold(), 3);
	EXPECT_EQ(link.Stored(mailbox), "nonsense");
	Log::SetPrinting(true);
}

} // namespace
