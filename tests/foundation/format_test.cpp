#include "foundation/format.h"

#include "foundation/bi.h"

#include <gtest/gtest.h>

TEST(Format, FillsItsPlaces) {
	EXPECT_EQ(Format("{1} of {0}", 5, "gold"), "gold of 5");
	EXPECT_EQ(Format("{0:n0} {0:D2} {1:F2}%", 1234567, 2.345f), "1,234,567 1234567 2.35%");
	EXPECT_EQ(Format("{0:D2}:{1:D2}", 5, -5), "05:-05");
	EXPECT_EQ(Format("{0:F1} {1} {2}", -0.04f, 0.1f, 100.0f), "0.0 0.1 100");
	EXPECT_EQ(Format("{0} {1}", "{1}", Bi(7)), "{1} 7");
}
