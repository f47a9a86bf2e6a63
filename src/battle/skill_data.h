#pragma once

#include "battle/battle_kinds.h"
#include "data/skill_record.h"
#include "data/unit_kinds.h"
#include "engine/ref.h"
#include "engine/signal.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Unit;
class UserCharacterInfo;
struct BulletInfo;

// What grows with a skill's level, and how far.
struct LevelUpIncreaseInfo {
	eLevelUpIncreaseType increaseType = eLevelUpIncreaseType::None;
	float maxValue = 0;
};

// What all skills of one id have in common.
struct SkillDefinition {
	eSkillID skillID = eSkillID::None;
	std::string atlas;
	std::string icon;
	eSkillType skillType = eSkillType::Active;
	float skillCoolTime = 0;
	float costFactor = 1;
	float baseDamageFactor = 1.5f; // at level 1
	float increaseValueFactor = 0.005f;
	int32_t targetCount = 1;
	int32_t bulletCount = 0;
	float affectRange = 0;
	float affectRangeDamageFactor = 0;
	float durationTime = 0;
	float shieldDurationTime = 0;
	float penetrationDamageFactor = 0;
	float tickTimeToEffect = 0;
	eDamageType damageType = eDamageType::None;
	eSkillEffectType skillEffectType = eSkillEffectType::None;
	float skillEffectValue = 0;
	float skillEffectDurationTime = 0;
	eSkillEffectType skillEffectType2 = eSkillEffectType::None;
	float skillEffectValue2 = 0;
	eBuffType buffType = eBuffType::None;
	eTargetType targetType = eTargetType::Enemy;
	eTargetingType targetingType = eTargetingType::NearestEnemy;
	int32_t limitLevel = 0; // 0: none
	bool showEffectDurationTime = false;
	std::vector<LevelUpIncreaseInfo> levelUpIncreaseInfoList;

	static const SkillDefinition& Of(eSkillID skillID);
};

// A skill of one owner: its level, its cooldown, and whether it is cast by itself. A hero's record owns its skills for
// good and lends them to the unit in each battle; monsters own theirs.
class SkillData : public Object, public SkillDataClass {
public:
	// Of a hero; without one, to show the skill's texts.
	SkillData(UserCharacterInfo* hero, eSkillID skillID, int32_t skillIndex);
	// Of a monster.
	SkillData(eSkillID skillID, Unit& caster, int32_t skillIndex);
	// The passive of the hero's job, for lists of skills. It is never cast.
	static std::unique_ptr<SkillData> CreatePassive(UserCharacterInfo& owner);
	~SkillData() override { Leave(); }

	const SkillDefinition* definition;
	Ref<UserCharacterInfo> hero;
	Ref<Unit> caster;
	eUnitID unitID{};
	eUnitJob unitJob = eUnitJob::Max;
	int32_t skillIndex = 0; // its place in the owner's list
	bool isHeroPassive = false;

	void SetCaster(Unit* unit);
	void SetHero(UserCharacterInfo* owner);

	// -- cooldown

	void BattleUpdate();
	float GetCoolTime();
	float GetJustCoolTime();
	void SetReadySkill();
	bool IsReady() const { return readySkill && !isHeroPassive; }
	void SetUseSkill();
	void ResetSkill();
	float GetCurrentSkillCoolTimeRatio();
	int32_t GetRemainTimeForCurrentSkillCoolTime();
	Signal<SkillData&> skillReadyEvent;
	bool queueingSkillToUse = false;

	// -- cast by itself, or by the player's tap

	std::string GetKey();
	bool IsAuto();
	void SetAuto(bool on);

	eUnitState GetSkillState() const;
	eUnitState GetCastingSkillState() const;
	// Fires the skill and starts the cooldown anew.
	void SetAndUseSkill(Unit& unit);

	// -- levels

	int32_t GetSkillLevel() const;     // with the bonuses of the hero's gear
	int32_t GetJustSkillLevel() const; // as it was bought
	void SetSkillLevel(int32_t level); // at most 600
	int32_t GetMaxSkillLevel() const;  // 0: none
	int64_t GetCostForLevelUp() const;
	// The gold that the level has cost, which a reset gives back.
	int64_t GetRefundAmount() const;
	bool CanLevelUp() const;
	float GetDamageFactor() const;
	float GetDurationTime() const;
	float GetEffectValue() const;
	int32_t GetTargetCount() const;

private:
	void SetBaseCoolTime();

	float updatedSkillCoolTime = 0;
	float casterCoolTimeFloatValue = 0;
	float sumTime = 0;
	float sumTimeForUpdateCoolTime = 0;
	bool needToUpdateCoolTime = true;
	bool readySkill = false;
	bool canUpdate = true; // casting is not interrupted
	std::string key;
};
