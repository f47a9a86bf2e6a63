// What a unit decides in each frame, and when its blows land.
#include "battle/unit.h"

#include "battle/battle_state.h"
#include "battle/skill_cast.h"
#include "battle/unit_manager.h"
#include "data/game_mode.h"
#include "engine/clip.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"

#include <algorithm>

using enum eUnitState;

// The order matters: a finished clip first, then the clocks, then invincibility, death and stun,
// each of which ends the frame, and last the action of the state.
void Unit::BattleUpdate() {
	if (!readyToBattle || GameState::Current().IsPause())
		return;
	// Comes before the decisions, so a unit whose blow has ended is IDLE again and can act in this
	// same frame.
	if (animator->Share() >= 1)
		OnClipEnd();
	const float step = BattleState::Current().GetDeltaTime();
	passiveState.time += step;
	// Skills get their time before the checks below, so they go on during a stun. The index stays
	// valid even if the list should grow meanwhile.
	for (size_t i = 0; i < skillList.size(); i++)
		skillList[i]->BattleUpdate(step);
	UpdateColor();

	if (IsInvincible()) {
		if (!IsGoldGoblin() || unitState != HIT)
			DoIdle();
		// Health is filled up every 60 frames, for the gold goblin every 10. Such a unit never
		// gets to the death check below.
		if (FrameNumber() % (IsGoldGoblin() ? 10 : 60) == 0) {
			damageEffectTime = 0;
			sprite->color = Color();
			SetHP(maxHP);
		}
		return;
	}
	if (IsDead()) {
		ProcessDie();
		return;
	}
	// Stands after the death check, so a stun does not hold up dying.
	if (IsStunNow())
		return;
	switch (unitState) {
	case IDLE:
		DoIdle();
		break;
	case MOVE:
		MoveTowards();
		break;
	case RETURN:
		DoReturn();
		break;
	case ATTACK:
		DoAttack();
		break;
	case SKILL:
		DoUseSkill();
		break;
	default: // a clip or the last hour is running
		break;
	}
	// Looks at the state after the switch: whoever has just begun a blow gets no time, nor does a
	// stunned unit, which returned above.
	if (unitState == IDLE || unitState == MOVE || unitState == RETURN)
		sumTimeForAttack += step;
}

void Unit::SetCurState(eUnitState state) {
	// The state is stored first because DoFlip reads it. Invincible units other than the gold
	// goblin are held in IDLE, whatever is asked for.
	unitState = IsInvincible() && !IsGoldGoblin() ? IDLE : state;
	if (unitState == MOVE || unitState == ATTACK || unitState == SKILL)
		DoFlip();
}

// -- Standing

void Unit::DoIdle() {
	PlayAni(IDLE);
	const eUnitState next = BattleState::Current().IsWalkMode() ? DecideOnTheMove() : DecideInPlace();
	if (next != IDLE)
		SetCurState(next);
}

eUnitState Unit::DecideOnTheMove() {
	// Chosen anew in each idle frame, so the unit turns to whoever is nearest now.
	SetTarget(GetEnemy());
	if (IsTargetInAttackRange()) {
		sumTimeForAutoWalk = 0;
		canAutoWalk = false;
		// Does not ask whether the pause between attacks is over; DoAttack and DoUseSkill do, and
		// send the unit back to IDLE if not.
		return CanUseSkill() ? SKILL : ATTACK;
	}
	if (!target)
		return IDLE;
	// Whoever has just fought waits a moment before following.
	constexpr float waitBeforeWalking = 0.6f;
	// Contact with an enemy cleared both values, so the unit stands for 0.6 seconds, about 36
	// frames at 60 a second. After that `canAutoWalk` lets it walk at once until the next contact.
	if (sumTimeForAutoWalk < waitBeforeWalking) {
		sumTimeForAutoWalk += FrameTime();
		return canAutoWalk ? MOVE : IDLE;
	}
	sumTimeForAutoWalk = 0;
	canAutoWalk = true;
	return MOVE;
}

