#include "data/item_data.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "items/random_items.h"

#include <benchmark/benchmark.h>

#include <array>
#include <cstdio>
#include <map>

namespace {

std::string_view KindOf(const ItemInfo& item) {
	return item.IsWeapon()      ? "weapons"
	       : item.IsArmor()     ? "armour"
	       : item.IsAccessory() ? "accessories"
	       : item.IsRune()      ? "runes"
	       : item.IsJewel()     ? "gems"
	                            : "materials";
}

// A million drops, and what they were, in per cent.
void Drops(benchmark::State& state) {
	constexpr int count = 1'000'000;
	const int32_t stage = int32_t(state.range(0));
	Game game;
	const UserData player;
	Random random(1);
	std::map<std::string_view, std::array<int, 4>> shares;
	for (auto _ : state)
		for (int i = 0; i < count; i++) {
			const ItemInfo item = ItemData::GetRandomItem(random, player, stage);
			shares[KindOf(item)][size_t(item.itemQuality)]++;
		}
	std::printf("\nStage %-8d%9s%9s%9s%9s\n", stage, "C", "B", "A", "S");
	for (const auto& [kind, byQuality] : shares) {
		std::printf("%-14.*s", int(kind.size()), kind.data());
		for (const int share : byQuality)
			std::printf("%9.4f", share * 100.0 / count);
		std::printf("\n");
	}
	state.counters["bytes"] = sizeof(ItemInfo);
}

void BattlePower(benchmark::State& state) {
	const ItemInfo sword(eItemID::Sword, eItemQuality::S);
	for (auto _ : state) {
		int64_t power = sword.GetItemBattlePower();
		benchmark::DoNotOptimize(power);
	}
}

BENCHMARK(Drops)->Arg(10)->Arg(1000)->Arg(20000)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(BattlePower);

} // namespace
