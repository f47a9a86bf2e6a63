/*
 * Plays the way from the stages into a mode and back a hundred times, and watches how long the
 * player waits and whether objects pile up. ModeRoads starts a new player, fills the pools, and
 * then for each fight hands out tickets, calls Enter, ends the fight and leaves. WaitUntil joins
 * these steps: it runs the game until the state shows that the next one may follow. DamageRows is
 * apart from this and counts the allocations of the damage graph with and without news.
 */
#include "allocations.h"
#include "battle/battle_state.h"
#include "battle/dps_manager.h"
#include "battle/screens/dps_ui.h"
#include "battle/screens/dungeon_info_ui.h"
#include "battle/unit_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/pooling_manager.h"
#include "engine/log.h"
#include "flow/scenes.h"
#include "foundation/game_state.h"
#include "heroes/screens/hero_ui.h"
#include "items/user_artifact_map_data.h"
#include "modes/artifact_explorations.h"
#include "modes/boss_levels.h"
#include "modes/dungeon_fights.h"
#include "modes/ticket_manager.h"
#include "modes/training_ground.h"
#include "nodes.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <stdexcept>

// A hundred fights of a mode, from the stages and back. Nothing stays behind, except for monsters of the stages between
// them that had not come before: their pools are not filled from the start.

namespace {

constexpr int fights = 100;
constexpr float patience = 30; // seconds

// How long it takes.
template<class Condition>
float WaitUntil(Game& game, Condition condition) {
	// This is game time, not real time. The condition is tested before the first frame, so one
	// that holds already gives 0, and one that never holds throws after about 1,800 frames.
	float waited = 0;
	for (; !condition(); waited += 1.0f / 60) {
		if (waited > patience)
			throw std::runtime_error("the road does not lead on");
		game.Run(1.0f / 60);
	}
	return waited;
}

void Enter(UserData& player, eGameType mode) {
	// Selects the highest level cleared so far and fights it. WorldBossManager and
	// PersonalRaidManager can both be passed as BossLevels.
	const auto fight = [](BossLevels& levels) {
		levels.SetSelectLevel(levels.GetMaxClearLevel());
		levels.Fight();
	};
	if (mode == eGameType::PersonalBoss)
		fight(player.Get<WorldBossManager>());
	else if (mode == eGameType::PersonalRaid)
		fight(player.Get<PersonalRaidManager>());
	else if (mode == eGameType::ArtifactExploration)
		player.Get<ArtifactExplorations>().Fight(&player.Get<UserArtifactMapData>().list.front());
	else if (mode == eGameType::Training)
		player.Get<TrainingGround>().Fight(30, {.position = {true, false, true}});
	else
		player.Get<DungeonFights>().Fight(eDungeonType::Hell);
}

void ModeRoads(benchmark::State& state, eGameType mode, eTicketType ticket) {
	Game game;
	game.random.Seed(3);
	Scenes::StartWithNewPlayer();
	// A reference to the live state, so the conditions below see each change.
	const GameState& now = GameState::Current();
	WaitUntil(game, [&] { return now.allInited; });
	PoolingManager::Instance().Init(); // as behind the title
	WaitUntil(game, [] { return PoolingManager::Instance().finishedLoading; });
	UserData& player = MyPlayer();
	player.userSaveData.rs[size_t(eStageMode::Forest)] = 100;
	Log::SetPrinting(false); // without a server nobody hears of the victories
	float longest = 0;
	size_t afterFirst = 0;
	for (auto _ : state) {
		for (int i = 0; i < fights; i++) {
			// Set and not added to, so the number is the same before each fight.
			player.userSaveData.asset[size_t(eAssetType::DungeonTicket)] = 1;
			player.Get<TicketManager>().IncreaseTicket(ticket, 1);
			Enter(player, mode);
			// The mode alone is not enough: the battle has to be running as well. The longest of
			// all the waits is kept.
			longest = std::max(longest, WaitUntil(game, [&] { return now.gameType == mode && !now.stopBattle; }));
			if (mode == eGameType::Training) {
				// Training is left without a result, so no window has to be waited for and closed
				// as in the other modes.
				GameFlow::Current().modes->Leave();
			} else {
				BattleState::Current().FinishBattle(eBattleResult::Win);
				// The exit belongs to this window, so it has to be open first.
				WaitUntil(game, [] { return DungeonInfoUI::Instance().IsShow(); });
				game.Run(1);
				DungeonInfoUI::Instance().DoExit();
			}
			WaitUntil(game, [&] { return now.InStages() && !now.stopBattle; });
			MessageBoxManager::Instance().CloseAll();
			game.Run(1);
			// Counted after the first round and not before it, so that what a mode creates once
			// and keeps is part of the base.
			if (i == 0)
				afterFirst = CountNodes(*game.Root());
		}
	}
	state.counters["secondsToFirstStep"] = double(longest);
	// With 4,000 objects after the first fight and 4,200 after the last this is 1.05. At 1 nothing
	// was left behind.
	state.counters["objects/first"] = double(CountNodes(*game.Root())) / double(afterFirst);
	UnitManager::Instance().DestroyAll();
	// The setting is shared, and the benchmarks that follow in this process should print again.
	Log::SetPrinting(true);
}

BENCHMARK_CAPTURE(ModeRoads, Dungeon, eGameType::Dungeon, eTicketType::PersonalBoss)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ModeRoads, PersonalBoss, eGameType::PersonalBoss, eTicketType::PersonalBoss)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ModeRoads, PersonalRaid, eGameType::PersonalRaid, eTicketType::PersonalRaid)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ModeRoads, Exploration, eGameType::ArtifactExploration, eTicketType::Expolration)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ModeRoads, Training, eGameType::Training, eTicketType::PersonalBoss)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

// The bars of the team's damage, while a stage is fought and after its last blow.
void DamageRows(benchmark::State& state) {
	Game game;
	Scenes::StartWithNewPlayer();
	WaitUntil(game, [] { return GameState::Current().allInited; });
	MainMenu::Instance().ShowMenu(eMainManu::Hero, false, false);
	HeroUI::Instance().OnClick_OpenDPS();
	game.Run(5);
	DPSGraph& graph = *DPSUI::Instance().GetNode()->GetInChildren<DPSGraph>();
	// Allocations made by one update of the graph.
	const auto drawAnew = [&] {
		const int64_t before = Allocations();
		graph.BattleUpdate();
		return double(Allocations() - before);
	};
	// Stands in for a blow, so the update right after it has rows to draw again. It is measured
	// once, ahead of the loop without news.
	DPSManager::Instance().SetNeedUpdate();
	state.counters["allocationsAfterABlow"] = drawAnew();
	double quiet = 0;
	for (auto _ : state)
		quiet += drawAnew();
	// A sum over all iterations, not an average: one allocation in each of the 600 would show as
	// 600.
	state.counters["allocationsWithoutABlow"] = quiet;
	UnitManager::Instance().DestroyAll();
}
BENCHMARK(DamageRows)->Iterations(600)->Unit(benchmark::kNanosecond);

} // namespace