eUnitState Unit::DecideInPlace() {
	if (unitLevelType == eUnitLevelType::StageBoss)
		SetTarget(GetEnemy());
	const bool away = IsMelee() && !IsInitPos();
	// The wait for the next blow is used to prepare a skill. This precedes the target check
	// because TakeNextSkill may change the target or leave none. Melee units with nothing to cast
	// walk home meanwhile.
	if (!CanNormalAttack()) {
		if (!currentSkill && !skillQueue.empty())
			TakeNextSkill();
		if (away && !currentSkill)
			return RETURN;
	}
	if (IsTargetIsNull(true))
		return away ? RETURN : IDLE;
	if (!CanAttack())
		return IDLE;
	if (IsMelee()) {
		// Depends on the order of eSkillType: kinds after ActiveDebuff are cast from where the
		// unit stands, for the others it walks to the target first.
		const bool castsInPlace = currentSkill && currentSkill->definition->skillType > eSkillType::ActiveDebuff;
		return castsInPlace ? SKILL : MOVE;
	}
	return CanUseSkill() ? SKILL : ATTACK;
}

// The queue must not be empty. Kinds of targeting not listed keep the present target.
void Unit::TakeNextSkill() {
	currentSkill = skillQueue.front();
	skillQueue.pop_front();
	const UnitManager& units = UnitManager::Instance();
	switch (currentSkill->definition->targetingType) {
	case eTargetingType::LowMaxHPEnemy:
		SetTarget(units.GetLowMaxHPEnemy(*this));
		break;
	case eTargetingType::MinHPRatioEnemy:
		SetTarget(units.GetLowHPRatioEnemy(*this));
		break;
	case eTargetingType::RandomEnemy:
		SetTarget(units.GetRandomEnemy(*this));
		break;
	default:
		break;
	}
}

// -- Attacking and casting

void Unit::DoAttack() {
	// The target has walked out of reach; dropping it lets DoIdle choose again and follow.
	if (BattleState::Current().IsWalkMode() && !IsTargetInAttackRange()) {
		SetTarget(nullptr);
		SetCurState(IDLE);
		return;
	}
	// The search may replace a fallen target by a living one. From here on `target` is set, as
	// BeginBasic needs it.
	if (!CanAttack() || IsTargetIsNull(true)) {
		SetCurState(IDLE);
		return;
	}
	// Cleared again in OnClipEnd, so the wait counts from the end of the clip.
	sumTimeForAttack = 0;
	DoFlip();
	const bool hasBasicPassive = IsHero() && (GetJob() == eUnitJob::Berserker || GetJob() == eUnitJob::Gunner);
	passiveAttackAction = hasBasicPassive ? passiveState.BeginBasic(target->Id()) : nullptr;
	// Only the clip starts here. The blow lands when its "attack" event reaches OnClipEvent, which
	// asks for this state.
	SetCurState(ATTACKING);
	PlayAni(ATTACK);
}

void Unit::DoUseSkill() {
	if (!CanAttack() || IsTargetIsNull(true)) {
		SetCurState(IDLE);
		return;
	}
	if (!CanUseSkill())
		return;
	// DecideOnTheMove prepares no skill, so in walk mode it is taken here and aimed at the present
	// target.
	if (!currentSkill) {
		currentSkill = skillQueue.front();
		skillQueue.pop_front();
	}
	struct States {
		eUnitState casting, clip;
	};
	static constexpr States states[] = {{CASTING_SKILL1, SKILL1}, {CASTING_SKILL2, SKILL2}, {CASTING_SKILL3, SKILL3}};
	// The index counts from 0, and all from the third skill on share the last clip: index 4
	// becomes 2, which is SKILL3.
	const auto& [casting, clip] = states[std::min(currentSkill->skillIndex, 2)];
	SetCurState(casting);
	PlayAni(clip);
}

void Unit::OnClipEvent(std::string event) {
	if (event != "attack")
		return;
	switch (unitState) {
	case ATTACKING: {
		struct Emission {
			// The flag holds just while ProcessAttack runs and falls however the block is left.
			explicit Emission(bool& flag) : flag(flag) { flag = true; }
			~Emission() { flag = false; }
			bool& flag;
		};
		const Emission emission(passiveBasicEmission);
		ProcessAttack();
		break;
	}
	case CASTING_SKILL1:
	case CASTING_SKILL2:
	case CASTING_SKILL3:
		// Once SetUseSkill has cleared the skill, a further event of the same clip casts nothing.
		if (currentSkill)
			SkillCast::Use(*currentSkill, *this);
		break;
	default:
		break;
	}
}

void Unit::OnClipEnd() {
	switch (unitState) {
	case ATTACKING:
	case CASTING_SKILL1:
	case CASTING_SKILL2:
	case CASTING_SKILL3:
		sumTimeForAttack = 0;
		SetCurState(IDLE);
		break;
	case HIT:
		SetCurState(IDLE);
		break;
	default:
		break;
	}
}

