#include "data/data_manager.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "modes/offline_battle_manager.h"
#include "quick_link.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

// In milliseconds, after a start of a player with this record who was away for ten hours.
double LongestFrame(int32_t record) {
	double longest = 0;
	Game game;
	QuickLink link;
	game.clock.MoveByHand(1'800'000'000);
	GameState::Current().inited = GameState::Current().allInited = true;
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	player.userSaveData.rs[0] = record;
	player.userSaveData.loadedSaveTime = Util::GetAddTime(-36'000);
	OfflineBattleManager& rewards = player.Get<OfflineBattleManager>();
	rewards.Init();
	while (rewards.IsEmptyRewardAssets()) {
		const auto begin = std::chrono::steady_clock::now();
		link.Answer();
		game.Run(1.0f / 60);
		const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
		longest = std::max(longest, took.count());
	}
	return longest;
}

// The longest frame must not follow the record, although the drops do.
void PayAbsence(benchmark::State& state) {
	double low = 1e9, high = 1e9; // the quietest of some: the machine does other things too
	for (auto _ : state) {
		low = std::min(low, LongestFrame(2000));
		high = std::min(high, LongestFrame(200'000));
	}
	state.counters["longestFrame, ms"] = high;
	state.counters["timesThatOfStage2000"] = high / low;
}

BENCHMARK(PayAbsence)->Iterations(10)->Unit(benchmark::kMillisecond);

} // namespace
