#pragma once

#include "heroes/screens/hero_item.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/main_menu.h"
#include "ui/tabs.h"

struct GameFlow;

// The hero page: the team with its levels to buy, and the way to all other screens of the heroes.
class HeroUI : public SingletonMono_Destroyable<HeroUI>, public iMenu, public iMessageBox, public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Show(bool reload) override;
	void Hide() override { SetActive(false); }
	bool PointAtTask() override { return ShowQuestArrow(); }
	void DoUpdateLocale() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void ShowTab(eHeroUILevelUpType levelUpType);
	// In full, in place of the page.
	void ShowHeroInfo(UserCharacterInfo& hero);
	// In each frame of the battle.
	void BattleUpdate();

	// The battle offers the team's damage here, which is shown in place of the page.
	static bool OfferDamage(void (*show)()) {
		showDamage = show;
		return true;
	}

	void OnClick_ShowHeroCards();
	void OnClick_TabLevelUp() { ShowTab(eHeroUILevelUpType::SilverLevelUp); }
	void OnClick_TabReinforce();
	void OnClick_Tip();
	void OnClick_OpenAllHeroList();
	void OnClick_OpenTeamManagement();
	void OnClick_OpenDPS();
	void OnClick_Rebirth();
	void OnClick_AutoLevelUp();

private:
	static inline void (*showDamage)() = nullptr;

	void UpdateHeroList();
	void UpdateTip();
	void UpdateAutoLevelUpEffect();
	void UpdatePanelSize();
	void OnClick_Hero(HeroItem& row);
	void OnSelected();
	// Asks the guide to point at what the beginner's mission needs. Tells whether there is something.
	bool ShowQuestArrow();

	Ref<Widget> main;
	Ref<Box> menu;
	Ref<ScrollView> scrollView;
	Ref<Node> allHeroFrame;
	Ref<Node> formationFrame;
	Ref<Node> rebirthFrame;
	Ref<Node> autoLevelUpIcon;
	Ref<Node> autoLevelUpEffect;
	std::vector<Ref<TabItem>> tabButtons; // by `eHeroUILevelUpType`
	Ref<Node> infoContainer;
	Ref<Label> infoLabel;
	BIND(HeroUI, main, menu, scrollView, allHeroFrame, formationFrame, rebirthFrame, autoLevelUpIcon, autoLevelUpEffect,
	     tabButtons, infoContainer, infoLabel)
	HANDLERS(HeroUI, OnClick_ShowHeroCards, OnClick_TabLevelUp, OnClick_TabReinforce, OnClick_Tip,
	         OnClick_OpenAllHeroList, OnClick_OpenTeamManagement, OnClick_OpenDPS, OnClick_Rebirth, OnClick_AutoLevelUp)

	CellList<HeroItem> heroList{"HeroItem"};
	eHeroUILevelUpType currentLevelUpType = eHeroUILevelUpType::SilverLevelUp;
};
