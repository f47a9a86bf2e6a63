#include "battle/skill_data.h"
#include "battle/unit.h"

void SkillData::SetAndUseSkill(Unit& unit) {
	if (isHeroPassive)
		return;
	// Without a target it waits for the next one.
	if (unit.IsTargetIsNull(false)) {
		unit.SetCurState(eUnitState::IDLE);
		return;
	}
	SetUseSkill();
	unit.SetUseSkill();
}
