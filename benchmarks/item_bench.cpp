/*
 * Measures drops, the bag, proposals of gear and artifact stats, and prints two reports for a
 * person to read: the shares of drops by stage, and the gear of a simulated player. BagOfPlayer
 * serves the benchmarks that need a bag in a running game; Drops, Gear and ArtifactStat make a
 * player of their own. Where growth matters, a benchmark compares its own parts or arguments, such
 * as the last tenth with the first.
 */
#include "data/data_manager.h"
#include "data/qualities.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/simulated_gear.h"
#include "heroes/user_character_data.h"
#include "items/ability_texts.h"
#include "items/inventory_manager.h"
#include "items/item_data.h"
#include "items/item_names.h"
#include "items/random_items.h"
#include "items/soul_item_info.h"
#include "items/stat_data.h"
#include "items/stat_names.h"
#include "items/user_artifact_data.h"
#include "items/user_rune_inventory_data.h"

#include <benchmark/benchmark.h>

#include <array>
#include <chrono>
#include <cstdio>
#include <map>

namespace {

// The first match wins, and whatever is none of the five counts as a material.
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
	// A new kind starts with four zeros. The quality is the index, so its values have to stay
	// below 4 and in the order of the printed heading.
	std::map<std::string_view, std::array<int, 4>> shares;
	for (auto _ : state)
		for (int i = 0; i < count; i++) {
			const ItemInfo item = ItemData::GetRandomItem(random, player, stage);
			shares[KindOf(item)][size_t(item.itemQuality)]++;
		}
	std::printf("\nStage %-8d%9s%9s%9s%9s\n", stage, "C", "B", "A", "S");
	for (const auto& [kind, byQuality] : shares) {
		// A string_view need not end with a zero, so its length is passed along.
		std::printf("%-14.*s", int(kind.size()), kind.data());
		// A share of all drops, not of its kind: the whole table adds up to 100, and a single drop
		// in the million shows as 0.0001.
		for (const int share : byQuality)
			std::printf("%9.4f", share * 100.0 / count);
		std::printf("\n");
	}
	state.counters["bytes"] = sizeof(ItemInfo);
}

