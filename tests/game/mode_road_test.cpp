/*
 * Plays whole trips from the endless stages into a fight mode and back, in a running game with a
 * new player. A trip begins through GameFlow's modes, through the hub's screens or through a
 * message box, and game.Run then lets covers, timers and coroutines go on. Tests end a fight with
 * FinishBattle, by leaving or by restarting the stages. The fixture counts reported results and
 * started stages, and ExpectStages checks that nothing of the fight is left over.
 */
#include "battle/battle_state.h"
#include "battle/battle_timer.h"
#include "battle/screens/dungeon_info_ui.h"
#include "battle/screens/large_fight_ui.h"
#include "battle/screens/village_hall_of_warfare.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/log.h"
#include "flow/mode_flow.h"
#include "flow/scenery.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "guild/guild_battle_manager.h"
#include "guild/user_guild_data.h"
#include "modes/goblin_raid.h"
#include "modes/screens/pvp_search.h"
#include "modes/screens/pvp_ui.h"
#include "tests/modes/match_server.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_manager.h"
#include "ui/fade_in_out.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

namespace {

// Whoever presses a button that leads into a mode.
struct Finger : Object {
	// Leave is called while answers still exists, as members are destroyed after this body. A Tap
	// that is still waiting would write into that vector.
	~Finger() override { Leave(); }
	// The callable is taken by value because the coroutine can outlive the caller's expression.
	// The answer is stored once Enter has decided, so answers are in order of completion, not of
	// tapping.
	Task<> Tap(std::function<bool()> begin) {
		const bool entered = co_await GameFlow::Current().modes->Enter(eGameType::TestMatch, 3, std::move(begin));
		answers.push_back(entered);
	}
	std::vector<bool> answers;
};

// A new player in the endless stages.
struct ModeRoadTest : testing::Test {
	ModeRoadTest() {
		// The seed is set before the new player starts, so that random choices from then on repeat
		// from run to run.
		game.random.Seed(3);
		Scenes::StartWithNewPlayer();
		// Waits in steps of one second, at most 60 of them, until the start-up reports that it is
		// done.
		for (float waited = 0; !state.allInited && waited < 60; waited++)
			game.Run(1);
		// Both counters are connected after the wait, so stages begun during the start-up are not
		// counted.
		battle.finished.Connect(&UnitManager::Instance(), [this](eBattleResult) { results++; });
		flow.stageStarted.Connect(&UnitManager::Instance(), [this](int32_t) { stages++; });
	}

	bool Enter(eGameType mode, std::function<bool()> begin = {}) {
		// The task is held while the game runs for half a second. An entry that needs longer
		// counts as failed, as does one that ends in another mode.
		const Task<bool> entering = flow.modes->Enter(mode, 3, std::move(begin));
		game.Run(0.5f);
		return entering.Done() && state.gameType == mode;
	}
	// A tap reaches the cover between two battles.
	bool IsCovered() {
		// The point is in the middle of a screen 720 wide. Nothing found there counts as not
		// covered.
		const TouchArea* const found = game.input.Find({360, 300});
		return found && found->GetNode()->IsBelow(FadeInOut::Instance().GetNode());
	}
	// The stages go on, with a team on each side and all buttons.
	void ExpectStages() {
		EXPECT_TRUE(state.InStages());
		EXPECT_FALSE(state.IsPause());
		EXPECT_FALSE(state.stopBattle);
		EXPECT_FALSE(BattleTimer::Current().IsRunning());
		EXPECT_FALSE(UnitManager::Instance().allyList.empty());
		EXPECT_FALSE(UnitManager::Instance().enemyList.empty());
		// An invisible cover could still catch touches, so its colour and the hit test are checked
		// separately.
		EXPECT_EQ(FadeInOut::Instance().GetNode()->FindBelow("screen")->Get<Widget>()->color.a, 0);
		EXPECT_FALSE(IsCovered());
	}

	Game game;
	// These references are taken after game has been constructed, since members are initialised in
	// the order of their declaration.
	GameState& state = GameState::Current();
	GameFlow& flow = GameFlow::Current();
	BattleState& battle = BattleState::Current();
	int results = 0;
	int stages = 0;
};

} // namespace

