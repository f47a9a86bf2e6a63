#pragma once

#include "battle/battle_kinds.h"
#include "battle/hero_passives.h"
#include "data/skill_record.h"
#include "data/stats.h"
#include "data/unit_kinds.h"
#include "engine/component.h"
#include "engine/math.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "heroes/skill_caster.h"

#include <array>
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

class CircleArea;
class ClipPlayer;
class PoolingObjectInfo;
class UnitBar;
class UserCharacterInfo;
class UserData;
class WorldSprite;
struct BulletInfo;
struct DamageInfo;
enum class eItemAbility : int32_t;

// How a monster's job weighs its attack and its health.
struct JobFactors {
	float attack;
	float stamina;

	static JobFactors Of(eUnitJob job);
};

// One fighter of a battle: a hero, an opponent's hero, a monster or a boss. It finds its target, walks, attacks, casts
// and dies by itself; `UnitManager` makes and steps it. Its kinds differ only in how a blow reaches the target.
class Unit : public Component, public SkillCaster {
public:
	Unit();
	~Unit() override;

	// -- Who it is. Whoever makes it fills this before `Init`. For its stats alone it needs no place on the field.

	eUnitID unitID{};
	eUnitTeam unitTeam = eUnitTeam::Ally;
	eUnitPosition unitPosition = eUnitPosition::None;
	eUnitLevelType unitLevelType = eUnitLevelType::Normal;
	Ref<UserCharacterInfo> characterInfo; // of heroes
	Ref<PoolingObjectInfo> poi;           // the object that carries it
	Vector2 initPos;                      // its home

	// `Max`: the job of the unit's id.
	void Init(eUnitJob job = eUnitJob::Max);

	int32_t Id() const; // of its object, never 0
	eUnitClass GetClass() const override { return eUnitClass::Melee; }
	bool IsMelee() const { return GetClass() == eUnitClass::Melee; }
	bool IsRange() const { return GetClass() == eUnitClass::Range; }
	bool IsMage() const { return GetClass() == eUnitClass::Mage; }
	eUnitJob GetJob() const;
	std::string GetUnitName() const;
	UserData* GetUserData() const; // of the hero's player

	bool IsAlly() const { return unitTeam == eUnitTeam::Ally; }
	bool IsEnemy() const { return unitTeam == eUnitTeam::Enemy; }
	eUnitTeam GetEnemyTeam() const { return IsAlly() ? eUnitTeam::Enemy : eUnitTeam::Ally; }
	bool IsHero() const { return unitLevelType == eUnitLevelType::Hero; }
	bool IsMine() const; // a hero of the player on this device
	bool IsRaidBoss() const { return unitLevelType == eUnitLevelType::RaidBoss; }
	bool IsStageDragon() const;  // by its id, in whatever mode
	bool IsGoldGoblin() const;   // leaves gold for every hit
	bool IsInvincible() const;   // the gold goblin and training dummies
	bool IsWalkableUnit() const; // has a clip for walking
	bool CanStun() const;
	bool CanBinding() const;

	// -- Health. Below 1 it is dead, and gone when its last clip has ended.

	int64_t curHP = 0;
	int64_t maxHP = 0;

	bool IsDead() const { return curHP < 1; }
	bool IsAlive() const { return curHP > 0; }
	bool IsCompletedDead() const { return unitState == eUnitState::DEAD; }
	bool IsMaxHp() const { return curHP >= maxHP; }
	float GetHPRatio() const;
	void SetHP(int64_t hp);            // also as the new maximum
	void SetMaxHP(int64_t hp);         // the current health keeps its share
	void UpdateHp(int64_t increaseHp); // up to the maximum
	void SetReviveHP(int64_t hp);

	// -- Behaviour

	eUnitState unitState = eUnitState::IDLE;
	Ref<Unit> target;
	bool readyToBattle = false; // it has appeared
	float sumTimeForAttack = 0; // since the last attack
	float defaultAttackRange = 1;
	float velocity = 0;

	void BattleUpdate();
	void SetCurState(eUnitState state);
	void SetTarget(Unit* newTarget);
	// Whether there is nobody alive to attack; a search takes the next one.
	bool IsTargetIsNull(bool search);
	bool IsTargetInAttackRange() const;
	Unit* GetEnemy() const;
	bool IsStunNow();
	float GetAttackSpeed(); // the seconds between two attacks
	float GetAttackSpeedFps();
	bool CanNormalAttack() { return sumTimeForAttack >= GetAttackSpeed(); }
	bool CanUseSkill() const { return currentSkill || !skillQueue.empty(); }
	bool CanAttack() { return CanUseSkill() || CanNormalAttack(); }

