#include "ui/show_ad.h"

#include "data/ad_delays.h"
#include "net/link.h"

void ADPlace::Show(iShowAD& caller) const {
	if (!Util::IsNetworkReachable(true))
		return;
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
