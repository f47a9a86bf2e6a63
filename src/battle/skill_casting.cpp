// How a skill is cast, and what all casts have in common.
#include "battle/battle_signals.h"
#include "battle/bullet_manager.h"
#include "battle/damage_info.h"
#include "battle/dps_log_manager.h"
#include "battle/skill_cast.h"
#include "foundation/format.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"

// Passive skills are not cast and leave at once. For the others the order counts: check the
// target, open the healer's passive, fire, close the passive, start the cooldown, and log last,
// when it is known what was fired.
void SkillCast::Use(SkillData& skill, Unit& caster) {
	if (skill.isHeroPassive)
		return;
	// Without a target it waits for the next one.
	if (caster.IsTargetIsNull(false)) {
		// Leaves before the cooldown begins, so the skill stays ready. The check also has to
		// precede `SkillCast`, whose constructor dereferences the caster's target.
		caster.SetCurState(eUnitState::IDLE);
		return;
	}
	// The action stays with the caster while the skill fires. Below, `exchange` takes it out again
	// and hands it to `FinishCast`, so none is left over for the next cast.
	if (HeroPassives::Has(&caster, eUnitJob::Healer))
		caster.passiveCastingAction = caster.passiveState.BeginCast(skill.definition->damageType == eDamageType::Heal);
	SkillCast cast(skill, caster);
	// All three tables are asked, without stopping at the first find: a skill listed in two of
	// them would fire both functions.
	for (const auto find : {&SkillCast::FindStrike, &SkillCast::FindMissile, &SkillCast::FindSupport})
		if (const SkillCast::Function fire = find(skill.skillID))
			fire(cast);
	caster.passiveState.FinishCast(std::exchange(caster.passiveCastingAction, nullptr));
	skill.SetUseSkill();
	caster.SetUseSkill();

	// `heals` is set by `Fire`, so it can be read only after the functions have run.
	const eDamageInfoType kind = cast.heals ? eDamageInfoType::StartHeal : eDamageInfoType::StartCasting;
	DPSLogManager& logs = DPSLogManager::Instance();
	// Asked before the record is built, which saves the work when this kind is not logged.
	if (!logs.NeedToAddLog(kind))
		return;
	const auto record = std::make_shared<DamageInfo>();
	record->damageInfoType = kind;
	record->skillID = skill.skillID;
	record->skillName = skill.GetSkillNameWithLevel();
	record->attacker = &caster;
	record->target = cast.lastTarget;
	record->SetInitInfo();
	logs.AddLog(record);
}

// Name and effect text are made once here and copied into each shot of the cast. `text` reads the
// member `definition`, which therefore has to stay declared before it.
SkillCast::SkillCast(SkillData& skill, Unit& caster)
    : skill(skill), caster(caster), definition(*skill.definition), units(UnitManager::Instance()),
      target(*caster.target), name(skill.GetSkillNameWithLevel()),
      text(skill.GetSkillEffectTypeString(definition.skillEffectType, true)) {}

BulletInfo SkillCast::Describe(eEffectType effect) const {
	// Starts from the effect's own description and lays over it what the skill decides, so each
	// shot carries caster, skill and icon.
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
	// A direct blow begins where the target stands; everything else leaves from the caster's
	// firing position.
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
	// No damage is set here: the shot carries the skill's effect value and hangs on the unit's
	// container for that kind of effect.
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
	// A unit that cannot be stunned gives null, so callers have to expect a hit without a stun.
	if (!on.CanStun())
		return nullptr;
	const auto stun =
	    std::make_shared<BulletInfo>(EffectOn(eEffectType::StunEffect, on, eBuffType::Debuff, skill.GetDurationTime()));
	// `EffectOn` has put in the skill's own effect, which may be another one, so it is replaced.
	stun->skillEffectType = eSkillEffectType::Stun;
	return stun;
}

std::shared_ptr<AfterDamageEffectInfo> SkillCast::Leaves(eEffectType effect, eSkillEffectType kind, float value,
                                                         float seconds) const {
	const auto after = std::make_shared<AfterDamageEffectInfo>();
	after->skillID = skill.skillID;
	after->effectType = effect;
	// `MinorHealBuff` is the one kind marked as a buff here; any other kind goes out as a debuff.
	after->skillType = kind == eSkillEffectType::MinorHealBuff ? eSkillType::Buff : eSkillType::Debuff;
	after->skillEffectType = kind;
	after->skillEffectValue = value;
	after->skillEffectDurationTime = seconds;
	after->atlas = definition.atlas;
	after->icon = definition.icon;
	return after;
}

void SkillCast::Fire(const BulletInfo& shot) {
	// Each shot overwrites both, so after several shots the log names the target of the last one
	// and takes its kind from it.
	lastTarget = shot.target;
	heals = shot.damageType == eDamageType::Heal;
	BulletManager::Instance().CreateBullet(shot);
}

void SkillCast::Sound(std::string_view name) const {
	BattleSignals::Current().sound(std::string(name));
}
