/*
 * Works out an item's stats and battle power from its row, quality, seeds and ability. `SetData`
 * builds the stat lines with their values at level 0; the getters apply the reinforcement level
 * each time they are asked, so a change of level needs no rebuild. A change of quality, seed or
 * ability does need `SetData`, which also drops the cached battle power. Whole-number stats and
 * rates follow separate formulas throughout, split by `IsLongValueType`.
 */
#include "items/item_info.h"

#include "data/common_definition.h"
#include "foundation/amount_text.h"
#include "foundation/game_option.h"
#include "foundation/numbers.h"
#include "foundation/seeded_random.h"
#include "items/item_abilities.h"
#include "items/talisman_slots.h"

#include <algorithm>
#include <cmath>

using Util::IsLongValueType;
using Util::ToLong;

namespace {

// One value for each whole-number stat, and one for all others.
struct ByStat {
	float attack, stamina, defence, other;

	// Any whole-number stat besides attack and stamina reads `defence`, so those two have to be
	// tested first.
	float operator[](eStatType stat) const {
		return stat == eStatType::Attack    ? attack
		       : stat == eStatType::Stamina ? stamina
		       : IsLongValueType(stat)      ? defence
		                                    : other;
	}
};

// What a gem's stat is rolled from. The seed depends on the line's place, the roll also on the stat.
int32_t Roll(const ItemInfo& gem, eStatType stat, int32_t place, int32_t from, int32_t to) {
	// The multiplication is done unsigned so that overflow wraps instead of being undefined. The 1
	// added to the stat keeps a stat numbered 0 from wiping out the seed.
	const int32_t seed = place == 0 ? gem.randomSeed : gem.randomSeed2;
	return Util::GetRandom(int32_t(uint32_t(seed) * uint32_t(int32_t(stat) + 1)), from, to);
}

struct Range {
	int32_t from, to;
};

Range LongRollOf(const ItemInfo& gem) {
	return gem.itemQuality == eItemQuality::A ? Range{1, 100} : Range{10, 200};
}

Range FloatRollOf(eStatType stat) {
	return stat == eStatType::CriticalDamage ? Range{20, 35} : Range{5, 20};
}

// The number that the factors are applied to: a roll for a gem, a fixed small number for
// everything else. Rates get 0 here, as they have their own formula.
int64_t GetStatLongBaseValue(const ItemInfo& item, eStatType stat, int32_t place) {
	if (item.IsJewel()) {
		const Range range = LongRollOf(item);
		return Roll(item, stat, place, range.from, range.to);
	}
	return int64_t((item.IsRune() ? ByStat{1, 2, 2, 0} : ByStat{1, 3, 2, 0})[stat]);
}

float ArmorFactor(eArmorType type) {
	switch (type) {
	case eArmorType::Fabric:
		return 0.3f;
	case eArmorType::Leather:
		return 0.5f;
	case eArmorType::Chain:
		return 0.7f;
	case eArmorType::Plate:
		return 1.1f;
	default:
		return 1;
	}
}

// Weapons multiply the stat's factor by 10, all else by 3. Armour also takes its material into
// account and, except for attack, another 12: stamina on plate is 2 × 1.1 × 12 × 3 = 79.2.
float GetStatTypeLongValueFactor(const ItemInfo& item, eStatType stat) {
	const ByStat factors = item.IsRune()                         ? ByStat{0.4f, 0.6f, 0.5f, 1}
	                       : !item.IsJewel()                     ? ByStat{1, 2, 1.3f, 1}
	                       : item.itemQuality == eItemQuality::A ? ByStat{1.5f, 3.75f, 2.3f, 0.5f}
	                                                             : ByStat{0.6f, 1.5f, 0.92f, 0.2f};
	float factor = factors[stat];
	if (item.IsWeapon())
		return factor * 10;
	if (item.IsArmor()) {
		factor *= ArmorFactor(item.row->armorType);
		if (stat != eStatType::Attack)
			factor *= 12;
	}
	return factor * 3;
}

float ByQuality(const ItemInfo& item, float c, float b, float a, float s) {
	switch (item.itemQuality) {
	case eItemQuality::B:
		return b;
	case eItemQuality::A:
		return a;
	case eItemQuality::S:
		return s;
	default:
		return c;
	}
}

// Multiplies factor, base and quality. Attack on an S weapon is 10 × 1 × 800 = 8000, on a C weapon
// 10.
int64_t GetLongStatValue(const ItemInfo& item, eStatType stat, int32_t place) {
	// For these talismans `randomSeed` is not a seed but the value itself.
	if (item.IsTalisman())
		return Util::IsTalismanIntValue(item.itemSpecialAbility) ? item.randomSeed : 0;
	const float quality = item.IsJewel() ? ByQuality(item, 1, 1, 2.5f, 2) : ByQuality(item, 1, 10, 90, 800);
	const float base = float(GetStatLongBaseValue(item, stat, place));
	const int64_t value = ToLong(GetStatTypeLongValueFactor(item, stat) * base * quality);
	// On raid items `randomSeed` is a bonus in percent: with 15, a value of 1000 becomes 1150.
	if (item.IsRaidItem() && (stat == eStatType::Attack || stat == eStatType::Stamina))
		return ToLong(float(value * item.randomSeed) * 0.01f + float(value));
	return value;
}

float GetStatFloatCommonValue(eStatType stat) {
	switch (stat) {
	case eStatType::Resist:
		return 0.005f;
	case eStatType::Evade:
	case eStatType::Hit:
		return 0.003f;
	case eStatType::Critical:
		return 0.004f;
	case eStatType::Haste:
		return 0.0044f;
	case eStatType::Cooltime:
	case eStatType::MagicDamageReduce:
		return 0.0022f;
	case eStatType::CriticalDamage:
		return 0.01f;
	case eStatType::Tough:
		return 0.0046f;
	case eStatType::DamageReduce:
		return 0.0024f;
	default:
		return 0.06f;
	}
}

// The rates of an item share: the first counts in full, each further one less.
float GetFloatStatIndexFactor(std::span<const StatAddInfo> lines, eStatType stat) {
	// Whole-number lines take no part in the sharing. Of three rates, the first gets 3/3, the
	// second 2/3 and the third 1/3. The stat asked for must be a rate on the list, so that the
	// count is not zero.
	const auto isRate = [](const StatAddInfo& line) { return !IsLongValueType(line.statType); };
	const auto line = std::ranges::find(lines, stat, &StatAddInfo::statType);
	const auto count = std::ranges::count_if(lines, isRate);
	return float(count - std::count_if(lines.begin(), line, isRate)) / float(count);
}

// The second of two rates on an S item, if it is critical, is 0.004 × 1/2 × 15 = 0.03. Gems
// multiply in their roll as well.
float GetFloatStatValue(const ItemInfo& item, eStatType stat, int32_t place) {
	if (item.IsTalisman())
		return item.GetTalismanFloatValue();
	float value = GetStatFloatCommonValue(stat) * GetFloatStatIndexFactor(item.GetStatAddList(), stat);
	if (!item.IsJewel())
		return value * ByQuality(item, 1, 3, 3, 15);
	const Range range = FloatRollOf(stat);
	const float roll = float(Roll(item, stat, place, range.from, range.to));
	// The two ranges are scaled differently: a roll of 20 leaves an ordinary rate as it is, 0.5 ×
	// 2, but takes critical damage to 20 × 0.03 = 0.6 of its rate.
	value = stat == eStatType::CriticalDamage ? value * roll * 0.03f : value * 0.5f * (roll * 0.1f);
	return value * ByQuality(item, 1, 3, 30, 35);
}

} // namespace