	// -- Movement

	Vector2 GetCurPos() const;
	void SetCurPos(Vector2 place);
	Vector2 GetHitPos() const;  // where shots aim
	Vector2 GetFirePos() const; // and where they leave
	float GetFireAngle(Vector2 point) const;
	bool IsInitPos() const;
	void DoReturn(); // one step home
	void SetFlip(bool flip);
	bool IsFlip() const;

	// -- Skills. Those of heroes are lent by the hero's record.

	std::vector<Ref<SkillData>> skillList;
	std::deque<Ref<SkillData>> skillQueue;
	std::vector<Ref<SkillData>> readySkillList; // of heroes: as the skill bar shows the queue
	Ref<SkillData> currentSkill;

	void SetSkillList();
	void AddSkill(eSkillID skillID, int32_t level);
	void UpdateHeroSkill(); // takes those that a promotion has opened
	void CastSkill(SkillData& skill) final;
	void SetUseSkill(); // the current one has taken effect
	void ClearReadySkill();
	void DoStopMySpecialSkill();

	// -- Passive ability

	HeroPassiveState passiveState;
	std::shared_ptr<HeroPassiveAction> passiveAttackAction;
	std::shared_ptr<HeroPassiveAction> passiveCastingAction;
	bool passiveBasicEmission = false; // its blow is landing right now

	// -- Stats, with what works on the unit

	int64_t GetStatLongValue(eStatType stat) const;
	int64_t GetJustStatLongValue(eStatType stat) const; // without
	int64_t GetAttack() const final;
	float GetStatFloatValue(eStatType stat, bool applyEffect = true) const;
	float GetCooldownReduction() const final { return GetStatFloatValue(eStatType::Cooltime); }
	float GetLimitSkillValue(eStatType stat) const;
	int64_t GetBattlePower() const;
	float GetDebuffDuration(float time, bool isStun) const;

	// Those of monsters, from the stage or the level of the mode. They grow when heroes fall.
	void SetStat(bool applyStrong);
	void SetDungeonBossStat();
	void SetArtifactStat();
	void SetPersonalBossStat(int32_t level);
	void SetPersonalRaidStat(int32_t level);
	void SetGoblinRaidStat();

	// -- Effects: what was fired at the unit and still works, and shots that are on their way

	std::vector<std::shared_ptr<BulletInfo>> bulletList;

	void RemoveBullet(const BulletInfo* bullet);
	bool IsExistEffect(eSkillEffectType type) const final;
	float GetEffectValue(eSkillEffectType type) const;
	float GetEffectValue(eBuffType buffType, eSkillEffectType type) const;
	std::shared_ptr<const BulletInfo> FindEffect(eSkillEffectType type) const;
	BulletInfo* GetShield(eEffectType type) const;
	bool HasShield() const;
	void RemoveTargetEffect(eEffectType type);
	void RemoveDebuff();

	// -- Damage and healing

	// Every hit and every heal takes this road. What it sets off in turn has ended when it returns.
	void SetDamage(DamageInfo info);
	void StartDotHeal(Unit* caster, float healPercent, int32_t seconds, std::shared_ptr<BulletInfo> bullet);

	eItemAbility GetWeaponAbility() const;
	float GetWeaponAbilityValue() const;
	bool CanFireSplash() const;
	bool CanFireFrozen() const;
	bool CanFirePiercing() const;
	std::string GetWeaponAbilityName() const;
	std::string GetWeaponAbilityDesc() const;

	// -- Death

	void ProcessDie();
	// Without a last clip and without reward.
	void ProcessDieImmediately();
	void Remove();

	// -- Look

	Ref<Node> model;
	Ref<Node> headEffectContainer;
	Ref<Node> bodyEffectContainer;
	Ref<Node> hpBarPos;
	Ref<Node> selectRing;
	Ref<Node> trail;
	Ref<ClipPlayer> animator;
	Ref<WorldSprite> sprite;
	Ref<CircleArea> circleCollider;
	Ref<UnitBar> hpBar;
	Ref<Component> nickname; // the owner's, in guild battles; ends with the unit

