#pragma once

#include "data/unit_kinds.h"
#include "heroes/skill_kinds.h"

#include <cstdint>

class SkillData;

// The unit that casts a skill, as far as the skill asks of it.
class SkillCaster {
public:
	virtual ~SkillCaster() = default;
	virtual eUnitClass GetClass() const = 0;
	virtual int64_t GetAttack() const = 0;
	virtual float GetCooldownReduction() const = 0;
	virtual bool IsExistEffect(eSkillEffectType type) const = 0;
	virtual void CastSkill(SkillData& skill) = 0;
};