// Rebuilds the lines in two passes. All of them must be in place before any value is computed,
// because the share of a rate depends on how many rates the whole list has.
void ItemInfo::SetData() {
	lineCount = 0;
	// Battle power is cached by level, and a level is never below 0, so -1 forces it to be
	// computed anew.
	powerLevel = -1;
	// Unused entries are skipped and the rest close up. A line's place, which chooses the seed of
	// a gem's roll, is therefore its place among the used lines.
	const auto addLine = [this](const ItemRow::StatLine& line) {
		if (line.statType != eStatType::Max)
			lines[size_t(lineCount++)] = {.statType = line.statType, .statValueCalcType = line.statValueCalcType};
	};
	// A talisman has one line at most; an ability that belongs to no stat gives `Max`, and the
	// list stays empty.
	if (IsTalisman()) {
		const bool isRate = !Util::IsTalismanIntValue(itemSpecialAbility);
		addLine({Util::GetTalismanAbilityTypeToStatType(itemSpecialAbility),
		         isRate ? eStatValueCalcType::Percentage : eStatValueCalcType::Value});
	} else {
		// Equipment opens one entry of its row for each step of quality: one for C, two for B, and
		// so on up to the room in `lines`. Other items use all entries.
		const size_t count = IsHeroEquipmentItem() ? std::min(size_t(itemQuality) + 1, lines.size()) : lines.size();
		std::ranges::for_each(std::span(row->statLines).first(count), addLine);
	}
	for (int32_t place = 0; place < lineCount; place++) {
		StatAddInfo& line = lines[size_t(place)];
		if (IsLongValueType(line.statType))
			line.statLongValue = GetLongStatValue(*this, line.statType, place);
		else
			line.statFloatValue = GetFloatStatValue(*this, line.statType, place);
	}
}