	void PlayAni(eUnitState state, bool forcePlay = false);
	std::string GetAniName() const;
	std::string GetPortrait() const;
	void SetPauseAni(bool pause);
	void SetShow(bool show);
	void ShowSelected(bool selected);
	void SetOrgScale(float scale);
	void SetEffectScale(float scale);
	void SetScale(float scale);
	float GetScale() const;
	void StartUpScale(float duration, float toScale); // grows for a while
	void SetDepth(int32_t depth);
	Node* GetEffectContainer(eEffectContainerType type) const;
	void UpdateJustHeadEffectPos();
	void UpdateHeadEffectPos(); // lays out the icons of what works on the unit
	Vector2 GetHeadPos() const;
	void UpdateHPBar(bool forceUpdate);
	void SetShowHPBar();

protected:
	// Delivers the blow of a basic attack.
	virtual void ProcessAttack() = 0;
	void Strike(Unit& at, eDamageType damageType, int64_t attack, float splashRate = 0);
	void LogAttack(Unit& at, eDamageType damageType, int64_t attack);
	void PlayAttackSound();

private:
	// What a hero's record gives, worked out once a frame.
	struct HeroStat {
		int64_t frame = -1;
		int64_t longValue = 0;
		float floatValue = 0;
	};

	Task<> SpawnEffect();
	void DoIdle();
	eUnitState DecideInPlace();
	eUnitState DecideOnTheMove();
	void TakeNextSkill();
	void MoveTowards();
	void DoAttack();
	void DoUseSkill();
	void DoFlip();
	Vector2 GetMoveGoalPos();
	void OnClipEvent(std::string event);
	void OnClipEnd();
	void OnSkillReady(SkillData& skill);
	void TakeSkill(SkillData& skill);
	void SetBaseAttackSpeed();

	const HeroStat& GetHeroStat(eStatType stat) const;
	float WithEffects(eStatType stat, float value) const;
	void SetStageStat(bool applyStrong);
	void SetRegionStat();
	void SetRate(eStatType stat, float value) { statFloatValue[size_t(stat) - statLongValue.size()] = value; }

	void Heal(const DamageInfo& info);
	void Damage(const DamageInfo& info);
	bool CanEvade(const Unit& attacker) const;
	bool IsInvincibleTo(eDamageType type) const;
	int64_t GetDamageOfHit(const DamageInfo& info, int64_t damage, bool& critical, int64_t& fixed);
	int64_t GetDamageByEffects(const DamageInfo& info, int64_t damage) const;
	int64_t GetDamageByDefence(const DamageInfo& info, int64_t damage) const;
	int64_t GetDefenceBuff(const DamageInfo& info, int64_t defence) const;
	bool IsCriticalHit(const DamageInfo& info) const;
	int64_t GetCriticalDamage(const DamageInfo& info, int64_t damage) const;
	float GetDamageReduction(const DamageInfo& info) const;
	Unit* GetDamageShareTarget() const;
	int64_t ShareDamage(const DamageInfo& info, int64_t damage);
	bool AbsorbByShield(const DamageInfo& info, int64_t& damage);
	void HealByItems(const DamageInfo& info, int64_t damage);
	void AnswerHit(const DamageInfo& info, int64_t damage);
	Task<> HealOverTime(Ref<Unit> caster, float healPercent, int32_t seconds, std::shared_ptr<BulletInfo> bullet);

	Task<> Die();
	void ReleaseSoul() const;
	void DoReward();

	void UpdateColor();
	Task<> UpScale(float duration, float toScale);

	eUnitJob unitJob = eUnitJob::Max;
	std::array<int64_t, 4> statLongValue{};
	std::array<float, 10> statFloatValue{};
	mutable std::array<HeroStat, 14> heroStats;
	std::vector<std::unique_ptr<SkillData>> ownSkills; // of monsters

	float baseAttackSpeed = 3;
	float sumTimeForAutoWalk = 0;
	bool canAutoWalk = false;

	eUnitState currentPlayState = eUnitState::NONE;
	std::string aniName; // and the tier it stands for
	eCardQuality aniQuality = eCardQuality::Max;
	std::string clipName;
	float orgScale = 1;
	Vector2 orgHpBarPos;
	static constexpr float flashTime = 0.05f;     // of a hit,
	static constexpr float flashFadeTime = 0.03f; // and how long it fades
	float damageEffectTime = 0;
	Color selectRingColor;
	Task<> upScale;
};
