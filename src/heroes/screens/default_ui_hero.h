#pragma once

#include "data/pooling_manager.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "ui/message_box_manager.h"

class DefaultUIHero;
class UserCharacterInfo;

// A hero of the team on the main screen, with its health. A tap selects it, and tells more once it is selected.
class DefaultUIHeroItem : public Component, public iMessageBox {
public:
	void Init(UserCharacterInfo& shown);
	void SetShowSelectedEffect(bool show) { selectedEffect->SetActive(show); }
	bool IsSelected() const { return selectedEffect->ActiveSelf(); }
	UserCharacterInfo* GetHero() const { return hero.Get(); }

	void Step() override;

	void OnClick_Hero();
	void OnClick_Class();

private:
	void ShowHealth();

	Ref<Sprite> frameBorder;
	Ref<Sprite> classIcon;
	Ref<Sprite> portrait;
	Ref<ProgressBar> hpBar;
	Ref<Node> deadContainer;
	Ref<Node> selectedEffect;
	Ref<Node> classContainer;
	BIND(DefaultUIHeroItem, frameBorder, classIcon, portrait, hpBar, deadContainer, selectedEffect, classContainer)
	HANDLERS(DefaultUIHeroItem, OnClick_Hero, OnClick_Class)

	Ref<UserCharacterInfo> hero;
};

// The heroes who are in the battle team, in one row. The selected one is the hero that the rest of the game shows.
class DefaultUIHero : public Component {
public:
	void Made() override;
	// After a change of the team.
	void UpdateHeroes();
	bool IsSecondHeroSelected() const;
	// The guide's arrow, while the beginner's mission asks for that hero.
	void SetShowArrowForSecondHero() const;
	void DoSelectFirstHero();

private:
	Task<> Rebuild();
	void OnSelected();

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(DefaultUIHero, scrollView, grid)

	std::vector<Ref<PoolingObjectInfo>> heroItems;
	Task<> rebuilding;
};
