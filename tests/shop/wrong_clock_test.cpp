/*
 * Tests that a device clock which ran ahead and was then put right does not lock the player out of
 * gifts, adverts and boosts. The clock is moved 1, 8 or 365 days ahead, everything with a waiting
 * time is used, and then the clock returns.
 */
#include "data/ad_delays.h"
#include "data/wrong_clock.h"
#include "mining/refinery_boosts.h"
#include "modes/gold_hunt.h"
#include "shop/attendance_manager.h"
#include "shop/buff_manager.h"
#include "tests/data/test_player.h"

namespace {

struct ClockAhead : PlayerTest, testing::WithParamInterface<int> {};

} // namespace

TEST_F(PlayerTest, ADayCountsOnce) {
	const struct {
		const char* noted;
		bool isLater;
	} cases[] = {{"2030-01-01 00:00:00", true}, {"2030-01-02 00:00:00", false}, {"2030-01-03 00:00:00", false},
	             {"2030-01-04 00:00:00", true}, {"2031-01-02 00:00:00", true},  {"", true}};
	for (const auto& [noted, isLater] : cases)
		EXPECT_EQ(Util::IsLaterDay(noted), isLater) << noted;
}

TEST_P(ClockAhead, ClosesNothingForLater) {
	constexpr const char* advert = "RebirthAD";
	const int64_t ahead = GetParam() * 86'400;
	AttendanceManager& gifts = player.Get<AttendanceManager>();
	BuffManager& boosts = player.Get<BuffManager>();
	gifts.Init();
	ASSERT_TRUE(gifts.SetCliamed());

	Wait(ahead);
	EXPECT_TRUE(gifts.SetCliamed());
	Util::SetADDelay(advert);
	Util::SetADDelay();
	boosts.AddBuff(eBuffMenuType::Speed, 1200);
	Util::AddRefinerySpeedUp(20);
	player.Get<GoldHunt>().Begin(eGoldHunt::Dungeon);
	EXPECT_FALSE(Util::CanShowAD(advert) || Util::CanShowAD() || GoldHunt::GetWaitSec(eGoldHunt::Dungeon) == 0);
	Wait(300);
	player.userSaveData.loadedSaveTime = Util::Now();

	// Ends 360 seconds after the start. The boosts of 1200 seconds keep the 900 they had at the
	// noted save time, so the jump back neither adds days nor costs the last minute.
	Wait(60 - ahead);
	boosts.Init();
	EXPECT_TRUE(Util::CanShowAD(advert));
	EXPECT_TRUE(Util::CanShowAD());
	EXPECT_EQ(GoldHunt::GetWaitSec(eGoldHunt::Dungeon), 0);
	EXPECT_EQ(player.userSaveData.GetRemainSecForSpeed(), 900);
	EXPECT_EQ(Util::GetRemainSecsOfRefinerySpeedUp(), 900);
	// A second Init must not correct the same time again.
	boosts.Init();
	EXPECT_EQ(player.userSaveData.GetRemainSecForSpeed(), 900);

	// One day ahead, the note reads tomorrow and still closes the gift. With 8 or 365 days it is
	// open once.
	EXPECT_EQ(gifts.SetCliamed(), GetParam() > 1);
	EXPECT_FALSE(gifts.SetCliamed());
	Wait(2 * 86'400);
	EXPECT_TRUE(gifts.SetCliamed());
}

INSTANTIATE_TEST_SUITE_P(ByDays, ClockAhead, testing::Values(1, 8, 365));
