#pragma once

#include "engine/binding.h"
#include "engine/panel.h"
#include "ui/cell_list.h"

class UserCharacterInfo;

// A stat of a hero: short, exact, and how high it can get.
class HeroInfoAbilityItem : public Component {
public:
	// By `eStatType`, then the battle power and what the passive of the job does.
	void Init(UserCharacterInfo& shown, int32_t shownRow);
	void UpdateStatInfo();
	void OnClick_Info();

private:
	void ShowValues(const std::string& shortText, const std::string& exactText, const std::string& cap = "-");

	Ref<Node> stripe;
	Ref<Label> title;
	Ref<Label> abbValue;
	Ref<Label> realValue;
	Ref<Label> maxValue;
	BIND(HeroInfoAbilityItem, stripe, title, abbValue, realValue, maxValue)
	HANDLERS(HeroInfoAbilityItem, OnClick_Info)

	Ref<UserCharacterInfo> hero;
	int32_t row = 0;
};

// All stats of any hero of any player. Layouts use it as "HeroInfoAbility".
class HeroInfoAbility : public Component {
public:
	void Show(UserCharacterInfo& hero);
	// After a change of the hero.
	void UpdateInfo();

private:
	Ref<ScrollView> grid;
	BIND(HeroInfoAbility, grid)

	CellList<HeroInfoAbilityItem> itemList{"HeroInfoAbilityItem"};
};
