/*
 * Compares Bi with a plain int64_t in adding and comparing, and times the hash of Bi. EachValue()
 * feeds both types the same numbers, so the difference in time is that of the type.
 */
#include "allocations.h"
#include "foundation/bi.h"

#include <benchmark/benchmark.h>

namespace {

std::vector<int64_t> Values() {
	std::vector<int64_t> values(1000);
	// The product wraps around and so spreads over both signs. Divided by 4096, a value stays
	// within 2^51 either way, and the sum of two cannot overflow int64_t.
	for (size_t i = 0; i < values.size(); i++)
		values[i] = int64_t(i * 0x9E3779B97F4A7C15u) / 4096;
	return values;
}

// Runs `step` on 1,000 values of 64 bits; `Number` is the type that computes.
template<class Number, class Step>
void EachValue(benchmark::State& state, Step step) {
	const std::vector<int64_t> plain = Values();
	const std::vector<Number> values(plain.begin(), plain.end());
	// Read after the lists are built, so that only the steps count. The counter is the sum over
	// all iterations, each of which makes 999 steps on neighbouring values.
	const int64_t before = Allocations();
	for (auto _ : state)
		for (size_t i = 1; i < values.size(); i++)
			step(values[i - 1], values[i]);
	state.counters["allocations"] = double(Allocations() - before);
	state.counters["bytes"] = sizeof(Number);
}

template<class Number>
void Add(benchmark::State& state) {
	EachValue<Number>(state, [](const Number& a, const Number& b) {
		Number sum = a + b;
		benchmark::DoNotOptimize(sum);
	});
}

template<class Number>
void Compare(benchmark::State& state) {
	EachValue<Number>(state, [](const Number& a, const Number& b) {
		bool less = a < b;
		benchmark::DoNotOptimize(less);
	});
}

void Hash(benchmark::State& state) {
	EachValue<Bi>(state, [](const Bi& a, const Bi&) {
		int32_t hash = a.GetHashCode();
		benchmark::DoNotOptimize(hash);
	});
}

BENCHMARK(Add<int64_t>);
BENCHMARK(Add<Bi>);
BENCHMARK(Compare<int64_t>);
BENCHMARK(Compare<Bi>);
BENCHMARK(Hash);

} // namespace
