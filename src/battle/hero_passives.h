#pragma once

#include "battle/battle_kinds.h"
#include "heroes/hero_passive_catalog.h"

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string_view>

class Unit;
struct BulletInfo;
struct DamageInfo;

// One basic attack or one cast, shared by everything that comes of it.
struct HeroPassiveAction {
	int32_t generation = 0;
	int32_t primary = 0;     // node of the basic attack's target
	int32_t basicStacks = 0; // when it began
	bool basic = false;
	bool basicResolved = false;
	bool healing = false;
	float switchedCrit = 0;
	std::set<int32_t> targetIds;
	std::set<int32_t> healedIds;
	std::map<int32_t, int32_t> capturedHealStacks;

	int32_t GetHealStacks(int32_t recipient) const;
};

// What a unit's passive remembers of the fight so far.
struct HeroPassiveState {
	float time = 0;
	float lastBasic = -100;
	float switchReadyAt = 0;
	float activationUntil = -1;
	int32_t generation = 0; // raised by each death: older actions no longer count
	int32_t target = 0;
	int32_t basicStacks = 0;
	bool deathNotified = false;
	int32_t kills = 0;
	float killExpiresAt = -1;
	std::shared_ptr<HeroPassiveAction> latestHealingAction;
	std::map<int32_t, int32_t> healStacks;

	void Activate();
	std::shared_ptr<HeroPassiveAction> BeginBasic(int32_t nextTarget);
	void ResolveBasic(HeroPassiveAction& action, int32_t victim, bool landed);
	std::shared_ptr<HeroPassiveAction> BeginCast(bool heals);
	void FinishCast(const std::shared_ptr<HeroPassiveAction>& action);
	void Healed(const std::shared_ptr<HeroPassiveAction>& action, int32_t recipient);
	int32_t HealingStacks(int32_t recipient) const;
	void EnemyDied();
	void ClearOnDeath();
	int32_t KillStacks() const;
};

// How the skill bar shows a passive.
struct HeroPassiveStatus {
	bool active = false;
	int32_t stacks = 0;
	float cooldownRemaining = 0;
	float cooldownDuration = 0;
};

// Every job has an ability that works without being cast. Attacks, casts, shots, damage and deaths call these hooks.
namespace HeroPassives {

bool Has(const Unit* unit, eUnitJob job);
int32_t Backline(const Unit& owner);
float Party(const Unit& target, eUnitJob provider);

float Haste(const Unit& unit);
float Hit(const Unit& unit);
float Critical(const DamageInfo& info, const Unit& victim);
float Outgoing(const DamageInfo& info, const Unit& victim);
float Reduction(const Unit& victim);
float HealBonus(const Unit& recipient, const DamageInfo& info);

// For the log: which passives have changed a value. Nothing when it stayed as it was.
void Log(const DamageInfo& info, const Unit& source, std::string_view operation, double before, double after);
void LogApplied(const DamageInfo& info, const Unit& recipient, std::string_view operation, int64_t before,
                int64_t after);

void AfterHeal(Unit& recipient, const DamageInfo& info, int64_t actual);
void AfterDamage(Unit& victim, const DamageInfo& info, int64_t actual);
void NotifyDeath(Unit& victim);
void PrepareBullet(BulletInfo& bullet);
void PrepareEffect(BulletInfo& bullet);

HeroPassiveStatus Status(const Unit& unit);

} // namespace HeroPassives
