/*
 * Lists a hero's skills and sells levels, one at a time, for those that are not passive. A cell
 * reads its texts and price afresh from the skill on Init, after a purchase, after the result of a
 * window and every 30 frames, so nothing has to tell it about a change.
 */
#include "heroes/screens/hero_info_skill_list.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_info.h"
#include "ui/doors/heroes.h"
#include "ui/held_buttons.h"
#include "ui/outcomes.h"
#include "ui/ui_effects.h"

void HeroInfoSkillItem::Made() {
	levelUpButton->GetNode()->GetOrAdd<ButtonAutoPress>();
}

void HeroInfoSkillItem::Init(SkillData& shown) {
	skill = &shown;
	icon->Set(skill->GetAtlas(), skill->GetIcon());
	passive->SetActive(IsPassive());
	levelUpButton->SetActive(!IsPassive());
	UpdateInfo();
}

bool HeroInfoSkillItem::IsPassive() const {
	return skill && skill->isHeroPassive;
}

void HeroInfoSkillItem::UpdateInfo() {
	skillName->SetText(skill->GetTitle());
	skillDesc->SetText(skill->GetShortSkillDescription());
	// Init has hidden the button of a passive skill, so there is no price to fill in.
	if (IsPassive())
		return;
	levelUpLabel->SetText(Format(Locale::Text("+{0} 레벨업"), 1));
	const int64_t price = skill->GetLevelUpCost(1);
	assetAmount->SetText(ExtensionMethods::ToAbbFormat(price));
	// Gold alone is not enough: the skill itself must allow one more level.
	levelUpButton->SetInteractable(skill->CanLevelUp(1) && MyPlayer().IsEnoughAsset(eAssetType::Gold, price));
}

void HeroInfoSkillItem::Step() {
	if (skill && FrameNumber() % 30 == 0)
		UpdateInfo();
}

void HeroInfoSkillItem::OnClick_Item() {
	Open::SkillInfo(this, skill, true);
}

void HeroInfoSkillItem::OnClick_LevelUp() {
	// The effect depends on the outcome, but the texts and the button are refreshed either way.
	if (Util::TellOutcome(skill->BuyLevels(1), this))
		UIEffectManager::Instance().ShowEffect(*icon);
	UpdateInfo();
}

void HeroInfoSkillList::Show(UserCharacterInfo& hero) {
	skillList.Show(grid->GetNode(), hero.GetDisplaySkillList(false),
	               [](HeroInfoSkillItem& item, SkillData* skill) { item.Init(*skill); });
	grid->ToStart();
}

void HeroInfoSkillList::ShowQuestArrow() const {
	GuideState& guide = GuideState::Current();
	// A hidden list points at nothing; HeroInfoUI then asks for an arrow at the tab of the skills
	// instead.
	if (!GetNode()->Active() || guide.currentMission != eMissionID::HeroSkillLevelUp)
		return;
	for (size_t i = 0; i < skillList.size(); i++)
		if (!skillList[i].IsPassive())
			return guide.arrowAsked(skillList[i].GetLevelUpButton());
}
