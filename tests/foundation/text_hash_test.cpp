#include "foundation/text_hash.h"

#include <gtest/gtest.h>

using namespace std::string_view_literals;

// The numbers were computed over the texts' UTF-16 units by another program.
TEST(TextHash, RunsOverUtf16Units) {
	EXPECT_EQ(TextHash(""), 371857150);
	EXPECT_EQ(TextHash("1000"), 1104292125);
	EXPECT_EQ(TextHash("보석 {0}개"), 289090707);
	EXPECT_EQ(TextHash("é한𥝱!"), 1275295136);
	EXPECT_EQ(TextHash("한\0x"sv), TextHash("한"));
}
