/*
 * Passes an advert request to whoever can show it, or gives the reward at once.
 */
#include "ui/show_ad.h"

#include "data/ad_delays.h"

void ADPlace::Show(iShowAD& caller) const {
	if (show)
		show(&caller);
	else
		Reward(caller);
}

void ADPlace::Reward(iShowAD& caller) {
	if (const std::string key = caller.GetADKey(); !key.empty())
		Util::SetADDelay(key);
	caller.DoRewardForAD();
}
