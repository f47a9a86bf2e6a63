/*
 * Checks when an advert's reward is paid: at once if nobody has set a show handler, otherwise not
 * until Reward is called for the caller which that handler received.
 */
#include "ui/show_ad.h"

#include "data/ad_delays.h"

#include <gtest/gtest.h>

namespace {

struct Gift : Object, iShowAD {
	std::string GetADKey() const override { return "RebirthAD"; }
	void DoRewardForAD() override { given++; }

	int given = 0;
};

} // namespace

TEST(ShowADTest, WhoShowsAdvertsDecidesWhenTheyPay) {
	Game game;
	Gift gift;
	ADPlace& place = ADPlace::Current();
	place.Show(gift);
	EXPECT_EQ(gift.given, 1) << "nobody shows any";
	EXPECT_FALSE(Util::CanShowAD("RebirthAD"));

	Ref<iShowAD> shown;
	place.show = [&](const Ref<iShowAD>& caller) { shown = caller; };
	place.Show(gift);
	EXPECT_EQ(gift.given, 1);
	ADPlace::Reward(*shown);
	EXPECT_EQ(gift.given, 2);
}
