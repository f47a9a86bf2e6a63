// How shots fly, and what happens where they land.
#include "battle/bullet.h"

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet_manager.h"
#include "battle/damage_info.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/pooling_manager.h"
#include "engine/area.h"
#include "engine/clip.h"
#include "engine/game.h"
#include "engine/particles.h"
#include "foundation/scene_helpers.h"

#include <algorithm>
#include <cmath>

using Effect = eSkillEffectType;

namespace {

constexpr float degrees = 57.29578f;

// Sprites: arrows, bullets and simple balls.
const bool bulletTemplate = Templates::Register(eGamePrefabType::Bullet, {}, [](Node* node) {
	// Init finds this child by its name, so both places must agree.
	node->AddChild("Trail")->Add<Trail>();
	node->Add<WorldSprite>();
	node->Add<ClipPlayer>();
});

float HeadingOf(Vector2 way) {
	return std::atan2(way.y, way.x) * degrees;
}

float Dot(Vector2 a, Vector2 b) {
	return a.x * b.x + a.y * b.y;
}

// A place of exactly (0, 0) stands for "not given" throughout the shots.
bool IsZero(Vector2 place) {
	return place == Vector2();
}

// What every hit of a shot has in common.
DamageInfo GetHit(const BulletInfo& shot, Unit& unit) {
	DamageInfo hit;
	hit.attacker = shot.attacker;
	hit.target = &unit;
	hit.damageType = shot.damageType;
	hit.damage = shot.damage;
	hit.damageFactor = shot.damageFactor;
	hit.skillID = shot.skillID;
	// A splash carries no effect of its own.
	if (shot.splashDamageType == eSplashDamageType::None) {
		hit.skillEffectType = shot.skillEffectType;
		hit.skillEffectValue = shot.skillEffectValue;
	}
	return hit;
}

// The share of those around the target.
DamageInfo GetSplash(const BulletInfo& shot, Unit& unit) {
	DamageInfo hit = GetHit(shot, unit);
	hit.splashDamageType = eSplashDamageType::SkillSplash;
	hit.splashRate = shot.affectRangeDamageFactor;
	return hit;
}

// Quick battles leave effects a little longer, or nobody would see them.
float GetPlusDelayTime() {
	return BattleState::Current().GetGameSpeed() >= 3 ? 1 : 0;
}

// An effect that sits on a unit.
void PutOn(Unit& unit, BulletInfo effect) {
	// The info comes by value, so one effect can be put on several units, and each copy gets its
	// own target and parent.
	effect.target = &unit;
	effect.parentTransform = unit.GetEffectContainer(effect.containerType);
	BulletManager::Instance().CreateBullet(effect);
}

} // namespace

Bullet::~Bullet() {
	Leave();
}

// Area shots are run by RunArea or RunBarrage. BattleUpdate just counts their time: it neither
// moves them nor ends them by age.
bool Bullet::IsArea() const {
	return bi->groundDamageEffectInfo || bi->skillEffectType == Effect::Blessing ||
	       bi->skillEffectType == Effect::PoisonCloud || bi->skillEffectType == Effect::ArrowRain ||
	       bi->skillEffectType == Effect::BulletBarrage;
}

// -- Places

Vector2 Bullet::GetCurPos() const {
	return Flat(GetNode()->Position());
}

void Bullet::SetCurPos(Vector2 place) {
	GetNode()->SetPosition({place.x, place.y, GetNode()->Position().z});
}

// The point a shot steers to. A living target is followed in the FlyToGoal case; other kinds keep
// the spot that Init stored in the info. Once the target is dead, the goal remembered at the start
// serves, so the shot still lands somewhere.
Vector2 Bullet::GetTargetPos() const {
	if (bi->bulletType == eBulletType::FlyToDirection)
		return bi->targetPos;
	if (!bi->target)
		return IsZero(bi->goalPos) ? bi->initPos : bi->goalPos;
	if (bi->target->IsDead())
		return goalPos;
	return bi->bulletType == eBulletType::FlyToGoal || IsZero(bi->goalPos) ? bi->target->GetHitPos() : bi->goalPos;
}

