#pragma once

#include "ui/ad_wait.h"
#include "ui/show_ad.h"
#include "ui/things_at_work.h"
#include "ui/time_for_sale.h"

#include <functional>

// The button that gives a step of the time for an advert. "parts/StepForAD" is its look.
class StepForAD : public Component, public iShowAD {
public:
	void Offer(std::string newKey, std::function<void()> newReward);
	std::string GetADKey() const override { return key; }
	void DoRewardForAD() override;

	void OnClick_AD();

private:
	Ref<Label> adTitle;
	Ref<ADWait> adWait;
	BIND(StepForAD, adTitle, adWait)
	HANDLERS(StepForAD, OnClick_AD)

	std::string key;
	std::function<void()> reward;
};

// Sells time in which the refinery works twice as fast.
class RefinerySpeedUp : public TimeForSale {
public:
	RefinerySpeedUp();
	void Show();

private:
	void UpdateInfo() override;

	Ref<StepForAD> stepForAD;
	Ref<ThingsAtWork> things;
	BIND(RefinerySpeedUp, stepForAD, things)
};

// Sells time in which ores go into the refinery by themselves.
class AutoRefine : public WorkForSale {
public:
	AutoRefine();
	void Show();

private:
	Ref<StepForAD> stepForAD;
	BIND(AutoRefine, stepForAD)
};
