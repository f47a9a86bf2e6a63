#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

class SkillData;

// A skill of any hero as a row: icon, name and level. A tap tells more.
class UserHeroSkillItem : public Component {
public:
	void Init(SkillData& shown);
	void OnClick_SkillInfo();

private:
	Ref<Sprite> icon;
	Ref<Node> passive;
	Ref<Label> skillName;
	Ref<Label> skillLevel;
	BIND(UserHeroSkillItem, icon, passive, skillName, skillLevel)
	HANDLERS(UserHeroSkillItem, OnClick_SkillInfo)

	Ref<SkillData> skill;
};
