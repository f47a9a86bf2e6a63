#pragma once

#include "engine/panel.h"
#include "engine/window.h"
#include "heroes/stat_texts.h"
#include "ui/cell_list.h"
#include "ui/hero_stage.h"

// A number in one line. A tap tells what it is made of.
class ShowApplyEffectItem : public Component {
public:
	void Init(const EffectValueInfo& shown);
	void OnClick_Item();

private:
	Ref<Widget> ground;
	Ref<Label> title;
	BIND(ShowApplyEffectItem, ground, title)
	HANDLERS(ShowApplyEffectItem, OnClick_Item)

	EffectValueInfo info;
};

// Such numbers below the hero that they are about, or who stands for his player.
class ApplyEffectWindow : public Window {
public:
	void OnClick_Help();

protected:
	void ShowHero(const UserCharacterInfo& hero, const std::string& name, int64_t battlePower);
	void ShowEffects(const std::vector<EffectValueInfo>& infos);

private:
	Ref<HeroStage> heroStage;
	Ref<Label> heroName;
	Ref<Label> battlePowerValue;
	Ref<ScrollView> scrollView;
	Ref<Label> message; // there are none
	BIND(ApplyEffectWindow, heroStage, heroName, battlePowerValue, scrollView, message)
	HANDLERS(ApplyEffectWindow, OnClick_Help)

	CellList<ShowApplyEffectItem> itemList{"ShowApplyEffectItem"};
};
