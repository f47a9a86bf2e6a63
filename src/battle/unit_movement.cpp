// Where a unit stands, and how it walks out and home.
#include "battle/unit.h"

#include "battle/battle_sources.h"
#include "battle/battle_state.h"
#include "battle/unit_manager.h"
#include "engine/area.h"
#include "engine/clip.h"
#include "engine/game.h"

#include <algorithm>
#include <cmath>

Vector2 Unit::GetCurPos() const {
	return Flat(GetNode()->Position());
}

// Keeps the node's z, so a step over the field leaves its depth as it was.
void Unit::SetCurPos(Vector2 place) {
	GetNode()->SetPosition({place.x, place.y, GetNode()->Position().z});
}

static float Dot(Vector2 a, Vector2 b) {
	return a.x * b.x + a.y * b.y;
}

// Compares the squared distance, so places closer than 0.00001 count as one.
static bool IsSamePlace(Vector2 a, Vector2 b) {
	return Dot(a - b, a - b) < 1e-10f;
}

bool Unit::IsInitPos() const {
	return IsSamePlace(GetCurPos(), initPos);
}

// With neither a target nor anyone to pick, it gives the unit's own place, which means no way to
// go.
Vector2 Unit::GetMoveGoalPos() {
	if (!target && BattleState::Current().IsWalkMode())
		SetTarget(GetEnemy());
	return target ? target->GetCurPos() : GetCurPos();
}

void Unit::MoveTowards() {
	if (IsTargetIsNull(true)) {
		SetCurState(eUnitState::IDLE);
		return;
	}
	PlayAni(eUnitState::MOVE);
	// Asked before Binding, so a bound unit still strikes whoever is within reach.
	if (IsTargetInAttackRange()) {
		SetCurState(CanUseSkill() ? eUnitState::SKILL : eUnitState::ATTACK);
		return;
	}
	if (IsExistEffect(eSkillEffectType::Binding)) {
		PlayAni(eUnitState::IDLE, true);
		return;
	}
	DoFlip();

	const Vector2 place = GetCurPos();
	Vector2 push;
	for (const Ref<Unit>& other : UnitManager::Instance().GetTeam(unitTeam)) {
		if (other == this)
			continue;
		// With radii of 0.3 each the room is 0.65. A neighbour at 0.52 then pushes with 0.13 /
		// 0.65 = 0.2.
		const float room = circleCollider->radius + other->circleCollider->radius + 0.05f;
		const Vector2 away = place - other->GetCurPos();
		const float distance = Length(away);
		// Units on the very same spot give no direction to push in and are skipped.
		if (distance < room && distance > 0.0001f)
			push = push + Normalized(away) * ((room - distance) / room);
	}
	// The outer normalization keeps the pace the same however many neighbours push; they only bend
	// the way.
	const Vector2 direction = Normalized(Normalized(GetMoveGoalPos() - place) + push * 0.5f);
	// After a hitch nobody runs past the target.
	const float step = std::min(FrameTime(), 0.1f);
	SetCurPos(place + direction * (velocity * (Util::IsSpeedBoosted() ? 2.0f : 1.0f) * step));
}

void Unit::DoReturn() {
	PlayAni(eUnitState::IDLE);
	const Vector2 place = GetCurPos();
	const Vector2 direction = Normalized(initPos - place);
	const Vector2 next = place + direction * (velocity * BattleState::Current().GetDeltaTime());
	// Both directions have length one, so a product near -1 means that home now lies behind. From
	// 0.1 right of home, a step of 0.3 ends 0.2 left of it: the product is -1 and the unit is put
	// exactly home, where IsInitPos holds.
	const bool passed = Dot(direction, Normalized(initPos - next)) < -0.9f;
	SetCurPos(passed ? initPos : next);
	if (IsInitPos())
		SetCurState(eUnitState::IDLE);
}

// -- Facing

void Unit::DoFlip() {
	// Outside walk mode the facing stays as it was set.
	if (!BattleState::Current().IsWalkMode() || (unitState != eUnitState::MOVE && !target))
		return;
	const Vector2 goal = unitState == eUnitState::MOVE ? GetMoveGoalPos() : target->GetCurPos();
	SetFlip(goal.x <= GetCurPos().x);
}

void Unit::SetFlip(bool flip) {
	sprite->mirrored = flip;
}

bool Unit::IsFlip() const {
	return sprite->mirrored;
}

// -- Where shots leave and hit

Vector2 Unit::GetHitPos() const {
	const Vector2 place = GetCurPos();
	return IsStageDragon() ? Vector2{place.x, place.y + 0.5f} : place;
}

Vector2 Unit::GetFirePos() const {
	const float side = IsFlip() ? -1 : 1;
	const Vector2 place = GetCurPos();
	switch (unitID) {
	case eUnitID::SeaserpentBoss:
		return place + Vector2{1.1f * side, -0.2f};
	case eUnitID::DragonBoss:
		return place + Vector2{1.5f * side, 0.2f};
	case eUnitID::Thunderguard:
		return place + Vector2{0.1f * side, -0.3f};
	default:
		return place + Vector2{0.3f * side, 0};
	}
}

float Unit::GetFireAngle(Vector2 point) const {
	// Measured from the unit's place, not from GetFirePos, in degrees: 0 points along x, 90 along
	// y.
	const Vector2 way = point - GetCurPos();
	return std::atan2(way.y, way.x) * 57.29578f;
}
