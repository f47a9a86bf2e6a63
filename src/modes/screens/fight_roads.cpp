// The ways into dungeons, to bosses and dragons, and to the guild's goblin.

#include "battle/battle_state.h"
#include "battle/screens/dungeon_info_ui.h"
#include "battle/screens/give_up.h"
#include "battle/screens/large_fight_ui.h"
#include "battle/screens/mode_road.h"
#include "battle/unit_manager.h"
#include "data/my_player.h"
#include "guild/guild_battle_manager.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_fights.h"
#include "modes/gold_hunt.h"
#include "modes/screens/gold_dungeon_ui.h"

namespace {

// Serves both the boss and the raid road, as either manager has Finish and GetRewards. Finish
// comes first, so the rewards are read from a fight that is already settled.
template<class Levels>
void FinishBosses(eBattleResult result) {
	Mine<Levels>().Finish(result);
	DungeonInfoUI::Instance().Show(result, Mine<Levels>().GetRewards(), {.mailed = true});
}

// The constant exists so that ModeRoad::Add runs during static initialization. One road serves
// every dungeon, with or without gold.
const bool dungeons = ModeRoad::Add({
    .type = eGameType::Dungeon,
    .prepare =
        [] {
	        // The battle is set up before the dungeon is asked for. SetShow is called either way,
	        // so a dungeon without gold also resets the gold display.
	        Mine<DungeonFights>().SetUpBattle();
	        GoldDungeonUI::Instance().SetShow(Mine<DungeonFights>().GetDungeon() == eDungeonType::GoldDungeon);
        },
    .finished =
        [](eBattleResult result) {
	        Mine<DungeonFights>().Finish(result);
	        // The result goes to Finish alone. The screen goes by the list: a lost fight with one
	        // reward is shown as a win, and an empty list as a loss.
	        const std::vector<AssetInfoClass>& rewards = Mine<DungeonFights>().GetRewards();
	        // Whatever ended the goblin's fight, its gold is won.
	        DungeonInfoUI::Instance().Show(rewards.empty() ? eBattleResult::Lose : eBattleResult::Win, rewards,
	                                       {.mailed = true});
        },
    .leaveAsked = &GiveUp::Ask,
    .left = [] { GoldDungeonUI::Instance().SetShow(false); },
});

// This road switches on no display of its own in prepare, so it needs no left step.
const bool bosses = ModeRoad::Add({
    .type = eGameType::PersonalBoss,
    .prepare = [] { Mine<WorldBossManager>().SetUpBattle(); },
    .finished = &FinishBosses<WorldBossManager>,
    .leaveAsked = &GiveUp::Ask,
});

const bool raids = ModeRoad::Add({
    .type = eGameType::PersonalRaid,
    .prepare =
        [] {
	        // The display is switched on here, gets its list in begun once the fight runs, and is
	        // switched off in left. A display added here needs its counterpart there.
	        Mine<PersonalRaidManager>().SetUpBattle();
	        LargeFightUI::Instance().SetShow(true);
        },
    .begun = [] { LargeFightUI::Instance().UpdateDPSList(); },
    .finished = &FinishBosses<PersonalRaidManager>,
    .leaveAsked = &GiveUp::Ask,
    .left = [] { LargeFightUI::Instance().SetShow(false); },
});

const bool goblins = ModeRoad::Add({
    .type = eGameType::GuildGoblinBattle,
    .returnsTo = eMainManu::Max,
    .prepare =
        [] {
	        // The goblin is named as the boss here, while createTeams passes the guild's allies
	        // and an empty second list.
	        BattleState::Current().bosses = {eUnitID::Goblin};
	        LargeFightUI::Instance().SetShow(true, true);
	        GoldDungeonUI::Instance().SetShow(true);
        },
    .createTeams = [] { UnitManager::Instance().CreateTeams(Mine<GuildBattleManager>().GetAllyList(), {}); },
    .begun = [] { LargeFightUI::Instance().UpdateDPSList(); },
    .finished =
        [](eBattleResult) {
	        // The result is ignored: this fight is shown as a win however it ends, with the
	        // rewards that Finish returns.
	        DungeonInfoUI::Instance().Show(eBattleResult::Win, Mine<GoldHunt>().Finish(eGoldHunt::Raid),
	                                       {.mailed = true});
        },
    .leaveAsked = &GiveUp::Ask,
    .left =
        [] {
	        // Both displays from prepare are closed; for the gold display this also ends its
	        // listening to hits.
	        LargeFightUI::Instance().SetShow(false);
	        GoldDungeonUI::Instance().SetShow(false);
        },
});

} // namespace
