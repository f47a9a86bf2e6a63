/*
 * Changes the common skill button so that a swipe casts like a tap, and tells its listeners when
 * the skill's automatic use differs from what it was at Init.
 */
#include "battle/screens/hero_warfare_skill_item.h"

#include "battle/unit.h"
#include "heroes/selected_hero.h"
#include "heroes/skill_data.h"

void HeroWarfareSkillItem::Init(SkillData& shown, UserCharacterInfo& owner) {
	HeroSkillItem::Init(shown, owner);
	wasAuto = shown.IsAuto();
	UpdateSelected();
}

void HeroWarfareSkillItem::UpdateSelected() {
	selectedEffect->SetActive(hero && hero == SelectedHero::Current().hero);
}

void HeroWarfareSkillItem::OnReleased() {
	// EndPress comes first, so the press ends for an automatic skill too, and a release after a
	// swipe does not cast again.
	if (!EndPress() || skill->IsAuto())
		return;
	if (Unit* const unit = GetLivingUnit())
		unit->CastSkill(*skill);
}

void HeroWarfareSkillItem::OnResult(eMessageBoxType type, eMessageBoxResult result, Node* box) {
	HeroSkillItem::OnResult(type, result, box);
	if (skill && skill->IsAuto() != wasAuto)
		autoChanged();
}
