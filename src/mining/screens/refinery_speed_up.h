#pragma once

#include "engine/controls.h"
#include "engine/sprite.h"
#include "engine/window.h"
#include "ui/message_box_manager.h"
#include "ui/show_ad.h"

// Sells time in which the refinery works twice as fast. One step of it comes for an advert.
class RefinerySpeedUp : public Window, public iMessageBox, public iShowAD {
public:
	void Show();
	std::string GetADKey() const override { return "RefinerySpeedUpAD"; }
	void DoRewardForAD() override;

	void OnClick_Minus() { SetCount(count - 1); }
	void OnClick_Plus() { SetCount(count + 1); }
	void OnClick_Start();
	void OnClick_AD();
	void OnClick_DelayInfo();

	void Step() override;

private:
	void SetCount(int32_t newCount);
	void UpdateInfo();
	void UpdateADProgress();
	void MoveOre();

	Ref<Sprite> stage;
	Ref<Sprite> rays;
	Ref<Sprite> glow;
	Ref<Sprite> ore;
	Ref<Sprite> ingot;
	Ref<Label> desc;
	Ref<Button> minus;
	Ref<Label> time;
	Ref<Button> plus;
	Ref<Label> adTitle;
	Ref<Node> adDelayContainer;
	Ref<ProgressBar> delayProgress;
	Ref<Label> delayInfo;
	Ref<Label> button;
	Ref<Label> assetTitle;
	Ref<Label> assetAmount;
	BIND(RefinerySpeedUp, stage, rays, glow, ore, ingot, desc, minus, time, plus, adTitle, adDelayContainer,
	     delayProgress, delayInfo, button, assetTitle, assetAmount)
	HANDLERS(RefinerySpeedUp, OnClick_Minus, OnClick_Plus, OnClick_Start, OnClick_AD, OnClick_DelayInfo)

	int32_t count = 1; // steps
	float way = 0;     // of the ore to the fire, and of the ingot from there
};
