/*
 * Plays four kinds of fight, each to a victory, a defeat and a retreat, in one game that keeps
 * running. A round resets the ticket and the gold dungeon's clear time, starts the fight, ends it,
 * counts the new letters and then checks that the player is back in the stages. Since the rounds
 * share one player, letters are compared with the count from just before the fight.
 */
#include "app/scenes.h"
#include "battle/battle_state.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/mail_data.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/game_state.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_fights.h"
#include "ui/message_box_manager.h"

#include <gtest/gtest.h>

// Into each fight and out again: by a victory, by a defeat, and by the back key.
TEST(BossFights, LeadBackWithTheirRewards) {
	Game game;
	game.random.Seed(3);
	Scenes::StartWithNewPlayer();
	const GameState& state = GameState::Current();
	// Loading takes many frames, so the game runs a second at a time and gives up after 60.
	for (float waited = 0; !state.allInited && waited < 60; waited++)
		game.Run(1);
	UserData& player = *DataManager::Instance().userData;
	const auto mails = [&] { return player.Get<MailData>().GetSortedMailList().size(); };
	DungeonFights& dungeons = player.Get<DungeonFights>();
	// Picks the highest level that has been cleared, then starts it.
	const auto fightAt = [](BossLevels& levels) {
		levels.SetSelectLevel(levels.GetMaxClearLevel());
		levels.Fight();
	};
	const struct {
		std::function<void()> fight;
		eGameType mode;
		size_t opponents;
		size_t mailsOfDefeat;
	} cases[] = {
	    {[&] { dungeons.Fight(eDungeonType::Hell); }, eGameType::Dungeon, 1, 0},
	    {[&] { dungeons.Fight(eDungeonType::GoldDungeon); }, eGameType::Dungeon, 1, 1},
	    {[&] { fightAt(player.Get<WorldBossManager>()); }, eGameType::PersonalBoss, 3, 0},
	    {[&] { fightAt(player.Get<PersonalRaidManager>()); }, eGameType::PersonalRaid, 3, 0},
	};
	Log::SetPrinting(false); // without a server nobody hears of the victories
	for (const auto& [fight, mode, opponents, mailsOfDefeat] : cases) {
		for (const char* const end : {"victory", "defeat", "given up"}) {
			SCOPED_TRACE(std::string(EnumName(mode)) + " " + end);
			// Set again for each round, so that what an earlier fight did to it cannot keep the
			// next from starting.
			player.userSaveData.asset[size_t(eAssetType::DungeonTicket)] = 4;
			ServerPrefabData::SetString("GoldDungeonClearTime", "", false);
			const size_t before = mails();
			fight();
			game.Run(4);
			ASSERT_EQ(state.gameType, mode);
			EXPECT_EQ(UnitManager::Instance().enemyList.size(), opponents);
			const bool won = end == std::string("victory");
			if (end != std::string("given up")) {
				BattleState::Current().FinishBattle(won ? eBattleResult::Win : eBattleResult::Lose);
			} else {
				// Leaving asks first: the game stands paused behind the question until Confirm
				// closes it.
				GameFlow::Current().leaveAsked();
				game.Run(0.5f);
				EXPECT_TRUE(state.IsPause());
				MessageBoxManager::Instance().CloseMessageBox(eMessageBoxResult::Confirm);
			}
			game.Run(0.2f);
			// Giving up brings as many letters as a defeat: one for the gold dungeon, none for the
			// others.
			EXPECT_EQ(mails() - before, won ? 1 : mailsOfDefeat);
			// Long enough for the way back, after which a stage must be running again with its own
			// enemies.
			game.Run(9);
			EXPECT_TRUE(state.InStages());
			EXPECT_FALSE(state.IsPause());
			EXPECT_FALSE(UnitManager::Instance().enemyList.empty());
		}
	}
	Log::SetPrinting(true);
}
