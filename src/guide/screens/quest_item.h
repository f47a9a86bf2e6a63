/*
 * Declares one row of the quest page, which refers to a quest in QuestData by index and keeps no
 * copy of it. Prices and shown time are remembered between updates, so that buttons can be
 * refreshed cheaply and a new cycle be noticed. Init must come before anything that reads the
 * quest.
 */
#pragma once

#include "engine/controls.h"
#include "guide/quest_data.h"
#include "ui/larger_steps.h"

#include <array>
#include <cstdint>

// A silver quest: who does the job, what it pays and when, and the next levels. A held button buys on.
class QuestItem : public Component {
public:
	void Init(QuestData& newQuests, size_t newNumber);
	void UpdateInfo();
	// What can be paid now.
	void UpdateButton();
	void HideOtherButton() { ShowOtherButton(false); }
	void OnClick_HideOtherButton() { HideOtherButton(); }
	// Needs Init first. An index outside the list throws, since `at` checks it.
	QuestInfo& GetQuestInfo() const { return quests->questList.at(number); }

	void Made() override;
	void Hidden() override { HideOtherButton(); }
	void FixedStep() override;

	void OnClick_LevelUp1();
	void OnClick_LevelUp2() { DoLevelUp(1); }
	void OnClick_LevelUp3() { DoLevelUp(2); }

	Node* GetButton() const { return button[0]->GetNode(); } // for the guide's arrow

	Signal<QuestItem&> bought;

private:
	void ShowOtherButton(bool show) { otherButton->GetOrAdd<LargerSteps>()->SetShow(show); }
	void DoOpen();
	void DoLevelUp(size_t which);
	void UpdateTime();
	Task<> Hop();

	Ref<Sprite> land;
	Ref<Sprite> icon;
	Ref<Label> level;
	Ref<Label> title;
	Ref<Label> toGetAmount;
	Ref<Label> leftTIme;
	Ref<ProgressBar> progressBar;
	Ref<Sprite> progressAssetIcon;
	Ref<Sprite> silver;
	Ref<Node> otherButton;
	std::vector<Ref<Button>> button; // the smallest step first
	std::vector<Ref<Label>> buttonLabel;
	std::vector<Ref<Label>> buttonAmount;
	Ref<Sprite> goldIcon;
	Ref<Node> lockedContainer;
	Ref<Label> lockedInfo;
	BIND(QuestItem, land, icon, level, title, toGetAmount, leftTIme, progressBar, progressAssetIcon, silver,
	     otherButton, button, buttonLabel, buttonAmount, goldIcon, lockedContainer, lockedInfo)
	HANDLERS(QuestItem, OnClick_LevelUp1, OnClick_LevelUp2, OnClick_LevelUp3, OnClick_HideOtherButton)

	Ref<QuestData> quests;
	size_t number = 0;
	// In the order of `button`. The first is the opening price while the quest is closed.
	std::array<int64_t, 3> prices{};
	// The quest's `sumTime` at the last update, against which UpdateTime detects a new cycle.
	float shownTime = 0;
	Task<> hopping;
};
