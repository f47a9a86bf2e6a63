/*
 * Times the stats, battle power, saving and loading of heroes who wear a lot. Dress() equips a
 * hero and DressedPlayer does so for 27 of them; the benchmarks then ask one hero for totals,
 * write all heroes as JSON, or build new players from that JSON.
 */
#include "allocations.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "heroes/user_character_data.h"
#include "items/item_data.h"
#include "items/random_items.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

namespace {

// All that a hero can wear, in both sets.
void Dress(UserCharacterInfo& hero) {
	// A fixed seed for each hero, so that every run measures the same gear.
	Random random(1);
	hero.SetPurchased(true);
	hero.grade = 35;
	hero.silverLevel = 5000;
	// Set 0 comes last and so stays the active one.
	for (const int32_t set : {1, 0}) {
		hero.SetActiveSlotIndex(set);
		// The first item of quality S that fits is taken; from then on GetItem() finds the slot
		// filled and the others are passed over.
		for (int32_t slot = 0; slot < int32_t(eEquipSlotType::Max); slot++)
			for (const ItemInfo& item : ItemData::GetItemList())
				if (item.itemQuality == eItemQuality::S && item.CanEquipItemOnSlot(eEquipSlotType(slot)) &&
				    hero.CanEquipmentItem(item) && !hero.GetItem(eEquipSlotType(slot))) {
					// A copy, because the list of items is shared and must not get the level and
					// the jewel.
					ItemInfo piece = item;
					piece.reinforceLevel = 60;
					piece.DoMakeSocket();
					if (piece.HasSocket())
						piece.SetSocketItem(ItemData::GetRandomJewel(random, eItemQuality::S));
					hero.EquipItem(piece, eEquipSlotType(slot)).reset();
				}
		for (int i = 0; i < 1000; i++)
			hero.EquipTalismanItem(ItemData::GetNewTalismanItem(random, 30));
	}
	for (int32_t slot = 0; slot < int32_t(eSoulItemEquipSlotType::Max); slot++)
		hero.EquipSoulItem({{{1, 5, 100}}}, eSoulItemEquipSlotType(slot));
}

// Somebody with three full teams.
struct DressedPlayer {
	// Runs after all members are made, so the heroes below are already there to be dressed.
	DressedPlayer() {
		GameState::Current().inited = true;
		for (size_t i = 0; i < 27; i++)
			Dress(heroes.characterList[i]);
	}

	Game game;
	UserData player;
	UserCharacterData& heroes = player.Get<UserCharacterData>();
};

void HeroStat(benchmark::State& state) {
	DressedPlayer dressed;
	const UserCharacterInfo& hero = dressed.heroes.characterList.front();
	// The first call stays outside the count, so that what it may set up once is not taken for a
	// cost of each call.
	int64_t value = hero.GetTotalStatLongValue(eStatType::Stamina);
	const int64_t before = Allocations();
	for (auto _ : state)
		benchmark::DoNotOptimize(value = hero.GetTotalStatLongValue(eStatType::Stamina));
	state.counters["allocations"] = double(Allocations() - before);
}

void HeroBattlePower(benchmark::State& state) {
	DressedPlayer dressed;
	const UserCharacterInfo& hero = dressed.heroes.characterList.front();
	int64_t value = hero.GetTotalBattlePower();
	const int64_t before = Allocations();
	for (auto _ : state)
		benchmark::DoNotOptimize(value = hero.GetTotalBattlePower());
	state.counters["allocations"] = double(Allocations() - before);
}

// With every hero changed, and with none.
void HeroSave(benchmark::State& state) {
	DressedPlayer dressed;
	int64_t bundle = 0;
	size_t size = 0;
	for (auto _ : state) {
		// A new bundle number for each save. Reported as saved, the heroes count as unchanged next
		// time; reported as failed, they have to be written again. With argument 0 the first save
		// still holds them all, but the size is that of the last.
		size = dressed.heroes.ToJson(++bundle).size();
		if (state.range(0) == 0)
			dressed.heroes.SetSavedData(bundle);
		else
			dressed.heroes.SetFailedData(bundle);
	}
	state.counters["bytes"] = double(size);
}

void ReceivedHeroes(benchmark::State& state) {
	DressedPlayer dressed;
	SaveDataClass bundle;
	bundle.parts[1] = dressed.heroes.ToJson(1);
	// Keeps every player alive, so that the growth of the heap divided by their number is the
	// memory of one.
	std::vector<std::unique_ptr<UserData>> others;
	const size_t before = mallinfo2().uordblks;
	for (auto _ : state)
		others.push_back(std::make_unique<UserData>(bundle));
	state.counters["bytes"] = double(mallinfo2().uordblks - before) / double(others.size());
}

BENCHMARK(HeroStat);
BENCHMARK(HeroBattlePower);
BENCHMARK(HeroSave)->ArgName("changed")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
// A fixed number, since memory grows with each iteration.
BENCHMARK(ReceivedHeroes)->Iterations(40)->Unit(benchmark::kMicrosecond);

} // namespace
