// How a skill is cast, and what all casts have in common.
#include "battle/battle_signals.h"
#include "battle/bullet_manager.h"
#include "battle/damage_info.h"
#include "battle/dps_log_manager.h"
#include "battle/skill_cast.h"
#include "battle/skill_data.h"
#include "battle/skill_definition.h"
#include "foundation/format.h"

void SkillData::SetAndUseSkill(Unit& unit) {
	if (isHeroPassive)
		return;
	// Without a target it waits for the next one.
	if (unit.IsTargetIsNull(false)) {
		unit.SetCurState(eUnitState::IDLE);
		return;
	}
	if (HeroPassives::Has(&unit, eUnitJob::Healer))
		unit.passiveCastingAction = unit.passiveState.BeginCast(definition->damageType == eDamageType::Heal);
	SkillCast cast(*this, unit);
	for (const auto find : {&SkillCast::FindStrike, &SkillCast::FindMissile, &SkillCast::FindSupport})
		if (const SkillCast::Function fire = find(skillID))
			fire(cast);
	unit.passiveState.FinishCast(std::exchange(unit.passiveCastingAction, nullptr));
	SetUseSkill();
	unit.SetUseSkill();

	const eDamageInfoType kind = cast.heals ? eDamageInfoType::StartHeal : eDamageInfoType::StartCasting;
	DPSLogManager& logs = DPSLogManager::Instance();
	if (!logs.NeedToAddLog(kind))
		return;
	const auto record = std::make_shared<DamageInfo>();
	record->damageInfoType = kind;
	record->skillID = skillID;
	record->skillName = GetSkillNameWithLevel();
	record->attacker = &unit;
	record->target = cast.lastTarget;
	record->SetInitInfo();
	logs.AddLog(record);
}

SkillCast::SkillCast(SkillData& skill, Unit& caster)
    : skill(skill), caster(caster), definition(*skill.definition), units(UnitManager::Instance()),
      target(*caster.target), name(skill.GetSkillNameWithLevel()),
      text(skill.GetSkillEffectTypeString(definition.skillEffectType, true)) {}

BulletInfo SkillCast::Describe(eEffectType effect) const {
	BulletInfo shot = EffectManager::GetBulletInfo(effect);
	shot.attacker = &caster;
	shot.skillID = skill.skillID;
	shot.skillType = definition.skillType;
	shot.damageType = definition.damageType;
	shot.skillName = name;
	shot.skillEffectDesc = text;
	shot.atlas = definition.atlas;
	shot.skillIcon = definition.icon;
	return shot;
}

BulletInfo SkillCast::Hit(eEffectType effect, Unit& at) const {
	BulletInfo shot = Describe(effect);
	shot.target = &at;
	shot.initPos = shot.bulletType == eBulletType::Direct ? at.GetCurPos() : caster.GetFirePos();
	shot.damage = skill.GetDamage();
	shot.damageFactor = skill.GetDamageFactor();
	shot.affectRange = definition.affectRange;
	shot.affectRangeDamageFactor = definition.affectRangeDamageFactor;
	shot.finishTime = shot.bulletType == eBulletType::Direct ? 2 : 0;
	return shot;
}

BulletInfo SkillCast::EffectOn(eEffectType effect, Unit& on, eBuffType buff, float seconds) const {
	BulletInfo shot = Describe(effect);
	shot.justEffect = true;
	shot.target = &on;
	shot.parentTransform = on.GetEffectContainer(shot.containerType);
	shot.buffType = buff;
	shot.finishTime = seconds;
	shot.skillEffectType = definition.skillEffectType;
	shot.skillEffectValue = skill.GetSkillEffectValue();
	return shot;
}

std::shared_ptr<BulletInfo> SkillCast::StunOn(Unit& on) const {
	if (!on.CanStun())
		return nullptr;
	const auto stun =
	    std::make_shared<BulletInfo>(EffectOn(eEffectType::StunEffect, on, eBuffType::Debuff, skill.GetDurationTime()));
	stun->skillEffectType = eSkillEffectType::Stun;
	return stun;
}

std::shared_ptr<AfterDamageEffectInfo> SkillCast::Leaves(eEffectType effect, eSkillEffectType kind, float value,
                                                         float seconds) const {
	const auto after = std::make_shared<AfterDamageEffectInfo>();
	after->skillID = skill.skillID;
	after->effectType = effect;
	after->skillType = kind == eSkillEffectType::MinorHealBuff ? eSkillType::Buff : eSkillType::Debuff;
	after->skillEffectType = kind;
	after->skillEffectValue = value;
	after->skillEffectDurationTime = seconds;
	after->atlas = definition.atlas;
	after->icon = definition.icon;
	return after;
}

void SkillCast::Fire(const BulletInfo& shot) {
	lastTarget = shot.target;
	heals = shot.damageType == eDamageType::Heal;
	BulletManager::Instance().CreateBullet(shot);
}

void SkillCast::Sound(std::string_view name) const {
	BattleSignals::Current().sound(std::string(name));
}