Vector2 Bullet::GetGoalPos() const {
	// Unlike GetTargetPos, this takes the present place of a living target for the other kinds of
	// shot too.
	return bi->target && bi->target->IsAlive() ? bi->target->GetHitPos() : goalPos;
}

void Bullet::Rotate() {
	// initAngle is the heading that the picture has when unturned: with 45, a shot heading for 90
	// degrees is turned by 45.
	if (!bi->rotationOnFire)
		GetNode()->SetAngles({0, 0, HeadingOf(GetTargetPos() - GetCurPos()) - bi->initAngle});
}

// -- The start

void Bullet::Init(Info info) {
	// The object comes from a pool and may have flown before, so what the last flight left in its
	// fields is reset here.
	bi = std::move(info);
	damagedUnit.clear();
	fired = hitted = playedBulletAni = false;
	autoDestroyTime = sumTimeForDelayFire = sumTimeForCurve = 0;

	// The teams are copied now because they are needed after the attacker or target may have gone,
	// as in SetDamageByBox.
	if (bi->attacker)
		bi->attackerTeam = bi->attacker->unitTeam;
	if (bi->target)
		bi->targetTeam = bi->target->unitTeam;
	const bool flies = bi->bulletType == eBulletType::FlyToGoal || bi->bulletType == eBulletType::CurveToGoal;
	// This must precede the change to bi->goalPos further down: here a goal given by the caller
	// still wins over the target's place.
	goalPos = flies && !IsZero(bi->goalPos) ? bi->goalPos : GetTargetPos();
	firedPos = bi->initPos;
	// A shot with a parent is not placed here. Direct shots begin at the goal, since they do not
	// travel; others begin where they were fired.
	if (!bi->parentTransform)
		SetCurPos(bi->bulletType == eBulletType::Direct && !IsZero(goalPos) && !bi->dontMoveToGoal &&
		                  bi->skillEffectType != Effect::BulletBarrage
		              ? goalPos
		              : firedPos);
	// A finish time of 3 s gives 3.5, or 4.5 in quick battles. 0 means that no end is set yet, and
	// UpdateEffect relies on that.
	if (const float finish = bi->GetFinishTime(); finish > 0 && !IsArea())
		autoDestroyTime = finish + 0.5f + GetPlusDelayTime();
	if (bi->initTurn != 0)
		GetNode()->SetAngles({0, 0, bi->initTurn});
	if (bi->canRotate)
		Rotate();
	else if (bi->bulletType == eBulletType::FlyToDirection && bi->targetPos.x < firedPos.x)
		GetNode()->SetScale({-1, 1, 1}); // seen from the side
	// Fixes the aim at the spot where the target stands now, so a curve keeps its end point even
	// if the target walks on.
	if (bi->target && bi->bulletType != eBulletType::DirectFire)
		bi->goalPos = bi->target->GetHitPos();

	Util::SetLayer(GetNode(), eLayerType::SkillEffect);
	if (IsSprite()) {
		animator = GetNode()->Get<ClipPlayer>();
		// DoDestroy undoes this connection before the object goes back to the pool.
		animator->finished.Connect(this, &Bullet::OnClipEnd);
		// Transparent while the start delay runs; StartFire restores the colour.
		GetNode()->Get<WorldSprite>()->color = {0, 0, 0, 0};
		GetNode()->Child("Trail")->SetActive(bi->showTrail);
		GetNode()->SetScale({bi->bulletScale, bi->bulletScale, 1});
	} else {
		ShowEffect();
	}
	if (!bi->hitSound.empty())
		BattleSignals::Current().sound(bi->hitSound);
	// The damage of this kind comes from the timed call, which is why the updates have no case for
	// it.
	if (bi->bulletType == eBulletType::DirectFire)
		Call(this, bi->delayDamageTime, &Bullet::SetDamageByBox);
	if (bi->effectType == eEffectType::DissonanceAllyShield || bi->effectType == eEffectType::MysticalMelodyAllyShield)
		Call(this, 0.02f, &Bullet::ShowHPBar);
}

