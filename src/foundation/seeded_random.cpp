/*
 * A subtractive generator over a table of 55 numbers. The constructor fills and stirs the table
 * from the seed, Draw moves two indices through it and writes each result back, and Next scales
 * draws to the wanted range.
 */
#include "foundation/seeded_random.h"

#include "engine/game.h"

#include <stdexcept>

namespace {

constexpr int32_t MBIG = INT32_MAX;
constexpr int32_t MSEED = 161803398;

// Most seeds drive the state beyond 32 bits, where it has to wrap around.
int32_t Subtract(int32_t a, int32_t b) {
	return int32_t(uint32_t(a) - uint32_t(b));
}

} // namespace

SeededRandom::SeededRandom(int32_t seed) {
	// -INT32_MIN does not fit into 32 bits. A seed and its negative give the same sequence.
	const int32_t magnitude = seed == INT32_MIN ? MBIG : seed < 0 ? -seed : seed;
	int32_t mj = MSEED - magnitude;
	int32_t mk = 1;
	_seedArray[55] = mj;
	for (int i = 1; i < 55; i++) {
		// 21 and 55 share no factor, so the steps 21, 42, 8 and so on meet each place from 1 to 54
		// once.
		int32_t& place = _seedArray[21 * i % 55];
		place = mk;
		mk = Subtract(mj, mk);
		if (mk < 0)
			mk += MBIG;
		mj = place;
	}
	for (int round = 0; round < 4; round++) {
		for (int i = 1; i < 56; i++) {
			_seedArray[i] = Subtract(_seedArray[i], _seedArray[1 + (i + 30) % 55]);
			if (_seedArray[i] < 0)
				_seedArray[i] += MBIG;
		}
	}
}

int32_t SeededRandom::Draw() {
	_inext = _inext < 55 ? _inext + 1 : 1;
	_inextp = _inextp < 55 ? _inextp + 1 : 1;
	int32_t draw = Subtract(_seedArray[_inext], _seedArray[_inextp]);
	// A draw stays below MBIG, so the scaled value stays below maxValue.
	if (draw == MBIG)
		draw--;
	if (draw < 0)
		draw += MBIG;
	return _seedArray[_inext] = draw;
}

int32_t SeededRandom::Next(int32_t minValue, int32_t maxValue) {
	if (minValue > maxValue)
		throw std::out_of_range("The bounds of a draw are crossed");
	const int64_t range = int64_t(maxValue) - minValue;
	if (range <= MBIG)
		return minValue + int32_t(Draw() * (1.0 / MBIG) * double(range));
	// One draw cannot reach every value of so wide a range.
	double draw = Draw();
	// The second draw only picks the sign.
	if (Draw() % 2 == 0)
		draw = -draw;
	const double sample = (draw + (MBIG - 1)) / (2 * uint32_t(MBIG) - 1);
	// Unsigned addition wraps where a signed one could overflow.
	return int32_t(uint32_t(minValue) + uint32_t(int64_t(sample * double(range))));
}

namespace Util {

int32_t GetRandom(int32_t seed, int32_t minValue, int32_t maxValue) {
	return SeededRandom(seed).Next(minValue, maxValue);
}

int32_t GetFreshSeed() {
	return Game::Current().random.Range(1, INT32_MAX);
}

} // namespace Util
