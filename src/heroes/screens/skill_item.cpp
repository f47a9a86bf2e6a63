/*
 * Shows a skill's icon and hands a tap to whoever listens on clicked; without listeners it
 * explains the skill in a tooltip, provided Init has set one.
 */
#include "heroes/screens/skill_item.h"

#include "heroes/skill_data.h"
#include "ui/tool_tip.h"

void SkillItem::Init(SkillData& shown) {
	skill = &shown;
	icon->Set(skill->GetAtlas(), skill->GetIcon());
	passive->SetActive(skill->isHeroPassive);
}

void SkillItem::OnClick_Item() {
	if (clicked.HasHandlers())
		clicked(*this);
	else if (skill)
		Explain();
}

void SkillItem::Explain() {
	ToolTip::Instance().ShowWindowToolTip(GetNode(), skill->GetSkillName(), skill->GetSkillDescriptionForToolTip());
}
