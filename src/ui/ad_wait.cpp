/*
 * Covers an advert's button while the advert of its key has to wait, and renews bar and remaining
 * time on Follow and then on every sixtieth frame.
 */
#include "ui/ad_wait.h"

#include "data/ad_delays.h"
#include "engine/game.h"
#include "ui/tool_tip.h"

#include <utility>

void ADWait::Follow(std::string newKey, std::string wordsOfButton) {
	key = std::move(newKey);
	delayed->SetText(std::move(wordsOfButton));
	UpdateInfo();
}

void ADWait::UpdateInfo() {
	adDelayContainer->SetActive(!Util::CanShowAD(key));
	// The bar runs backwards: a progress of 0.25 shows as 0.75.
	delayProgress->SetValue(1 - Util::GetProgressForAD(key));
	delayInfo->SetText(Util::GetRemainTimeInfoForSummonAD(key));
}

void ADWait::Step() {
	if (FrameNumber() % 60 == 0)
		UpdateInfo();
}

void ADWait::OnClick_DelayInfo() {
	ToolTip::Instance().Show(adDelayContainer.Get(), Util::GetDelayTimeInfoForSummonAD(key));
}
