#include "foundation/names.h"

#include <gtest/gtest.h>

TEST(Names, RefuseSpecialSigns) {
	for (const char sign : std::string("~!@#$%^&*()=+|\\/:;?\"<>'"))
		EXPECT_TRUE(Util::CheckingSpecialText(std::string("용사") + sign)) << sign;
	EXPECT_FALSE(Util::CheckingSpecialText("용사 Zoë_-.,[]{}`7"));
}

TEST(Names, KoreanJapaneseAndChineseSignsAreTwiceAsWide) {
	const std::pair<std::string_view, int32_t> names[] = {
	    {"", 0}, {"Zoë", 30}, {"Жанна", 50}, {"용사", 40}, {"ㅋㅋ7", 50}, {"カラ", 40}, {"勇者𠀋", 60}, {"🐉", 10},
	};
	for (const auto& [name, width] : names)
		EXPECT_EQ(Util::GetPrintedWidth(name), width) << name;
}

TEST(Names, PortraitsHaveTwoDigits) {
	EXPECT_EQ(Util::GetPortrait(0), "m_00");
	EXPECT_EQ(Util::GetPortrait(9), "m_09");
	EXPECT_EQ(Util::GetPortrait(10), "m_10");
}
