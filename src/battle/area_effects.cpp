// Shots that stay on the field and work again and again. They wait while the battle is paused.
#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet.h"
#include "battle/damage_info.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "engine/area.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/numbers.h"

#include <algorithm>
#include <cmath>

using Effect = eSkillEffectType;

namespace {

// How often an area works, and how far it reaches.
struct Ticks {
	float interval;
	int32_t count;
	float range;
	// Time gathered towards the next tick. A start above 0 brings only the first tick forward.
	float clock = 0;
};

Ticks GetTicks(const BulletInfo& shot) {
	// A ground effect goes before the skill's own values. Its count is rounded up, so a last
	// partial interval still gives a tick: 1 second at 0.3 gives 4, where the plain division below
	// would give 3.
	if (const GroundDamageEffectInfo* const ground = shot.groundDamageEffectInfo.get())
		return {ground->damagePerTickTime, int32_t(std::ceil(ground->durationTime / ground->damagePerTickTime)),
		        ground->damageAffectRange};
	const float interval = shot.tickTimeToEffect;
	// A poison cloud works three times, whatever its durationTime says.
	if (shot.skillEffectType == Effect::PoisonCloud)
		return {interval, 3, shot.affectRange};
	// Arrow rain starts with part of its first interval already gone, less so at higher game
	// speed. At speed 1 the clock starts at 0.4, so with an interval of 0.5 the first hit comes
	// after 0.1; at speed 3 there is no head start.
	const float start =
	    shot.skillEffectType == Effect::ArrowRain ? 0.2f * (3 - BattleState::Current().GetGameSpeed()) : 0;
	return {interval, int32_t(shot.durationTime / interval), shot.affectRange, start};
}

bool IsHalfImmuneToPoison(eUnitLevelType level) {
	return level == eUnitLevelType::StageBoss || level == eUnitLevelType::DungeonBoss ||
	       level == eUnitLevelType::InfinityDungeonBoss || level == eUnitLevelType::WorldBoss;
}

DamageInfo GetHit(const BulletInfo& shot, Unit& unit) {
	DamageInfo hit;
	hit.attacker = shot.attacker;
	hit.target = &unit;
	hit.skillID = shot.skillID;
	hit.skillEffectType = shot.skillEffectType;
	hit.skillEffectValue = shot.skillEffectValue;
	hit.ignoreArmorRate = shot.ignoreArmorRate;
	// Tested first, since a shot with a ground effect keeps its own skillEffectType and could
	// otherwise fall into a later branch. A skillEffectValue of 0.5 and a blow of 1000 burn for
	// 500 per tick.
	if (const GroundDamageEffectInfo* const ground = shot.groundDamageEffectInfo.get()) {
		hit.damageType = eDamageType::PhysicsDamage;
		// The ground burns with a share of the damage that the blow did.
		hit.damage = Util::ToLong(shot.skillEffectValue * float(ground->damage));
		hit.damageFactor = 1;
		hit.skillEffectType = Effect::HeavenlyPunishmentGroundDamage;
	} else if (shot.skillEffectType == Effect::Blessing) {
		hit.damageType = eDamageType::Heal;
		hit.healType = eHealType::BasedOnTargetMaxHP;
	} else if (shot.skillEffectType == Effect::PoisonCloud) {
		hit.damageType = eDamageType::MagicDamage;
		// Bosses take a fifth of the poison: a value of 10 becomes 2. Only this hit is changed,
		// not the shot, so other units in the cloud still get the full value.
		if (IsHalfImmuneToPoison(unit.unitLevelType))
			hit.skillEffectValue *= 0.2f;
	} else {
		hit.damageType = shot.damageType;
		hit.damage = shot.damage;
		hit.damageFactor = shot.damageFactor;
		hit.skillEffectType = Effect::ArrowRain;
	}
	return hit;
}

} // namespace

void Bullet::HitArea(const Info& shot, float range) {
	// The attacker can be gone while the area remains. Its ticks then pass without effect, as the
	// team to hit is found through it.
	const Unit* const attacker = shot->attacker.Get();
	const bool heals = shot->skillEffectType == Effect::Blessing;
	if (!attacker)
		return;
	const eUnitTeam team = heals ? attacker->unitTeam : attacker->GetEnemyTeam();
	for (Unit* unit : UnitManager::Instance().GetRangeInUnit(GetCurPos(), range, team))
		if (unit->IsAlive())
			SetDamage(shot, GetHit(*shot, *unit));
}

Task<> Bullet::RunArea(Info shot) {
	Ticks ticks = GetTicks(*shot);
	for (int32_t done = 0; done < ticks.count;) {
		// Held at the interval, so a long frame or a large head start gives one tick and not
		// several.
		ticks.clock = std::clamp(ticks.clock + BattleState::Current().GetDeltaTime(), 0.0f, ticks.interval);
		co_await NextFrame();
		if (ticks.clock < ticks.interval)
			continue;
		// Time beyond the interval is dropped, not carried over, so the spacing never gets shorter
		// than the interval.
		ticks.clock = 0;
		done++;
		HitArea(shot, ticks.range);
	}
	co_await Seconds(1);
	DoDestroy(true);
}

// A fan of bullets before the gunner. Whoever stands close is hit more easily.
void Bullet::FireVolley(const Info& shot, Vector2 from) {
	constexpr float range = 8, halfFan = 6, closeRange = 2, widerWhenClose = 15;
	constexpr float degrees = 57.29578f;
	const Unit* const attacker = shot->attacker.Get();
	if (!attacker)
		return;
	const Vector2 axis = Flat(GetNode()->Right());
	for (Unit* unit : UnitManager::Instance().GetEnemies(*attacker)) {
		const Vector2 way = unit->GetHitPos() - from;
		const float distance = Length(way);
		// The collider's radius is added, so a unit counts as soon as its edge is in reach: one
		// with radius 0.5 can be hit from 8.5 away.
		if (distance > range + unit->circleCollider->WorldRadius())
			continue;
		const Vector2 direction = Normalized(way);
		// Rounding can push the product of two unit vectors just past 1, where acos gives no
		// number, hence the clamp.
		const float angle = std::acos(std::clamp(direction.x * axis.x + direction.y * axis.y, -1.0f, 1.0f)) * degrees;
		// The fan spans 6 degrees to either side, or 21 for units nearer than 2. At 10 degrees off
		// the axis, a unit at distance 1 is hit and one at distance 5 is not.
		if (angle <= halfFan + (distance < closeRange ? widerWhenClose : 0))
			SetDamage(shot, GetHit(*shot, *unit));
	}
}

Task<> Bullet::RunBarrage(Info shot) {
	constexpr int32_t volleys = 8;
	BattleSignals& signals = BattleSignals::Current();
	const BattleState& battle = BattleState::Current();
	const Vector2 from = shot->initPos;
	const float interval = shot->tickTimeToEffect;
	signals.sound("Shot 2");
	// Starts full, so the first volley goes off on the first frame that is not paused.
	float clock = interval;
	for (int32_t done = 0; done < volleys;) {
		co_await NextFrame();
		// A paused frame neither moves the clock nor plays the sound, so the barrage resumes where
		// it stopped.
		if (GameState::Current().IsPause())
			continue;
		clock = std::min(clock + battle.GetDeltaTime(false), interval);
		if (clock >= interval) {
			clock = 0;
			done++;
			FireVolley(shot, from);
		}
		if (FrameNumber() % 10 == 0)
			signals.sound("Shot 2");
	}
	co_await Seconds(1);
	DoDestroy(true);
}