void Bullet::ShowEffect() {
	Particles* const particles = GetNode()->Get<Particles>();
	if (!particles)
		return;
	// Arrows fall until the last ones have struck.
	const float share = bi->skillEffectType == Effect::ArrowRain ? 2 : 1;
	// An ArrowRain with a duration of 4 s shows its particles for 8.
	particles->SetDuration(IsArea() ? bi->durationTime * share : -1);
	particles->SetSpeed(bi->simulationSpeed);
	particles->SetSortingOrder(bi->addLayerOrder ? bi->orgSortOrder + 20 : 0);
	particles->Restart();
}

void Bullet::SetPause(bool pause) {
	// Just the particles need telling: the flight stands still by itself, as GetDeltaTime gives 0
	// while the game is paused.
	if (Particles* const particles = GetNode()->Get<Particles>())
		pause ? particles->Pause() : particles->Resume();
}

void Bullet::ShowHPBar() {
	// Reached through a delayed call, when the shot may have ended or the target may have gone.
	if (!bi || !bi->target)
		return;
	bi->target->UpdateHPBar(false);
	bi->target->SetShowHPBar();
}

// Runs once, after the start delay. The order of the tests matters: a barrage also counts as an
// area, so it is asked for first. The last branches act on the target at once, whereas damage
// waits for the updates.
void Bullet::StartFire() {
	fired = true;
	Unit* const target = bi->target.Get();
	if (bi->skillEffectType == Effect::BulletBarrage) {
		RunBarrage(bi);
	} else if (IsArea()) {
		RunArea(bi);
	} else if (IsSprite()) {
		GetNode()->Get<WorldSprite>()->color = Color();
		animator->Play(bi->ani);
	} else if (target && bi->skillEffectType == Effect::Clean) {
		target->RemoveDebuff();
	} else if (target && bi->skillEffectType == Effect::BloodLust) {
		target->StartUpScale(bi->GetFinishTime(), 0.1f);
	} else if (target && bi->skillEffectType == Effect::Gigantic) {
		target->StartUpScale(bi->GetFinishTime(), 0.2f);
	} else if (target && bi->skillEffectType == Effect::DotHeal) {
		// Part of a second counts as a whole one: 4.2 is passed as 5.
		target->StartDotHeal(bi->attacker.Get(), bi->skillEffectValue, int32_t(std::ceil(bi->GetFinishTime())), bi);
	}
}

// -- One step

void Bullet::BattleUpdate() {
	const float step = BattleState::Current().GetDeltaTime();
	if (!fired) {
		if (sumTimeForDelayFire < bi->startDelayTime)
			sumTimeForDelayFire += step;
		else
			StartFire();
		// The frame that fires the shot does not move it; the flight begins with the next one.
		return;
	}
	constexpr float usualLife = 30;
	// Ends shots that never arrive. Both limits must be passed, so a finish time of 45 s is
	// honoured beyond the usual 30.
	if (!IsArea() && bi->sumTime >= usualLife && bi->sumTime >= bi->GetFinishTime()) {
		DoDestroy(false);
		return;
	}
	bi->sumTime += step;
	if (IsArea())
		return;
	if (IsSprite())
		UpdateBullet(step);
	else
		UpdateEffect(step);
}

