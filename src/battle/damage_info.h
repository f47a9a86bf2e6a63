#pragma once

#include "battle/battle_kinds.h"
#include "data/skill_record.h"
#include "engine/ref.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Unit;
class UserCharacterInfo;
struct BulletInfo;
struct HeroPassiveAction;
enum class eItemSpecialAbility : int32_t;

// A unit as it was at one moment: it still shows in the log when the unit has long gone.
struct UnitInfo {
	Ref<UserCharacterInfo> hero; // of heroes
	std::string unitIcon;
	std::string name;
	eUnitTeam team = eUnitTeam::Ally;
	int64_t maxHP = 0;
	int64_t curHP = 0;
	float hpRatio = 0;
	bool isAlly = false;
	bool isDead = false;

	void SetHealth(const Unit& unit);
	void SetInfo(const Unit& unit);
};

// One event between two units: the start of an attack, a hit, a heal. Whoever causes it fills the request; the
// resolution reads that, tells the meter, and writes what came of it into a copy for the log.
struct DamageInfo {
	// -- the request

	eDamageInfoType damageInfoType = eDamageInfoType::Damaged;
	Ref<Unit> attacker;
	Ref<Unit> target;
	eDamageType damageType = eDamageType::None;
	int64_t damage = 0;
	float damageFactor = 0;
	float ignoreArmorRate = 0;
	float fixedDamageRate = 0;
	eHealType healType = eHealType::BasedOnSpellPower;
	int64_t healAmount = 0;
	bool isNormalAttack = false;
	bool isPiercing = false;
	float piercingIncreaseDamageFactor = 0;
	eSplashDamageType splashDamageType = eSplashDamageType::None;
	float splashRate = 0;
	bool shared = false; // taken over for an ally, so it is not shared again
	eSkillID skillID = eSkillID::None;
	eSkillEffectType skillEffectType = eSkillEffectType::None;
	float skillEffectValue = 0;
	std::shared_ptr<HeroPassiveAction> passiveAction;
	std::shared_ptr<const BulletInfo> cause;  // the shot or effect that it comes of
	eItemSpecialAbility itemSpecialAbility{}; // that heals
	std::shared_ptr<DamageInfo> log;          // its copy for the logs; nothing while none is open

	// -- what came of it. Only the copy has this and all that follows, but for the health of both units: `SetHealth`
	// notes it here, too.

	bool isCritical = false;
	int64_t attackerUpdatedHP = 0;
	int64_t defenderUpdatedHP = 0;
	std::string damagedInfo;
	std::string healedInfo;
	std::string evadedInfo;
	std::vector<std::string> detailInfoList; // the steps of the sum, one a line

	// -- what else the log shows

	std::string skillName;
	std::string skillEffectDesc;
	UnitInfo attackerInfo;
	UnitInfo targetInfo;
	bool attackerIsHero = false;
	bool targetIsHero = false;
	std::vector<std::shared_ptr<BulletInfo>> attackerAppliedEffectList;
	std::vector<std::shared_ptr<BulletInfo>> defenderAppliedEffectList;
	bool isAlly = false;

	// Notes the health of both units as it is now; some heals and poisons are reckoned from it.
	void SetHealth();
	// And all else that the log shows of them.
	void SetInitInfo();

	int64_t GetOrgDamage() const { return damage; }
	int64_t GetDamage() const;
	float GetFixedDamageRate() const;
	int64_t GetHealAmount() const;
	std::string GetSummaryInfo() const;
	std::string GetDetailInfo() const;    // the steps, numbered
	const UnitInfo& GetShownUnit() const; // whose portrait stands beside the line
	bool HealsAttacker() const;           // life that is stolen names the healed unit as the attacker
	bool IsAlly() const;
	UserCharacterInfo* GetAllyHeroInfo() const;
	UserCharacterInfo* GetEnemyHeroInfo() const;
	bool IsEnemyHero() const;
	bool IsDead() const;
	// How much of its health each has lost or won.
	int32_t GetAttackerChangedHPPercentage() const;
	int32_t GetDefenderChangedHPPercentage() const;
};
