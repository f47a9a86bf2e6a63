/*
 * Checks the conversions from floats to whole numbers, the arithmetic that stops at the ends of
 * its range, and the test for integer texts.
 */
#include "foundation/numbers.h"

#include <gtest/gtest.h>

#include <cmath>

TEST(Numbers, FloatsBecomeWholeNumbers) {
	// Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. Outside the range the three
	// differ: ToWhole stops at the nearer end and turns NAN into 0, ToLong of a float gives
	// INT64_MAX even for -1e30, and ToLong of a double gives 0.
	const struct {
		float value;
		int64_t whole;
		int64_t fromFloat;
		int64_t fromDouble;
	} cases[] = {
	    {2.5f, 2, 2, 2},
	    {3.5f, 4, 4, 4},
	    {-2.5f, -2, -2, -2},
	    {-0.4f, 0, 0, 0},
	    {4611686018427387904.0f, 1LL << 62, 1LL << 62, 1LL << 62},
	    {-9223372036854775808.0f, INT64_MIN, INT64_MIN, INT64_MIN},
	    {9223372036854775808.0f, INT64_MAX, INT64_MAX, 0},
	    {-1e30f, INT64_MIN, INT64_MAX, 0},
	    {INFINITY, INT64_MAX, INT64_MAX, 0},
	    {-INFINITY, INT64_MIN, INT64_MAX, 0},
	    {NAN, 0, INT64_MAX, 0},
	};
	for (const auto& [value, whole, fromFloat, fromDouble] : cases) {
		EXPECT_EQ(Util::ToWhole(value), whole) << value;
		EXPECT_EQ(Util::ToLong(value), fromFloat) << value;
		EXPECT_EQ(Util::ToLong(double(value)), fromDouble) << value;
	}
	EXPECT_EQ(Util::ToWhole<int32_t>(3e9), INT32_MAX);
	EXPECT_EQ(Util::ToWhole<int32_t>(-3e9), INT32_MIN);

	// The product -3.5 loses its fraction here and does not go to the even -4.
	EXPECT_EQ(Util::ToLongMulti(-7, 0.5f), -3);
	EXPECT_EQ(Util::ToLongMulti(INT64_MAX, 2), INT64_MAX);
	EXPECT_EQ(Util::ToWeight(0.25f), 2500);
	EXPECT_EQ(Util::ToWeight(-0.1f), 0);
	// With crossed bounds the upper one wins.
	EXPECT_EQ(Util::Clamp(5, 10, 1), 1);
	EXPECT_EQ(Util::SaturatedAdd(INT64_MAX - 1, 5), INT64_MAX);
	EXPECT_EQ(Util::SaturatedAdd(-5, INT64_MIN), INT64_MIN);
	EXPECT_EQ(Util::SaturatedAdd(7, -9), -2);
}

TEST(Numbers, OnlyWholeTextsAreIntegers) {
	for (const char* text : {"0", "-5", "2147483647"})
		EXPECT_TRUE(Util::IsInteger(text)) << text;
	// 2147483648 is one more than INT32_MAX.
	for (const char* text : {"", "5.0", "0.5", "2147483648", "5 "})
		EXPECT_FALSE(Util::IsInteger(text)) << text;
}