void Bullet::UpdateBullet(float step) {
	// After the hit the sprite stays in place while its finishing clip plays; OnClipEnd then ends
	// it.
	if (hitted || playedBulletAni)
		return;
	if (bi->realTimeRotate)
		Rotate();
	switch (bi->bulletType) {
	case eBulletType::FlyToGoal:
		FlyBulletToGoal(step);
		break;
	case eBulletType::FlyToDirection:
		FlyToDirection(step);
		break;
	case eBulletType::CurveToGoal:
		if (FlyCurve(step))
			SetDamageByBullet();
		break;
	default:
		break;
	}
}

void Bullet::UpdateEffect(float step) {
	// Stands before the check for a hit, because an effect that has done its damage must still run
	// out its time.
	if (autoDestroyTime > 0) {
		autoDestroyTime -= step;
		if (autoDestroyTime <= 0) {
			DoDestroy(false);
			return;
		}
	}
	if (hitted)
		return;
	if (bi->rotationOnFire)
		GetNode()->Turn({0, 0, step / 0.2f * 360});
	switch (bi->bulletType) {
	case eBulletType::Direct: {
		hitted = true;
		// Damage can end this shot, and the pooled object may even carry a new one afterwards.
		// Holding the info keeps its data alive, and comparing it with bi tells whether the object
		// still belongs to this shot.
		const Info shot = bi;
		if (!bi->justEffect)
			SetDamageByEffect();
		if (bi == shot && autoDestroyTime == 0)
			autoDestroyTime = GetPlusDelayTime() + 2;
		break;
	}
	case eBulletType::FlyToGoal:
		FlyEffectToGoal(step);
		break;
	case eBulletType::FlyToDirection:
		if (bi->isPiercing)
			FlyToDirection(step);
		break;
	case eBulletType::CurveToGoal:
		if (FlyCurve(step)) {
			// Marked before the damage, so that a further update cannot strike again.
			hitted = true;
			const Info shot = bi;
			SetDamageByEffect();
			if (bi == shot)
				DoDestroy(false);
		}
		break;
	default:
		break;
	}
}

void Bullet::FlyBulletToGoal(float step) {
	const Vector2 place = GetCurPos();
	if (Length(GetGoalPos() - place) <= 0.1f) {
		SetDamageByBullet();
		return;
	}
	const Vector2 way = Normalized(GetTargetPos() - place);
	const Vector2 next = place + way * (step * bi->velocity);
	// If the directions before and after the step oppose each other, the goal was overshot. From
	// 0.3 away, a step of 0.5 would end 0.2 behind it; the shot is put on the goal instead and
	// hits on the next update.
	const bool passed = Dot(way, Normalized(GetTargetPos() - next)) <= 0;
	SetCurPos(passed ? GetGoalPos() : next);
}

void Bullet::FlyEffectToGoal(float step) {
	const Vector2 place = GetCurPos();
	const Vector2 goal = GetTargetPos();
	const Vector2 way = Normalized(goal - place);
	const Vector2 next = place + way * (step * bi->velocity);
	const Vector2 rest = Normalized(goal - next);
	// Flies on until the step would carry it past the goal, when the two directions oppose each
	// other and the product is near -1. Two zero directions mean that it already stands on the
	// goal. Unlike a sprite, it hits in this same frame.
	if (!(IsZero(way) && IsZero(rest)) && Dot(way, rest) > -0.95f) {
		SetCurPos(next);
		return;
	}
	SetCurPos(goal);
	hitted = true;
	const Info shot = bi;
	SetDamageByEffect();
	if (bi == shot)
		DoDestroy(false);
}

void Bullet::FlyToDirection(float step) {
	// The direction is taken once and kept, so the shot flies straight on past the point it was
	// aimed at.
	if (IsZero(bi->flyDirection))
		bi->flyDirection = Normalized(GetTargetPos() - GetCurPos());
	SetCurPos(GetCurPos() + bi->flyDirection * (step * bi->velocity));
	const Info shot = bi;
	// Worked out before the damage, which may end the shot and clear bi. Effects end more than 20
	// away from the attacker, or when the attacker is gone.
	const bool gone = !IsSprite() && (!bi->attacker || Length(GetCurPos() - bi->attacker->GetHitPos()) > 20);
	// Beyond maxFlyDistance a sprite still moves but hits nobody; the age limit in BattleUpdate
	// removes it.
	if (!IsSprite() || Length(GetCurPos() - firedPos) < bi->maxFlyDistance)
		DamagePassed();
	if (gone && bi == shot)
		DoDestroy(false);
}

