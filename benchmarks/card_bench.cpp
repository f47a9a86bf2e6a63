#include "data/user_data.h"
#include "engine/game.h"
#include "heroes/card_data.h"

#include <benchmark/benchmark.h>

namespace {

// A card must not cost more time because others are drawn with it.
void Summon(benchmark::State& state) {
	const int32_t count = int32_t(state.range(0));
	Game game;
	const UserData player;
	HeroCardData& cards = player.Get<HeroCardData>();
	for (auto _ : state)
		benchmark::DoNotOptimize(cards.GetRandomCardList(count));
	state.counters["each card"] =
	    benchmark::Counter(count, benchmark::Counter::kIsIterationInvariantRate | benchmark::Counter::kInvert);
}

BENCHMARK(Summon)->Arg(20)->Arg(50)->Arg(5000);

} // namespace
