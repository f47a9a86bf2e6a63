/*
 * Times the four things done with a list of item records: hashing, writing as text, packing that
 * text and reading it back. All use the same Bag, and what is not measured is made ahead of the
 * loop.
 */
#include "allocations.h"
#include "foundation/packed_text.h"
#include "items/item_record.h"

#include <benchmark/benchmark.h>

namespace {

// A full bag: records of numbers alone.
std::vector<ItemInfoClass> Bag() {
	std::vector<ItemInfoClass> items(5000);
	// Without a seed this generator gives the same numbers in every run, so sizes and times can be
	// compared.
	std::mt19937 random;
	for (size_t i = 0; i < items.size(); i++) {
		// The values jump instead of rising: 0, 419, 338 and so on. Each of the 500 comes up ten
		// times in the 5,000 records.
		items[i].i1.h = int32_t(i * 7919 % 500);
		for (int32_t* seed : {&items[i].i1.a[1], &items[i].i1.a[2], &items[i].i1.b[1]})
			*seed = int32_t(random());
		items[i].i1.a[4] = int32_t(i % 16);
	}
	return items;
}

void HashRecords(benchmark::State& state) {
	const auto list = Bag();
	const int64_t before = Allocations();
	for (auto _ : state) {
		int32_t hash = Util::GetHashCode(list);
		// Keeps the compiler from dropping a result that nobody reads.
		benchmark::DoNotOptimize(hash);
	}
	state.counters["allocations"] = double(Allocations() - before);
}

void WriteRecords(benchmark::State& state) {
	const auto list = Bag();
	for (auto _ : state) {
		std::string text = Util::Serialize(list);
		state.counters["bytes"] = double(text.size());
		benchmark::DoNotOptimize(text);
	}
}

void PackRecords(benchmark::State& state) {
	const std::string text = Util::Serialize(Bag());
	for (auto _ : state) {
		std::string packed = ExtensionMethods::ToZipByte(text);
		state.counters["bytes"] = double(packed.size());
		benchmark::DoNotOptimize(packed);
	}
}

void ReadRecords(benchmark::State& state) {
	const std::string text = Util::Serialize(Bag());
	for (auto _ : state) {
		// decltype takes only the type of the list and does not call Bag.
		auto list = Util::Deserialize<decltype(Bag())>(text);
		benchmark::DoNotOptimize(list);
	}
}

BENCHMARK(HashRecords)->Unit(benchmark::kMicrosecond);
BENCHMARK(WriteRecords)->Unit(benchmark::kMicrosecond);
BENCHMARK(PackRecords)->Unit(benchmark::kMicrosecond);
BENCHMARK(ReadRecords)->Unit(benchmark::kMicrosecond);

} // namespace
