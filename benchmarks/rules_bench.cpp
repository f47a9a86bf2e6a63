#include "allocations.h"
#include "data/data_manager.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "guide/repect_mission_manager.h"
#include "modes/ticket_manager.h"
#include "quick_link.h"
#include "rebirth/rebirth_upgrades.h"
#include "shop/attendance_manager.h"
#include "shop/buff_manager.h"
#include "shop/special_shop_manager.h"

#include <benchmark/benchmark.h>

// What the rules around the battle cost while it goes on: quests, goals, refinery, tickets, boosts and offers.

namespace {

// A player in a running game, whose parts are all at work.
struct RunningRules {
	RunningRules() {
		GameState::Current().inited = GameState::Current().allInited = true;
		DataManager::Instance().initLoadUserDataResult = eLoadingDataResult::Done;
		ServerPrefabData::Instance().inited = true;
		player.Get<BuffManager>().Init();
		player.Get<TicketManager>().Init();
		player.Get<ShoesManager>().Init();
		player.Get<RebirthGodManager>().Init();
		player.Get<RepectMissionManager>().Init();
		player.Get<AttendanceManager>().Init();
		player.Get<SpecialShopManager>().Init();
	}

	UserData& MakePlayer() {
		game.clock.MoveByHand(1'800'000'000);
		return *(DataManager::Instance().userData = std::make_unique<UserData>());
	}

	Game game;
	QuickLink link;
	UserData& player = MakePlayer();
};

// Frames in which nothing is due: no quest pays, and the day has begun.
void RulesFrame(benchmark::State& state) {
	RunningRules rules;
	// The day's gifts.
	for (int i = 0; i < 300; i++) {
		rules.game.Run(1.0f / 60);
		rules.player.Update();
	}
	int64_t allocations = 0;
	for (auto _ : state) {
		state.PauseTiming();
		rules.game.Run(1.0f / 60);
		const int64_t silver = rules.player.GetAssetAmount(eAssetType::Silver), before = Allocations();
		state.ResumeTiming();
		rules.player.Update();
		if (rules.player.GetAssetAmount(eAssetType::Silver) == silver)
			allocations += Allocations() - before;
	}
	state.counters["allocations"] = double(allocations);
}

// Counting goes on all the time, 50 times a second; the server gets the list with a save at most.
void CountedMissions(benchmark::State& state) {
	constexpr int32_t countsASecond = 50, periods = 100;
	double uploads = 0;
	for (auto _ : state) {
		RunningRules rules;
		DataManager& data = DataManager::Instance();
		const int32_t seconds = periods * LinkState::Current().saveTimeDelay;
		rules.link.calls.clear();
		for (int32_t second = 0; second < seconds; second++) {
			for (int32_t i = 0; i < countsASecond; i++) {
				PlayerSignals::Current().missionCounted(eRepectMission::SmithySoulItem, 1);
				rules.game.Run(1.0f / 60);
				data.BattleUpdate();
				rules.link.Answer();
			}
		}
		uploads = double(rules.link.calls[eServerAPIType::SetServerPrefabDataOrg]) / periods;
	}
	state.counters["uploadsAPeriod"] = uploads;
}

BENCHMARK(RulesFrame)->Iterations(3600)->Unit(benchmark::kMicrosecond);
BENCHMARK(CountedMissions)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