bool ItemInfo::IsExistStat(eStatType stat, eStatValueCalcType calc) const {
	return std::ranges::any_of(GetStatAddList(), [&](const StatAddInfo& line) {
		return line.statType == stat && line.statValueCalcType == calc;
	});
}

bool ItemInfo::IsJewelForWeapon() const {
	return std::ranges::any_of(GetStatAddList(), [](const StatAddInfo& line) {
		return line.statType == eStatType::Attack || line.statType == eStatType::Critical;
	});
}

int64_t ItemInfo::GetStatLongValue(eStatType stat, eStatValueCalcType calc) const {
	int64_t sum = 0;
	for (const StatAddInfo& line : GetStatAddList()) {
		if (line.statType != stat || line.statValueCalcType != calc || !IsLongValueType(stat))
			continue;
		// Battles ask for each stat of each item, and few have it. The level asks all that the hero wears.
		const int32_t level = GetTotalReinforceLevel(true);
		const int32_t steps = level + 1;
		const bool isHigh = level > 30;
		if (calc == eStatValueCalcType::Percentage) {
			// The percentage comes from level and quality, not from the stored value. At level 9,
			// S gives 10 × 4 × 0.2 = 8, before the factor for weapons and armour.
			sum = ToLong(float(steps * int32_t(itemQuality) + steps) * (isHigh ? 0.3f : 0.2f));
			continue;
		}
		// Up to level 30 each step counts 2.5 times. Beyond that the factor itself grows: about
		// 2.65 at level 31 and 4.49 at level 39.
		const float factor = isHigh ? std::pow(float(level - 29), 1.6f) * 0.5f * 0.1f + 2.5f : 2.5f;
		// A stored 100 at level 9 gives 2.5 × 100 × 10 = 2500; on a weapon or armour the last line
		// makes it 3750.
		sum = ToLong(factor * float(line.statLongValue * steps) + float(sum));
	}
	return ToLong((IsWeapon() || IsArmor() ? 1.5f : 1.0f) * float(sum));
}

// The percentage raises only this item's own value: 2000 with 8 percent gives 2160.
int64_t ItemInfo::GetTotalStatLongValue(eStatType stat) const {
	const int64_t value = GetStatLongValue(stat, eStatValueCalcType::Value);
	const int64_t percentage = GetStatLongValue(stat, eStatValueCalcType::Percentage);
	return value + ToLong(float(percentage) / 100 * float(value));
}

// Rates grow by the same steps: 0.002 at level 9 is 0.002 × 10 × 2 = 0.04.
float ItemInfo::GetStatFloatValue(eStatType stat) const {
	float sum = 0;
	for (const StatAddInfo& line : GetStatAddList()) {
		if (line.statType != stat)
			continue;
		const int32_t level = GetTotalReinforceLevel(false);
		sum += line.statFloatValue * float(level + 1) * (level > 30 ? 2.5f : 2.0f);
	}
	return sum;
}

// Adds up the lines, with rates weighted so that they compare with whole numbers: 0.04 counts 40
// points, but 4 for critical damage. The result is kept until the level changes or `SetData` runs,
// so this const method does write to the item.
int64_t ItemInfo::GetItemBattlePower() const {
	const int32_t level = int32_t(Util::Clamp(int64_t(reinforceLevel) + GetPlusReinforceLevel(), 0, INT32_MAX));
	if (level == powerLevel)
		return battlePower;
	int64_t power = 0;
	for (const StatAddInfo& line : GetStatAddList())
		if (IsLongValueType(line.statType))
			power += GetStatLongValue(line.statType, line.statValueCalcType);
		else
			power +=
			    ToLong(GetStatFloatValue(line.statType) * (line.statType == eStatType::CriticalDamage ? 100 : 1000));
	powerLevel = level;
	battlePower = power;
	return power;
}

