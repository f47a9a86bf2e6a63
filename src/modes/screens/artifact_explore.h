/*
 * Declares the window for one exploration spot and the cell that shows a reward in it. Show hands
 * the window its spot, which mapInfo then refers to, while currentLevel holds the chosen
 * difficulty. The minus, plus and lock handlers deal with that difficulty, and the battle button
 * leads to a fight or a sweep, told apart by CanSweep. Fight is a Task, so it can run over several
 * frames.
 */
#pragma once

#include "engine/controls.h"
#include "engine/task.h"
#include "engine/window.h"
#include "items/user_artifact_map_data.h"
#include "ui/tabs.h"

#include <vector>

// What a clear brings, with its chance and amount.
class ArtifactExplorationRewardItem : public Component {
public:
	void Init(const AssetInfoClass& reward);
	// A cell can be filled from a plain reward record, or from a spot together with a difficulty.
	void Init(const UserArtifactMapInfo& spot, int32_t difficulty);

private:
	void Describe(const std::string& amount);

	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Label> description;
	Ref<Node> randomClass;
	BIND(ArtifactExplorationRewardItem, icon, title, description, randomClass)
};

// A spot of the exploration map: its artifact, how far the player has come there, and the fight at a difficulty of
// choice.
class ArtifactExplore : public Window, public iTabControl {
public:
	void Show(Ref<UserArtifactMapInfo> spot);
	void OnChangedTab(int tabControlIndex, int tabIndex) override;

	void OnClick_Minus();
	void OnClick_Plus();
	void OnClick_DifficultyLockToggle();
	void OnClick_Battle();
	void OnClick_ArtifactItem();

private:
	void SetLevel(int32_t level);
	void UpdateInfo();
	void Unlock();
	std::string GetDifficultyLockTitle() const;
	std::string GetDifficultyLockLevelTitle() const;
	// A level counts as sweepable while it lies below the spot's maxLevel: with maxLevel 5, levels
	// 1 to 4 can be swept and 5 cannot. It reads mapInfo unchecked, so a spot must have been set
	// before.
	bool CanSweep() const { return currentLevel < mapInfo->maxLevel; }
	Task<> Fight();

	Ref<Label> title;
	Ref<Sprite> bg;
	Ref<Label> difficultyLabel;
	Ref<Toggle> difficultyLock;
	Ref<Button> minusButton;
	Ref<Button> plusButton;
	Ref<Sprite> itemIcon;
	Ref<Label> itemTitle;
	Ref<Label> itemDesc;
	Ref<Label> itemDropAmountLabel;
	Ref<Node> randomClass;
	Ref<TabControl> tabControl;
	std::vector<Ref<Node>> tabContents;
	Ref<Node> spotInfoContainer;
	Ref<Label> curSpotLabel;
	Ref<Label> nextSpotLabel;
	Ref<Label> progressLabel;
	Ref<ProgressBar> progress;
	Ref<Node> lockedContainer;
	std::vector<Ref<ArtifactExplorationRewardItem>> rewardItems;
	Ref<Sprite> ticketIcon;
	Ref<Label> buttonLabel;
	BIND(ArtifactExplore, title, bg, difficultyLabel, difficultyLock, minusButton, plusButton, itemIcon, itemTitle,
	     itemDesc, itemDropAmountLabel, randomClass, tabControl, tabContents, spotInfoContainer, curSpotLabel,
	     nextSpotLabel, progressLabel, progress, lockedContainer, rewardItems, ticketIcon, buttonLabel)
	HANDLERS(ArtifactExplore, OnClick_Minus, OnClick_Plus, OnClick_DifficultyLockToggle, OnClick_Battle,
	         OnClick_ArtifactItem)

	Ref<UserArtifactMapInfo> mapInfo;
	// Belongs with mapInfo, since CanSweep compares the two; the count starts at 1.
	int32_t currentLevel = 1;
};