TEST_F(ModeRoadTest, AFightLeadsBackToTheStages) {
	DataManager::Instance().otherUserData = std::make_unique<UserData>();
	// This win belongs to the stages. Its count is wiped by the next line, and the stage it makes
	// due must not start during the fight, which the check of stages below confirms.
	battle.FinishBattle(eBattleResult::Win); // the next stage is due in a moment
	results = 0;
	ASSERT_TRUE(Enter(eGameType::TestMatch));
	EXPECT_TRUE(IsCovered());
	// Enter has already run for half a second, so the count begins there. The limit of 3.6 leaves
	// about 3.1 seconds, or 31 steps, until the fight is released.
	float waited = 0.5f;
	for (; state.stopBattle && waited < 5; waited += 0.1f)
		game.Run(0.1f);
	EXPECT_LE(waited, 3.6f);
	EXPECT_EQ(stages, 0);
	// The win in the stages must not be taken for the end of this fight.
	EXPECT_FALSE(battle.finishedBattle);
	EXPECT_FALSE(UnitManager::Instance().enemyList.empty());
	// A screen of another shape changes nothing about what is shown.
	const Node& heroRow = *DefaultUIManager::Instance().GetNode()->FindBelow("toHideMiddleContents");
	EXPECT_FALSE(heroRow.Active());
	// The new shape makes the layout adapt, and that must not bring back a row which the mode has
	// hidden.
	game.screen.Resize(1080, 2340);
	game.Run(0.2f);
	EXPECT_FALSE(heroRow.Active());
	// The old size is restored because the place of the result is measured further down.
	game.screen.Resize(720, 1280);

	// The last blow, the timer and the player's patience in one frame.
	battle.FinishBattle(eBattleResult::Win);
	// Three reasons to end arrive before the next frame. Together they may give one result and one
	// new stage, as counted at the end of the test.
	battle.FinishBattle(eBattleResult::Lose);
	flow.modes->AskToLeave();
	game.Run(1);
	EXPECT_TRUE(DungeonInfoUI::Instance().IsShow());
	const Widget& result = *DungeonInfoUI::Instance().GetNode()->FindBelow("result")->Get<Widget>();
	// Position is taken as the centre, so half the height below it is the lower edge. One unit of
	// slack allows for rounding.
	EXPECT_GE(result.GetNode()->Position().y - result.Height() / 2, DefaultUIManager::Instance().GetBattleBottom() - 1)
	    << "it covers the page below the fight";
	EXPECT_FALSE(UnitManager::Instance().allyList.empty()) << "they stand behind the result";
	game.Run(9); // it ends by itself
	EXPECT_EQ(results, 1);
	EXPECT_EQ(stages, 1);
	ExpectStages();
}

TEST_F(ModeRoadTest, WhoLeavesEarlyHasNoResult) {
	DataManager::Instance().otherUserData = std::make_unique<UserData>();
	// Enter adds half a second, so the player leaves after about 0.6, 2 and 4.5 seconds. With the
	// start allowed until 3.6 in the test above, that covers the way in as well as the running
	// fight.
	for (const float moment : {0.1f, 1.5f, 4.0f}) {
		SCOPED_TRACE(moment);
		results = 0;
		ASSERT_TRUE(Enter(eGameType::TestMatch));
		game.Run(moment);
		while (!state.InStages()) {
			ModeFlow::Instance().LeaveByKey();
			// The win follows the leaving within the same frame and must not be counted any more.
			battle.FinishBattle(eBattleResult::Win);
			game.Run(0.1f);
		}
		// The extra seconds give a late result the chance to show up before the count is checked.
		game.Run(4);
		EXPECT_EQ(results, 0);
		ExpectStages();
	}
}