void Bullet::DamagePassed() {
	const Info shot = bi;
	if (!shot->attacker)
		return;
	const Vector2 place = GetCurPos();
	// A hit can call new enemies to the field.
	const std::vector<Ref<Unit>>& enemies = UnitManager::Instance().GetTeam(shot->attacker->GetEnemyTeam());
	for (size_t i = 0; i < enemies.size(); i++) {
		Unit* const unit = enemies[i].Get();
		if (unit->IsDead())
			continue;
		// Sprites are measured against the point where a unit is hit, effects against the place
		// where it stands.
		const Vector2 at = IsSprite() ? unit->GetHitPos() : unit->GetCurPos();
		if (Length(at - place) >= shot->affectRange ||
		    std::find(damagedUnit.begin(), damagedUnit.end(), unit) != damagedUnit.end())
			continue;
		// Noted before the damage is dealt: a shot stays in reach for several frames but may hurt
		// a unit once.
		damagedUnit.emplace_back(unit);
		DamageInfo hit = GetHit(*shot, *unit);
		if (!IsSprite()) {
			hit.isPiercing = true;
			hit.piercingIncreaseDamageFactor = shot->piercingIncreaseDamageFactor;
		}
		SetDamage(shot, std::move(hit));
		// The hit has ended this shot, so the remaining enemies are no longer its concern.
		if (bi != shot)
			return;
	}
}

bool Bullet::FlyCurve(float step) {
	sumTimeForCurve = std::clamp(sumTimeForCurve + step, 0.0f, bi->timeToGoal);
	const Vector2 goal = GetTargetPos();
	// The arc rises 1 higher when the goal lies above the attacker.
	const bool upwards = bi->attacker && bi->attacker->GetCurPos().y < goal.y;
	const float share = sumTimeForCurve / bi->timeToGoal * BattleState::Current().GetGameSpeed();
	const Vector2 next = Util::Bezier(firedPos, goal, share, bi->curveHeight + (upwards ? 1 : 0));
	// The turn follows the step just about to be made, so it must be computed before the place
	// changes.
	GetNode()->SetAngles({0, 0, HeadingOf(next - GetCurPos()) - bi->initAngle});
	SetCurPos(next);
	// The exact comparison works because the clamp above yields timeToGoal itself at the end.
	return sumTimeForCurve == bi->timeToGoal;
}

// -- Hits

static void ShowFinishEffect(const BulletInfo& shot) {
	if (shot.finishEffect == eEffectType::None)
		return;
	BulletInfo effect = EffectManager::GetBulletInfo(shot.finishEffect);
	// Without this mark the effect would deal damage and run a finish of its own.
	effect.justEffect = true;
	effect.finishTime = 2;
	effect.skillName = shot.skillName;
	effect.skillEffectDesc = shot.skillEffectDesc;
	effect.initPos = shot.target ? shot.target->GetCurPos() : shot.goalPos;
	effect.orgSortOrder = 20;
	BulletManager::Instance().CreateBullet(effect);
}

void Bullet::OnClipEnd() {
	// A ball of magic bursts where it has hit.
	if (bi && playedBulletAni)
		DoDestroy(false);
}

