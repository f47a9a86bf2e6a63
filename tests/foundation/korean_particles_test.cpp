/*
 * Checks that Format fits a Korean particle to the last sound of the inserted word, passing over
 * markup and a bracketed ending.
 */
#include "foundation/format.h"

#include <gtest/gtest.h>

TEST(KoreanParticles, FitTheWordBeforeThem) {
	EXPECT_EQ(Format("{0}를 획득했습니다.", "[FF00FF]전쟁 갑옷[-]"), "[FF00FF]전쟁 갑옷[-]을 획득했습니다.");
	EXPECT_EQ(Format("{0}을 구입할까요?", "마법 물고기"), "마법 물고기를 구입할까요?");
	EXPECT_EQ(Format("{0}을 구입할까요?", "고대의 돌"), "고대의 돌을 구입할까요?");
	EXPECT_EQ(Format("{0}이 부족 합니다.", "호랑이 뱃지(2 성)"), "호랑이 뱃지(2 성)가 부족 합니다.");
	EXPECT_EQ(Format("{0}에서 {1}로 조정", 3, 16), "3에서 16으로 조정");
	// 18 ends in 팔, whose final ㄹ takes 로, while 16 ends in 육 and takes 으로.
	EXPECT_EQ(Format("{0}에서 {1}로 조정", 3, 18), "3에서 18로 조정");
	EXPECT_EQ(Format("{0}이상", "바다"), "바다이상");
	EXPECT_EQ(Format("{0}를 보냈습니다.", "Anton"), "Anton를 보냈습니다.");
}
