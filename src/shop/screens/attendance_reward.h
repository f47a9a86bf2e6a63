#pragma once

#include "data/asset_record.h"
#include "engine/task.h"
#include "engine/window.h"

// The gift of one day: a chest on the road.
class AttendanceRewardItem : public Component {
public:
	void Init(int32_t day, bool claimed, bool selected);
	// The seal falls onto the chest, and its jewels rise.
	Task<> SetClaimed();

	void OnClick_Item();

private:
	Task<> Rise();

	Ref<Node> selectedFrame;
	Ref<Sprite> chest;
	Ref<Label> title;
	Ref<Sprite> assetIcon;
	Ref<Label> assetAmount;
	Ref<Node> claimedContainer;
	Ref<Node> claimedIcon;
	Ref<Sprite> jewels;
	BIND(AttendanceRewardItem, selectedFrame, chest, title, assetIcon, assetAmount, claimedContainer, claimedIcon,
	     jewels)
	HANDLERS(AttendanceRewardItem, OnClick_Item)

	AssetInfoClass asset;
};

// The gifts of fifteen days: a road of chests, today's open and in the light. The game stands still until it is taken.
class AttendanceReward : public Window {
public:
	void Show();

	void OnClick_Get();
	void OnClick_Help();

private:
	void OnClaimed();

	Ref<Button> buttonFrame;
	std::vector<Ref<AttendanceRewardItem>> attendanceRewardItems; // the first day first
	BIND(AttendanceReward, buttonFrame, attendanceRewardItems)
	HANDLERS(AttendanceReward, OnClick_Get, OnClick_Help)

	Ref<AttendanceRewardItem> todayItem;
};