// Its button stands beside others, so that a finger can slip.
TEST_F(ModeRoadTest, TheHallOfWarfareIsLeftOnlyAfterAQuestion) {
	DataManager::Instance().otherUserData = std::make_unique<UserData>();
	ASSERT_TRUE(Enter(eGameType::TestMatch));
	game.Run(4);
	// Presses the exit, checks that the question pauses the game, and answers by closing the box
	// with the given result.
	const auto leave = [](eMessageBoxResult answer) {
		DefaultUIManager::Instance().GetNode()->GetInChildren<VillageHallOfWarfare>()->OnClick_Exit();
		EXPECT_TRUE(GameState::Current().IsPause());
		MessageBoxManager::Instance().CloseMessageBox(answer);
	};
	// Cancelling must lift the pause and leave the fight going without a result.
	leave(eMessageBoxResult::Cancel);
	game.Run(1);
	EXPECT_EQ(state.gameType, eGameType::TestMatch);
	EXPECT_FALSE(state.IsPause());
	EXPECT_EQ(results, 0);
	// Leaving this way does report a result, unlike the leaving by key in the test above.
	leave(eMessageBoxResult::Confirm);
	game.Run(1);
	EXPECT_EQ(results, 1);
	EXPECT_TRUE(DungeonInfoUI::Instance().IsShow());
	game.Run(9);
	ExpectStages();
}

TEST_F(ModeRoadTest, NobodyPaysForAFightThatDoesNotBegin) {
	EXPECT_FALSE(Enter(eGameType::TestMatch, [] { return false; }));
	ExpectStages();
	int paid = 0;
	// Counts the payment and agrees to it, as the count is above 0 after the increment.
	const auto pay = [&paid] { return ++paid > 0; };
	Finger finger;
	// Both taps come before any frame has run, so the second meets an entry that is still under
	// way. It shares the answer but must not pay again.
	const Task<> first = finger.Tap(pay), second = finger.Tap(pay);
	game.Run(1);
	EXPECT_EQ(paid, 1);
	EXPECT_EQ(finger.answers, std::vector({true, true})) << "the second tap is no failure";
}

TEST_F(ModeRoadTest, AModeWithoutARoadIsReported) {
	std::string error;
	// The error is expected, so it is kept out of the test's output.
	Log::SetPrinting(false);
	const int listener = Log::Listen([&error](const Log::Line& line) { error = line.text; });
	EXPECT_FALSE(Enter(eGameType::Max));
	// The listener holds a reference to error, so it has to go before that string does.
	Log::Unlisten(listener);
	Log::SetPrinting(true);
	EXPECT_EQ(error, "no ModeRoad leads into Max");
}

TEST_F(ModeRoadTest, NoFightBeginsOnceThePlayerQuits) {
	int paid = 0;
	Finger finger;
	const Task<> tap = finger.Tap([&paid] { return ++paid > 0; });
	// The quit comes after the tap but before a frame. The entry must answer false without having
	// called the paying callback.
	game.Quit();
	game.Run(0.4f);
	EXPECT_EQ(finger.answers, std::vector({false}));
	EXPECT_EQ(paid, 0);
	EXPECT_TRUE(state.InStages());
	EXPECT_TRUE(LoadingIndicatorManager::Instance().IsShow()) << "it tells that the game is being saved";
	// Once the player has quit, a request to go on must not lift the pause.
	GameFlow::Current().control->SetPause(false);
	EXPECT_TRUE(state.IsPause());
}

// As a rebirth does.
TEST_F(ModeRoadTest, ARestartOfTheStagesEndsTheFight) {
	DataManager::Instance().otherUserData = std::make_unique<UserData>();
	// The rounds share one game, so each begins from the stages that the round before has left
	// behind.
	for (const float moment : {0.1f, 1.5f, 4.0f}) {
		SCOPED_TRACE(moment);
		ASSERT_TRUE(Enter(eGameType::TestMatch));
		game.Run(moment);
		flow.control->RestartStage(true);
		game.Run(5);
		ExpectStages();
	}
}

