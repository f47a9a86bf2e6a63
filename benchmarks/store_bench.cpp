/*
 * Measures two pages of the sample game: what a frame costs in which a held quest button raises
 * the level, and whether going round the store's tabs leaves nodes behind. Both give ratios
 * against the same page in the same run, as "rising/quiet" and "objects". Setting up the game
 * stays outside the timed loop.
 */
#include "data/my_player.h"
#include "engine/game.h"
#include "guide/screens/quest_ui.h"
#include "nodes.h"
#include "shop/screens/store_ui.h"
#include "tools/sample_game.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

namespace {

// A frame in which a held silver quest rises, against a quiet one of that page.
void HeldQuest(benchmark::State& state) {
	Game game;
	SampleGame::Build();
	MyPlayer().IncreaseAsset(eAssetType::Silver, 1'000'000'000'000);
	MainMenu::Instance().ShowMenu(eMainManu::Quest, true, false);
	game.Run(2);
	QuestItem& row = *QuestUI::Instance().GetNode()->GetAllInChildren<QuestItem>().at(0);
	// Milliseconds of the usual frame: of those that rise, or of all.
	const auto run = [&](int frames, bool rises) {
		std::vector<double> times;
		for (int i = 0; i < frames; i++) {
			const int32_t level = row.GetQuestInfo().level;
			const auto begin = std::chrono::steady_clock::now();
			game.Step(1.0f / 60);
			const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - begin;
			if (!rises || row.GetQuestInfo().level > level)
				times.push_back(time.count());
		}
		// Puts the median in its place without sorting the rest; of 300 times it is the one at
		// index 150. One slow frame hardly moves it, unlike a mean. If no frame rose, the list is
		// empty and the at() below throws.
		std::ranges::nth_element(times, times.begin() + ptrdiff_t(times.size() / 2));
		return times.at(times.size() / 2);
	};
	for (auto _ : state) {
		const double quiet = run(300, false);
		row.GetButton()->Get<Button>()->Touch()->pressed();
		const double rising = run(600, true);
		row.GetButton()->Get<Button>()->Touch()->released();
		state.counters["rising/quiet"] = rising / quiet;
	}
}

void StoreTabs(benchmark::State& state) {
	Game game;
	SampleGame::Build();
	MainMenu::Instance().ShowMenu(eMainManu::Store, true, false);
	// Each round ends on the same tab, followed by half a second of rest, so the counts after 1
	// and after 333 rounds can be compared.
	const auto change = [&](int times) {
		for (int i = 0; i < times; i++)
			for (const eStoreType tab : {eStoreType::HonorShop, eStoreType::JewelShop, eStoreType::FreeShop}) {
				StoreUI::Instance().ShowTab(tab);
				game.Step(1.0f / 60);
			}
		game.Run(0.5f);
		return double(CountNodes(*StoreUI::Instance().GetNode()));
	};
	for (auto _ : state) {
		const double first = change(1);
		state.counters["objects"] = change(333) / first;
	}
}

BENCHMARK(HeldQuest)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(StoreTabs)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
