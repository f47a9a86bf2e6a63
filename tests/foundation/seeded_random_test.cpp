/*
 * Checks that seeded draws and shuffles give fixed results, so a change in the generator's
 * arithmetic shows at once. Long runs are folded into one hash, and short ones are compared number
 * by number. The shuffle is checked both with a seed and with a generator handed in by the caller.
 */
#include "foundation/seeded_random.h"

#include "engine/game.h"
#include "foundation/record.h"

#include <gtest/gtest.h>

#include <numeric>
#include <vector>

// Long enough that a state that does not wrap around 32 bits shows: its first draws are right.
TEST(SeededRandom, DrawsTheSameForEver) {
	// The sign of a seed does not matter, as 12345 and -12345 show, and both ends of the range
	// draw like 0.
	const std::pair<int32_t, int32_t> hashes[] = {
	    {0, 1879350336},         {1, 2039130097},         {12345, 172123003},      {-12345, 172123003},
	    {161803398, 380826044},  {161803399, 1815842050}, {1000000000, 590922015}, {2000000000, -662951299},
	    {INT32_MAX, 1879350336}, {INT32_MIN, 1879350336},
	};
	for (const auto& [seed, expected] : hashes) {
		SeededRandom random(seed);
		int32_t hash = 17;
		for (int i = 0; i < 500; i++)
			hash = int32_t(uint32_t(hash) * 31 + uint32_t(random.Next(0, 1000)));
		EXPECT_EQ(hash, expected) << seed;
	}
	EXPECT_EQ(Util::GetRandom(0, 0, INT32_MAX), 1559595546);
	EXPECT_EQ(Util::GetRandom(12345, 1, 7), 1);
	// Equal bounds give that bound, while crossed ones throw.
	EXPECT_EQ(Util::GetRandom(12345, -5, -5), -5);
	EXPECT_THROW(Util::GetRandom(1, 2, 1), std::out_of_range);
}

TEST(SeededRandom, ReachesTheWholeRange) {
	SeededRandom random(7);
	// The distance between these bounds does not fit in 32 signed bits.
	for (int32_t expected : {822959690, -1419354886, -786909591, -91104739})
		EXPECT_EQ(random.Next(INT32_MIN, INT32_MAX), expected);
}

TEST(SeededRandom, ShufflesTheSameForEver) {
	std::vector<int> list(10);
	std::iota(list.begin(), list.end(), 0);
	Util::Shuffle(list, 2000000000);
	EXPECT_EQ(list, (std::vector<int>{2, 9, 3, 0, 6, 4, 7, 5, 8, 1}));

	// The caller's generator goes on by one draw for each place but the first.
	SeededRandom shuffled(5), drawn(5);
	// Ten entries take nine draws. Each draw moves the generator on by the same amount whatever
	// its range, so Next(10) can stand in for the draws of the shuffle.
	Util::Shuffle(list, shuffled);
	for (int i = 0; i < 9; i++)
		drawn.Next(10);
	EXPECT_EQ(shuffled.Next(1000), drawn.Next(1000));

	Game game;
	std::vector<int> first(50), second(50);
	std::iota(first.begin(), first.end(), 0);
	second = first;
	// For Shuffle a seed of 0 means a different order each time, unlike SeededRandom(0), which
	// repeats.
	Util::Shuffle(first, 0);
	Util::Shuffle(second, 0);
	EXPECT_NE(first, second);
}
