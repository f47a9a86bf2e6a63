// Skills that strike enemies where they stand.
#include "battle/skill_cast.h"
#include "foundation/numbers.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"

namespace {

using Effect = eSkillEffectType;
using Look = eEffectType;

// Takes a pointer so that the result of a search for an enemy can be passed straight in. On null
// it neither fires nor makes a sound.
void Strike(SkillCast& cast, Look look, Unit* at, std::string_view sound) {
	if (!at)
		return;
	cast.Fire(cast.Hit(look, *at));
	cast.Sound(sound);
}

// One whose effect the sum of the damage reads.
void StrikeWith(SkillCast& cast, Look look, Unit& at, float value, std::string_view sound) {
	// The effect type and value must be on the shot before it is fired, because they belong to the
	// blow itself and not to something it leaves behind. The type comes from the definition, while
	// the caller chooses the value.
	BulletInfo shot = cast.Hit(look, at);
	shot.skillEffectType = cast.definition.skillEffectType;
	shot.skillEffectValue = value;
	cast.Fire(shot);
	cast.Sound(sound);
}

// Those around are stunned with the target.
void StunAround(SkillCast& cast, BulletInfo& shot) {
	// Changes the caller's shot in place, so it has to run before the shot is fired. If the target
	// cannot be stunned, the shot stays as it was and simply strikes.
	if (!cast.target.CanStun())
		return;
	shot.finishEffect = Look::StunEffect;
	shot.finishSkillEffectType = cast.definition.skillEffectType;
	// The value of this finishing effect is a time: it holds the length of the stun, not a
	// strength.
	shot.finishSkillEffectValue = cast.skill.GetDurationTime();
	shot.buffType = eBuffType::Debuff;
}

void Blow(SkillCast& cast) {
	Strike(cast, Look::BloodEffect1Flash, &cast.target, "Sword_Metal_Sound_03");
}

void HPSteel(SkillCast& cast) {
	// Passes the value worked out by the skill, whereas LastHit passes the plain one of the
	// definition.
	StrikeWith(cast, Look::BloodEffect1Flash, cast.target, cast.skill.GetSkillEffectValue(), "Sword_Metal_Sound_03");
}

void HeroSmash(SkillCast& cast) {
	Strike(cast, Look::HitEffect1, &cast.target, "sword-ring");
}

void ShieldHit(SkillCast& cast) {
	BulletInfo shot = cast.Hit(Look::HitEffect1, cast.target);
	shot.skillEffectType = Effect::Stun;
	// The stun travels with the blow as a second bullet. StunOn can give null, which Sleep tests
	// for, and the blow is fired in that case too.
	shot.multiBulletInfo = cast.StunOn(cast.target);
	cast.Fire(shot);
	cast.Sound("ShieldHit");
}

void EarthQuake(SkillCast& cast) {
	// Each enemy gets a shot and a sound of its own, unlike the skills that play one sound after
	// the loop. An empty list therefore stays silent without a test.
	for (Unit* unit : cast.units.GetNearestEnemies(cast.caster, cast.definition.targetCount)) {
		BulletInfo shot = cast.Hit(Look::GroundImpact, *unit);
		// The container is chosen by a field that the hit has already filled in, so the shot must
		// be built before this lookup.
		shot.parentTransform = unit->GetEffectContainer(shot.containerType);
		shot.finishTime = 0.5f;
		cast.Fire(shot);
		cast.Sound("Cinematic_Quick_Whoosh_04");
	}
}

void GroundRockHit(SkillCast& cast) {
	Strike(cast, Look::GroundRockHit, &cast.target, "Cinematic_Quick_Whoosh_04");
}

void ThundClap(SkillCast& cast) {
	BulletInfo shot = cast.Hit(Look::GroundRockHit, cast.target);
	// Marks the blow itself as a stun. The finishing effect that carries the length is added by
	// StunAround, and only if the target can be stunned.
	shot.skillEffectType = Effect::Stun;
	StunAround(cast, shot);
	cast.Fire(shot);
	cast.Sound("Cinematic_Quick_Whoosh_04");
}

void PoisonCloud(SkillCast& cast) {
	// The cloud is built from a normal hit, whose damage is then set to 0 so that it does not
	// strike by itself. What it does comes from the effect type, the value and the tick time, for
	// as long as the definition says.
	BulletInfo cloud = cast.Hit(Look::PoisonCloud, cast.target);
	cloud.justEffect = true;
	cloud.damage = 0;
	cloud.finishTime = -1;
	cloud.durationTime = cast.definition.durationTime;
	cloud.tickTimeToEffect = cast.definition.tickTimeToEffect;
	cloud.skillEffectType = Effect::PoisonCloud;
	cloud.skillEffectValue = cast.skill.GetSkillEffectValue();
	cast.Fire(cloud);
}

void Slaughter(SkillCast& cast) {
	// The search may find nobody. Strike takes care of the null, so no test is needed here.
	Strike(cast, Look::FX_Gore, cast.units.GetLowMaxHPEnemy(cast.caster), "Sword_Metal_Sound_03");
}

void LastHit(SkillCast& cast) {
	if (Unit* const weakest = cast.units.GetLowHPRatioEnemy(cast.caster))
		StrikeWith(cast, Look::BloodEffect1Flash, *weakest, cast.definition.skillEffectValue, "Sword_Metal_Sound_03");
}

void IceExplosion(SkillCast& cast) {
	Unit* const at = cast.units.GetRandomEnemy(cast.caster);
	if (!at)
		return;
	// The two values have different roles here: the strength of the effect is the fixed one of the
	// definition, and the one that the skill works out is a length in seconds. Swapping them would
	// still compile.
	const float value = cast.definition.skillEffectValue, seconds = cast.skill.GetSkillEffectValue();
	BulletInfo shot = cast.Hit(Look::IceExplosion, *at);
	shot.parentTransform = at->GetEffectContainer(shot.containerType);
	shot.skillEffectType = Effect::Chilling;
	shot.skillEffectValue = value;
	shot.finishTime = seconds;
	// The effect left behind gets the same strength and seconds as the shot, so the two agree with
	// each other.
	shot.afterDamageEffect = cast.Leaves(Look::IceExplosion, Effect::Chilling, value, seconds);
	cast.Fire(shot);
	cast.Sound("Fantasy_Game_Magic_Ice_Instant_Cast_Spell_A");
}

// Common part of the three explosions on the cast's own target, which differ only in look and
// sound. The picture is attached to the target's container.
void Explosion(SkillCast& cast, Look look, std::string_view sound) {
	BulletInfo shot = cast.Hit(look, cast.target);
	shot.parentTransform = cast.target.GetEffectContainer(shot.containerType);
	cast.Fire(shot);
	cast.Sound(sound);
}

void ElectricExplosion(SkillCast& cast) {
	Explosion(cast, Look::ElectricExplosion, "electric shock");
}

void DarkExplosion(SkillCast& cast) {
	Explosion(cast, Look::DarkExplosion, "boom_explosion");
}

void DeathExplosion(SkillCast& cast) {
	Explosion(cast, Look::DeathExplosion, "Fantasy_Game_Magic_Earth_Instant_Cast_Spell_A");
}

void LightningBolt(SkillCast& cast) {
	Unit* const at = cast.units.GetRandomEnemy(cast.caster);
	if (!at)
		return;
	BulletInfo shot = cast.Hit(Look::LightningBolt, *at);
	// As in IceExplosion, the definition gives the strength, and the value of the skill is passed
	// as the length.
	shot.afterDamageEffect = cast.Leaves(Look::Electricity, Effect::MagicDamageRateIncrease,
	                                     cast.definition.skillEffectValue, cast.skill.GetSkillEffectValue());
	cast.Fire(shot);
	cast.Sound("lightning");
}

// It pulls for a while, and then bursts.
void BlackHole(SkillCast& cast) {
	Unit* const at = cast.units.GetRandomEnemy(cast.caster);
	if (!at)
		return;
	// The second stage is prepared first, because the pull below has to carry it. It sits behind a
	// shared pointer and is not fired here.
	const auto burst = std::make_shared<BulletInfo>(cast.Hit(Look::BlackHoleExplosion, *at));
	burst->finishTime = 0.1f;
	burst->dontMoveToGoal = true;
	burst->hitSound = "boom_explosion";
	// Both the burst itself and its finishing effect are stuns. The first marks the hit, and the
	// second carries the duration set below.
	burst->skillEffectType = burst->finishSkillEffectType = Effect::Stun;
	burst->finishEffect = Look::StunEffect;
	burst->finishSkillEffectValue = cast.skill.GetDurationTime();
	burst->buffType = eBuffType::Debuff;
	BulletInfo pull = cast.Hit(Look::BlackHole, *at);
	// Only this first stage is handed to Fire. It is a mere effect that ends after 1.2, and the
	// burst hangs on it as what follows.
	pull.justEffect = true;
	pull.finishTime = 1.2f;
	pull.finishBulletInfo = burst;
	cast.Fire(pull);
}

void Blind(SkillCast& cast) {
	const UnitManager::Units enemies = cast.units.GetRandomEnemies(cast.caster, cast.definition.targetCount);
	for (Unit* unit : enemies) {
		// EffectOn fills in the first effect of the skill. The second pair of type and value is
		// added by hand from the definition, and both go out in one bullet.
		BulletInfo effect = cast.EffectOn(Look::Blind, *unit, eBuffType::Debuff, cast.skill.GetDurationTime());
		effect.skillEffectType2 = cast.definition.skillEffectType2;
		effect.skillEffectValue2 = cast.definition.skillEffectValue2;
		cast.Fire(effect);
	}
	if (!enemies.empty())
		cast.Sound("Fantasy_Game_Magic_Shadow_Instant_Cast_Spell_B");
}

void LightExplosion(SkillCast& cast) {
	BulletInfo shot = cast.Hit(Look::MegaFire, cast.target);
	// The strength is fixed by the definition, while the length comes from the skill.
	shot.afterDamageEffect = cast.Leaves(Look::LightExplosionHitRateReduce, Effect::LightExplosionHitRateDebuff,
	                                     cast.definition.skillEffectValue, cast.skill.GetDurationTime());
	cast.Fire(shot);
	cast.Sound("Nature Spell - Cast 6");
}

void Sleep(SkillCast& cast) {
	const UnitManager::Units enemies = cast.units.GetRandomEnemies(cast.caster, cast.skill.GetTargetCount());
	for (Unit* unit : enemies) {
		// Asked first, since an enemy for whom there is no stun is passed over entirely and does
		// not get the sleeping picture either.
		const auto stun = cast.StunOn(*unit);
		if (!stun)
			continue;
		BulletInfo dream = cast.EffectOn(Look::SleepyEffect, *unit, eBuffType::None, cast.skill.GetDurationTime());
		// Clears the effect that EffectOn put in, so the dream is only a picture. What holds the
		// enemy is the stun attached on the next line.
		dream.skillEffectType = Effect::None;
		dream.multiBulletInfo = stun;
		cast.Fire(dream);
	}
	if (!enemies.empty())
		cast.Sound("poison");
}

void SunderArmor(SkillCast& cast) {
	BulletInfo shot = cast.Hit(Look::HitEffect1, cast.target);
	shot.skillEffectType = Effect::IgnoreArmor;
	// The share of armour to ignore has a field of its own and does not go into the usual effect
	// value.
	shot.ignoreArmorRate = cast.definition.skillEffectValue;
	cast.Fire(shot);
	cast.Sound("Fantasy_Game_Attack_Cloth_Armor_Hit_B");
}

void Extermination(SkillCast& cast) {
	BulletInfo shot = cast.Hit(Look::GroundRockHit, cast.target);
	shot.skillEffectType = Effect::FixedDamage1;
	// The value of the skill is used as fixed damage here and is put in its own field, beside the
	// normal damage of the hit.
	shot.fixedDamage = cast.skill.GetSkillEffectValue();
	cast.Fire(shot);
	cast.Sound("Sword 3");
}

void JudgmentStrike(SkillCast& cast) {
	// Unlike ThundClap, the blow itself is not marked as a stun. Only the finishing effect from
	// StunAround can bring one.
	BulletInfo shot = cast.Hit(Look::HitEffect1, cast.target);
	StunAround(cast, shot);
	cast.Fire(shot);
	cast.Sound("Low_Quick_Whoosh_01");
}

void Retribution(SkillCast& cast) {
	Strike(cast, Look::HitEffect1, &cast.target, "Low_Quick_Whoosh_01");
}

// A fifth of the blow heals the most wounded of the own side.
void Repentance(SkillCast& cast) {
	// The heal is based on the damage that the skill works out, not on what the target really
	// lost. With 1000 damage each of the wounded gets a heal amount of 200, and the sum is not
	// divided among them.
	const int64_t damage = cast.skill.GetDamage();
	cast.Fire(cast.Hit(Look::HitEffect1, cast.target));
	const UnitManager::Units wounded =
	    cast.units.GetSortyMinHPSameTeamUnitList(cast.caster.unitTeam, cast.definition.targetCount);
	for (Unit* unit : wounded) {
		// Built from a hit as well, so the damage type has to be changed to healing, and the range
		// is set to 0 so that no area remains from the attack.
		BulletInfo heal = cast.Hit(Look::HealEffect1, *unit);
		heal.parentTransform = unit->GetEffectContainer(heal.containerType);
		heal.damageType = eDamageType::Heal;
		heal.healAmount = Util::ToLong(float(damage) * 0.2f);
		// The factor is passed beside the amount and not multiplied into it. MinorHeal fills in
		// its heals the same way.
		heal.skillEffectValue = cast.skill.GetDamageFactor();
		heal.affectRange = 0;
		cast.Fire(heal);
	}
	if (!wounded.empty())
		cast.Sound("Low_Quick_Whoosh_01");
}

void CryOfFear(SkillCast& cast) {
	const UnitManager::Units enemies = cast.units.GetRandomEnemies(cast.caster, cast.definition.targetCount);
	// Type and strength of the fear are left to EffectOn. Only the look, the debuff mark and the
	// length are chosen here.
	for (Unit* unit : enemies)
		cast.Fire(cast.EffectOn(Look::FearEffect, *unit, eBuffType::Debuff, cast.skill.GetDurationTime()));
	if (!enemies.empty())
		cast.Sound("DeBuff - Simple 1");
}

void BoomInstall(SkillCast& cast) {
	Unit* const at = cast.units.GetLowMaxHPEnemy(cast.caster);
	if (!at)
		return;
	BulletInfo shot = cast.Hit(Look::BombExplosion2, *at);
	// The bomb does its damage as a normal hit, and the interruption comes as its finishing
	// effect, whose value is a length in time.
	shot.finishEffect = Look::InterruptSkillCasting;
	shot.finishSkillEffectType = Effect::InterruptSkillCasting;
	shot.finishSkillEffectValue = cast.skill.GetDurationTime();
	cast.Fire(shot);
}

// Pairs each id with its function. A strike without a row here cannot be found by FindStrike.
constexpr SkillCastRow strikes[] = {
    {eSkillID::Blow, &Blow},
    {eSkillID::HPSteel, &HPSteel},
    {eSkillID::HeroSmash, &HeroSmash},
    {eSkillID::ShieldHit, &ShieldHit},
    {eSkillID::EarthQuake, &EarthQuake},
    {eSkillID::GroundRockHit, &GroundRockHit},
    {eSkillID::ThundClap, &ThundClap},
    {eSkillID::PoisonCloud, &PoisonCloud},
    {eSkillID::Slaughter, &Slaughter},
    {eSkillID::LastHit, &LastHit},
    {eSkillID::IceExplosion, &IceExplosion},
    {eSkillID::ElectricExplosion, &ElectricExplosion},
    {eSkillID::DarkExplosion, &DarkExplosion},
    {eSkillID::DeathExplosion, &DeathExplosion},
    {eSkillID::LightningBolt, &LightningBolt},
    {eSkillID::BlackHole, &BlackHole},
    {eSkillID::Blind, &Blind},
    {eSkillID::LightExplosion, &LightExplosion},
    {eSkillID::Sleep, &Sleep},
    {eSkillID::SunderArmor, &SunderArmor},
    {eSkillID::Extermination, &Extermination},
    {eSkillID::JudgmentStrike, &JudgmentStrike},
    {eSkillID::Retribution, &Retribution},
    {eSkillID::Repentance, &Repentance},
    {eSkillID::CryOfFear, &CryOfFear},
    {eSkillID::BoomInstall, &BoomInstall},
};

} // namespace

// Looks through the strikes only. An id of another group has to be looked up with the function of
// that group.
SkillCast::Function SkillCast::FindStrike(eSkillID skillID) {
	return SkillCastRow::Find(strikes, skillID);
}
