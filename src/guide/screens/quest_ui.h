#pragma once

#include "foundation/singleton.h"
#include "guide/screens/daily_quest.h"
#include "guide/screens/silver_quest.h"
#include "ui/busy_indicator.h"
#include "ui/main_menu.h"
#include "ui/tabs.h"

struct GameFlow;

ENUM(eQuestTab, Silver, Daily, Weekly)

// The quest page: silver quests that pay by themselves, and the goals of the day and the week.
class QuestUI : public SingletonMono_Destroyable<QuestUI>, public iMenu, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Show(bool reload) override;
	void Hide() override { SetActive(false); }
	bool PointAtTask() override { return ShowQuestArrow(); }
	void DoUpdateLocale() override;

	void ShowTab(eQuestTab tab);
	// Something can be claimed there. It is remembered until the page is made.
	static void SetShowNew(eQuestTab tab, bool show);

	void OnClick_Tab1() { ShowTab(eQuestTab::Silver); }
	void OnClick_Tab2() { OnClick_Goals(eQuestTab::Daily); }
	void OnClick_Tab3() { OnClick_Goals(eQuestTab::Weekly); }

private:
	void OnClick_Goals(eQuestTab tab);
	void ShowNews();
	void UpdatePanelSize();
	// Asks the guide to point at what the beginner's mission needs. Tells whether there is something.
	bool ShowQuestArrow();

	Ref<Widget> main;
	Ref<SilverQuest> silverQuest;
	Ref<DailyQuest> dailyQuest;
	Ref<DailyQuest> weeklyQuest;
	std::vector<Ref<TabItem>> tabButton; // by `eQuestTab`
	std::vector<Ref<Node>> newIcon;
	BIND(QuestUI, main, silverQuest, dailyQuest, weeklyQuest, tabButton, newIcon)
	HANDLERS(QuestUI, OnClick_Tab1, OnClick_Tab2, OnClick_Tab3)

	eQuestTab curTabIndex = eQuestTab::Silver;
};
