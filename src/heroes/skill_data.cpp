/*
 * Runs the cooldown of a skill and remembers whether it is cast by itself. BattleUpdate needs a
 * caster, from the constructor or from ResetSkill. It adds up time until GetCoolTime is reached,
 * then SetReadySkill sends the signal, and SetUseSkill starts the count anew. The choice is kept
 * in Preferences, under a key of server, user, hero and skill.
 */
#include "heroes/skill_data.h"

#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/numbers.h"
#include "foundation/preference_keys.h"
#include "heroes/skill_definition.h"
#include "heroes/user_character_info.h"

#include <algorithm>
#include <cmath>

SkillData::SkillData(UserCharacterInfo* hero, eSkillID skillID, int32_t skillIndex)
    : definition(&SkillDefinition::Of(skillID)), hero(hero), skillIndex(skillIndex) {
	this->skillID = skillID;
}

SkillData::SkillData(eSkillID skillID, SkillCaster& caster, int32_t skillIndex)
    : SkillData(nullptr, skillID, skillIndex) {
	this->caster = &caster;
}

std::unique_ptr<SkillData> SkillData::CreatePassive(UserCharacterInfo& owner) {
	auto passive = std::make_unique<SkillData>(&owner, eSkillID::None, 0);
	passive->isHeroPassive = true;
	return passive;
}

// -- Cooldown

void SkillData::BattleUpdate(float step) {
	if (readySkill)
		return;
	// Asked on every twentieth frame alone; canUpdate keeps the answer in between.
	if (FrameNumber() % 20 == 0)
		canUpdate = !caster->IsExistEffect(eSkillEffectType::InterruptSkillCasting) &&
		            !caster->IsExistEffect(eSkillEffectType::HeadShotInterruptSkillCasting);
	if (!canUpdate)
		return;
	sumTimeForUpdateCoolTime += step;
	// A value below 0 makes GetCoolTime work it out again, so a changed reduction counts after
	// about half a second.
	if (sumTimeForUpdateCoolTime >= 0.5f) {
		sumTimeForUpdateCoolTime = 0;
		updatedSkillCoolTime = -1;
	}
	if (sumTime >= GetCoolTime())
		SetReadySkill();
	else
		sumTime += step;
}

float SkillData::GetCoolTime() {
	const float base = definition->skillCoolTime;
	if (!hero)
		return base;
	if (updatedSkillCoolTime < 0) {
		const float shorter =
		    caster ? caster->GetCooldownReduction() : hero->GetTotalStatFloatValue(eStatType::Cooltime);
		// A base of 32 with a reduction of 0.25 gives 24 seconds.
		updatedSkillCoolTime = std::clamp(base - base * shorter, 3.0f, 999.0f);
	}
	return updatedSkillCoolTime;
}

float SkillData::GetJustCoolTime() {
	updatedSkillCoolTime = -1;
	return GetCoolTime();
}

void SkillData::SetReadySkill() {
	if (isHeroPassive || (caster && caster->IsExistEffect(eSkillEffectType::InterruptSkillCasting)))
		return;
	sumTime = GetCoolTime();
	readySkill = true;
	skillReadyEvent(*this);
}

void SkillData::SetUseSkill() {
	sumTime = 0;
	readySkill = false;
	queueingSkillToUse = false;
}

void SkillData::ResetSkill(SkillCaster* newCaster) {
	caster = newCaster;
	updatedSkillCoolTime = -1;
	SetUseSkill();
}

float SkillData::GetCurrentSkillCoolTimeRatio() {
	return IsReady() ? 1 : std::clamp(sumTime / GetCoolTime(), 0.0f, 1.0f);
}

int32_t SkillData::GetRemainTimeForCurrentSkillCoolTime() {
	return std::clamp(Util::ToWhole<int32_t>(std::ceil(GetCoolTime() - sumTime)), 0, 999);
}

// -- The player's choice for each skill, which this device remembers

std::string SkillData::GetKey() const {
	return Util::GetServerKey() + std::to_string(Util::GetUserNo()) + std::string(EnumName(hero->unitID)) +
	       std::string(EnumName(skillID)) + std::to_string(skillIndex);
}

bool SkillData::IsAuto() const {
	if (isHeroPassive)
		return false;
	return !hero || !hero->IsMine() || Preferences::GetInt(GetKey(), 1) != 0;
}

void SkillData::SetAuto(bool on) {
	if (isHeroPassive || !hero || !hero->IsMine())
		return;
	// A skill that is ready has sent its signal already, so switching on has to cast it here.
	if (on && caster && IsReady())
		caster->CastSkill(*this);
	Preferences::SetInt(GetKey(), on);
	autoChanged();
}
