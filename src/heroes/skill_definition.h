#pragma once

#include "data/skill_record.h"
#include "heroes/skill_kinds.h"

#include <cstdint>
#include <string_view>
#include <vector>

// What grows with a skill's level, and how far.
struct LevelUpIncreaseInfo {
	eLevelUpIncreaseType increaseType = eLevelUpIncreaseType::None;
	float maxValue = 0;
};

// What all skills of one id have in common.
struct SkillDefinition {
	eSkillID skillID = eSkillID::None;
	std::string_view atlas;
	std::string_view icon;
	eSkillType skillType = eSkillType::Active;
	float skillCoolTime = 0;
	float costFactor = 1;
	float baseDamageFactor = 1.5f; // at level 1
	float increaseValueFactor = 0.005f;
	int32_t targetCount = 1;
	float affectRange = 0;
	float affectRangeDamageFactor = 0;
	float durationTime = 0;
	int32_t limitLevel = 0; // 0: none
	eDamageType damageType = eDamageType::None;
	eSkillEffectType skillEffectType = eSkillEffectType::None;
	float skillEffectValue = 0;
	eSkillEffectType skillEffectType2 = eSkillEffectType::None;
	float skillEffectValue2 = 0;
	eBuffType buffType = eBuffType::None;
	eTargetType targetType = eTargetType::Enemy;
	eTargetingType targetingType = eTargetingType::NearestEnemy;
	std::vector<LevelUpIncreaseInfo> levelUpIncreaseInfoList;
	float tickTimeToEffect = 0;        // between two hits of what works again and again
	float penetrationDamageFactor = 0; // of shots that go through everybody
	bool showEffectDurationTime = false;

	// What no level changes, for the cast and for its texts.
	static constexpr int32_t rapidShots = 5;
	static constexpr float fireHorseStun = 1;   // seconds
	static constexpr float shieldHeal = 0.15f;  // of what is left of a shield at its end
	static constexpr float rageCritical = 0.3f; // on top of the chance

	static const SkillDefinition& Of(eSkillID skillID);

	// Nothing when the level does not change it.
	const LevelUpIncreaseInfo* Find(eLevelUpIncreaseType type) const;
};
