#include "data/data_manager.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "modes/offline_battle_manager.h"
#include "net/link.h"

#include <benchmark/benchmark.h>

#include <chrono>

namespace {

// A server that answers before the next frame.
struct QuickLink : Object, Link {
	bool Call(eServerAPIType, std::string, Reply reply, CallMark) override {
		waiting.push_back(std::move(reply));
		return true;
	}
	void Answer() {
		for (const Reply& reply : std::exchange(waiting, {}))
			if (reply)
				reply({.result = 0});
	}

	std::vector<Reply> waiting;
};

// The longest frame after a start must not follow the record of the player: its drops are rolled by the stage.
void PayAbsence(benchmark::State& state) {
	double quietest = 1e9; // the machine does other things too
	for (auto _ : state) {
		double longest = 0;
		Game game;
		QuickLink link;
		Link::Current() = static_cast<Link*>(&link);
		game.clock.MoveByHand(1'800'000'000);
		GameState::Current().inited = GameState::Current().allInited = true;
		UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
		player.userSaveData.rs[0] = int32_t(state.range(0));
		player.userSaveData.loadedSaveTime = Util::GetAddTime(-36'000);
		OfflineBattleManager& rewards = OfflineBattleManager::Instance();
		rewards.Init();
		while (rewards.IsEmptyRewardAssets()) {
			const auto begin = std::chrono::steady_clock::now();
			link.Answer();
			game.Run(1.0f / 60);
			const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
			longest = std::max(longest, took.count());
		}
		quietest = std::min(quietest, longest);
	}
	state.counters["longest frame, ms"] = quietest;
}

BENCHMARK(PayAbsence)->Arg(2000)->Arg(200'000)->Iterations(5)->Unit(benchmark::kMillisecond);

} // namespace
