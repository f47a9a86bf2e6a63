/*
 * Times looking up a translated text, loading the German texts and taking the difference of two
 * written times. The two that report allocations take their baseline just before the loop.
 */
#include "allocations.h"
#include "engine/folders.h"
#include "engine/game.h"
#include "foundation/text_table.h"
#include "foundation/time.h"

#include <benchmark/benchmark.h>

namespace {

void LocaleText(benchmark::State& state) {
	Folders::SetData(std::filesystem::temp_directory_path() / "tamberlo-bench");
	Game game;
	Locale::SetLanguage("en");
	// One lookup ahead of the baseline keeps the cost of a first use out of the average.
	std::string text = Locale::Text("게임을 저장하지 못했습니다.\r\n인터넷 연결을 확인하세요.");
	const int64_t before = Allocations();
	for (auto _ : state) {
		text = Locale::Text("게임을 저장하지 못했습니다.\r\n인터넷 연결을 확인하세요.");
		benchmark::DoNotOptimize(text);
	}
	state.counters["allocations"] =
	    benchmark::Counter(double(Allocations() - before), benchmark::Counter::kAvgIterations);
}

// What the start takes longer in German than in English.
void GermanTexts(benchmark::State& state) {
	for (auto _ : state) {
		const Translation german(eSupportLanguage::German, true);
		benchmark::DoNotOptimize(&german);
	}
}

void TimeDifference(benchmark::State& state) {
	const int64_t before = Allocations();
	for (auto _ : state) {
		// The times lie a leap day and 12:30:06 apart, 131,406 seconds, so both a month's end and
		// 29 February are crossed.
		int64_t seconds = Util::GetDiffSec("2024-03-01 12:30:05", "2024-02-28 23:59:59");
		benchmark::DoNotOptimize(seconds);
	}
	state.counters["allocations"] = double(Allocations() - before);
}

BENCHMARK(LocaleText);
BENCHMARK(GermanTexts)->Unit(benchmark::kMillisecond);
BENCHMARK(TimeDifference);

} // namespace
