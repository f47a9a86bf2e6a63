/*
 * Turns stat values into display text. The `GetStatString` overloads fetch a value from a hero, a
 * unit or an item and pass it to the `GetStatValueToString` for whole numbers or for rates; the
 * latter goes through `GetStatValue`, which applies caps and turns haste into seconds. Attack and
 * stamina of an unrolled raid item leave this path and show a range. Without an owner the caps
 * depend on the shared player data, so one value can give different texts over time.
 */
#include "items/stat_data.h"

#include "data/common_definition.h"
#include "data/data_manager.h"
#include "foundation/amount_text.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "items/item_info.h"

#include <algorithm>

using namespace ExtensionMethods;

namespace {

std::string Colored(const std::string& text, bool applyColor) {
	return applyColor ? "[00FF00]" + text + "[-]" : text;
}

// 0.005 gets no decimals, 4.5 gets two and 12.5 gets one.
int Decimals(float value) {
	if (value < 0.009f)
		return 0;
	return value < 10 ? 2 : 1;
}

int CriticalDamageDecimals(float value, float shown) {
	if (value < 1)
		return 2;
	// Goes by the digits of the whole number: 7.5 keeps one decimal, 235 none.
	return std::to_string(Util::ToLong(shown)).size() == 1 ? 1 : 0;
}

std::string HasteText(float value, float interval, bool applyColor, bool detail) {
	const std::string seconds = Locale::Text("초");
	// The plain text is the interval itself, so `detail` has no effect on it.
	if (!applyColor)
		return ToFormat(interval, 2) + seconds;
	if (!detail)
		return Colored("-" + ToFormat(value, 2) + "%", true);
	const std::string saved = ToDecimalPointFormat(Util::GetDecreasedHaste(value * 0.01f), Decimals(value));
	return Colored(ToFormat(value, 2) + "%(-" + saved + seconds + ")", true);
}

std::string UnsetRaidItemText(eStatType stat, const ItemInfo& item, eStatValueCalcType calc) {
	const auto valueAt = [&](int32_t roll) {
		// Rolls a copy, so the item on show stays unrolled. `SetData` has to run between the new
		// seed and the reading of the stat.
		ItemInfo rolled = item;
		rolled.randomSeed = roll;
		rolled.SetData();
		return rolled.GetStatLongValue(stat, calc);
	};
	const int64_t lowest = valueAt(CommonDefinition::RAID_WEAPON_STAT_RANDOM_MIN_VALUE);
	const int64_t highest = valueAt(stat == eStatType::Attack ? CommonDefinition::RAID_WEAPON_STAT_RANDOM_MAX_VALUE
	                                                          : CommonDefinition::RAID_ARMOR_STAT_RANDOM_MAX_VALUE);
	// The line in per cent is the same at every roll.
	if (lowest == 2 && highest == 2)
		return Colored("+2%", true);
	return Colored(Locale::Text("랜덤") + "(" + ToNumberFormat(lowest) + "~" + ToNumberFormat(highest) + ")", true);
}

} // namespace

std::string StatData::GetStatString(eStatType stat, const StatOwner& hero, eCharacterStatType share, bool applyColor,
                                    bool abb) {
	if (Util::IsLongValueType(stat))
		return GetStatValueToString(stat, hero.GetStatLongValue(stat, share), applyColor, abb);
	// The 200 goes to `All` alone: 35 shows as 235 there, while a single share shows its bare
	// value.
	float value = hero.GetStatFloatValue(stat, share);
	// Every critical hit deals 200 % to begin with.
	if (stat == eStatType::CriticalDamage && share == eCharacterStatType::All)
		value += 200;
	return GetStatValueToString(stat, value, applyColor, true, &hero);
}

std::string StatData::GetStatString(eStatType stat, const StatOwner& unit, bool applyColor) {
	if (Util::IsLongValueType(stat))
		return GetStatValueToString(stat, unit.GetStatLongValue(stat, eCharacterStatType::All), applyColor, false);
	return GetStatValueToString(stat, unit.GetStatFloatValue(stat, eCharacterStatType::All), applyColor, true, &unit);
}

std::string StatData::GetStatString(eStatType stat, const ItemInfo& item, eStatValueCalcType calc, bool applyColor,
                                    bool detail) {
	if (!Util::IsLongValueType(stat))
		return GetStatValueToString(stat, item.GetStatFloatValue(stat), applyColor, detail);
	if (item.IsUnsetRaidItem() && (stat == eStatType::Attack || stat == eStatType::Stamina))
		return UnsetRaidItemText(stat, item, calc);
	// A talisman carries its value in `randomSeed`, so `calc` makes no difference to it.
	const int64_t value = item.IsTalisman() ? item.randomSeed : item.GetStatLongValue(stat, calc);
	return GetStatValueToString(stat, value, applyColor, false);
}

std::string StatData::GetStatValueToString(eStatType, int64_t value, bool applyColor, bool abb) {
	// 10000 still shows in full; 10001 is shortened.
	return Colored(abb && value > 10000 ? ToAbbFormat(value) : ToNumberFormat(value), applyColor);
}

std::string StatData::GetStatValueToString(eStatType stat, float value, bool applyColor, bool detail,
                                           const StatOwner* owner) {
	const float shown = GetStatValue(stat, value, owner);
	if (stat == eStatType::Haste)
		return HasteText(value, shown, applyColor, detail);
	// The decimals follow `value` as it was before the cap: 12 capped to 8 is written with one
	// decimal.
	const int decimals = stat == eStatType::CriticalDamage ? CriticalDamageDecimals(value, shown) : Decimals(value);
	return Colored(ToDecimalPointFormat(shown, decimals) + "%", applyColor);
}

float StatData::GetStatValue(eStatType stat, float value, const StatOwner* owner) {
	switch (stat) {
	case eStatType::Resist:
	case eStatType::Evade:
	case eStatType::Critical:
	case eStatType::Cooltime:
	case eStatType::DamageReduce: {
		const UserData* const player = DataManager::Instance().userData.get();
		// An owner's bonus comes before that of the player on this device; with neither there is
		// none.
		const float bonus = owner    ? owner->GetStatCapBonus(stat)
		                    : player ? player->GetTopRankerPlusMaxFloatValue(stat)
		                             : 0;
		return std::clamp(value, 0.0f, Util::GetLimitSkillValuePercent(stat, bonus));
	}
	case eStatType::Haste: {
		// More haste means a shorter interval, so the limit is the lower bound here. A value of 25
		// leaves three quarters of `longest`, unless the limit is higher, and a negative value
		// stays at `longest`.
		const float longest = Util::GetDefaultValue(stat);
		return std::clamp(longest * (1 - value / 100), Util::GetLimitValue(stat), longest);
	}
	default:
		return value;
	}
}
