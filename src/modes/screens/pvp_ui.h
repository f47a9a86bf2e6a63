#pragma once

#include "foundation/singleton.h"
#include "ui/busy_indicator.h"
#include "ui/hub_tabs.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"

#include <array>

struct GameFlow;

// The page of the battle modes: a tab for each family, and what serves all of them. It remembers the last tab.
class PvPUI : public SingletonMono_Destroyable<PvPUI>,
              public HubTabs,
              public iMenu,
              public iMessageBox,
              public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Show(bool reload) override;
	void Hide() override { SetActive(false); }
	bool PointAtTask() override { return ShowQuestArrow(); }
	void DoUpdateLocale() override;

	void ShowTab(ePvPMenu menu);
	// The tabs hide while the content needs the whole page.
	void SetShowTop(bool show) { top->SetActive(show); }
	// Something waits there. It is remembered until the page is made.
	static void SetShowNew(ePvPMenu menu, bool show);

	void OnClick_Tab1() { OnClick_Tab(ePvPMenu::Dungeon); }
	void OnClick_Tab2() { OnClick_Tab(ePvPMenu::PvP); }
	void OnClick_Tab3() { OnClick_Tab(ePvPMenu::GuildBattle); }
	void OnClick_Tab4() { OnClick_Tab(ePvPMenu::SingleWorldBoss); }
	void OnClick_Tab5() { OnClick_Tab(ePvPMenu::SingleRaid); }
	void OnClick_BattleLog();
	void OnClick_PvPReward();
	void OnClick_Ranking();
	void OnClick_UserInfo();
	void OnClick_Training();
	void OnClick_TicketAlarm();

private:
	void OnClick_Tab(ePvPMenu menu);
	void ShowContent(ePvPMenu menu);
	void UpdateTabs();
	void UpdatePanelSize();
	// Asks the guide to point at the tab that the beginner's mission needs. Tells whether there is one.
	bool ShowQuestArrow();

	Ref<Widget> main;
	Ref<Node> top;
	Ref<Node> shortcuts;
	Ref<Node> menuContainer;
	std::vector<Ref<Button>> tabButton; // by `ePvPMenu`, as all that belongs to a tab
	std::vector<Ref<Sprite>> tabSprite;
	std::vector<Ref<Sprite>> tabIcon;
	std::vector<Ref<Label>> tabLabel;
	std::vector<Ref<Node>> newIcon;
	Ref<Sprite> userPortrait;
	Ref<Node> ticketAlarm;
	BIND(PvPUI, main, top, shortcuts, menuContainer, tabButton, tabSprite, tabIcon, tabLabel, newIcon, userPortrait,
	     ticketAlarm)
	HANDLERS(PvPUI, OnClick_Tab1, OnClick_Tab2, OnClick_Tab3, OnClick_Tab4, OnClick_Tab5, OnClick_BattleLog,
	         OnClick_PvPReward, OnClick_Ranking, OnClick_UserInfo, OnClick_Training, OnClick_TicketAlarm)

	std::array<Ref<Node>, size_t(ePvPMenu::Max)> contents;
	ePvPMenu current = ePvPMenu::Dungeon;
};
