#pragma once

#include "data/outcome.h"
#include "data/skill_record.h"
#include "data/unit_kinds.h"
#include "engine/ref.h"
#include "engine/signal.h"
#include "heroes/skill_caster.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class UserCharacterInfo;
struct SkillDefinition;

// A skill of one owner: its level, its cooldown, and whether it is cast by itself. A hero's record owns its skills for
// good and lends them to the unit in each battle; monsters own theirs.
class SkillData : public Object, public SkillDataClass {
public:
	// Of a hero; without one, to show the skill's texts.
	SkillData(UserCharacterInfo* hero, eSkillID skillID, int32_t skillIndex);
	// Of a monster.
	SkillData(eSkillID skillID, SkillCaster& caster, int32_t skillIndex);
	// The passive of the hero's job, for lists of skills. It is never cast.
	static std::unique_ptr<SkillData> CreatePassive(UserCharacterInfo& owner);
	~SkillData() override { Leave(); }

	const SkillDefinition* definition; // what all skills of this id have in common
	Ref<UserCharacterInfo> hero;
	Ref<SkillCaster> caster;
	int32_t skillIndex = 0; // its place in the owner's list
	bool isHeroPassive = false;

	// -- Cooldown

	void BattleUpdate(float step);
	float GetCoolTime();
	float GetJustCoolTime(); // of a hero that is not fighting
	void SetReadySkill();
	bool IsReady() const { return readySkill && !isHeroPassive; }
	// It has been cast, and the cooldown begins anew.
	void SetUseSkill();
	// For a new battle, with a full cooldown.
	void ResetSkill(SkillCaster* newCaster);
	float GetCurrentSkillCoolTimeRatio();
	int32_t GetRemainTimeForCurrentSkillCoolTime(); // in whole seconds
	Signal<SkillData&> skillReadyEvent;
	bool queueingSkillToUse = false;

	// -- Cast by itself, or by the player's tap. Only the player's own heroes ask; all others always cast.

	bool IsAuto() const;
	void SetAuto(bool on);
	Signal<> autoChanged;

	// -- Levels

	int32_t GetCurrentSkillLevel() const { return isHeroPassive ? 1 : skillLevel; } // as it was bought
	int32_t GetAdditionalSkillLevel() const;                                        // by what the hero wears
	int32_t GetTotalSkillLevel() const;
	void SetSkillLevel(int32_t level); // at most 600
	void ResetSkillLevel() { SetSkillLevel(1); }
	bool CanLevelUp(int32_t levels) const;
	Outcome BuyLevels(int32_t levels); // for gold
	// Without a price.
	void DoIncreaseLevel(int32_t levels);
	int32_t GetNeedToClearedStage() const; // before the next level

	int64_t GetCost(int32_t level) const; // gold for reaching that level
	int64_t GetLevelUpCost(int32_t levels) const;
	int64_t GetRefundAmount() const; // what the level has cost

	// -- What grows with the level

	float GetDamageFactor() const;
	float GetPlusSkillDamageFactor() const; // by an artifact
	int64_t GetDamage() const;
	float GetDurationTime(float factor = 1) const;
	int32_t GetTargetCount() const;
	int32_t GetMaxTargetCount() const;
	int32_t GetLevelPerIncreaseTargetCount() const; // how many levels bring one more
	float GetLevelUpIncreaseTypeValue(eLevelUpIncreaseType type) const;
	float GetSkillEffectValue(eSkillEffectType type) const;
	float GetSkillEffectValue() const;

	// -- Icon and texts

	std::string GetAtlas() const;
	std::string GetIcon() const;
	std::string GetSkillName() const;
	std::string GetSkillNameWithLevel() const; // "강타(12lv)"
	std::string GetTitle() const;              // "강타 Lv.12(+2)", the last two by what the hero wears
	std::string GetShortSkillDescription();
	std::string GetSkillDescription();
	std::string GetSkillDescriptionForToolTip();
	// What an effect of the skill does; for none the skill's own sentence, if asked for.
	std::string GetSkillEffectTypeString(eSkillEffectType kind, bool getSkillDescIfNone);
	eUnitClass GetUnitClass() const;

private:
	std::string GetPassiveDescription() const;
	std::string GetKey() const;

	float updatedSkillCoolTime = -1; // below 0: to be worked out
	float sumTime = 0;
	float sumTimeForUpdateCoolTime = 0;
	bool readySkill = false;
	bool canUpdate = true; // casting is not interrupted
};
