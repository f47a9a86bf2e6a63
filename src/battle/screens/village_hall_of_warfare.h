/*
 * Declares the page below a fight and its first tab, the skill list. The page is the one the menu
 * talks to; it owns the choice of tab and passes updates on, while the skill list listens for
 * changes of team and selection by itself.
 */
#pragma once

#include "battle/screens/dps_graph.h"
#include "battle/screens/dps_log.h"
#include "battle/screens/hero_warfare_skill_item.h"
#include "ui/default_ui_menu.h"
#include "ui/tabs.h"

// The skills of all placed heroes. What the player casts himself comes first.
class VillageHallOfWarfareAllSkills : public Component {
public:
	void Made() override;
	void Shown() override;
	// Called with the page's updates, also while another tab is open; then it does nothing.
	void BattleUpdate();
	// Only hides the hint; the task that fades it runs on to its end.
	void OnClick_CloseInfo() { info->SetActive(false); }

private:
	void UpdateSkillList();
	void UpdateSelectedSkills();
	Task<> ShowInfo();

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Widget> info;
	Ref<Label> infoLabel;
	BIND(VillageHallOfWarfareAllSkills, scrollView, grid, info, infoLabel)
	HANDLERS(VillageHallOfWarfareAllSkills, OnClick_CloseInfo)

	CellList<HeroWarfareSkillItem> skillList{"HeroWarfareSkillItem"};
	Task<> appearing;
	// Belongs to this object and is not set back, so hiding and showing the page does not bring
	// the hint again.
	bool appearedInfo = false;
};

// The page below every fight: the skills of all heroes, who deals how much, and the battle blow for blow.
class VillageHallOfWarfare : public Component, public iDefaultUIMenu, public iTabControl {
public:
	void Init(DefaultUIMenu& menu) override;
	void SetShow(bool show) override;
	void UIUpdate() override;
	eDefaultUIMenu GetMenu() const override { return eDefaultUIMenu::Warfare; }
	void OnChangedTab(int tabControlIndex, int tabIndex) override;

	void OnClick_Exit();
	void OnClick_DPSClear();

private:
	// The values are tab indexes and are also what the preference stores. A new order would change
	// the meaning of stored choices and of the icons in `Init`.
	enum eWarfareContent { AllSkills, Graph, Log };

	// Takes a value of `eWarfareContent`.
	void SetShowContent(int content);
	void ShowGuideArrow();

	Ref<Node> content;
	Ref<VillageHallOfWarfareAllSkills> allSkills;
	Ref<DPSGraph> dpsGraph;
	Ref<DPSLog> dpsLog;
	Ref<Node> dpsReset;
	Ref<TabControl> tabControl;
	Ref<Node> exitIcon;
	BIND(VillageHallOfWarfare, content, allSkills, dpsGraph, dpsLog, dpsReset, tabControl, exitIcon)
	HANDLERS(VillageHallOfWarfare, OnClick_Exit, OnClick_DPSClear)

	Ref<DefaultUIMenu> parent;
};
