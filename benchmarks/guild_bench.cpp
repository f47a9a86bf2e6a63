#include "allocations.h"
#include "app/demo.h"
#include "battle/screens/large_fight_ui.h"
#include "foundation/game_state.h"
#include "view/display.h"

#include <benchmark/benchmark.h>
#include <ctime>

namespace {

struct Cost {
	double seconds = 0;      // of the processor, for ten seconds of the fight on the screen
	int64_t allocations = 0; // in as many while nobody moves
};

// Two guilds, with the cards of the damage meter or without.
Cost Fight(bool hasOverlay) {
	Game game;
	game.random.Seed(7);
	BattleSetup battle;
	battle.gameType = eGameType::GuildRepBattle;
	Demo::Build(battle);
	if (hasOverlay) {
		LargeFightUI::Instance().SetShow(true, true);
		LargeFightUI::Instance().UpdateDPSList();
	}
	Snapshot snapshot;
	game.Run(1);
	snapshot.Draw();
	Cost cost;
	const std::clock_t begin = std::clock();
	for (int frame = 0; frame < 600; frame++) {
		game.Step(1.0f / 60);
		snapshot.Draw();
	}
	cost.seconds = double(std::clock() - begin) / CLOCKS_PER_SEC;

	GameState::Current().stopBattle = true;
	game.Run(5); // the last numbers fade
	const int64_t before = Allocations();
	game.Run(10);
	cost.allocations = Allocations() - before;
	return cost;
}

void GuildBattleOverlay(benchmark::State& state) {
	Cost without, with;
	for (auto _ : state) {
		without = Fight(false);
		with = Fight(true);
	}
	state.counters["with/without"] = with.seconds / without.seconds;
	state.counters["allocations"] = double(with.allocations - without.allocations) / 600;
}

BENCHMARK(GuildBattleOverlay)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
