#include "allocations.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/game_state.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

namespace {

// A frame in which no boost ends and no ticket comes.
void ModelFrame(benchmark::State& state) {
	Game game;
	GameState::Current().inited = true;
	UserData player;
	for (int i = 0; i < 120; i++) {
		game.Step(0);
		player.Update();
	}
	const int64_t before = Allocations();
	for (auto _ : state)
		player.Update();
	state.counters["allocations"] = double(Allocations() - before);
}

void SaveOfEverything(benchmark::State& state) {
	Game game;
	UserData player;
	int64_t bundle = 0;
	size_t size = 0;
	for (auto _ : state)
		size = player.ToJson(++bundle).size();
	state.counters["bytes"] = double(size);
}

void SaveOfNothing(benchmark::State& state) {
	Game game;
	UserData player;
	player.ToJson(1);
	player.SetSavedData(1);
	int64_t bundle = 1;
	size_t size = 0;
	for (auto _ : state)
		size = player.ToJson(++bundle).size();
	state.counters["bytes"] = double(size);
}

void ReceivedModel(benchmark::State& state) {
	Game game;
	const SaveDataClass bundle = Util::Deserialize<SaveDataClass>(UserData().ToJson(1)).value();
	std::vector<std::unique_ptr<UserData>> others;
	const size_t before = mallinfo2().uordblks;
	for (auto _ : state)
		others.push_back(std::make_unique<UserData>(bundle));
	state.counters["bytes"] = double(mallinfo2().uordblks - before) / double(others.size());
}

BENCHMARK(ModelFrame);
BENCHMARK(SaveOfEverything);
BENCHMARK(SaveOfNothing);
BENCHMARK(ReceivedModel)->Iterations(40);

} // namespace