void Bullet::SetDamageByBullet() {
	const Info shot = bi;
	// Stops the flight before the damage runs and lets OnClipEnd know that the next finished clip
	// is the burst.
	playedBulletAni = true;
	if (!shot->finishAni.empty())
		animator->PlayOnce(shot->finishAni);
	if (Unit* const target = shot->target.Get()) {
		SetDamage(shot, GetHit(*shot, *target));
		if (shot->affectRange > 0 && shot->affectRangeDamageFactor > 0)
			for (Unit* unit : UnitManager::Instance().GetInRangeSameTeamUnit(*target, shot->affectRange))
				SetDamage(shot, GetSplash(*shot, *unit));
		ShowFinishEffect(*shot);
	}
	// With a finishing clip, the shot is kept until that clip ends.
	if (bi == shot && shot->finishAni.empty())
		DoDestroy(false);
}

// Everybody who stands in the box before the caster.
void Bullet::SetDamageByBox() {
	const Info shot = bi;
	if (!shot)
		return;
	hitted = true;
	autoDestroyTime = GetPlusDelayTime() + 2;
	BoxArea* const box = GetNode()->GetOrAdd<BoxArea>();
	// The box reaches 7 forward from the node: its centre lies at 3.5, so that its near edge is at
	// the caster's end. It turns with the node.
	box->size = {7, 1.2f};
	box->center = {box->size.x / 2, 0};
	for (const CircleArea* body : box->Touched(1u << int(eLayerType::Unit))) {
		Unit* const unit = body->GetNode()->GetInParents<Unit>();
		if (unit && unit->unitTeam != shot->attackerTeam)
			SetDamage(shot, GetHit(*shot, *unit));
	}
}

// Three ways to choose who is struck: a black hole takes the target team around the place where it
// was fired, a shot with a target takes that unit's team around it, and one without takes the
// attacker's enemies around the goal. With neither target nor attacker nobody is hit.
void Bullet::SetDamageAround(const Info& shot, bool withFixedDamage) {
	const UnitManager& units = UnitManager::Instance();
	const bool blackHole = shot->skillID == eSkillID::BlackHole;
	UnitManager::Units around;
	if (blackHole)
		around = units.GetInRangeSameTeamUnit(shot->targetTeam, firedPos, shot->affectRange);
	else if (shot->target)
		around = units.GetInRangeSameTeamUnit(*shot->target, shot->affectRange);
	else if (shot->attacker)
		around = units.GetInRangeEnemyTeamUnit(*shot->attacker, shot->goalPos, shot->affectRange);
	for (Unit* unit : around) {
		// Should the target be among those found, it gets the full hit and the others the reduced
		// share.
		DamageInfo hit = shot->target == unit ? GetHit(*shot, *unit) : GetSplash(*shot, *unit);
		hit.fixedDamageRate = withFixedDamage ? shot->fixedDamage : 0;
		SetDamage(shot, std::move(hit));
	}
}

void Bullet::SetDamageByEffect() {
	const Info shot = bi;
	Unit* const target = shot->target.Get();
	if (target) {
		// A black hole skips the single hit, as it strikes through its circle.
		if (shot->skillID != eSkillID::BlackHole) {
			DamageInfo hit = GetHit(*shot, *target);
			hit.healType = shot->healType;
			hit.healAmount = shot->healAmount;
			hit.skillEffectValue = shot->skillEffectValue;
			hit.ignoreArmorRate = shot->ignoreArmorRate;
			hit.fixedDamageRate = shot->fixedDamage;
			SetDamage(shot, std::move(hit));
		}
		const bool splashes = shot->skillType == eSkillType::Active || shot->skillType == eSkillType::Passive ||
		                      shot->skillType == eSkillType::ActiveStand;
		if (shot->affectRange > 0 && shot->affectRangeDamageFactor > 0 && splashes) {
			// Written to the shared info after the direct hit was built: from here on GetHit
			// leaves out the skill's effect, so those around take damage without it.
			shot->splashDamageType = eSplashDamageType::SkillSplash;
			SetDamageAround(shot, true);
		}
	} else if (shot->affectRange > 0) {
		SetDamageAround(shot, false);
	}
	RunFinishEffect(shot, shot->skillID == eSkillID::BlackHole || !target ? shot->targetTeam : target->unitTeam);
}

