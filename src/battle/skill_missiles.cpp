// Skills that fly: missiles, arrows, bullets, and what rains down.
#include "battle/skill_cast.h"
#include "foundation/numbers.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"

#include <algorithm>

namespace {

using Effect = eSkillEffectType;
using Look = eEffectType;

// Starts from the plain hit that the cast works out and adds the flight: speed, look of the impact
// and turning. It fires nothing, so callers can still change any field of the returned copy before
// they pass it on.
BulletInfo Launch(SkillCast& cast, Look look, Look finish, Unit& at, float velocity) {
	BulletInfo shot = cast.Hit(look, at);
	shot.velocity = velocity;
	shot.finishEffect = finish;
	shot.canRotate = true;
	return shot;
}

// Fires first and then plays the sound. An empty sound means a silent skill, as DarknessArrow asks
// for with {}.
void Shoot(SkillCast& cast, const BulletInfo& shot, std::string_view sound) {
	cast.Fire(shot);
	if (!sound.empty())
		cast.Sound(sound);
}

// It falls on the place where the target stands.
void Meteo(SkillCast& cast) {
	// Without an enemy the skill ends here, with neither a shot nor a sound.
	Unit* const at = cast.units.GetRandomEnemy(cast.caster);
	if (!at)
		return;
	BulletInfo shot = Launch(cast, Look::Meteo, Look::MeteoExplosion, *at, 9);
	// The meteor keeps no target, only the place where the enemy stood at the moment of the cast.
	shot.target = nullptr;
	shot.goalPos = at->GetHitPos();
	// It starts 5 above the goal and 1 to the side, and the side depends on who casts. For a goal
	// at (2, 0) an ally's meteor starts at (3, 5), an enemy's at (1, 5).
	shot.initPos = shot.goalPos + Vector2{cast.caster.IsAlly() ? 1.0f : -1.0f, 5};
	shot.hitSound = "boom_explosion";
	// Only the stun depends on this test. A target that cannot be stunned is still hit by the
	// meteor.
	if (at->CanStun())
		shot.afterDamageEffect =
		    cast.Leaves(Look::StunEffect, Effect::Stun, cast.skill.GetSkillEffectValue(), cast.skill.GetDurationTime());
	Shoot(cast, shot, "Fire Spell - Shoot 4");
}

void BigFireBall(SkillCast& cast) {
	BulletInfo shot = Launch(cast, Look::BigFireBall, Look::BigFireBallExplosion, cast.target, 7.5f);
	shot.hitSound = "boom_explosion";
	Shoot(cast, shot, "Fire Spell - Shoot 4");
}

void SkullMissile(SkillCast& cast) {
	BulletInfo shot = Launch(cast, Look::SkullMissile, Look::SkullMissileExplosion, cast.target, 7.5f);
	shot.skillEffectType = Effect::HealEffectRateReduce;
	shot.skillEffectValue = cast.skill.GetSkillEffectValue();
	// The lasting effect reuses the value just set on the shot, so both carry the same strength.
	// Its length comes straight from the definition.
	shot.afterDamageEffect = cast.Leaves(Look::HealEffectReduce, Effect::HealEffectRateReduce, shot.skillEffectValue,
	                                     cast.definition.durationTime);
	Shoot(cast, shot, "Shadow Spell - Shoot 2");
}

void DarknessArrow(SkillCast& cast) {
	Shoot(cast, Launch(cast, Look::DarknessArrow, Look::DarknessArrowExplosion, cast.target, 7.5f), {});
}

// Rays from the sky, and the ground burns on where they fell.
void HeavenlyPunishment(SkillCast& cast) {
	// The list is kept in a variable because it is needed twice: for the rays, and to decide on
	// the one sound after them.
	const UnitManager::Units enemies = cast.units.GetRandomEnemies(cast.caster, cast.skill.GetTargetCount());
	for (Unit* unit : enemies) {
		BulletInfo ray = Launch(cast, Look::HeavenlyPunishment, Look::HeavenlyPunishmentHit, *unit, 7);
		ray.initPos = unit->GetHitPos() + Vector2{0, 6};
		// Each ray gets a ground record of its own, made inside the loop, so patches under
		// different enemies share no state. The record takes over the damage of its ray, together
		// with the tick time and the duration of the definition.
		const auto ground = std::make_shared<GroundDamageEffectInfo>();
		ground->attacker = &cast.caster;
		ground->damage = ray.damage;
		ground->damageAffectRange = 1;
		ground->damagePerTickTime = cast.definition.tickTimeToEffect;
		ground->durationTime = cast.definition.durationTime;
		ray.afterDamageEffect = cast.Leaves(Look::HeavenlyPunishmentGround, Effect::HeavenlyPunishment,
		                                    cast.definition.skillEffectValue, cast.definition.durationTime);
		// The effect returned by Leaves is changed through its pointer, so that pointer must be
		// set. The patch is tied to the place of the enemy at the cast and must get its ground
		// record before the ray is fired.
		ray.afterDamageEffect->goalPos = unit->GetHitPos();
		ray.afterDamageEffect->groundDamageEffectInfo = ground;
		cast.Fire(ray);
	}
	if (!enemies.empty())
		cast.Sound("S_claydrain");
}

void DoubleBullet(SkillCast& cast) {
	BulletInfo shot = Launch(cast, Look::GunnerBullet2, Look::GunnerBulletHit, cast.target, 7.5f);
	shot.fireNextTarget = true;
	Shoot(cast, shot, "Shot 2");
}

void Headshot(SkillCast& cast) {
	UnitManager::Units enemies = cast.units.GetEnemies(cast.caster);
	// The enemies with the smallest share of health left come first. The sort is stable, so
	// enemies with equal ratios keep the order in which GetEnemies listed them.
	std::stable_sort(enemies.begin(), enemies.end(),
	                 [](const Unit* a, const Unit* b) { return a->GetHPRatio() < b->GetHPRatio(); });
	// Extra damage on top of the normal hit: the critical stat times the attack. A stat of 0.5
	// with an attack of 200 adds 100. It is the same for all shots, so it is worked out once
	// before the loop.
	const int64_t more =
	    Util::ToLong(cast.caster.GetStatFloatValue(eStatType::Critical) * float(cast.caster.GetAttack()));
	// The count is raised to at least 0 before the cast to size_t, because a negative number would
	// turn into a huge one. With 5 enemies, a count of 3 gives 3 shots, 8 gives 5, and -1 gives
	// none.
	const size_t count = std::min(enemies.size(), size_t(std::max(cast.skill.GetTargetCount(), 0)));
	for (size_t i = 0; i < count; i++) {
		BulletInfo shot = Launch(cast, Look::GunnerBullet2, Look::GunnerBulletHit, *enemies[i], 7.5f);
		shot.damage = Util::SaturatedAdd(shot.damage, more);
		shot.skillEffectType = Effect::HealEffectRateReduce;
		shot.skillEffectValue = cast.skill.GetSkillEffectValue();
		shot.afterDamageEffect = cast.Leaves(Look::HealEffectReduce, Effect::HealEffectRateReduce,
		                                     shot.skillEffectValue, cast.skill.GetDurationTime());
		cast.Fire(shot);
	}
	if (!enemies.empty())
		cast.Sound("Shot 3");
}

void BindingShot(SkillCast& cast) {
	UnitManager::Units enemies = cast.units.GetHighMaxHPEnemyList(cast.caster);
	// The list is only ever cut here, never lengthened, since the new size is at most the old one.
	// Growing it would add null pointers, which the loop dereferences. Raising the count to 0
	// first keeps a negative one from becoming huge.
	enemies.resize(std::min(enemies.size(), size_t(std::max(cast.skill.GetTargetCount(), 0))));
	for (Unit* unit : enemies) {
		BulletInfo shot = Launch(cast, Look::GunnerBullet2, Look::GunnerBulletHit, *unit, 7.5f);
		// An enemy that cannot be bound still takes the bullet, but no effect stays behind.
		if (unit->CanBinding())
			shot.afterDamageEffect = cast.Leaves(Look::BindingEffect, Effect::Binding, 0, cast.skill.GetDurationTime());
		cast.Fire(shot);
	}
	if (!enemies.empty())
		cast.Sound("Shot 2");
}

void MultiPoisonMissile(SkillCast& cast) {
	// The number of missiles is read from the definition, not from the skill's own target count as
	// in Headshot or BindingShot.
	for (Unit* unit : cast.units.GetNearestEnemies(cast.caster, cast.definition.targetCount))
		cast.Fire(Launch(cast, Look::PoisonMissile, Look::PoisonExplosion, *unit, 10));
}

// -- What goes through everybody in its way

BulletInfo Pierce(SkillCast& cast, Look look, float velocity) {
	// Shared by the skills whose shot passes through its victims. It takes the flight from Launch,
	// without an impact look, and then replaces the damage that the plain hit brought along.
	const SkillDefinition& skill = cast.definition;
	BulletInfo shot = Launch(cast, look, Look::None, cast.target, velocity);
	shot.isPiercing = true;
	shot.targetPos = cast.target.GetHitPos();
	// The factor grows in a straight line with the level, and level 1 adds nothing. With an attack
	// of 1000, a penetration factor of 2 and an increase of 0.005, level 11 gives 1000 * (2 +
	// 0.005 * 10) = 2050.
	shot.damage = Util::ToLong(
	    float(cast.caster.GetAttack()) *
	    (skill.penetrationDamageFactor + skill.increaseValueFactor * float(cast.skill.GetTotalSkillLevel() - 1)));
	// The factor of the level is already part of the damage above, so the separate factor is set
	// to 1.
	shot.damageFactor = 1;
	return shot;
}

void FireHorse(SkillCast& cast) {
	BulletInfo shot = Pierce(cast, Look::FireHorseMassive, 4);
	// Takes back the turning that Launch switched on, so this has to come after Pierce.
	shot.canRotate = false;
	if (cast.target.CanStun())
		shot.afterDamageEffect = cast.Leaves(Look::StunEffect, Effect::Stun, 0, SkillDefinition::fireHorseStun);
	Shoot(cast, shot, "Fire Spell - Shoot 2");
}

void WaterHorse(SkillCast& cast) {
	BulletInfo shot = Pierce(cast, Look::WaterHorseMassive, 4);
	shot.canRotate = false;
	Shoot(cast, shot, "Water Spell - Shoot 3");
}

void MagicArrow(SkillCast& cast) {
	Shoot(cast, Pierce(cast, Look::MagicArrow, 6), "Fantasy_Game_Attack_Magic_Arrow_A");
}

void RadiantTune(SkillCast& cast) {
	Unit* const at = cast.units.GetRandomEnemy(cast.caster);
	if (!at)
		return;
	BulletInfo shot = cast.Hit(Look::RadiantTune, *at);
	// The angle is taken once, from the caster to the enemy chosen at random, which need not be
	// the target of the cast.
	shot.initTurn = cast.caster.GetFireAngle(at->GetHitPos());
	shot.delayDamageTime = 0.5f;
	if (at->CanStun())
		shot.afterDamageEffect = cast.Leaves(Look::StunEffect, Effect::Stun, 0, 5);
	Shoot(cast, shot, "S_extreme_side");
}

// -- Arrows and grenades

// Arrows are pictures of their own, not effects.
BulletInfo Arrow(SkillCast& cast, const char* clip, Unit& at, float velocity) {
	// Launch fills in the common part, and the lines below overwrite what differs for an arrow:
	// the prefab, the way of flying, the start at the caster's fire position and the size, which
	// follows the caster's scale.
	BulletInfo shot = Launch(cast, Look::Bullet, Look::None, at, velocity);
	shot.gpt = eGamePrefabType::Bullet;
	shot.bulletType = eBulletType::FlyToGoal;
	shot.initPos = cast.caster.GetFirePos();
	shot.finishTime = 0;
	shot.ani = clip;
	shot.showTrail = true;
	shot.bulletScale = cast.caster.GetScale();
	return shot;
}

void MultiShot(SkillCast& cast) {
	const UnitManager::Units enemies = cast.units.GetNearestEnemies(cast.caster, cast.skill.GetTargetCount());
	for (Unit* unit : enemies)
		cast.Fire(Arrow(cast, "MissileFireN", *unit, 10));
	if (!enemies.empty())
		cast.Sound("bow-puny-miss");
}

void RapidShot(SkillCast& cast) {
	// One BulletInfo describes the whole volley and is fired once. The number of arrows and the
	// delay between them travel inside it, so there is no loop here.
	BulletInfo shot = Arrow(cast, "MissileN", cast.target, 1);
	shot.bulletType = eBulletType::CurveToGoal;
	shot.timeToGoal = 0.5f;
	shot.bulletCount = SkillDefinition::rapidShots;
	shot.delayPerBullet = 0.07f;
	Shoot(cast, shot, "bow-puny-miss");
}

void GrenadeThrow(SkillCast& cast) {
	BulletInfo shot = Launch(cast, Look::GrenadeThrow, Look::GunnerBulletHit2, cast.target, 8);
	shot.bulletType = eBulletType::CurveToGoal;
	shot.initPos = cast.caster.GetFirePos();
	shot.goalPos = cast.target.GetHitPos();
	shot.timeToGoal = 0.5f;
	shot.finishTime = 0;
	// This type is set for any target, while the lasting stun below is added only for one that can
	// be stunned.
	shot.skillEffectType = Effect::Stun;
	if (cast.target.CanStun())
		shot.afterDamageEffect = cast.Leaves(Look::StunEffect, Effect::Stun, 0, cast.skill.GetDurationTime());
	cast.Fire(shot);
}

// -- What works on for a while

BulletInfo Area(SkillCast& cast, Look look, Unit& at) {
	// Shared by skills that keep working for a time. Duration, tick time and effect type all come
	// from the definition. The caller still sets the place and the angle if the defaults of the
	// hit do not fit.
	BulletInfo area = cast.Hit(look, at);
	area.justEffect = true;
	area.addLayerOrder = false;
	area.durationTime = cast.definition.durationTime;
	area.tickTimeToEffect = cast.definition.tickTimeToEffect;
	area.skillEffectType = cast.definition.skillEffectType;
	return area;
}

void ArrowRain(SkillCast& cast) {
	// The sound is inside the condition too, so nothing is heard when there is no enemy.
	if (Unit* const at = cast.units.GetRandomEnemy(cast.caster))
		Shoot(cast, Area(cast, Look::FireRain, *at), "crossbow-fire");
}

void BulletBarrage(SkillCast& cast) {
	BulletInfo fan = Area(cast, Look::BulletBarrage, cast.target);
	fan.initPos = cast.caster.GetFirePos();
	// Aims 0.1 above the hit position of the target.
	fan.initTurn = cast.caster.GetFireAngle(cast.target.GetHitPos() + Vector2{0, 0.1f});
	cast.Fire(fan);
}

// A skill of this group is found only through its row, so a new function needs one here as well.
constexpr SkillCastRow missiles[] = {
    {eSkillID::Meteo, &Meteo},
    {eSkillID::BigFireBall, &BigFireBall},
    {eSkillID::SkullMissile, &SkullMissile},
    {eSkillID::DarknessArrow, &DarknessArrow},
    {eSkillID::HeavenlyPunishment, &HeavenlyPunishment},
    {eSkillID::DoubleBullet, &DoubleBullet},
    {eSkillID::Headshot, &Headshot},
    {eSkillID::BindingShot, &BindingShot},
    {eSkillID::MultiPoisonMissile, &MultiPoisonMissile},
    {eSkillID::FireHorse, &FireHorse},
    {eSkillID::WaterHorse, &WaterHorse},
    {eSkillID::MagicArrow, &MagicArrow},
    {eSkillID::RadiantTune, &RadiantTune},
    {eSkillID::MultiShot, &MultiShot},
    {eSkillID::RapidShot, &RapidShot},
    {eSkillID::GrenadeThrow, &GrenadeThrow},
    {eSkillID::ArrowRain, &ArrowRain},
    {eSkillID::BulletBarrage, &BulletBarrage},
};

} // namespace

// Searches the table of this group alone. FindStrike and FindSupport do the same with theirs.
SkillCast::Function SkillCast::FindMissile(eSkillID skillID) {
	return SkillCastRow::Find(missiles, skillID);
}
