#pragma once

#include "engine/panel.h"
#include "engine/window.h"
#include "guide/archivement_data.h"
#include "ui/tabs.h"

struct GameFlow;

// What the next step brings. It pulses while it can be claimed.
class ArchivementRewardItem : public Component {
public:
	void Show(bool canClaim);
	void ClipStep() override;

	void OnClick_Item() { clicked(); }

	Signal<> clicked;

private:
	Ref<Sprite> frameBorder;
	Ref<Sprite> shine;
	Ref<Label> rewardAmount;
	Ref<Node> lockContainer;
	Ref<Node> touchHere;
	BIND(ArchivementRewardItem, frameBorder, shine, rewardAmount, lockContainer, touchHere)
	HANDLERS(ArchivementRewardItem, OnClick_Item)
};

// One land of the achievements, with the next step of one of its ladders.
class StageArchivementItem : public Component {
public:
	void Init(eArchivementLadder newLadder, eStageMode newRegion);
	void UpdateInfo();

private:
	void Claim();

	Ref<Sprite> bg;
	Ref<Sprite> glow;
	Ref<Sprite> dragonIcon;
	Ref<Label> title;
	Ref<Label> clearStage;
	Ref<ArchivementRewardItem> reward;
	BIND(StageArchivementItem, bg, glow, dragonIcon, title, clearStage, reward)

	eArchivementLadder ladder = eArchivementLadder::StageClear;
	eStageMode region = eStageMode::Forest;
};

// The achievements: six lands, each with its next step in stages or dragons.
class Archivement : public Window, public iTabControl {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Show();
	void OnChangedTab(int tabControlIndex, int tabIndex) override;
	void Step() override;

private:
	// Which of the two tabs has something to claim, besides the open one.
	void UpdateNew();

	Ref<TabControl> tabControl; // by `eArchivementLadder`
	Ref<ScrollView> scrollView;
	std::vector<Ref<StageArchivementItem>> archivementList; // by region
	BIND(Archivement, tabControl, scrollView, archivementList)

	int currentTabIndex = 0;
};
