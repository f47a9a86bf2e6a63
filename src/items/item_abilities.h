#pragma once

#include "data/item_kinds.h"
#include "data/skill_record.h"
#include "data/stats.h"
#include "data/unit_kinds.h"

#include <cstdint>

enum class eItemID : int32_t;

// What raid items, talismans and enchanted weapons can do, whichever item does it.
namespace Util {

// -- Talismans

eTalismanStatType GetTalismanStatType(eItemSpecialAbility ability);
// The stat that an ability raises, by a number or a rate; `Max` when it raises none.
eStatType GetTalismanAbilityTypeToStatType(eItemSpecialAbility ability);
// Else the value is a rate in tenths of a per cent.
bool IsTalismanIntValue(eItemSpecialAbility ability);
// The only job that the ability is for; `Max` when it is for all.
eUnitJob GetTalismanExclusiveJob(eItemSpecialAbility ability);
// What raises a skill of a job, from 1 to 5, or all of them with 6.
eItemSpecialAbility GetJobSkillAbility(eUnitJob job, int32_t skill);
// The one skill that the ability raises.
eSkillID GetSkillID(eItemSpecialAbility ability);

// -- Raid items: the share of the health or of the damage that comes back, in per cent. The item has the chance for it.
int32_t GetItemSpecialAbilityBaseValuePercentage(eItemSpecialAbility ability);

// -- Magic scrolls

// How strong the ability is, as a fraction.
float GetItemAbilityValueFactor(eItemAbility ability);
int32_t GetItemAbilityValuePercentage(eItemAbility ability);
eItemID GetAbilityItemID(eItemAbility ability);
// `None` for what is no scroll.
eItemAbility GetScrollAbility(eItemID magicScroll);

} // namespace Util
