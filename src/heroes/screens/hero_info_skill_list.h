#pragma once

#include "engine/binding.h"
#include "engine/panel.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

class SkillData;
class UserCharacterInfo;

// A skill of an own hero, and what its next level costs.
class HeroInfoSkillItem : public Component, public iMessageBox {
public:
	void Init(SkillData& shown);
	void UpdateInfo();
	bool IsPassive() const;
	Node* GetLevelUpButton() const { return levelUpButton->GetNode(); }

	void Made() override;
	// What is paid elsewhere changes what the player can pay here.
	void Step() override;
	void OnClick_Item();
	void OnClick_LevelUp();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateInfo(); }

private:
	Ref<Sprite> icon;
	Ref<Node> passive;
	Ref<Label> skillName;
	Ref<Label> skillDesc;
	Ref<Button> levelUpButton;
	Ref<Label> levelUpLabel;
	Ref<Label> assetAmount;
	BIND(HeroInfoSkillItem, icon, passive, skillName, skillDesc, levelUpButton, levelUpLabel, assetAmount)
	HANDLERS(HeroInfoSkillItem, OnClick_Item, OnClick_LevelUp)

	Ref<SkillData> skill;
};

// The skills that a hero has at his grade.
class HeroInfoSkillList : public Component {
public:
	void Show(UserCharacterInfo& hero);
	// Asks the guide to point at the first skill that can rise, while the beginner's mission is about that.
	void ShowQuestArrow() const;

private:
	Ref<ScrollView> grid;
	BIND(HeroInfoSkillList, grid)

	CellList<HeroInfoSkillItem> skillList{"HeroInfoSkillItem"};
};
