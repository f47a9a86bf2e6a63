/*
 * Produces 64-bit draws with the xoroshiro128++ generator and maps them evenly to ranges, floats
 * and identifiers. The public draws all go through `Below`, which is where a script can take the
 * place of the generator. Equal seeds and equal calls give equal results.
 */
#include "engine/random.h"

#include <bit>
#include <random>

namespace {

// Spreads a seed over all bits, so that neighbouring seeds give unlike sequences.
uint64_t Spread(uint64_t& seed) {
	// Also advances the caller's seed, so the second call in `Seed` gives another word. The two
	// words therefore cannot both be zero, a state the generator would never leave.
	uint64_t value = seed += 0x9E3779B97F4A7C15u;
	value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9u;
	value = (value ^ (value >> 27)) * 0x94D049BB133111EBu;
	return value ^ (value >> 31);
}

} // namespace

void Random::Seed(uint64_t seed) {
	state[0] = Spread(seed);
	state[1] = Spread(seed);
}

Random Random::FromDevice() {
	std::random_device device;
	return Random(uint64_t(device()) << 32 | device());
}

uint64_t Random::Next() {
	const uint64_t first = state[0];
	uint64_t second = state[1];
	const uint64_t result = std::rotl(first + second, 17) + first;
	second ^= first;
	state[0] = std::rotl(first, 49) ^ second ^ (second << 21);
	state[1] = std::rotl(second, 28);
	return result;
}

uint64_t Random::Below(uint64_t count) {
	if (script)
		return script(count) % count;
	// Draws from the incomplete last round would favour the low results.
	const uint64_t rest = (0 - count) % count;
	uint64_t draw = Next();
	while (draw < rest)
		draw = Next();
	return draw % count;
}

int32_t Random::Range(int32_t from, int32_t to) {
	return int32_t(RangeLong(from, to));
}

int64_t Random::RangeLong(int64_t from, int64_t to) {
	if (to <= from)
		return from;
	// Unsigned arithmetic keeps wide ranges from overflowing. From -3 to 2 there are 5 results,
	// and a draw of 4 gives 1.
	return int64_t(uint64_t(from) + Below(uint64_t(to) - uint64_t(from)));
}

float Random::Range(float from, float to) {
	constexpr uint64_t steps = 1 << 24;
	const uint64_t step = Below(steps + 1);
	// Returned directly, since the formula could miss `to` by rounding.
	if (step == steps)
		return to;
	return from + (to - from) * (float(step) / float(steps));
}

std::string Random::Guid() {
	static constexpr char digits[] = "0123456789abcdef";
	std::string text = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
	for (char& letter : text) {
		if (letter == 'x')
			letter = digits[Below(16)];
		else if (letter == 'y')
			letter = digits[8 + Below(4)];
	}
	return text;
}
