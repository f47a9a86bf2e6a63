/*
 * Checks the titles and descriptions of the cube's recipes by their place in the list, in Korean
 * first and in English after a switch of language. A recipe inserted or moved in the list
 * therefore shifts these expectations.
 */
#include "items/magic_cube.h"

#include "engine/game.h"
#include "foundation/locale.h"

#include <gtest/gtest.h>

TEST(MagicCube, TellsItsRecipesInTheLanguageOfNow) {
	Game game;
	const auto list = GetMagicCubeList();
	ASSERT_EQ(list.size(), 7u);
	EXPECT_EQ(list[1].GetTitle(), "S급 소켓 보석 뽑기(A\u00A0x4)");
	EXPECT_EQ(list[2].GetTitle(), "S급 소켓 보석 뽑기(S\u00A0x2)");
	EXPECT_EQ(list[1].GetDescript(), "A급 소켓 보석 4개로 S급 소켓 보석 1개를 랜덤하게 획득합니다.");
	EXPECT_EQ(list[3].GetTitle(), "강화 레벨 이전(80%)");
	EXPECT_EQ(list[5].GetTitle(), "레이드 아이템 합성(같은 장비 종류)");
	Locale::SetLanguage("en");
	// The list was fetched before the switch, so a recipe must build its text when asked, not
	// store it.
	EXPECT_TRUE(list[3].GetDescript().starts_with("Moves 80% of the enhancement of an S Grade gear item (level 10"));
	// A brace left in a text is a placeholder that never got its number.
	for (const MagicCubeInfo& recipe : list)
		EXPECT_EQ((recipe.GetTitle() + recipe.GetDescript()).find('{'), std::string::npos);
}
