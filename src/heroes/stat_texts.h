#pragma once

#include "data/stats.h"
#include "foundation/enum.h"

#include <string>
#include <vector>

class UserCharacterInfo;

// A number of a hero in one line, and on request the sources that it is made of.
struct EffectValueInfo {
	std::string title;   // empty when there is nothing to tell
	std::string heading; // the same above the sources, for rates with their cap
	std::vector<std::string> detailInfoList;
	bool isStat = false;

	std::string GetDetails() const;
};

// What heroes can do besides their stats.
ENUM(eApplyEffectTypeForHero, HPRecoveryWhenAttack, HPRecoveryWhenDamaged, IgnoreTargetArmor, AllSkillLevelIncrease,
     SkillDamageIncrease)

namespace Util {

EffectValueInfo GetEffectInfo(const UserCharacterInfo& hero, eApplyEffectTypeForHero type);
EffectValueInfo GetStatEffectInfo(const UserCharacterInfo& hero, eStatType stat, bool onIsland);

} // namespace Util
