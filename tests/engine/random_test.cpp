/*
 * Checks the ranges of Random and that its draws repeat. Ranges of whole numbers leave out their
 * upper end, while ranges of floats include it.
 */
#include "engine/random.h"

#include <gtest/gtest.h>

TEST(Random, StaysInItsRange) {
	Random random(7);
	bool low = false, high = false;
	for (int i = 0; i < 1000; i++) {
		const int32_t value = random.Range(-2, 3);
		ASSERT_GE(value, -2);
		ASSERT_LT(value, 3);
		low |= value == -2;
		high |= value == 2;
	}
	EXPECT_TRUE(low && high);
	EXPECT_EQ(random.Range(5, 5), 5);
	// An empty or reversed range gives its lower bound.
	EXPECT_EQ(random.Range(5, -5), 5);
	// The width of this range does not fit a signed 64-bit number, so computing it must not
	// overflow.
	EXPECT_GE(random.RangeLong(INT64_MIN, INT64_MAX), INT64_MIN);
}

TEST(Random, ReachesBothEndsOfAFloatRange) {
	Random random;
	// Script puts a function in place of the draws: it gets the number of outcomes and picks one,
	// so 0 is the lowest and count - 1 the highest.
	random.Script([](uint64_t) { return 0; });
	EXPECT_EQ(random.Range(0.5f, 1.5f), 0.5f);
	random.Script([](uint64_t count) { return count - 1; });
	EXPECT_EQ(random.Range(0.5f, 1.5f), 1.5f);
}

TEST(Random, SameSeedSameDraws) {
	Random first(42), second(42), other(43);
	EXPECT_EQ(first.Guid(), second.Guid());
	EXPECT_NE(first.Guid(), other.Guid());
}
