#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "guide/daily_quest_data.h"

// A goal of the day or the week: how far it has come, and the jewels that it brings. Once claimed it leaves the list,
// until that starts over.
class DailyQuestItem : public Component {
public:
	void Init(DailyQuestList& newList, size_t newNumber);
	void UpdateInfo();

	void OnClick_Claim() { claimed(GetGoal()); }

	Signal<DailyQuestInfo&> claimed;

private:
	DailyQuestInfo& GetGoal() const { return list->goals.at(number); }
	Task<> Leave();

	Ref<Node> content;
	Ref<Node> reachedFrame;
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<ProgressBar> progress;
	Ref<Label> progressInfo;
	Ref<Button> button;
	Ref<Label> assetAmount;
	BIND(DailyQuestItem, content, reachedFrame, icon, title, progress, progressInfo, button, assetAmount)
	HANDLERS(DailyQuestItem, OnClick_Claim)

	Ref<DailyQuestList> list;
	size_t number = 0;
	Task<> leaving;
};

// The tab of the goals of a day or a week.
class DailyQuest : public Component {
public:
	void Show(DailyQuestList& newList);
	void Step() override;

	void OnClick_ClaimAll();

private:
	// From the first goal on, also when the next period begins.
	void ShowGoals();
	void UpdateInfo();
	void Claim(DailyQuestInfo& goal);

	Ref<Label> remainTimeLabel;
	Ref<Button> claimAllButton;
	Ref<ScrollView> scrollView;
	Ref<Node> info;
	std::vector<Ref<DailyQuestItem>> itemList; // in the order of the goals
	BIND(DailyQuest, remainTimeLabel, claimAllButton, scrollView, info, itemList)
	HANDLERS(DailyQuest, OnClick_ClaimAll)

	Ref<DailyQuestList> list;
};
