/*
 * Checks which signs a name may not hold, how wide a name prints, and that portrait numbers are
 * filled up to two digits.
 */
#include "foundation/names.h"

#include <gtest/gtest.h>

TEST(Names, RefuseSpecialSigns) {
	for (const char sign : std::string("~!@#$%^&*()=+|\\/:;?\"<>'"))
		EXPECT_TRUE(Util::CheckingSpecialText(std::string("용사") + sign)) << sign;
	// These signs are invisible or blank, so a name with one of them could look just like another
	// name.
	for (const char* sign : {"\u00AD", "\u034F", "\u061C", "\u115F", "\u1160", "\u180E", "\u200B", "\u200F", "\u202A",
	                         "\u202E", "\u2060", "\u206F", "\u3164", "\uFEFF", "\uFFA0"})
		EXPECT_TRUE(Util::CheckingSpecialText("An" + std::string(sign) + "ton")) << sign;
	EXPECT_FALSE(Util::CheckingSpecialText("용사 Zoë_-.,[]{}`7"));
	EXPECT_FALSE(Util::CheckingSpecialText("e\u0301 हिन्दी ไทย\u0E49")) << "accents and vowel signs";
}

TEST(Names, KoreanJapaneseAndChineseSignsAreTwiceAsWide) {
	// Wide signs count 20 and the others 10: ㅋㅋ7 is 20 + 20 + 10 = 50. 𠀋 counts once although it
	// takes four bytes.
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
