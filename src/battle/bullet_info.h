#pragma once

#include "battle/battle_kinds.h"
#include "data/skill_record.h"
#include "engine/math.h"
#include "engine/ref.h"
#include "foundation/templates.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Unit;
struct BulletInfo;
struct HeroPassiveAction;

// A patch of the ground that hurts whoever stands on it.
struct GroundDamageEffectInfo {
	Ref<Unit> attacker;
	float damageAffectRange = 0;
	int64_t damage = 0;
	float damagePerTickTime = 0;
	float durationTime = 0;
};

// What a shot leaves behind on each unit that it damages.
struct AfterDamageEffectInfo {
	eSplashDamageType splashDamageType = eSplashDamageType::None;
	eSkillID skillID = eSkillID::None;
	eEffectType effectType = eEffectType::None;
	eSkillType skillType = eSkillType::Active;
	eSkillEffectType skillEffectType = eSkillEffectType::None;
	Vector2 goalPos;
	std::string skillName;
	std::string skillEffectDesc;
	float skillEffectValue = 0;
	float skillEffectDurationTime = 0;
	std::string atlas;
	std::string icon;
	std::shared_ptr<GroundDamageEffectInfo> groundDamageEffectInfo;
};

// Describes a shot, an area or an effect on a unit. Whoever attacks fills one; each thing that is fired from it has a
// copy of its own, which changes while it runs. Copies share what they point to.
struct BulletInfo {
	// -- who and what

	Ref<Unit> attacker;
	Ref<Unit> target; // the aimed unit; of an effect, the one that carries it
	eUnitTeam attackerTeam = eUnitTeam::Ally;
	eUnitTeam targetTeam = eUnitTeam::Ally;
	eSkillID skillID = eSkillID::None;
	eSkillType skillType = eSkillType::Active;
	std::string skillName;
	std::string skillEffectDesc;
	std::shared_ptr<HeroPassiveAction> passiveAction;
	bool passiveEffectPrepared = false;

	// -- damage

	int64_t damage = 0;
	float damageFactor = 0;
	eDamageType damageType = eDamageType::None;
	float ignoreArmorRate = 0;
	float fixedDamage = 0; // as a share of the target's health
	eHealType healType = eHealType::BasedOnSpellPower;
	int64_t healAmount = 0;
	eSplashDamageType splashDamageType = eSplashDamageType::None;
	float affectRange = 0; // of splash, areas and what spreads
	float affectRangeDamageFactor = 0;
	bool isPiercing = false;
	float piercingIncreaseDamageFactor = 0;
	bool justEffect = false;       // only to be seen
	bool justEffectBullet = false; // its hits count for nothing

	// -- flight

	eBulletType bulletType = eBulletType::FlyToGoal;
	int32_t bulletCount = 1;
	float delayPerBullet = 0;
	float startDelayTime = 0;
	Vector2 initPos;
	Vector2 goalPos;   // zero: the target
	Vector2 targetPos; // the aim of a shot that flies in one direction
	Vector2 flyDirection;
	float velocity = 1;
	float timeToGoal = 2; // of a curve
	float curveHeight = 2;
	float maxFlyDistance = 20;
	float delayDamageTime = 0;
	bool dontMoveToGoal = false;
	bool fireNextTarget = false; // once more at whoever stands next to the target

	// -- look

	eGamePrefabType gpt = eGamePrefabType::Bullet;
	eEffectType effectType = eEffectType::Bullet;
	std::string ani;
	std::string finishAni;
	std::string hitSound; // played at the start
	Ref<Node> parentTransform;
	eEffectContainerType containerType = eEffectContainerType::Head;
	float initTurn = 0;   // degrees that it lies turned
	float initAngle = 90; // where the picture itself points to
	float bulletScale = 1;
	bool canRotate = false;
	bool realTimeRotate = false;
	bool rotationOnFire = false;
	bool showTrail = false;
	bool addLayerOrder = true;
	int32_t orgSortOrder = 0;
	float simulationSpeed = 1;
	std::string atlas;
	std::string skillIcon;

	// -- as an effect on a unit

	eBuffType buffType = eBuffType::None;
	float finishTime = 0; // 0: no end of its own; -1: ends only by force
	float sumTime = 0;    // since it was fired
	bool isStunEffect = false;
	eSkillEffectType skillEffectType = eSkillEffectType::None;
	float skillEffectValue = 0;
	eSkillEffectType skillEffectType2 = eSkillEffectType::None;
	float skillEffectValue2 = 0;
	float skillEffectDurationTime = 0;
	int64_t shieldAmount = 0; // left of a shield
	int64_t shieldStart = 0;  // what it began with

	// -- areas and what follows

	float durationTime = 0;
	float tickTimeToEffect = 0;
	std::shared_ptr<GroundDamageEffectInfo> groundDamageEffectInfo;
	std::shared_ptr<AfterDamageEffectInfo> afterDamageEffect;
	eSkillEffectType finishSkillEffectType = eSkillEffectType::None;
	float finishSkillEffectValue = 0;
	eEffectType finishEffect = eEffectType::None;                   // to be seen where it ends
	std::vector<std::shared_ptr<BulletInfo>> otherFinishEffectList; // fired as they are when an effect has hit
	std::shared_ptr<BulletInfo> multiBulletInfo;                    // fired together with this one
	std::shared_ptr<BulletInfo> finishBulletInfo;                   // fired when this one ends by itself

	bool Has(eSkillEffectType type) const { return skillEffectType == type || skillEffectType2 == type; }

	// -- for icons, tooltips and the damage window

	eBuffType GetAppliedBuffType() const;
	// Shortened by the carrier's resistance.
	float GetFinishTime() const;
	float GetRemainTime() const;
	bool IsDecreasedEffectTime() const;
	bool IsStunEffect() const;
	std::string GetEffectAtlas() const;
	std::string GetEffectIcon() const;
	std::string GetAppliedEffect() const;
};
