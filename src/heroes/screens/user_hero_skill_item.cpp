/*
 * Fills one row of a skill list and keeps the skill for the tap, so Init has to come first. A
 * passive shows a fixed text instead of a level; a bonus follows the total level in green.
 */
#include "heroes/screens/user_hero_skill_item.h"

#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/skill_data.h"
#include "ui/doors/heroes.h"

void UserHeroSkillItem::Init(SkillData& shown) {
	skill = &shown;
	icon->Set(skill->GetAtlas(), skill->GetIcon());
	passive->SetActive(skill->isHeroPassive);
	skillName->SetText(skill->GetSkillName());
	const std::string level = Locale::Text("레벨");
	if (skill->isHeroPassive)
		skillLevel->SetText(Locale::Text("패시브 스킬"));
	else if (const int32_t more = skill->GetAdditionalSkillLevel())
		skillLevel->SetText(Format("{0}: {1}[00FF00](+{2})[-]", level, skill->GetTotalSkillLevel(), more));
	else
		skillLevel->SetText(Format("{0}: {1}", level, skill->GetCurrentSkillLevel()));
}

void UserHeroSkillItem::OnClick_SkillInfo() {
	Open::SkillInfo(nullptr, skill, false);
}
