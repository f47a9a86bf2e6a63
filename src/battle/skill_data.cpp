/*
 * Builds one shared definition for each skill id, links a SkillData to its entry, and adds up the
 * gold that a skill's levels have cost.
 */
#include "battle/skill_data.h"

#include "data/server_prefab_data.h"
#include "foundation/numbers.h"
#include "heroes/user_character_info.h"

#include <cmath>

namespace {

// The gold that reaches this level. It fell once, and a marker tells who has had the difference.
int64_t PriceOf(const SkillDefinition& definition, int32_t level) {
	// With costFactor 1, level 2 costs 22^1.7, about 191.5, times 5, so about 957 gold, or 574
	// with the factor 3.
	const float factor = ServerPrefabData::GetInt("ResetSkillCost") == 1 ? 3 : 5;
	return Util::ToLong(std::pow(float(int64_t(level) * 11), 1.7f) * definition.costFactor * factor);
}

} // namespace

const SkillDefinition& SkillDefinition::Of(eSkillID skillID) {
	// Built once, on the first call. The index is the id, so ids must run from 0 without gaps.
	static const std::vector<SkillDefinition> definitions = [] {
		std::vector<SkillDefinition> all(NamesOf(eSkillID{}).Entries().size());
		for (size_t id = 0; id < all.size(); id++)
			all[id].skillID = eSkillID(id);
		return all;
	}();
	return definitions.at(size_t(skillID));
}

SkillData::SkillData(UserCharacterInfo* hero, eSkillID skillID, int32_t skillIndex)
    : definition(&SkillDefinition::Of(skillID)), hero(hero), skillIndex(skillIndex) {
	this->skillID = skillID;
	if (hero) {
		unitID = hero->unitID;
		unitJob = hero->unitJob;
	}
}

int64_t SkillData::GetRefundAmount() const {
	int64_t gold = 0;
	// Level 1 is free, and a passive gives back 0.
	for (int32_t level = 2; level <= skillLevel && !isHeroPassive; level++)
		gold = Util::SaturatedAdd(gold, PriceOf(*definition, level));
	return gold;
}