double Seconds() {
	return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// A bag in a running game, with all rows that there are.
struct BagOfPlayer {
	// Runs once the members below exist, in their order: the game, the player handed to the
	// DataManager, and the bag that belongs to this player.
	BagOfPlayer() {
		while (bag.CanExpand())
			bag.AddRow();
	}

	Game game;
	UserData& player = *(DataManager::Instance().userData = std::make_unique<UserData>());
	InventoryManager& bag = player.Get<InventoryManager>();
};

// A long fight with the boost on that dismantles what drops: it must not get slower, nor keep what is gone.
void AutoDismantle(benchmark::State& state) {
	constexpr int count = 200'000, tenth = count / 10;
	BagOfPlayer run;
	run.bag.AddItem(ItemInfo(eItemID::Sword, eItemQuality::S), 150);
	DismantleFilter filter{{true, true, true, true, true}, {}, {}};
	filter.qualities.fill({true, true, true});
	std::array<double, 10> spent{};
	size_t most = 0;
	for (auto _ : state)
		for (int i = 0; i < count; i++) {
			const double start = Seconds();
			run.bag.AddItem(ItemData::GetRandomItem(run.game.random, run.player, 1000));
			run.bag.AutoSell(filter);
			// Each tenth has 20,000 drops, so drop 19,999 is added to the first sum and drop
			// 20,000 to the second. The time includes making the item.
			spent[size_t(i / tenth)] += Seconds() - start;
			// Taken after the dismantling, so it shows what stays in the bag.
			most = std::max(most, run.bag.GetItemDataList().size());
		}
	// Near 1 when the last 20,000 drops take as long as the first; it rises if leftovers slow the
	// bag down.
	state.counters["last/first"] = spent.back() / spent.front();
	state.counters["most_items"] = double(most);
}

// The price does not matter: one walk over the bag finds what pays it.
void Spend(benchmark::State& state) {
	BagOfPlayer run;
	const ItemInfo metal(eItemID::Metal, eItemQuality::S);
	for (auto _ : state) {
		// Only the spending is timed. Each iteration puts in exactly what it then takes out, so
		// the bag does not grow.
		state.PauseTiming();
		run.bag.AddItem(metal, state.range(0));
		state.ResumeTiming();
		if (!run.bag.ConsumeItem(metal, state.range(0)))
			state.SkipWithError("the bag lacks what was put into it");
	}
}

// All heroes look for something better in a full bag, at first and once the strength of each item is known.
void Proposals(benchmark::State& state) {
	BagOfPlayer run;
	while (!run.bag.IsFullInventory())
		run.bag.AddItem(ItemData::GetRandomArmor(run.game.random, eItemQuality::A));
	// Returns the seconds of one round over all heroes.
	const auto askAll = [&] {
		const double start = Seconds();
		for (const UserCharacterInfo& hero : run.player.Get<UserCharacterData>().characterList)
			benchmark::DoNotOptimize(run.bag.GetEquipAbleItemInfoList(hero).data());
		return Seconds() - start;
	};
	// Has to come before the loop: only the first round meets items whose strength is not yet
	// known. The loop then times the later rounds.
	state.counters["first_us"] = askAll() * 1e6;
	for (auto _ : state)
		askAll();
}

// Writes an item with its level and stats, then calls itself for what sits in its socket. The
// recursion ends at an item with an empty socket.
std::string Line(const ItemInfo& item) {
	std::string text = Format("{0} {1} +{2}", Util::GetItemName(item), EnumName(item.itemQuality), item.reinforceLevel);
	for (const auto& [longValue, floatValue, stat, calc] : item.GetStatAddList()) {
		const bool isRate = calc == eStatValueCalcType::Percentage;
		// The rate of a talisman comes from the item itself; other values come from StatData, with
		// the per cent sign added here.
		const std::string value = isRate && item.IsTalisman()
		                              ? Util::GetStatValueInDetail(stat, item.GetTalismanFloatValue(), false)
		                              : StatData::GetStatString(stat, item, calc, false, true) + (isRate ? "%" : "");
		text += Format(" | {0} {1}", Util::GetStatName(stat, item.row->itemID), value);
	}
	if (item.HasSocketItem())
		text += "\n" + std::string(14, ' ') + Line(*item.GetSocketItem());
	return text;
}

// What a made-up player wears, for a person to judge. It is the same in every run.
void Gear(benchmark::State& state) {
	const auto stage = int32_t(state.range(0));
	Game game;
	// The seed and the language are both set, so that the text can be compared between runs.
	game.random.Seed(1);
	Locale::SetLanguage("en");
	UserData player;
	for (auto _ : state)
		Util::DressSimulatedPlayer(player, 1, stage);

	// The report stands after the loop and is not part of the measured time.
	std::printf("\nA player of stage %d\n", stage);
	const UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetHero(eUnitID::NewTanker1);
	// Empty slots are null and are left out, here and among the talismans, of which only the
	// active set is shown.
	for (const auto& item : hero.GetCharacterItemList())
		if (item)
			std::printf("  %-10s  %s\n", Util::GetEquipmentTypeString(item->row->equipmentType).c_str(),
			            Line(*item).c_str());
	for (const auto& item : hero.GetActiveSlotTalismanItemList())
		if (item)
			std::printf("  Talisman    %s %s\n", Line(*item).c_str(), Util::GetItemSpecialAbilityInfo(*item).c_str());
	for (eSoulItemEquipSlotType slot = {}; slot != eSoulItemEquipSlotType::Max;
	     slot = eSoulItemEquipSlotType(int32_t(slot) + 1))
		if (const SoulItemInfoClass* item = hero.GetSoulItem(slot)) {
			const SoulItemInfo soul(slot, *item);
			std::printf("  Soul item   %s %s level %d\n", soul.GetItemName().c_str(),
			            Util::GetItemQualityName(soul.itemQuality).c_str(), soul.level);
		}
	for (const auto& rune : player.Get<UserRuneInventoryData>().GetItemList())
		std::printf("  Rune        %s\n", Line(*rune).c_str());
	for (const UserArtifactInfo* artifact : player.Get<UserArtifactData>().GetAllocatedArtifactList())
		std::printf("  Artifact    %s: %s\n", artifact->GetFullNameWithJob().c_str(),
		            artifact->GetValuePercentage().c_str());
	state.counters["power"] = double(hero.GetTotalBattlePower());
}

// One stat of a hero, with so many artifacts placed of all that there are.
void ArtifactStat(benchmark::State& state) {
	Game game;
	UserData player;
	UserArtifactData& artifacts = player.Get<UserArtifactData>();
	// Sets the expansion to what is missing from the wanted number of places: with 6 places at the
	// start, an argument of 60 would give 54.
	player.userSaveData.expandedArtifactRow = int32_t(state.range(0)) - artifacts.GetTotalSlot();
	// Every artifact is bought and offered a place; the counter `visited` tells how many are
	// placed in the end.
	for (UserArtifactInfo& artifact : artifacts.artifactList) {
		artifact.DoPurchase();
		artifacts.SetAllocated(artifact);
	}
	for (auto _ : state) {
		float value = artifacts.GetFloatStatValue(eStatType::Attack, eUnitJob::Tank);
		benchmark::DoNotOptimize(value);
	}
	state.counters["visited"] = double(artifacts.GetAllocatedArtifactList().size());
	state.counters["of"] = double(artifacts.artifactList.size());
}

// One iteration is already a million drops.
BENCHMARK(Drops)->Arg(10)->Arg(1000)->Arg(20000)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(Gear)->Arg(40)->Arg(600)->Arg(5000)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(AutoDismantle)->Iterations(1)->Unit(benchmark::kMillisecond);
// The two prices lie a million times apart, so similar times show that the amount does not matter.
BENCHMARK(Spend)->Arg(1)->Arg(1'000'000);
BENCHMARK(ArtifactStat)->Arg(6)->Arg(60);
BENCHMARK(Proposals)->Unit(benchmark::kMicrosecond);

} // namespace