TEST_F(ModeRoadTest, AMatchLeadsFromTheHubAndBack) {
	MatchServer server;
	UserData& player = MyPlayer();
	player.userSaveData.settingNickname = true;
	player.userSaveData.asset[size_t(eAssetType::PvPTicket)] = 2;
	const int64_t gold = player.GetAssetAmount(eAssetType::Gold);
	// The search must show up soon after the tap and be gone six seconds later, whether or not an
	// opponent was found.
	const auto search = [&] {
		MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
		PvPUI::Instance().ShowTab(ePvPMenu::PvP);
		game.Run(0.5f);
		game.input.Tap(*PvPUI::Instance().GetNode()->FindBelow("searchButton"));
		game.Run(0.1f);
		EXPECT_TRUE(PvPSearch::Instance().IsShow());
		game.Run(6);
		EXPECT_FALSE(PvPSearch::Instance().IsShow());
	};
	search();
	EXPECT_TRUE(state.InStages()) << "nobody was found";
	// Closes whatever the failed search has left open, so that the next tap can reach the button.
	MessageBoxManager::Instance().CloseAll();

	server.OfferOpponent(MatchServer::OwnBundle());
	search();
	ASSERT_EQ(state.gameType, eGameType::PvP);
	// There were two tickets and two searches, so the one without an opponent cost nothing.
	EXPECT_EQ(player.GetAssetAmount(eAssetType::PvPTicket), 1);
	battle.FinishBattle(eBattleResult::Win);
	game.Run(10);
	ExpectStages();
	EXPECT_GE(player.GetAssetAmount(eAssetType::Gold) - gold, 20'000) << "and what the stages bring again";
	EXPECT_TRUE(PvPUI::Instance().Active());
}

TEST_F(ModeRoadTest, AGuildFightsAnotherOneAndTheGoblin) {
	MatchServer server;
	UserData& player = MyPlayer();
	UserGuildInfo& guild = player.Get<UserGuildData>().guildInfo;
	guild.guildNo = 7;
	guild.battleTicketCount = 3;
	guild.guildMemerList.resize(3);
	SearchGuildBattleResultClass found;
	found.guildName = "Wolves";
	SaveDataClass member = MatchServer::OwnBundle();
	// The same bundle stands for all three opponents, which gives the three enemies expected
	// below.
	found.opponent = {member, member, member};
	server.answers = {{eServerAPIType::RequestGuildArmy, "{}"},
	                  {eServerAPIType::CheckDoGuildBattle, ""},
	                  {eServerAPIType::SearchGuildBattle, Util::Serialize(found)},
	                  {eServerAPIType::ConsumeGuildBattleTicket, ""},
	                  {eServerAPIType::SendGuildBattleWin, ""}};
	const Camera& camera = *Scenery::Instance().GetUnitCamera();
	const float usual = camera.size;
	// The box runs the search itself, leads into the battle and is expected to be gone by then.
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::SearchGuildBattleProgress);
	game.Run(6);
	ASSERT_EQ(state.gameType, eGameType::GuildRepBattle);
	EXPECT_GT(camera.size, usual) << "a crowd needs room";
	EXPECT_FALSE(MessageBoxManager::Instance().IsActiveMessageBox());
	// The three entries in the member list do not put three allies on the field: one stands
	// against three.
	EXPECT_EQ(UnitManager::Instance().allyList.size(), 1u);
	EXPECT_EQ(UnitManager::Instance().enemyList.size(), 3u);
	battle.FinishBattle(eBattleResult::Win);
	game.Run(12);
	EXPECT_EQ(server.sent[eServerAPIType::SendGuildBattleWin], 1);
	ExpectStages();
	EXPECT_TRUE(player.Get<GuildBattleManager>().GetEnemyList().empty()) << "a whole guild takes much memory";
	// The comparison is exact, so the camera has to return to the very size it had, not just near
	// it.
	EXPECT_EQ(camera.size, usual);

	const size_t mails = player.Get<MailData>().GetSortedMailList().size();
	const Task<bool> raid = GoblinRaid::Fight(player);
	game.Run(8);
	ASSERT_EQ(state.gameType, eGameType::GuildGoblinBattle);
	EXPECT_EQ(UnitManager::Instance().enemyList.size(), 1u);
	game.Run(10);
	const Label& damage = *LargeFightUI::Instance().GetNode()->FindBelow("damage")->Get<Label>();
	// Looks at the number before the bracket: "0(" would mean no damage after ten seconds, while a
	// text such as "10(" passes.
	EXPECT_FALSE(damage.Text().starts_with("0(")) << damage.Text();
	battle.FinishBattle(eBattleResult::Lose); // given up
	game.Run(12);
	ExpectStages();
	// The raid ends as a loss here, and a mail is due all the same.
	EXPECT_EQ(player.Get<MailData>().GetSortedMailList().size(), mails + 1);
	EXPECT_FALSE(GoblinRaid::CanStart(player)) << "once in each half of the day";
}
