#pragma once

#include "engine/panel.h"
#include "engine/window.h"
#include "heroes/screens/hero_job_button_item.h"
#include "heroes/screens/hero_summary.h"
#include "heroes/screens/stat_graph.h"
#include "ui/hero_face.h"

// A hero of the book: bright when owned, in the dark when not.
class AllHeroItem : public Component {
public:
	void Init(UserCharacterInfo& shown);
	UserCharacterInfo* GetHero() const { return hero.Get(); }
	void SetSelect(bool select) { selectFrame->SetActive(select); }

	void OnClick_Item() { clicked(*this); }
	Signal<AllHeroItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<HeroFace> face;
	Ref<Label> heroName;
	Ref<Node> selectFrame;
	Ref<Node> purchasedFrame;
	Ref<Node> lockContainer;
	BIND(AllHeroItem, face, heroName, selectFrame, purchasedFrame, lockContainer)
	HANDLERS(AllHeroItem, OnClick_Item)

	Ref<UserCharacterInfo> hero;
};

// The book of all heroes that have cards, by job: one of them large, with his basic stats, and the faces of the others.
class AllHeroList : public Window {
public:
	void Made() override;
	void Show();

	void OnClick_StatInfo();

private:
	void ShowTab(eUnitJob job);
	void SetSelect(AllHeroItem& chosen);

	Ref<HeroSummary> heroSummary;
	Ref<Label> purchaseAmount;
	Ref<Node> purchaseIcon;
	Ref<StatGraph> statGraph;
	Ref<ScrollView> heroJobScrollView;
	Ref<ScrollView> heroListScrollView;
	Ref<Node> grid;
	BIND(AllHeroList, heroSummary, purchaseAmount, purchaseIcon, statGraph, heroJobScrollView, heroListScrollView, grid)
	HANDLERS(AllHeroList, OnClick_StatInfo)

	CellList<HeroJobButtonItem> heroJobButtonList{"HeroJobButtonItem"};
	CellList<AllHeroItem> allHeroList{"AllHeroItem"};
	Ref<UserCharacterInfo> selectedHero;
};
