/*
 * Enters every game mode beside the stages, ends it in many ways and checks that the stages go on
 * afterwards. One parameterised fixture knows how to enter each mode, how to disturb the player
 * before or during the fight and how to finish it. The long test runs all pairs of disturbance and
 * ending in one game, so each round must leave the game as the next one needs it. A counter of
 * started stages shows that play has really resumed and not merely changed its mode.
 */
#include "battle/battle_state.h"
#include "battle/screens/dungeon_info_ui.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "engine/game.h"
#include "engine/input.h"
#include "engine/log.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "guild/guild_battle_manager.h"
#include "guild/user_guild_data.h"
#include "items/user_artifact_map_data.h"
#include "modes/artifact_explorations.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_fights.h"
#include "modes/goblin_raid.h"
#include "modes/pvp_matches.h"
#include "modes/ticket_manager.h"
#include "modes/training_ground.h"
#include "tests/modes/match_server.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/social.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/ui_manager.h"

#include <gtest/gtest.h>

namespace {

using enum eGameType;

// What the player has done just before the fight begins.
ENUM(Before, Nothing, Paused, ChatOpen, ProfileOpen, WindowOpens)
// How the fight ends.
ENUM(End, Won, Lost, WonDuringChat, WonBelowWindow, LostBelowWindow, GivenUpBelowWindow, LeftAtOnce)

// A new player in the stages, who may enter everything.
struct EveryMode : testing::TestWithParam<eGameType> {
	EveryMode() {
		game.random.Seed(3);
		Scenes::StartWithNewPlayer();
		for (float waited = 0; !state.allInited && waited < 60; waited++)
			game.Run(1);
		Log::SetPrinting(false); // the server has hardly an answer
		// Counts every stage that starts. ExpectStagesGoOn compares the count before and after a
		// wait.
		flow.stageStarted.Connect(&UnitManager::Instance(), [this](int32_t) { stages++; });
		MyPlayer().userSaveData.rs[0] = 20;
		UserGuildInfo& guild = Mine<UserGuildData>().guildInfo;
		// The guild modes need a guild; three default members are enough.
		guild.guildNo = 7;
		guild.guildMemerList.resize(3);
	}
	// Printing is switched for the whole program, so it is turned on again for the tests that
	// follow.
	~EveryMode() override { Log::SetPrinting(true); }

	static void Fight(BossLevels& levels) {
		levels.SetSelectLevel(levels.GetMaxClearLevel());
		levels.Fight();
	}
	// Tickets are topped up at each call, because one game goes through 35 fights. The player's
	// own bundle serves as the opponent's data, so modes against others need no real reply.
	void Enter(eGameType mode) {
		MyPlayer().userSaveData.asset[size_t(eAssetType::DungeonTicket)] = 4;
		MyPlayer().userSaveData.asset[size_t(eAssetType::PvPTicket)] = 4;
		for (const eTicketType ticket :
		     {eTicketType::Expolration, eTicketType::PersonalBoss, eTicketType::PersonalRaid})
			Mine<TicketManager>().IncreaseTicket(ticket, 1);
		DataManager& data = DataManager::Instance();
		const SaveDataClass other = MatchServer::OwnBundle();
		data.SetOtherUserData(other);
		data.SetOtherUserData2(other);
		TrainingPositionInfo places;
		places.position[4] = true;
		switch (mode) {
		case PvP:
			Mine<PvPMatches>().Fight();
			break;
		case Dungeon:
			Mine<DungeonFights>().Fight(eDungeonType::Hell);
			break;
		case Training:
			Mine<TrainingGround>().Fight(5, places);
			break;
		case ArtifactExploration:
			Mine<ArtifactExplorations>().Fight(Mine<UserArtifactMapData>().GetArtifactMapInfo(1, 1));
			break;
		case PersonalBoss:
			Fight(Mine<WorldBossManager>());
			break;
		case PersonalRaid:
			Fight(Mine<PersonalRaidManager>());
			break;
		case GuildGoblinBattle:
			ServerPrefabData::SetString("GuildGoldDungeonClearTime", "", false);
			GoblinRaid::Fight(MyPlayer());
			break;
		case GuildRepBattle:
		// Both guild battles prepare the same teams. The last argument of Watch yields true for
		// the top battle alone, which then starts by itself; the other is entered by hand after
		// half a second.
		case TopGuildBattle: {
			TopGuildBattleResultClass teams;
			teams.ally = teams.opponent = {other, other};
			Mine<GuildBattleManager>().Watch(teams, {}, {}, [mode] { return mode == TopGuildBattle; });
			game.Run(0.5f);
			if (mode == GuildRepBattle)
				flow.modes->Enter(mode, 10, {});
			break;
		}
		default:
			// Modes without a case, new ones included, are entered directly at 0. One that needs
			// tickets or data first must get a case above.
			flow.modes->Enter(mode, 0, {});
		}
	}

	// Nothing and WindowOpens do nothing here but wait a second; the window is opened by the test
	// once the fight has begun.
	void Prepare(Before before) {
		if (before == Before::Paused)
			UIManager::Instance().OnClick_Pause();
		else if (before == Before::ChatOpen)
			MainMenu::Instance().ShowMenu(eMainManu::ChatUI, false, false);
		else if (before == Before::ProfileOpen)
			Open::ShowUserInfo(nullptr, MyPlayer().userSaveData.no);
		game.Run(1);
	}