void Bullet::SetDamage(const Info& shot, DamageInfo hit) {
	if (shot->justEffectBullet || !hit.target)
		return;
	hit.passiveAction = shot->passiveAction;
	hit.cause = shot;
	// Taken before the hit is moved away, because the unit is needed again for the effect after
	// the damage.
	const Ref<Unit> unit = hit.target;
	unit->SetDamage(std::move(hit));
	if (shot->afterDamageEffect)
		RunAfterDamageEffect(shot, *unit);
	if (!shot->fireNextTarget || !shot->target)
		return;
	if (Unit* const next = UnitManager::Instance().GetNearestUnit(*shot->target)) {
		BulletInfo again = *shot;
		// The copy may not jump again, so a shot passes on to one further unit for each hit.
		again.fireNextTarget = false;
		again.initPos = shot->target->GetHitPos();
		// Cleared because Init would prefer an old goal to the place of the new target.
		again.goalPos = {};
		again.target = next;
		BulletManager::Instance().CreateBullet(again);
	}
}

// -- What a shot leaves behind

static BulletInfo MakeDebuff(const BulletInfo& shot, eEffectType type, Effect kind, float seconds) {
	BulletInfo effect = EffectManager::GetBulletInfo(type);
	effect.attacker = shot.attacker;
	effect.passiveAction = shot.passiveAction;
	effect.skillName = shot.skillName;
	effect.skillEffectDesc = shot.skillEffectDesc;
	effect.skillEffectType = kind;
	effect.buffType = eBuffType::Debuff;
	// Interruptions share this function but do not count as stuns.
	effect.isStunEffect = kind == Effect::Stun;
	effect.justEffect = true;
	effect.finishTime = seconds;
	return effect;
}

void Bullet::RunFinishEffect(const Info& shot, eUnitTeam team) {
	if (shot->justEffect)
		return;
	const Vector2 place = Flat(GetNode()->WorldPosition());
	const float seconds = shot->finishSkillEffectValue;
	// Units that cannot be stunned are spared interruptions by this path too, not just stuns.
	const auto putAround = [&](const BulletInfo& effect) {
		for (Unit* unit : UnitManager::Instance().GetInRangeSameTeamUnit(team, place, shot->affectRange))
			if (unit->CanStun())
				PutOn(*unit, effect);
	};
	// A shot that has lost its target stuns nobody.
	const bool lost = !shot->target && shot->skillID != eSkillID::BlackHole;
	// A lost target or a missing finish effect turns the choice into None and so leads to the
	// default branch. The debuff cases return early and show their own effect in place of the
	// finishing one.
	switch (lost || shot->finishEffect == eEffectType::None ? Effect::None : shot->finishSkillEffectType) {
	case Effect::HeadShotInterruptSkillCasting:
		if (shot->target)
			PutOn(*shot->target,
			      MakeDebuff(*shot, eEffectType::InterruptSkillCasting, shot->finishSkillEffectType, seconds));
		return;
	case Effect::InterruptSkillCasting:
		putAround(MakeDebuff(*shot, eEffectType::InterruptSkillCasting, shot->finishSkillEffectType, seconds));
		return;
	case Effect::Stun:
		putAround(MakeDebuff(*shot, eEffectType::StunEffect, Effect::Stun, seconds));
		return;
	default:
		break;
	}
	ShowFinishEffect(*shot);
	for (const Info& effect : shot->otherFinishEffectList)
		BulletManager::Instance().CreateBullet(*effect);
}

