/*
 * Answers how an effect counts for its carrier and how long it still lasts, reckoned anew at each
 * call from the record and its target.
 */
#include "battle/bullet_info.h"

#include "battle/unit.h"

#include <algorithm>

eBuffType BulletInfo::GetAppliedBuffType() const {
	const bool helps = buffType == eBuffType::Buff || (buffType == eBuffType::BuffAndDebuff && attacker && target &&
	                                                   attacker->unitTeam == target->unitTeam);
	return helps ? eBuffType::Buff : eBuffType::Debuff;
}

bool BulletInfo::IsDecreasedEffectTime() const {
	return GetAppliedBuffType() == eBuffType::Debuff && target;
}

float BulletInfo::GetFinishTime() const {
	return IsDecreasedEffectTime() ? target->GetDebuffDuration(finishTime, IsStunEffect()) : finishTime;
}

float BulletInfo::GetRemainTime() const {
	// A buff whose finishTime is 0 or -1 gives 0 here, so 0 doesn't mean that it is over.
	return std::clamp(GetFinishTime() - sumTime, 0.0f, 9999.0f);
}

bool BulletInfo::IsStunEffect() const {
	return isStunEffect || skillEffectType == eSkillEffectType::Stun || skillEffectType == eSkillEffectType::Stun2;
}
