// The fights of whole guilds: those of the player's own, and those between two others that he watches.

#include "battle/battle_signals.h"
#include "battle/screens/dungeon_info_ui.h"
#include "battle/screens/give_up.h"
#include "battle/screens/large_fight_ui.h"
#include "battle/screens/mode_road.h"
#include "battle/screens/pvp_info_ui.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "foundation/names.h"
#include "guild/guild_battle_manager.h"
#include "guild/user_guild_data.h"
#include "modes/victory_predictions.h"
#include "ui/doors/guild.h"
#include "ui/motifs.h"
#include "ui/toast.h"

namespace {

// The click handler copies the guild number, so it does not depend on the guild object still being
// there when the player taps the side.
PvPInfoUI::Side SideOf(const GuildBattleManager::Guild& guild) {
	return {"guildMark", Util::GetGuildIcon(guild.guildMark), guild.guildName,
	        [number = guild.guildNo] { Open::GuildDetailInfo(nullptr, number); }};
}

void ShowSides() {
	PvPInfoUI::Instance().Show(SideOf(Mine<GuildBattleManager>().GetOwnSide()),
	                           SideOf(Mine<GuildBattleManager>().GetOpponent()));
	LargeFightUI::Instance().SetShow(true, true);
}

void HideSides() {
	PvPInfoUI::Instance().Hide();
	LargeFightUI::Instance().SetShow(false);
}

// Both kinds of guild fight take the same road and differ just in their type and in what happens
// at the end. The steps are plain function pointers, so none of them can capture anything; each
// fetches the manager or the window anew when it runs.
ModeRoad GuildRoad(eGameType type, void (*finished)(eBattleResult)) {
	return {
	    .type = type,
	    .returnsTo = eMainManu::Max,
	    .prepare = &ShowSides,
	    .createTeams = [] { Mine<GuildBattleManager>().CreateTeams(); },
	    .begun = [] { LargeFightUI::Instance().UpdateDPSList(); },
	    .finished = finished,
	    .leaveAsked = &GiveUp::Ask,
	    .left = &HideSides,
	    .returned = [] { Mine<GuildBattleManager>().DismissOpponents(); },
	};
}

// Initialising this constant is what registers the road. The manager takes the result of the own
// fight first, then the result window opens.
const bool own = ModeRoad::Add(GuildRoad(eGameType::GuildRepBattle, [](eBattleResult result) {
	Mine<GuildBattleManager>().Finish(result);
	DungeonInfoUI::Instance().Show(result);
}));

// A watched fight does not reach the Finish of GuildBattleManager. Its result goes to the
// predictions, and what they return is handed to the result window, so they are settled before it
// opens.
const bool watched = ModeRoad::Add(GuildRoad(eGameType::TopGuildBattle, [](eBattleResult result) {
	DungeonInfoUI::Instance().Show(result, Mine<GuildPredictions>().Finish(result));
}));

const bool pictured = Motifs::Add(
    "GuildBattleUI",
    [](int) {
	    PvPInfoUI::Instance().Show(SideOf({7, 12, "SilverFlame"}), SideOf({8, 31, "Nordwölfe"}));
	    LargeFightUI::Instance().SetShow(true, true);
	    LargeFightUI::Instance().UpdateDPSList();
    },
    0, &HideSides);

void Join(GameFlow& flow) {
	flow.start.Fill("GuildBattleUI", [] {
		Mine<GuildBattleManager>().wins.lost.Connect(&Toast::Instance(), [] {
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::ErrorWhenConnectToServer);
		});
	});
}

const bool joins = GameFlow::Add("GuildBattleUI", &Join);

} // namespace