	// Confirms the question if one appears. Matches leave without asking, so a missing question is
	// no failure.
	void GiveUp() {
		flow.modes->AskToLeave();
		game.Run(0.1f);
		if (MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::SimpleConfirm))
			MessageBoxManager::Instance().CloseMessageBox(eMessageBoxResult::Confirm);
	}
	void FinishBy(End end) {
		// A single request may come too early to work, so it is repeated for up to five seconds.
		// GiveUp runs the game for 0.1 seconds, which is what the loop adds at each turn.
		if (end == End::LeftAtOnce) {
			for (float waited = 0; !state.InStages() && waited < 5; waited += 0.1f)
				GiveUp();
			return;
		}
		game.Run(6);
		if (end == End::WonDuringChat)
			MainMenu::Instance().ShowMenu(eMainManu::ChatUI, false, false);
		if (end == End::WonBelowWindow || end == End::LostBelowWindow || end == End::GivenUpBelowWindow)
			Open::SimpleOK(nullptr, "window");
		game.Run(0.5f);
		if (end == End::GivenUpBelowWindow)
			GiveUp();
		else
			battle.FinishBattle(end == End::Lost || end == End::LostBelowWindow ? eBattleResult::Lose
			                                                                    : eBattleResult::Win);
		game.Run(8);
		if (end == End::WonDuringChat)
			MainMenu::Instance().ShowPrevMenu();
		// A practice has no end by itself.
		if (!state.InStages() && GetParam() == Training)
			GiveUp();
	}

	void ExpectStagesGoOn() {
		game.Run(8);
		EXPECT_TRUE(state.InStages());
		EXPECT_FALSE(DungeonInfoUI::Instance().IsShow());
		MessageBoxManager::Instance().CloseAll(); // the map of the explorations, or what came meanwhile
		// Taken after the way back, so the count must rise through a stage that starts from now
		// on, within two minutes.
		const int before = stages;
		for (float waited = 0; stages == before && waited < 120; waited++)
			game.Run(1);
		EXPECT_GT(stages, before);
		EXPECT_FALSE(state.IsPause());
		EXPECT_FALSE(UIManager::Instance().GetNode()->FindBelow("pauseEffect")->ActiveSelf());
		// A menu must open as usual, which shows that nothing still blocks the screen. Going back
		// to the default one gives the next round the same start.
		MainMenu::Instance().ShowMenu(eMainManu::Hero, false, false);
		EXPECT_EQ(MainMenu::Instance().GetCurrentMenu(), eMainManu::Hero);
		MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
	}

	Game game;
	MatchServer server;
	GameState& state = GameState::Current();
	GameFlow& flow = GameFlow::Current();
	BattleState& battle = BattleState::Current();
	int stages = 0;
};

} // namespace

TEST_P(EveryMode, LeadsBackToTheStages) {
	// Five states before the fight times seven endings make 35 rounds, each pair once: round 17
	// has 17 % 5 = 2, ChatOpen, and 17 / 5 = 3, WonBelowWindow. A value added to either list
	// changes these numbers.
	for (int i = 0; i < 35; i++) {
		const auto before = Before(i % 5);
		const auto end = End(i / 5);
		SCOPED_TRACE(std::string(EnumName(before)) + ", " + std::string(EnumName(end)));
		Prepare(before);
		Enter(GetParam());
		// Short steps stop the wait soon after the mode has changed, so that LeftAtOnce really
		// leaves at the very beginning.
		for (float waited = 0; state.InStages() && waited < 3; waited += 0.02f)
			game.Run(0.02f);
		ASSERT_EQ(state.gameType, GetParam());
		if (before == Before::WindowOpens)
			Open::SimpleOK(nullptr, "window");
		FinishBy(end);
		ExpectStagesGoOn();
	}
}

// Only where both sides stand above the fight it leads out at once.
TEST_P(EveryMode, TheBackKeyAsksBeforeItLeaves) {
	Enter(GetParam());
	game.Run(6);
	ASSERT_EQ(state.gameType, GetParam());
	game.input.PressBack();
	game.Run(0.1f);
	const bool isMatch = GetParam() == PvP || GetParam() == TestMatch || GetParam() == TopPlayerPvP;
	// Exactly one of the two must hold: either the question is shown or the mode is a match.
	EXPECT_NE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::SimpleConfirm), isMatch);
}

// Walks the numbers between Stage and Max, so a mode added there is tested without a change here.
// The values must follow each other without gaps.
static std::vector<eGameType> ModesBesideTheStages() {
	std::vector<eGameType> modes;
	for (int32_t mode = int32_t(Stage) + 1; mode < int32_t(Max); mode++)
		modes.push_back(eGameType(mode));
	return modes;
}

INSTANTIATE_TEST_SUITE_P(All, EveryMode, testing::ValuesIn(ModesBesideTheStages()),
                         [](const auto& mode) { return std::string(EnumName(mode.param)); });
