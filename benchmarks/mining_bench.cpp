/*
 * Times the refining of a full queue, once after ten hours away and once frame by frame. Both
 * benchmarks start from a FullRefinery and call UpdateRefineInfo on its village.
 */
#include "allocations.h"
#include "data/data_manager.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "mining/user_village_data.h"

#include <benchmark/benchmark.h>

namespace {

// A refinery at work, of a player who has bought every place of its queue.
struct FullRefinery {
	FullRefinery() {
		game.clock.MoveByHand(1'800'000'000);
		GameState::Current().inited = true;
		player.IncreaseAsset(eAssetType::Jewel, 1'000'000);
		while (village.BuyPendingSlot()) {
		}
		// Ore is added before each try, so a refusal means that the queue is full and not that ore
		// is lacking.
		do
			village.AddItem(eMineOreID::Ore7, MineItemInfo::maxCount);
		while (village.RefineOre(eMineOreID::Ore7));
	}

	Game game;
	// The DataManager owns the player, and the village below is taken from it, so this order has
	// to stay.
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	UserVillageData& village = player.Get<UserVillageData>();
};

void TenHoursAway(benchmark::State& state) {
	int64_t passes = 0;
	for (auto _ : state) {
		state.PauseTiming();
		FullRefinery refinery;
		ServerClock::Current().Set(ServerClock::Current().Now() + std::chrono::hours(10));
		state.ResumeTiming();
		while (!refinery.village.IsAllEmptyRefiningSlots()) {
			refinery.village.UpdateRefineInfo();
			passes++;
		}
	}
	// The average per iteration: 300 passes in 100 iterations show as 3.
	state.counters["passes"] = benchmark::Counter(double(passes), benchmark::Counter::kAvgIterations);
}

void RefineryFrame(benchmark::State& state) {
	FullRefinery refinery;
	const int64_t before = Allocations();
	for (auto _ : state) {
		refinery.village.UpdateRefineInfo();
		refinery.village.DoAutoRefine();
	}
	state.counters["allocations"] = double(Allocations() - before);
}

BENCHMARK(TenHoursAway);
BENCHMARK(RefineryFrame);

} // namespace
