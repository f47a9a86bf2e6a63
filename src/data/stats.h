#pragma once

#include "foundation/enum.h"

#include <cstdint>

// What heroes, monsters, items, soul items, runes and artifacts have. The first four are whole numbers; the others are
// rates, shown as percentages.
ENUM(eStatType, Attack, Stamina, Defence, MagicDefence, Resist, Evade, Critical, Haste, Cooltime, CriticalDamage, Hit,
     Tough, DamageReduce, MagicDamageReduce, Max)

namespace Util {

bool IsLongValueType(eStatType stat);

// The seconds between two attacks for `Haste`, else 0.
float GetDefaultValue(eStatType stat);
// How far the bonuses of a stat can change its base value; 0 for a stat without a limit. For `Haste` it is the shortest
// time between two attacks.
float GetLimitValue(eStatType stat);
// The most that all bonuses of a stat count together; 0 for whole numbers. `bonus` is what the place in the ranking
// adds for the owner (`GetTopRankerPlusMaxFloatValue`).
float GetLimitSkillValue(eStatType stat, float bonus = 0);
float GetLimitSkillValuePercent(eStatType stat, float bonus = 0);

// The seconds between two attacks that a fraction of `Haste` saves.
float GetDecreasedHaste(float haste);

} // namespace Util
