#pragma once

#include <array>
#include <cstdint>
#include <utility>

// Chance that comes out the same for ever: stored seeds rebuild items, shop goods and the units of a day's stage, so
// neither the algorithm nor the number of draws may change. All other chance comes from Random.
class SeededRandom {
public:
	explicit SeededRandom(int32_t seed);

	// From minValue up to but without maxValue. Throws a std::out_of_range when the bounds are crossed.
	int32_t Next(int32_t minValue, int32_t maxValue);
	int32_t Next(int32_t maxValue) { return Next(0, maxValue); }

private:
	int32_t Draw();

	std::array<int32_t, 56> _seedArray{}; // the first is never used
	int _inext = 0;
	int _inextp = 21;
};

namespace Util {

// The first draw of a new generator.
int32_t GetRandom(int32_t seed, int32_t minValue, int32_t maxValue);

template<class List>
void Shuffle(List& list, SeededRandom& rand) {
	for (size_t n = list.size(); n > 1; n--)
		std::swap(list[size_t(rand.Next(int32_t(n)))], list[n - 1]);
}

// A seed that differs from call to call.
int32_t GetFreshSeed();

// Seed 0 gives another order each time.
template<class List>
void Shuffle(List& list, int32_t seed) {
	SeededRandom rand(seed != 0 ? seed : GetFreshSeed());
	Shuffle(list, rand);
}

} // namespace Util
