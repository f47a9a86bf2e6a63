/*
 * Declares the window in which the player compares two refinery levels and pays for the next one.
 */
#pragma once

#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"

// Raises the refinery, and holds the switch of the banner that tells of finished work.
class RefineryLevelUp : public Window {
public:
	void Show();

	void OnValue_Changed();
	void OnClick_RefiningRateInfo();
	void OnClick_RefiningCountInfo();
	void OnClick_LevelUp();

private:
	// Writes all that depends on the level, so it must follow each change of it.
	void UpdateInfo();
	Task<> Jump();

	Ref<Label> levelUpTitle;
	Ref<Label> levelValue;
	Ref<Label> rateTitle;
	Ref<Label> rateValue;
	Ref<Label> countTitle;
	Ref<Label> countValue;
	// Visible only while something prevents the level-up; notice then holds the reason.
	Ref<Node> noticeContainer;
	Ref<Label> notice;
	Ref<Label> materialTitle;
	Ref<Label> jewelAmount;
	Ref<Label> goldAmount;
	// Enabled by UpdateInfo when it finds no obstacle.
	Ref<Button> levelUpButton;
	Ref<Toggle> alarmToggle;
	BIND(RefineryLevelUp, levelUpTitle, levelValue, rateTitle, rateValue, countTitle, countValue, noticeContainer,
	     notice, materialTitle, jewelAmount, goldAmount, levelUpButton, alarmToggle)
	HANDLERS(RefineryLevelUp, OnValue_Changed, OnClick_RefiningRateInfo, OnClick_RefiningCountInfo, OnClick_LevelUp)

	Task<> jumping;
};
