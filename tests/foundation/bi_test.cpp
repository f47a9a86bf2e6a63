#include "foundation/bi.h"

#include <gtest/gtest.h>

TEST(Bi, SmallAmountsStayInline) {
	static_assert(sizeof(Bi) == 16);
	EXPECT_EQ(Bi(7) / 2, 3);
	EXPECT_EQ(Bi(-7) % 2, -1);
	EXPECT_EQ(Bi("1000").GetHashCode(), Bi(1000).GetHashCode());
}
