/*
 * Declares the calculator window for offline rewards, where a slider picks the length of the
 * absence. UpdateInfo is listed among the handlers too, so it can be called from the layout as
 * well as from Show.
 */
#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "modes/screens/offline_amount.h"

#include <vector>

// What an absence of any length would bring with the boosts that run now.
class AutoBattleRewardCalc : public Window {
public:
	void Show();
	void UpdateInfo();

	void OnClick_GoldBuffInfo();
	void OnClick_SpeedBuffInfo();

private:
	Ref<Label> minValueLabel;
	Ref<Label> maxValueLabel;
	Ref<Slider> slider;
	Ref<Label> time;
	Ref<Label> info;
	// By fixed index: jewels, gold, rebirth points. The layout must supply at least these three.
	std::vector<Ref<OfflineAmount>> amounts;
	Ref<Sprite> goldAssetGoldBuffIcon;
	Ref<Sprite> goldAssetSpeedBuffIcon;
	Ref<Sprite> rebirthAssetSpeedBuffIcon;
	BIND(AutoBattleRewardCalc, minValueLabel, maxValueLabel, slider, time, info, amounts, goldAssetGoldBuffIcon,
	     goldAssetSpeedBuffIcon, rebirthAssetSpeedBuffIcon)
	HANDLERS(AutoBattleRewardCalc, UpdateInfo, OnClick_GoldBuffInfo, OnClick_SpeedBuffInfo)
};