// -- The time between two attacks

void Unit::SetBaseAttackSpeed() {
	// This is a time, so less is quicker: with a slowest of 2 and a haste of 0.25 it becomes 1.5.
	const float slowest = Util::GetDefaultValue(eStatType::Haste);
	baseAttackSpeed = std::clamp(slowest - slowest * GetStatFloatValue(eStatType::Haste),
	                             Util::GetLimitValue(eStatType::Haste), slowest);
}

float Unit::GetAttackSpeed() {
	// Only about one call in three sums up the haste again, so a change may show some calls late.
	if (Game::Current().random.Range(0, 3) == 0)
		SetBaseAttackSpeed();
	const float change = GetEffectValue(eSkillEffectType::AttackSpeedUp) + GetEffectValue(eSkillEffectType::BloodLust) -
	                     GetEffectValue(eSkillEffectType::Chilling);
	const float limit = GetLimitSkillValue(eStatType::Haste);
	const float shortest = Util::GetLimitValue(eStatType::Haste);
	// A change of 0.5 halves the time, one of -1 doubles it. The shortest time is applied once
	// more below, since the passive haste divides afterwards.
	const float time =
	    std::clamp(baseAttackSpeed - baseAttackSpeed * std::clamp(change, -1.0f, limit), shortest, 10.0f);
	return std::max(time / (1 + HeroPassives::Haste(*this)), shortest);
}

float Unit::GetAttackSpeedFps() {
	const float natural = Clip::Named("AttackSE").rate;
	const float gameSpeed = BattleState::Current().GetGameSpeed();
	// Turns negative above 3 seconds; the last clamp then leaves the natural rate.
	const float quickness = 3 - GetAttackSpeed();
	float faster = 0;
	if (!IsHero())
		faster = quickness * 0.5f * std::clamp((gameSpeed - 0.5f) * 0.25f, 1.0f, 3.0f);
	else if (IsMelee())
		faster = quickness / 1.5f * std::clamp((gameSpeed - 0.5f) / 1.5f, 1.0f, 3.0f);
	else
		faster = quickness * 0.5f * std::clamp((gameSpeed - 0.5f) / 3.5f, 1.0f, 3.0f);
	// The game speed counts only above 4.5 for monsters, 2 for melee heroes and 4 for the rest. A
	// melee hero with a time of 1 at normal speed gets 2 / 1.5 = 1.33 on top, so 2.33 times the
	// natural rate.
	return natural + natural * std::clamp(faster, 0.0f, 10.0f);
}

// -- Targets

void Unit::SetTarget(Unit* newTarget) {
	target = newTarget;
	// Stacks last only while the blows go to the same unit.
	if (!newTarget || newTarget->Id() != passiveState.target)
		passiveState.basicStacks = 0;
}

Unit* Unit::GetEnemy() const {
	const UnitManager& units = UnitManager::Instance();
	return unitLevelType == eUnitLevelType::StageBoss ? units.GetRandomEnemyForBoss(*this)
	                                                  : units.GetNearestEnemy(*this);
}

// More than a question: a missing or dead target is replaced, or cleared when no search is wanted.
bool Unit::IsTargetIsNull(bool search) {
	if (target && target->IsAlive())
		return false;
	SetTarget(search ? GetEnemy() : nullptr);
	return !target;
}

bool Unit::IsTargetInAttackRange() const {
	if (!target)
		return false;
	// Outside walk mode shooters reach everybody from their place.
	if (!IsMelee() && !BattleState::Current().IsWalkMode())
		return true;
	return Length(target->GetCurPos() - GetCurPos()) <= defaultAttackRange;
}

bool Unit::IsStunNow() {
	switch (unitLevelType) {
	case eUnitLevelType::DungeonBoss:
	case eUnitLevelType::InfinityDungeonBoss:
	case eUnitLevelType::PersonalBoss:
	case eUnitLevelType::MaterialEnemy:
	case eUnitLevelType::RaidBoss:
		return false;
	default:
		break;
	}
	if (!GameMode::Current().stuns || IsGoldGoblin())
		return false;
	const bool stunned = IsExistEffect(eSkillEffectType::Stun);
	// Also called with false, which lets the clip run on once the stun has ended.
	SetPauseAni(stunned);
	if (stunned)
		DoStopMySpecialSkill();
	return stunned;
}
