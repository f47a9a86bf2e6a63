/*
 * Runs one skill button: what it shows of the skill's state, and what a touch on it means. Init
 * ties it to a skill and its owner; from then on UpdateProgress reads the skill or the passive's
 * status anew at each call, while the skill's ready event starts a short burst. A press sets
 * `startPress`, and whatever takes that flag first decides the outcome: a release, a drag, a
 * second of holding, or the button being hidden.
 */
#include "battle/screens/hero_skill_item.h"

#include "battle/hero_passives.h"
#include "battle/screens/hero_passive_badge.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "engine/curve.h"
#include "foundation/locale.h"
#include "heroes/skill_data.h"
#include "heroes/user_character_info.h"
#include "ui/doors/heroes.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"

#include <algorithm>
#include <cmath>
#include <utility>

void HeroSkillItem::Made() {
	TouchArea& touch = *GetNode()->GetOrAdd<TouchArea>();
	touch.pressed.Connect(this, &HeroSkillItem::OnPressed);
	touch.released.Connect(this, &HeroSkillItem::OnReleased);
	touch.dragStarted.Connect(this, &HeroSkillItem::OnDragged);
}

void HeroSkillItem::Init(SkillData& shown, UserCharacterInfo& owner) {
	// Must come before `skill` changes, or the button would stay connected to the old skill and
	// burst for it too.
	ReleaseEvent();
	EndPress();
	skill = &shown;
	hero = &owner;
	skill->skillReadyEvent.Connect(this, &HeroSkillItem::Skill_skillReadyEvent);
	for (const Ref<Sprite>& picture : {icon, progress, readyIcon})
		picture->Set(skill->GetAtlas(), skill->GetIcon());
	HeroPassiveBadge::Bind(*icon, *skill);
	progress->SetActive(!skill->isHeroPassive);
	readyIcon->SetActive(false);
	autoMark->SetActive(skill->IsAuto() && !skill->isHeroPassive);
	UpdateProgress();
}

void HeroSkillItem::ReleaseEvent() {
	if (skill)
		skill->skillReadyEvent.Disconnect(this);
	skill = nullptr;
}

void HeroSkillItem::Shown() {
	if (!skill)
		return;
	autoMark->SetActive(skill->IsAuto() && !skill->isHeroPassive);
	UpdateProgress();
}

void HeroSkillItem::Hidden() {
	EndPress();
	// A stopped burst does not reach its last line, so the picture has to be hidden here.
	burst.Stop();
	readyIcon->SetActive(false);
}

Unit* HeroSkillItem::GetLivingUnit() const {
	Unit* const unit = UnitManager::Instance().GetHero(hero.Get());
	return unit && unit->IsAlive() ? unit : nullptr;
}

// -- What it shows

void HeroSkillItem::ShowCoolTime(float shade, int32_t seconds) {
	progress->fill = shade;
	// The text is set anew only when the whole second changes, though this runs with each update;
	// 0 leaves it empty.
	if (seconds != shownSeconds)
		remainTime->SetText(seconds > 0 ? std::to_string(seconds) : std::string());
	shownSeconds = seconds;
}

void HeroSkillItem::UpdateProgress() {
	if (!skill)
		return;
	const Unit* const unit = GetLivingUnit();
	if (skill->isHeroPassive) {
		// Without a living unit the default status stands in for the real one.
		const HeroPassiveStatus status = unit ? HeroPassives::Status(*unit) : HeroPassiveStatus();
		readyEffect->SetActive(false);
		HeroPassiveBadge::SetStacks(*icon, status.stacks);
		icon->color = status.active ? Color() : Color{0.55f, 0.55f, 0.55f, 1};
		// Rounded up, so 2.1 s reads 3 and the number goes only when the time is over.
		ShowCoolTime(0, int32_t(std::ceil(status.cooldownRemaining)));
		return;
	}
	const bool ready = unit && skill->IsReady();
	readyEffect->SetActive(ready);
	// A dead hero or a skill already queued shades the whole icon without a number. Otherwise a
	// cooldown ratio of 0.25 leaves a shade of 0.75.
	if (!unit || skill->queueingSkillToUse)
		ShowCoolTime(1, 0);
	else if (ready)
		ShowCoolTime(0, 0);
	else
		ShowCoolTime(1 - skill->GetCurrentSkillCoolTimeRatio(), skill->GetRemainTimeForCurrentSkillCoolTime());
}

void HeroSkillItem::Skill_skillReadyEvent(SkillData&) {
	if (!GetNode()->Active())
		return;
	Shown();
	burst.Stop();
	burst = ReadySkill();
}

Task<> HeroSkillItem::ReadySkill() {
	constexpr float length = 0.5f;
	readyIcon->SetActive(true);
	for (float time = 0; time < length; time += FrameTime()) {
		readyIcon->GetNode()->SetScale(1 + 0.4f * Curve::Out().At(time / length));
		readyIcon->color.a = 1 - time / length;
		co_await NextFrame();
	}
	readyIcon->SetActive(false);
}

// -- Touches

void HeroSkillItem::OnPressed() {
	if (!skill)
		return;
	SoundManager::PlayButtonClick();
	sumTime = 0;
	startPress = true;
}

bool HeroSkillItem::EndPress() {
	sumTime = 0;
	// Reads and clears the flag in one step, so one press cannot count twice.
	return std::exchange(startPress, false);
}

void HeroSkillItem::FixedStep() {
	if (!startPress)
		return;
	sumTime += FrameTime();
	if (sumTime >= 1)
		ShowInfo();
}

void HeroSkillItem::ShowInfo() {
	// The press ends before the window opens; the release that follows a long hold then casts
	// nothing.
	EndPress();
	Open::SkillInfo(this, skill, hero->IsMine());
}

void HeroSkillItem::OnReleased() {
	if (!EndPress())
		return;
	if (skill->isHeroPassive)
		ShowInfo();
	else if (Unit* const unit = GetLivingUnit(); !unit)
		return;
	else if (skill->IsAuto())
		Toast::Instance().Show(eToastType::BottomMessage,
		                       Locale::Text("스킬 아이콘을 길게 터치하면 자동 사용 유무를 설정할 수 있습니다."));
	else
		unit->CastSkill(*skill);
}

void HeroSkillItem::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	// The window may have changed the automatic use, which the mark has to follow.
	if (type == eMessageBoxType::SkillInfo)
		Shown();
}
