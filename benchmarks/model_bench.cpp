/*
 * Measures the player's data without any screen: the update of a frame, and the saves of a player
 * who owns nearly everything. The two save benchmarks differ in what they tell the player about
 * the bundles, which decides how much the next one holds.
 */
#include "allocations.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "heroes/user_character_data.h"
#include "items/item_data.h"
#include "items/user_inventory_data.h"
#include "modes/ticket_manager.h"
#include "shop/attendance_manager.h"
#include "shop/special_shop_manager.h"

#include <benchmark/benchmark.h>

namespace {

// Years of play: all heroes, dressed twice, and a full bag.
struct LongPlayed : UserData {
	LongPlayed() {
		const std::vector<ItemInfo>& items = ItemData::GetItemList();
		for (UserCharacterInfo& hero : Get<UserCharacterData>().characterList) {
			hero.SetPurchased(true);
			// Set 0 comes last and so stays the active one.
			for (const int set : {1, 0}) {
				hero.SetActiveSlotIndex(set);
				for (const ItemInfo& item : items)
					for (int slot = 0; slot < int(eEquipSlotType::Max); slot++)
						benchmark::DoNotOptimize(hero.EquipItem(item, eEquipSlotType(slot)));
			}
		}
		// Steps of seven mix the items, and the remainder starts over at the end of the list: with
		// 100 items, the 15th step is 105 and takes item 5.
		for (size_t i = 0; i < 300; i++)
			Get<UserInventoryData>().AddItem(items[i * 7 % items.size()]);
	}
};

// A frame in which no boost ends and no ticket comes.
void ModelFrame(benchmark::State& state) {
	Game game;
	GameState::Current().inited = GameState::Current().allInited = true;
	UserData player;
	player.Get<TicketManager>().Init();
	player.Get<TicketManager>().ConsumeTicket(eTicketType::Raid, 1);
	player.Get<AttendanceManager>().Init();
	player.Get<SpecialShopManager>().Init();
	// These updates get the work of the first frames done before the allocations are counted.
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
	LongPlayed player;
	int64_t bundle = 0;
	size_t size = 0;
	for (auto _ : state) {
		size = Util::Serialize(player.ToBundle(++bundle)).size();
		// A bundle reported as failed has to be sent again, so each iteration writes everything.
		player.SetFailedData(bundle);
	}
	state.counters["bytes"] = double(size);
}

void SaveOfNothing(benchmark::State& state) {
	Game game;
	LongPlayed player;
	player.ToBundle(1);
	// Bundle 1 counts as saved, so the later ones hold only what has changed since, and nothing
	// does.
	player.SetSavedData(1);
	int64_t bundle = 1;
	size_t size = 0;
	for (auto _ : state)
		size = Util::Serialize(player.ToBundle(++bundle)).size();
	state.counters["bytes"] = double(size);
}

BENCHMARK(ModelFrame);
BENCHMARK(SaveOfEverything)->Unit(benchmark::kMicrosecond);
BENCHMARK(SaveOfNothing)->Unit(benchmark::kMicrosecond);

} // namespace
