/*
 * Measures what the mine and the village cost while the sample game runs: time per page,
 * allocations per frame and objects left after long play. MinePage builds the screen, and its Run
 * and Draw return the real seconds that a number of frames took, without and with drawing.
 * SixMiners and DrawFullMine compare two such times and keep the shortest of each, so that a
 * disturbed run does not count. The other two step the mines directly. The results to look at are
 * the counters, since the reported times also cover both sides of a comparison.
 */
#include "allocations.h"
#include "battle/unit_manager.h"
#include "data/my_player.h"
#include "data/pooling_manager.h"
#include "engine/game.h"
#include "mining/mines.h"
#include "mining/mining_signals.h"
#include "mining/user_miner_data.h"
#include "tools/sample_game.h"
#include "ui/default_ui_manager.h"
#include "view/display.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

// The main screen with a battle and six miners.
struct MinePage {
	MinePage() {
		DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu::Mine);
		// Run takes seconds, so this is a minute of play and not sixty frames.
		game.Run(60);
	}

	static UserData& BuildScreen() {
		SampleGame::Build();
		return MyPlayer();
	}
	double Run(int frames) {
		const auto begin = std::chrono::steady_clock::now();
		for (int i = 0; i < frames; i++)
			game.Step(1.0f / 60);
		return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
	}
	double Draw(int frames) {
		const auto begin = std::chrono::steady_clock::now();
		for (int i = 0; i < frames; i++) {
			game.Step(1.0f / 60);
			snapshot.Draw();
		}
		return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
	}

	Game game;
	Snapshot snapshot;
	// Built by an initializer to keep the order: after the game that the screen needs, before the
	// mines that are taken from the player.
	UserData& player = BuildScreen();
	Mines& mines = player.Get<Mines>();
};

// With the village before the player's eyes.
void SixMiners(benchmark::State& state) {
	MinePage page;
	DefaultUIManager::Instance().defaultUIMenu->ShowMenu(eDefaultUIMenu::Village);
	double with = 1e9, without = 1e9;
	for (auto _ : state) {
		with = std::min(with, page.Run(600));
		std::vector<std::pair<UserMinerInfo*, int32_t>> workers;
		// Each miner loses its mine for the second run and gets it back afterwards, so the next
		// iteration starts with all at work again. The plain pointers hold as long as the list
		// keeps its miners.
		for (const auto& miner : page.player.Get<UserMinerData>().minerList)
			workers.emplace_back(miner.get(), std::exchange(miner->mineID, UserMinerInfo::noMine));
		without = std::min(without, page.Run(600));
		for (const auto& [miner, mine] : workers)
			miner->mineID = mine;
	}
	// With 3 seconds for the miners at work and 2.4 without them this is 0.8. At 1 they cost
	// nothing.
	state.counters["speed"] = without / with;
}

// Frames without a blow, a load or the look at the levels once a second.
void OpenMine(benchmark::State& state) {
	MinePage page;
	bool busy = false;
	MiningSignals::Current().minerStruck.Connect(&page.player, [&](eMineType) { busy = true; });
	MiningSignals::Current().loadDelivered.Connect(&page.player, [&](eMineType, const MineItemInfo&) { busy = true; });
	int64_t quiet = 0, allocations = 0;
	for (auto _ : state) {
		busy = page.game.FrameNumber() % 60 == 59;
		const int64_t before = Allocations();
		page.mines.Step(1.0f / 60);
		DefaultUIManager::Instance().defaultUIMenu->UIUpdate();
		// Asked after the work, because a blow or a load during the step sets busy too. Such a
		// frame counts neither as quiet nor with its allocations.
		if (busy)
			continue;
		quiet++;
		allocations += Allocations() - before;
	}
	// The 1 avoids a division by zero if no frame was quiet.
	state.counters["allocations"] = double(allocations) / double(std::max<int64_t>(quiet, 1));
}

void DrawFullMine(benchmark::State& state) {
	MinePage page;
	for (const auto& floor : page.mines.floors)
		while (!floor->IsFullDroppedAsset())
			floor->DoDropAsset();
	DefaultUIMenu& menu = *DefaultUIManager::Instance().defaultUIMenu;
	double mine = 1e9, village = 1e9;
	for (auto _ : state) {
		menu.ShowMenu(eDefaultUIMenu::Mine);
		// The frames right after a change of page are drawn but not counted, here and for the
		// village.
		page.Draw(5);
		mine = std::min(mine, page.Draw(60));
		menu.ShowMenu(eDefaultUIMenu::Village);
		page.Draw(5);
		village = std::min(village, page.Draw(60));
	}
	state.counters["mine/village"] = mine / village;
}

// Without the battle. Each second has one frame.
void TenHoursOfMining(benchmark::State& state) {
	MinePage page;
	PoolingManager& pools = PoolingManager::Instance();
	for (pools.Init(); !pools.finishedLoading;)
		page.game.Step(0.1f);
	// The units go before the node of the battle is destroyed.
	UnitManager::Instance().DestroyAll();
	Destroy(page.game.Root()->Child("BattleRun"));
	const auto work = [&](int seconds) {
		for (int second = 0; second < seconds; second++) {
			// Both steps together make one second. Ten hours thus take 36,000 frames instead of
			// 2,160,000 at sixty a second.
			page.mines.Step(0.9f);
			page.game.Step(0.1f);
			if (second % 60 == 0)
				page.mines.SweepPieces();
		}
	};
	// Ten minutes ahead of the count let the pools grow to what the work needs, so the counter
	// shows only what is added later.
	work(600);
	const size_t before = pools.GetObjectCount();
	for (auto _ : state)
		work(36'000);
	state.counters["objects"] = double(pools.GetObjectCount() - before);
}

BENCHMARK(SixMiners)->Iterations(5)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenMine)->Iterations(3000)->Unit(benchmark::kMicrosecond);
BENCHMARK(DrawFullMine)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(TenHoursOfMining)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
