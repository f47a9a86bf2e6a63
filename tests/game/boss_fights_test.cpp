/*
 * Takes a new player through dungeon, boss and raid fights and checks that each ending leads back
 * to the stages with the right number of mails. Rewards arrive as mail, so both tests count the
 * mailbox before and after. The first test runs a table of fights against three endings; the
 * second skips the fighting and sweeps lower levels from the menu pages, where a result window
 * stands in for the battle.
 */
#include "battle/battle_state.h"
#include "battle/screens/dungeon_info_ui.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/game_flow.h"
#include "data/mail_data.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "engine/log.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_data.h"
#include "modes/dungeon_fights.h"
#include "modes/screens/dungeon_menu.h"
#include "modes/screens/pvp_ui.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

namespace {

// A new player in the stages, without a server: so nobody hears of his victories.
struct BossFights : testing::Test {
	BossFights() {
		game.random.Seed(3);
		Scenes::StartWithNewPlayer();
		for (float waited = 0; !state.allInited && waited < 60; waited++)
			game.Run(1);
		Log::SetPrinting(false);
	}
	~BossFights() override { Log::SetPrinting(true); }

	size_t Mails() const { return Mine<MailData>().GetSortedMailList().size(); }
	// The page is found first and the button below it, so a button name need not be unique among
	// the pages. The click goes straight to the button, without a touch position.
	static void Tap(std::string_view page, std::string_view button) {
		PvPUI::Instance().GetNode()->FindBelow(page)->FindBelow(button)->Get<Button>()->Click();
	}

	Game game;
	const GameState& state = GameState::Current();
};

} // namespace

// Into each fight and out again: by a victory, by a defeat, and by the back key.
TEST_F(BossFights, LeadBackWithTheirRewards) {
	DungeonFights& dungeons = Mine<DungeonFights>();
	const auto fightAt = [](BossLevels& levels) {
		levels.SetSelectLevel(levels.GetMaxClearLevel());
		levels.Fight();
	};
	// One row for each kind of fight: how to start it, the mode it must lead to, the enemies that
	// must stand there, and the mails that come without a victory.
	const struct {
		std::function<void()> fight;
		eGameType mode;
		size_t opponents;
		size_t mailsOfDefeat;
	} cases[] = {
	    {[&] { dungeons.Fight(eDungeonType::Hell); }, eGameType::Dungeon, 1, 0},
	    {[&] { dungeons.Fight(eDungeonType::GoldDungeon); }, eGameType::Dungeon, 1, 1},
	    {[&] { fightAt(Mine<WorldBossManager>()); }, eGameType::PersonalBoss, 3, 0},
	    {[&] { fightAt(Mine<PersonalRaidManager>()); }, eGameType::PersonalRaid, 3, 0},
	};
	for (const auto& [fight, mode, opponents, mailsOfDefeat] : cases) {
		for (const char* const end : {"victory", "defeat", "given up"}) {
			SCOPED_TRACE(std::string(EnumName(mode)) + " " + end);
			// Refilled for each of the twelve rounds (four fights, three endings), so that no
			// round fails for what an earlier one has spent.
			MyPlayer().userSaveData.asset[size_t(eAssetType::DungeonTicket)] = 4;
			ServerPrefabData::SetString("GoldDungeonClearTime", "", false);
			const size_t before = Mails();
			fight();
			game.Run(4);
			ASSERT_EQ(state.gameType, mode);
			EXPECT_EQ(UnitManager::Instance().enemyList.size(), opponents);
			// The ending is a plain character pointer; the std::string makes this compare the text
			// and not the addresses.
			const bool won = end == std::string("victory");
			if (end != std::string("given up")) {
				BattleState::Current().FinishBattle(won ? eBattleResult::Win : eBattleResult::Lose);
			} else {
				// Leaving first asks, and the question pauses the game until it is confirmed.
				GameFlow::Current().modes->AskToLeave();
				game.Run(0.5f);
				EXPECT_TRUE(state.IsPause());
				MessageBoxManager::Instance().CloseMessageBox(eMessageBoxResult::Confirm);
			}
			game.Run(0.2f);
			// A victory brings one mail. Giving up counts like a defeat: one mail from the gold
			// dungeon, none from the others.
			EXPECT_EQ(Mails() - before, won ? 1 : mailsOfDefeat);
			game.Run(9);
			EXPECT_TRUE(state.InStages());
			EXPECT_FALSE(state.IsPause());
			EXPECT_FALSE(UnitManager::Instance().enemyList.empty());
		}
	}
}

TEST_F(BossFights, LowerLevelsAreSweptOnTheirPages) {
	WorldBossManager& bosses = Mine<WorldBossManager>();
	bosses.Finish(eBattleResult::Win);
	Mine<DungeonData>().GetDungeon(eDungeonType::Swamp).mcl = 5;
	// One ticket is enough for the whole test: the boss sweep leaves it alone, the first dungeon
	// sweep spends it, and the second finds none.
	MyPlayer().userSaveData.asset[size_t(eAssetType::DungeonTicket)] = 1;
	MainMenu::Instance().ShowMenu(eMainManu::PvP, true, false);
	PvPUI& hub = PvPUI::Instance();
	DungeonInfoUI& result = DungeonInfoUI::Instance();
	size_t mails = Mails();
	// Call it right after a sweep. It moves the remembered mail count forward, so the next call
	// measures its own sweep, and it closes the result window.
	const auto expectSwept = [&] {
		EXPECT_GT(Mails(), mails);
		mails = Mails();
		EXPECT_TRUE(result.IsShow());
		game.Run(1);
		result.DoExit();
		EXPECT_TRUE(state.InStages());
	};
	hub.ShowTab(ePvPMenu::SingleWorldBoss);
	Tap("PersonalBoss", "startButton");
	expectSwept();
	Tap("PersonalBoss", "next");
	EXPECT_EQ(bosses.GetSelectLevel(), 2);

	hub.ShowTab(ePvPMenu::Dungeon);
	hub.GetNode()->FindBelow("DungeonMenu")->Get<DungeonMenu>()->ShowLevels(1);
	const auto levels = hub.GetNode()->FindBelow("selectDungeonLevel")->Get<SelectDungeonLevel>();
	std::vector<Button*> enter;
	levels->GetNode()->ForEach<SelectDungeonLevelItem>(
	    [&](const SelectDungeonLevelItem& item) { enter.push_back(item.GetEnterButton()->Get<Button>()); });
	ASSERT_EQ(enter.size(), 2u);
	enter[0]->Click(); // a fight needs the server
	game.Run(1);
	EXPECT_TRUE(state.InStages());
	EXPECT_TRUE(enter[1]->IsEnabled());
	enter[1]->Click();
	expectSwept();
	enter[1]->Click(); // the last ticket is gone
	EXPECT_TRUE(MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::NotEnoughAssetConfirm));
	EXPECT_EQ(Mails(), mails);
}
