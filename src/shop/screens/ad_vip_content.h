/*
 * Declares the panel for the advert VIP level and the window that lists the gifts of a level, row
 * by row. The panel keeps no copy of the record and draws it anew in UpdateInfo, while the window
 * remembers which level it shows.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "shop/ad_vip.h"
#include "ui/cell_list.h"

// The player's level as a watcher of adverts, and his next gift. Without a record of that it stays hidden.
class ADVIPContent : public Component {
public:
	// Safe to repeat at any time before a record exists: it then hides the content and leaves the
	// rest as it was.
	void UpdateInfo();
	void OnClick_Reward();
	void OnClick_Progress();
	void OnClick_Info();
	void OnClick_TodayMaxVIPInfo();

	void Started() override;
	void Step() override;

private:
	Ref<Node> content;
	Ref<Label> vipLevel;
	Ref<ProgressBar> progress;
	Ref<Label> progressInfo;
	Ref<Sprite> icon;
	Ref<Node> lockReward;
	// Shown while a gift can be claimed.
	Ref<Node> touchHere;
	Ref<Label> todayVipPointInfo;
	Ref<ProgressBar> progressTodayVipPoint;
	BIND(ADVIPContent, content, vipLevel, progress, progressInfo, icon, lockReward, touchHere, todayVipPointInfo,
	     progressTodayVipPoint)
	HANDLERS(ADVIPContent, OnClick_Reward, OnClick_Progress, OnClick_Info, OnClick_TodayMaxVIPInfo)
};

// What a level brings.
class ADVIPRewardItem : public Component {
public:
	void Init(int32_t level, eADVIPRewardType type);

private:
	Ref<Label> text;
	// Visible on the rows of the level that the player has now.
	Ref<Node> applied;
	BIND(ADVIPRewardItem, text, applied)
};

// The same for every level.
class ADVIPReward : public Window {
public:
	void Show();
	void OnClick_Prev() { UpdateList(level - 1); }
	void OnClick_Next() { UpdateList(level + 1); }
	void OnClick_Help();

private:
	void UpdateList(int32_t newLevel);

	Ref<Label> vipLevel;
	Ref<Button> prev;
	Ref<Button> next;
	Ref<Node> grid;
	BIND(ADVIPReward, vipLevel, prev, next, grid)
	HANDLERS(ADVIPReward, OnClick_Prev, OnClick_Next, OnClick_Help)

	CellList<ADVIPRewardItem> vipRewards{"ADVIPRewardItem"};
	// UpdateList keeps it from 2 to ADVIPData::maxLevel, so the steps of the two buttons cannot
	// leave that range.
	int32_t level = 2;
};
