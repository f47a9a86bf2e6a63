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
	Util::SetADDelay(caller.GetADKey());
	caller.DoRewardForAD();
}
