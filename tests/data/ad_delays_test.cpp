/*
 * Checks that an advert is blocked after SetADDelay until its waiting time is over, and that other
 * adverts stay open.
 */
#include "data/ad_delays.h"

#include "tests/data/test_player.h"

TEST_F(PlayerTest, AdvertsWaitForTheirFeature) {
	constexpr const char* key = "RebirthAD";
	EXPECT_TRUE(Util::CanShowAD(key));
	EXPECT_EQ(Util::GetRemainTimeInfoForSummonAD(key), "-");
	Util::SetADDelay(key);
	Wait(900);
	EXPECT_FALSE(Util::CanShowAD(key));
	EXPECT_TRUE(Util::CanShowAD("RefinerySpeedUpAD"));
	// 900 of 1800 seconds have passed, which gives 0.5 and leaves the 15 minutes in the text.
	EXPECT_EQ(Util::GetProgressForAD(key), 0.5f);
	EXPECT_EQ(Util::GetDelayTimeInfoForSummonAD(key), "15분 후에 광고 시청이 가능합니다.");
	Wait(900);
	EXPECT_TRUE(Util::CanShowAD(key));
	EXPECT_EQ(Util::GetProgressForAD(key), 1);
	EXPECT_EQ(ServerPrefabData::GetString(key), Util::Now()) << "a question changes nothing";
}
