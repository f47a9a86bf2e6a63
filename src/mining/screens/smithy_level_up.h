#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/window.h"
#include "heroes/screens/show_recall_level_info_item.h"
#include "ui/cell_list.h"

// The next level of the soul smithy: what it brings and what it takes.
class SmithyLevelUp : public Window {
public:
	void Show();
	void OnClick_CapacityInfo();
	void OnClick_LevelUp();

private:
	void UpdateInfo();

	Ref<Label> levelUpTitle;
	Ref<Label> levelValue;
	Ref<Label> capacityTitle;
	Ref<Label> capacityValue;
	Ref<Label> productLevelTitle;
	Ref<Label> productLevelValue;
	Ref<Node> noticeContainer;
	Ref<Label> notice;
	Ref<Label> materialTitle;
	Ref<Label> jewelAmount;
	Ref<Label> goldAmount;
	Ref<Button> levelUpButton;
	BIND(SmithyLevelUp, levelUpTitle, levelValue, capacityTitle, capacityValue, productLevelTitle, productLevelValue,
	     noticeContainer, notice, materialTitle, jewelAmount, goldAmount, levelUpButton)
	HANDLERS(SmithyLevelUp, OnClick_CapacityInfo, OnClick_LevelUp)
};

// How likely each grade is at any level of the smithy, from the present one on.
class ShowSmithyProductLevelInfo : public Window {
public:
	void Show();
	void OnClick_Prev() { ShowLevel(curLevel - 1); }
	void OnClick_Next() { ShowLevel(curLevel + 1); }

private:
	void ShowLevel(int32_t newLevel);

	Ref<Node> grid;
	Ref<Label> level;
	Ref<Button> prevButton;
	Ref<Button> nextButton;
	BIND(ShowSmithyProductLevelInfo, grid, level, prevButton, nextButton)
	HANDLERS(ShowSmithyProductLevelInfo, OnClick_Prev, OnClick_Next)

	CellList<ShowRecallLevelInfoItem> rows{"ShowRecallLevelInfoItem"};
	int32_t curLevel = 1;
};