void Bullet::RunAfterDamageEffect(const Info& shot, Unit& damaged) {
	const AfterDamageEffectInfo& after = *shot->afterDamageEffect;
	BulletInfo effect = EffectManager::GetBulletInfo(after.effectType);
	effect.attacker = shot->attacker;
	effect.passiveAction = shot->passiveAction;
	effect.justEffect = true;
	effect.atlas = after.atlas;
	effect.skillIcon = after.icon;
	effect.skillType = after.skillType;
	effect.initPos = after.goalPos;
	effect.groundDamageEffectInfo = after.groundDamageEffectInfo;
	effect.skillEffectType = after.skillEffectType;
	effect.skillEffectValue = after.skillEffectValue;
	effect.skillID = shot->skillID;
	// An effect from a weapon's splash brings its own name and text; others take those of the
	// shot.
	const bool ofWeapon = after.splashDamageType == eSplashDamageType::AttackSplash;
	effect.skillName = ofWeapon ? after.skillName : shot->skillName;
	effect.skillEffectDesc = ofWeapon ? after.skillEffectDesc : shot->skillEffectDesc;
	const bool debuff = after.skillType == eSkillType::Debuff || after.skillType == eSkillType::ActiveDebuff;
	if (debuff || after.skillEffectType == Effect::MinorHealBuff) {
		effect.buffType = debuff ? eBuffType::Debuff : eBuffType::Buff;
		effect.finishTime = after.skillEffectDurationTime;
		effect.isStunEffect =
		    debuff && (after.skillEffectType == Effect::Stun || after.skillEffectType == Effect::Stun2);
	}
	// An effect with a goal of its own is set down there and not attached to the damaged unit.
	if (!IsZero(after.goalPos)) {
		BulletManager::Instance().CreateBullet(effect);
		return;
	}
	const bool spreads =
	    after.skillEffectType == Effect::Chilling || after.skillEffectType == Effect::LightExplosionHitRateDebuff;
	// Spreading starts from the target alone. Otherwise each unit hit by the splash would put the
	// effect on its neighbours again.
	if (spreads && shot->target != &damaged)
		return;
	PutOn(damaged, effect);
	if (spreads && shot->affectRange > 0)
		for (Unit* unit : UnitManager::Instance().GetInRangeSameTeamUnit(damaged, shot->affectRange))
			PutOn(*unit, effect);
}

// -- The end

void Bullet::DoDestroy(bool force) {
	// A second call finds no info and does nothing. A finish time of -1 marks a shot that ends by
	// force alone.
	if (!bi || (!force && bi->finishTime == -1))
		return;
	// The info is taken out first: whatever runs below, and callers comparing bi with their copy,
	// must see that this shot is over.
	const Info shot = std::move(bi);
	bi = nullptr;
	// Delayed calls and running tasks must stop before the object is returned, or they would act
	// on its next shot.
	StopAllTasks(this);
	CancelAll(this);
	if (animator)
		animator->finished.Disconnect(this);
	BulletManager& bullets = BulletManager::Instance();
	// The manager gets the info as an argument, since bi is already empty.
	bullets.Forget(*this, *shot);
	// From here the object may be handed out again, even by the CreateBullet below, so the rest
	// works with locals.
	poi->DoReturn();
	// A forced end starts no follow-up shot, but the rest of a shield still heals.
	if (!force && shot->finishBulletInfo) {
		BulletInfo next = *shot->finishBulletInfo;
		next.attackerTeam = shot->attackerTeam;
		next.targetTeam = shot->targetTeam;
		bullets.CreateBullet(next);
	}
	// What is left of a shield heals.
	Unit* const target = shot->target.Get();
	if (target && shot->shieldAmount > 0) {
		DamageInfo heal;
		heal.attacker = heal.target = target;
		heal.damageType = eDamageType::Heal;
		heal.healType = eHealType::BasedOnShieldRemainAmount;
		heal.cause = shot;
		heal.skillID = shot->skillID;
		heal.skillEffectType = shot->skillEffectType;
		// The heal is worth what the shield had left: with 120 unspent, 120 is passed as its
		// value.
		heal.skillEffectValue = float(shot->shieldAmount);
		target->SetDamage(std::move(heal));
	}
}
