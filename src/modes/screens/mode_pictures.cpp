/*
 * Prepares the mode screens for pictures: it registers a sample player with progress in the modes,
 * and two motifs that open the raid and gold dungeon panels. Both motifs go through ShowPanel,
 * which ties a panel to the closing of the windows.
 */
#include "battle/battle_signals.h"
#include "battle/screens/large_fight_ui.h"
#include "data/my_player.h"
#include "data/sample_player.h"
#include "data/server_prefab_data.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_data.h"
#include "modes/gold_hunt.h"
#include "modes/raid_lucky_points.h"
#include "modes/screens/gold_dungeon_ui.h"
#include "modes/ticket_manager.h"
#include "ui/default_ui_manager.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

// He has come some way in all of them.
static const bool known = SamplePlayer::Add("Modes", [](UserData& player) {
	player.Get<TicketManager>().Init();
	player.Get<TicketManager>().ConsumeTicket(eTicketType::PersonalBoss, 1);
	for (DungeonInfo* const dungeon : player.Get<DungeonData>().GetDungeonList())
		dungeon->mcl = 27;
	player.Get<WorldBossManager>().Init();
	player.Get<PersonalRaidManager>().Init();
	// The points are earned through the same call 37 times instead of being set, so the total
	// follows the rules of RaidLuckyPoints.
	for (int i = 0; i < 37; i++)
		player.Get<RaidLuckyPoints>().OnRaidRewarded(false);
	player.userSaveData.asset[size_t(eAssetType::DungeonTicket)] = 3;
});

namespace {

// They have no place of their own on the main screen, and go with its windows.
template<class Panel>
Panel& ShowPanel() {
	Panel& panel = Panel::Instance();
	// Undoes both steps below once the last window has closed; without it the panel would stay and
	// the top right menu would remain hidden.
	MessageBoxManager::Instance().allClosed.Connect(&panel, [&panel] {
		panel.SetShow(false);
		UIManager::Instance().ShowTopRightMenu(true);
	});
	UIManager::Instance().ShowTopRightMenu(false);
	panel.SetShow(true);
	return panel;
}

void ShowRaid(int) {
	DefaultUIManager::Instance().SetAllHide();
	ShowPanel<LargeFightUI>().UpdateDPSList();
}

void ShowGold(int) {
	constexpr const char* closed = "GoldDungeonClearTime";
	// Read before Begin and written back after it, so that whatever Begin does to this entry
	// doesn't outlast the picture.
	const std::string before = ServerPrefabData::GetString(closed);
	Mine<GoldHunt>().Begin(eGoldHunt::Dungeon);
	ServerPrefabData::SetString(closed, before, false);
	DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Warfare);
	ShowPanel<GoldDungeonUI>();
	// Raised last, when the panel is already open, to give it a hit to show.
	BattleSignals::Current().goldGoblinHit(600'000'000'000, {1, 1}, true);
}

const bool raid = Motifs::Add("LargeFightUI", &ShowRaid);
const bool gold = Motifs::Add("GoldDungeonUI", &ShowGold);

} // namespace
