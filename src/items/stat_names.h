#pragma once

#include "data/stats.h"
#include "data/unit_kinds.h"
#include "items/item_id.h"

#include <string>

// What stats are called and do. The attack of whoever works magic is called spell power.
namespace Util {

// `combineAttack` names both kinds of attack.
std::string GetStatName(eStatType stat, bool combineAttack);
std::string GetStatName(eStatType stat, eUnitJob job);
std::string GetStatName(eStatType stat, eItemID itemID);
// Both kinds of attack as "a/b", for gems.
std::string GetStatNameInDetail(eStatType stat);
std::string GetAttackStatName(eUnitID unitID);

// The explanation with an example; of `Max` that of battle power.
std::string GetStatDescription(eStatType stat);

// A rate of an item, "25.0%". Items have it as a fraction, soul items in per cent.
std::string GetStatValueInDetail(eStatType stat, float value, bool isSoulItem);

} // namespace Util
