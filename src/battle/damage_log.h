#pragma once

#include "battle/battle_kinds.h"

#include <cstdint>
#include <string_view>

class Unit;
struct DamageInfo;

// The steps in which the sum of a hit or a heal changes.
enum class DamageStep {
	Poison,
	WeakAttacker,
	StrongAttacker,
	LongBattle,
	LastHit,
	LessDefence,
	MoreDefence,
	IgnoredDefence,
	MoreMagicDamage,
	Critical,
	CriticalByEffect,
	MoreTough,
	LessTough,
	CriticalAgainstTough,
	CriticalHit,
	NoCriticalHit,
	CriticalDamageByEffect,
	CriticalDamage,
	ReductionByEffect,
	Reduction,
	Fixed,
	Shared,
	LeastOfHP,
	MostOfHP,
	Shield,
	ShieldGone,
	LessHeal,
	HealOfMissing
};

// An amount, or a fraction that shows as a percentage.
struct StepValue {
	StepValue() = default;
	StepValue(int64_t amount) : amount(amount), isAmount(true) {}
	StepValue(float share) : share(share) {}

	int64_t amount = 0;
	float share = 0;
	bool isAmount = false;
};

struct StepValues {
	StepValue before{};
	StepValue by{};
	StepValue after{};
	StepValue rest{};
	const Unit* carrier = nullptr; // of the effect that changes the sum
	eSkillEffectType effect = eSkillEffectType::None;
};

// Explains hits and heals to the player, line by line. A hit has a record for this only while somebody has a log open;
// without one these calls do nothing.
namespace DamageLog {

void Begin(DamageInfo& info);
void StartHit(const DamageInfo& info, int64_t damage);
void Evasion(const DamageInfo& info, const Unit& victim, bool evaded);
// What is thrown back passes armour and all other steps.
void Reflected(const DamageInfo& info, int64_t damage);
void Step(const DamageInfo& info, DamageStep step, const StepValues& values = {});
void Defence(const DamageInfo& info, int64_t damage, int64_t defence, int64_t most);
void LeastDamage(const DamageInfo& info, int64_t damage, int64_t least, int64_t result);
// The name of the passive that does it, or of several.
void Passive(const DamageInfo& info, std::string_view names, std::string_view operation, double before, double after);
void StartHeal(const DamageInfo& info);
void HealAmount(const DamageInfo& info, int64_t heal);
void LifeSteal(const DamageInfo& info, int64_t heal, int64_t stamina, int64_t most);

// These hand the record to the logs.
void EndEvaded(const DamageInfo& info);
void EndAbsorbed(const DamageInfo& info, int64_t damage, int64_t shieldLeft);
void EndHit(const DamageInfo& info, const Unit& victim, int64_t before, int64_t damage);
void EndHeal(const DamageInfo& info, const Unit& healed, int64_t heal);

} // namespace DamageLog
