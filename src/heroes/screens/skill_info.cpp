/*
 * Shows one skill and, for a hero of the player, sells its next levels and switches its automatic
 * casting. Show decides through isMine which parts are visible and calls UpdateInfo, which writes
 * texts, prices and button states. Each purchase goes through Buy, which either refreshes all of
 * that or turns off the pressed button.
 */
#include "data/asset_names.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/panel.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"
#include "ui/held_buttons.h"
#include "ui/message_box_manager.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_effects.h"

namespace {

// The index is that of the button, in buttonLevelUp as well as in the calls of Buy.
constexpr int32_t levelsOfButton[] = {10, 1};

} // namespace

// One skill: what it does and, for an own hero, what the next levels cost and whether it casts itself.
class SkillInfo : public Window {
public:
	void Made() override;
	void Show(const Ref<SkillData>& shown, bool own);
	void OnClick_LevelUp10() { Buy(0); }
	void OnClick_LevelUp1() { Buy(1); }
	void OnClick_LevelUpInfo();
	void OnClick_SetAuto();

private:
	void UpdateInfo();
	void Buy(size_t button);

	Ref<Label> title;
	Ref<ScrollView> frame;
	Ref<Label> desc;
	Ref<Sprite> icon;
	Ref<Node> passive;
	Ref<Node> levelUpInfoButton;
	Ref<Node> autoSkillContainer;
	Ref<Label> autoSKillLabel;
	Ref<Node> buttonContainer;
	std::vector<Ref<Button>> buttonLevelUp;
	std::vector<Ref<Label>> buttonLabel;
	std::vector<Ref<Label>> amount;
	BIND(SkillInfo, title, frame, desc, icon, passive, levelUpInfoButton, autoSkillContainer, autoSKillLabel,
	     buttonContainer, buttonLevelUp, buttonLabel, amount)
	HANDLERS(SkillInfo, OnClick_LevelUp10, OnClick_LevelUp1, OnClick_LevelUpInfo, OnClick_SetAuto)

	Ref<SkillData> skill;
	bool isMine = false;
};

static const auto entry = WindowOf<SkillInfo>(Open::SkillInfo).Sample([] {
	UserData& player = MyPlayer();
	// Needs at least one hero in the list with two skills, since at() throws otherwise.
	UserCharacterInfo& hero = *player.Get<UserCharacterData>().GetAllocatedCharacterList(-1).at(0);
	Open::SkillInfo(nullptr, hero.skillDataList.at(1).get(), true);
});

void SkillInfo::Made() {
	for (const Ref<Button>& button : buttonLevelUp)
		button->GetNode()->GetOrAdd<ButtonAutoPress>();
}

void SkillInfo::Show(const Ref<SkillData>& shown, bool own) {
	skill = shown;
	// A passive counts as not mine even for an own hero, which hides the level buttons and the
	// auto switch.
	isMine = own && !skill->isHeroPassive;
	icon->Set(skill->GetAtlas(), skill->GetIcon());
	passive->SetActive(skill->isHeroPassive);
	levelUpInfoButton->SetActive(!skill->isHeroPassive);
	autoSkillContainer->SetActive(isMine);
	buttonContainer->SetActive(isMine);
	frame->layout.height = skill->isHeroPassive ? 300 : 530; // a passive has less to tell
	frame->Invalidate();
	// The window may still be scrolled from the skill shown before.
	frame->ToStart();
	UpdateInfo();
}

void SkillInfo::UpdateInfo() {
	title->SetText(skill->GetTitle());
	desc->SetText(skill->GetSkillDescription());
	// Names what a tap will do, not the present state.
	autoSKillLabel->SetText(skill->IsAuto() ? "Auto Off" : "Auto On");
	// For a skill that is not mine the loop ends before its first round, so no price is asked for.
	for (size_t i = 0; isMine && i < buttonLevelUp.size(); i++) {
		const int32_t levels = levelsOfButton[i];
		const int64_t price = skill->GetLevelUpCost(levels);
		buttonLabel[i]->SetText(Format(Locale::Text("+{0} 레벨업"), levels));
		amount[i]->SetText(ExtensionMethods::ToAbbFormat(price));
		buttonLevelUp[i]->SetInteractable(skill->CanLevelUp(levels) &&
		                                  MyPlayer().IsEnoughAsset(eAssetType::Gold, price));
	}
}

void SkillInfo::Buy(size_t button) {
	// Only a success reaches UpdateInfo, which asks for the prices again because the skill now
	// stands at a higher level.
	const Outcome outcome = skill->BuyLevels(levelsOfButton[button]);
	if (outcome) {
		UIEffectManager::Instance().ShowEffect(*icon);
		UpdateInfo();
		return;
	}
	// Which also ends the holding of it.
	buttonLevelUp[button]->SetInteractable(false);
	// Other failures stay without a message; the dark button is the only sign, until the next
	// UpdateInfo judges it anew.
	if (outcome == eOutcome::StageLocked)
		Util::TellOutcome(outcome);
}

void SkillInfo::OnClick_LevelUpInfo() {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::DamageRadius);
}

void SkillInfo::OnClick_SetAuto() {
	skill->SetAuto(!skill->IsAuto());
	// Read after the switch, so the message tells the new state.
	Toast::Instance().Show(eToastType::NormalMessage,
	                       Locale::Text(skill->IsAuto() ? "스킬 자동 시전이 활성화 되었습니다."
	                                                    : "스킬 자동 시전이 비활성화 되었습니다."));
	UpdateInfo();
}
