#include "data/data_manager.h"
#include "data/sample_player.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_data.h"
#include "modes/raid_lucky_points.h"
#include "modes/ticket_manager.h"

// He has come some way in all of them.
static const bool shown = SamplePlayer::Add("Modes", [](UserData& player) {
	player.Get<TicketManager>().Init();
	player.Get<TicketManager>().ConsumeTicket(eTicketType::PersonalBoss, 1);
	for (DungeonInfo* const dungeon : player.Get<DungeonData>().GetDungeonList())
		dungeon->mcl = 27;
	player.Get<WorldBossManager>().Init();
	player.Get<PersonalRaidManager>().Init();
	for (int i = 0; i < 37; i++)
		player.Get<RaidLuckyPoints>().OnRaidRewarded(false);
	player.userSaveData.asset[size_t(eAssetType::DungeonTicket)] = 3;
});
