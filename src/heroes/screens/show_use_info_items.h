#pragma once

#include "heroes/screens/skill_item.h"
#include "items/soul_item_info.h"

#include <optional>

// What a hero of any player can do and wears, for windows that only show it.

// A skill with its level.
class ShowUseInfoSkillItem : public Component {
public:
	void Init(SkillData& skill);

	// While nobody listens, a tap explains the skill.
	Signal<SkillItem&>& Clicked() { return skillItem->clicked; }
	// Back in its pool nobody hears from it.
	void Forget() { skillItem->Forget(); }

private:
	Ref<SkillItem> skillItem;
	Ref<Label> skillLevel;
	BIND(ShowUseInfoSkillItem, skillItem, skillLevel)
};

// A soul item; a tap explains it.
class ShowUseInfoSoulEquipmentItem : public Component {
public:
	void Init(const SoulItemInfo& shown);
	void OnClick_ItemInfo();

private:
	Ref<Sprite> qualityBorder;
	Ref<Sprite> icon;
	Ref<Label> level;
	BIND(ShowUseInfoSoulEquipmentItem, qualityBorder, icon, level)
	HANDLERS(ShowUseInfoSoulEquipmentItem, OnClick_ItemInfo)

	std::optional<SoulItemInfo> item;
};
