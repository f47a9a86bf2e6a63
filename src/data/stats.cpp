/*
 * Looks up the base value and limits of a stat in one table, which the getters read through RowOf.
 */
#include "data/stats.h"

#include <algorithm>

namespace {

struct StatRow {
	eStatType stat;
	float defaultValue;
	float limitValue;
	float limitSkillValue;
};

constexpr StatRow rows[] = {
    {eStatType::Resist, 0, 0, 0.8f},       {eStatType::Evade, 0, 0, 1.7f},
    {eStatType::Critical, 0, 0, 1.7f},     {eStatType::Haste, 3, 0.15f, 0.95f},
    {eStatType::Cooltime, 0, 3, 0.8f},     {eStatType::CriticalDamage, 0, 5, 5},
    {eStatType::Hit, 0, 0, 1.6f},          {eStatType::Tough, 0, 0, 1.6f},
    {eStatType::DamageReduce, 0, 0, 0.8f}, {eStatType::MagicDamageReduce, 0, 0, 0.8f},
};

StatRow RowOf(eStatType stat) {
	const auto row =
	    std::find_if(std::begin(rows), std::end(rows), [&](const StatRow& each) { return each.stat == stat; });
	// A stat without a row, such as Attack, gets zeros instead of an error.
	return row != std::end(rows) ? *row : StatRow{stat, 0, 0, 0};
}

} // namespace

bool Util::IsLongValueType(eStatType stat) {
	// Relies on the enum's order: the whole-number stats have to stay together from Attack to
	// MagicDefence.
	return stat >= eStatType::Attack && stat <= eStatType::MagicDefence;
}

float Util::GetDefaultValue(eStatType stat) {
	return RowOf(stat).defaultValue;
}

float Util::GetLimitValue(eStatType stat) {
	return RowOf(stat).limitValue;
}

float Util::GetLimitSkillValue(eStatType stat, float bonus) {
	// The bonus raises the cap itself: Resist with 0.05 may reach 0.85, or 85 as a percentage.
	return RowOf(stat).limitSkillValue + bonus;
}

float Util::GetLimitSkillValuePercent(eStatType stat, float bonus) {
	return GetLimitSkillValue(stat, bonus) * 100;
}

float Util::GetDecreasedHaste(float haste) {
	// With a base of 3 seconds, 0.5 gives 1.5; the floor keeps the result above zero.
	return std::max(GetDefaultValue(eStatType::Haste) * haste, 0.01f);
}