// Other kinds stay at level 0, which the getters count as one step. The sum is made in 64 bits so
// that it cannot overflow before the clamp. Rates on equipment have a cap of their own.
int32_t ItemInfo::GetTotalReinforceLevel(bool isLongStat) const {
	if (!IsHeroEquipmentItem() && !IsJewel() && !IsRune())
		return 0;
	const int32_t cap = IsHeroEquipmentItem() && !isLongStat
	                        ? CommonDefinition::CURRENT_MAX_S_QUALITY_EQUIPMENT_MAX_REINFORCE_LEVEL
	                        : GetReinforceMaxLevelForUpgrade();
	return int32_t(Util::Clamp(int64_t(reinforceLevel) + GetPlusReinforceLevel(), 0, cap));
}

int32_t ItemInfo::GetPlusReinforceLevel() const {
	if (!equippedHero || !IsHeroEquipmentItem())
		return 0;
	// Slots are numbered one below the equipment types.
	return equippedHero->GetPlusReinforceLevel(eEquipSlotType(int32_t(row->equipmentType) - 1));
}

int32_t ItemInfo::GetReinforceMaxLevelForUpgrade(eItemQuality quality) const {
	if (quality != eItemQuality::S)
		return CommonDefinition::CURRENT_MAX_OTHER_QUALITY_EQUIPMENT_REINFORCE_LEVEL;
	return IsWeapon() || IsArmor() ? CommonDefinition::CURRENT_MAX_S_QUALITY_EQUIPMENT_REINFORCE_LEVEL
	                               : CommonDefinition::CURRENT_MAX_S_QUALITY_OHTER_ITEM_REINFORCE_LEVEL;
}

// Repeats the roll that `SetData` made, so seed, place and range must match it. A roll of 150 out
// of 200 reads as 7.5.
std::string ItemInfo::GetStatRatingString(eStatType stat) const {
	const auto line = std::ranges::find(GetStatAddList(), stat, &StatAddInfo::statType);
	const Range range = IsLongValueType(stat) ? LongRollOf(*this) : FloatRollOf(stat);
	const int32_t roll = Roll(*this, stat, int32_t(line - GetStatAddList().begin()), range.from, range.to);
	return ExtensionMethods::ToDecimalPointFormat(float(roll) / float(range.to) * 10, 1);
}

std::string ItemInfo::GetStatAllRatingString() const {
	if (GameOption::GetOptionValue(eOptionType::ShowJewelRating) == 0)
		return "";
	std::string text;
	for (const StatAddInfo& line : GetStatAddList()) {
		text += GetStatRatingString(line.statType);
		// Two ratings go on separate lines; the address tells which line is the first.
		if (lineCount == 2 && &line == &lines[0])
			text += "\r\n";
	}
	return text;
}

int32_t ItemInfo::GetItemSpecialAbilityValuePercentage(eItemSpecialAbility ability) const {
	const bool hasOne = IsRaidItem() || IsTalisman();
	return hasOne && ability == itemSpecialAbility ? GetItemSpecialAbilityValue() : 0;
}

// With the seed at 0 the raid bonus comes to nothing, and `SetData` puts the plain values back
// into the lines.
void ItemInfo::SetUnsetRaidItem() {
	randomSeed = randomSeed2 = 0;
	itemSpecialAbility = eItemSpecialAbility::None;
	SetData();
}

eTalismanColorType ItemInfo::GetTalismanColor() const {
	// The kinds run through the colours in another order than the slots do.
	constexpr eTalismanColorType colors[] = {eTalismanColorType::Aqua, eTalismanColorType::Red,
	                                         eTalismanColorType::Green, eTalismanColorType::Purple};
	return IsTalisman() ? colors[(int32_t(row->itemID) - int32_t(eItemID::TalisMan1Aqua)) % 4]
	                    : eTalismanColorType::Aqua;
}
