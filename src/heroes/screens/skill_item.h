#pragma once

#include "engine/binding.h"
#include "engine/controls.h"

class SkillData;

// A skill as its icon alone.
class SkillItem : public Component {
public:
	void Init(SkillData& shown);
	SkillData* GetSkill() const { return skill.Get(); }

	void OnClick_Item();
	void Explain();
	// While nobody listens, a tap explains the skill.
	Signal<SkillItem&> clicked;
	// Back in its pool nobody hears from it.
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Sprite> icon;
	Ref<Node> passive;
	BIND(SkillItem, icon, passive)
	HANDLERS(SkillItem, OnClick_Item)

	Ref<SkillData> skill;
};
