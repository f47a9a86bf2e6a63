/*
 * Works out everything a soul item shows from its slot, id, grade and level. A constructor checks
 * the record and then has `SetData` fill one to four stat lines from the tables `slots` and
 * `grades`; the getters read those lines and change nothing. The slot picks the stats, the id the
 * name and the icon. Enums index the tables here directly, so a change in the order of one has to
 * be made in the other too.
 */
#include "items/soul_item_info.h"

#include "data/name_table.h"
#include "data/qualities.h"
#include "foundation/amount_text.h"
#include "foundation/names.h"
#include "foundation/numbers.h"
#include "foundation/seeded_random.h"
#include "items/soul_slots.h"
#include "items/stat_names.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using enum eStatType;
using Util::IsLongValueType;

namespace {

struct SlotRow {
	eSoulItemID itemID;
	std::array<eStatType, 4> stats; // a higher grade has more of them
};

// Indexed by `eSoulItemEquipSlotType`, so each ring slot has its own row, and the two differ in
// their second and third stats. The order within a row counts: low grades have just the first
// stats, and later ones get a smaller share.
constexpr SlotRow slots[] = {
    {eSoulItemID::Sword, {Attack, Hit, Critical, CriticalDamage}},
    {eSoulItemID::Shield, {Defence, MagicDefence, DamageReduce, MagicDamageReduce}},
    {eSoulItemID::Helmet, {Stamina, Defence, Resist, DamageReduce}},
    {eSoulItemID::Armor, {Stamina, Defence, Tough, DamageReduce}},
    {eSoulItemID::Glove, {Defence, MagicDefence, Haste, MagicDamageReduce}},
    {eSoulItemID::Shoes, {MagicDefence, Defence, Evade, MagicDamageReduce}},
    {eSoulItemID::Necklace, {Defence, Stamina, MagicDefence, Cooltime}},
    {eSoulItemID::Trinket, {Defence, Stamina, Evade, Critical}},
    {eSoulItemID::Ring, {Stamina, Defence, Hit, Critical}},
    {eSoulItemID::Ring, {Stamina, MagicDefence, Haste, Critical}},
};

struct GradeRow {
	float strength, growth; // of whole numbers
	// In per cent, the cap on each rate of an item of this grade.
	float highestRate;
};

// Indexed by `eVillageItemQuality`, from C to G; `MakesSense` takes the length as the limit for a
// grade. G has less strength than M, 28 against 47, but grows with the square of the level, so its
// whole numbers pass those of M from level 3 on.
constexpr GradeRow grades[] = {
    {3, 1.05f, 3}, {6, 1.05f, 3}, {9, 1.05f, 3}, {16, 1.18f, 4}, {30, 1.24f, 5}, {47, 1.3f, 7}, {28, 2, 10},
};

// Each place down the list takes off a quarter: `Stamina` starts from 480 * 5 = 2400 at place 0
// and from 1800 at place 1. Rates take up places too. With four stats the last place is 3, which
// keeps the factor above 0.
int64_t LongValueOf(eStatType stat, int32_t place, const GradeRow& grade, int32_t level) {
	const float base = stat == Attack ? 18 : stat == Stamina ? 480 : 320;
	float value = (1 - 0.25f * float(place)) * base * 5;
	value *= std::pow(1.2f * float(level), grade.growth);
	return Util::ToLong(std::pow(grade.strength, 1.4f) * value);
}

float RateFactor(eStatType stat) {
	switch (stat) {
	case Evade:
		return 0.2f;
	case Critical:
		return 0.15f;
	case Haste:
		return 0.25f;
	case Cooltime:
		return 0.1f;
	case Hit:
		return 0.5f;
	default:
		return 1;
	}
}

// `share` is smaller for the later ones of an item's rates.
float FloatValueOf(eStatType stat, float share, eVillageItemQuality quality, int32_t level) {
	// The result is in per cent. Below grade M, `DamageReduce` with a full share gets 4^1.1 *
	// 0.035 at level 1, about 0.16.
	float value = RateFactor(stat) * share * std::pow(4 * float(level), 1.1f);
	value *= std::pow(quality >= eVillageItemQuality::M ? 1.1f : 1.0f, 1.2f);
	// The cap goes by grade, so a rate stops growing at some level while whole numbers go on. The
	// floor keeps it above 0, which `GetCompareStatInfo` takes as the sign that an item has the
	// stat.
	return std::clamp(value * 0.035f, 0.001f, grades[size_t(quality)].highestRate);
}

eItemStatCompareResultType Compare(const StatAddInfo& line, const SoulItemInfo& other) {
	// A stat that the other item lacks counts as 0 here.
	const int64_t otherLong = other.GetStatLongValue(line.statType);
	const float otherFloat = other.GetStatFloatValue(line.statType);
	if (line.statLongValue > otherLong || line.statFloatValue > otherFloat)
		return eItemStatCompareResultType::Upper;
	if (line.statLongValue < otherLong || line.statFloatValue < otherFloat)
		return eItemStatCompareResultType::Lower;
	return eItemStatCompareResultType::Same;
}

std::string ValueText(const StatAddInfo& line) {
	if (IsLongValueType(line.statType))
		return ExtensionMethods::ToNumberFormat(line.statLongValue);
	const std::string text = Util::GetStatValueInDetail(line.statType, line.statFloatValue, true);
	return line.statType == Haste ? text : '+' + text;
}

// A line for each stat, with the value as `show` gives it.
template<class Show>
std::string Lines(std::span<const StatAddInfo> list, Show show) {
	std::string text;
	for (const StatAddInfo& line : list)
		text += (text.empty() ? "" : "\r\n") + Util::GetStatName(line.statType, true) + ": " + show(line);
	return text;
}

} // namespace

// Builds the record that a save would hold and hands it to the other constructor, so that a forged
// item passes the same check as a loaded one.
SoulItemInfo::SoulItemInfo(eSoulItemEquipSlotType slot, eVillageItemQuality quality, int32_t level)
    : SoulItemInfo(slot, SoulItemInfoClass{{{int32_t(slots[size_t(slot)].itemID), int32_t(quality), level}}}) {}

SoulItemInfo::SoulItemInfo(eSoulItemEquipSlotType slot, const SoulItemInfoClass& record)
    : toEquipSlotType(slot), itemID(eSoulItemID(record.i2.a[0])), itemQuality(eVillageItemQuality(record.i2.a[1])),
      level(record.i2.a[2]) {
	// Has to come before `SetData`, which uses the slot and the grade as indexes without looking
	// at them again.
	if (size_t(slot) >= std::size(slots) || !MakesSense(record))
		throw std::runtime_error("a soul item that makes no sense");
	SetData();
}

bool SoulItemInfo::MakesSense(const SoulItemInfoClass& record) {
	const auto& [id, quality, level] = record.i2.a;
	// A negative grade becomes a huge `size_t` and fails the same comparison as one that is too
	// high. `None` is 0 and fails at `id > 0`.
	return id > 0 && !EnumName(eSoulItemID(id)).empty() && size_t(quality) < std::size(grades) && level > 0;
}

void SoulItemInfo::SetData() {
	// Every second grade brings another line: C and B have 1, A and E 2, L and M 3, G 4.
	lineCount = std::min(int32_t(itemQuality) / 2 + 1, 4);
	const std::span<const eStatType> stats = std::span(slots[size_t(toEquipSlotType)].stats).first(size_t(lineCount));
	// Counts the rates among the lines of this grade, not in the whole row, so a share moves with
	// the grade. The sword's `Critical` has a share of 1/2 at grade L, after `Hit`, and of 2/3 at
	// grade G, where `CriticalDamage` joins with 1/3. It is a divisor for rates alone, so it is at
	// least 1 there.
	const auto rateCount = float(std::ranges::count_if(stats, [](eStatType stat) { return !IsLongValueType(stat); }));
	float rates = 0;
	for (int32_t place = 0; place < lineCount; place++) {
		StatAddInfo& line = lines[size_t(place)];
		line.statType = stats[size_t(place)];
		if (IsLongValueType(line.statType))
			line.statLongValue = LongValueOf(line.statType, place, grades[size_t(itemQuality)], level);
		else
			line.statFloatValue = FloatValueOf(line.statType, (rateCount - rates++) / rateCount, itemQuality, level);
	}
}

eSoulItemEquipmentType SoulItemInfo::GetEquipmentType() const {
	return Util::GetEquipmentType(toEquipSlotType);
}

int64_t SoulItemInfo::GetGoldPriceForSelling() const {
	const int32_t grade = int32_t(itemQuality) + 1;
	const float price = std::pow(float(grade), 1.2f) * 150 * float(level) * 0.3f;
	// Grade C brings about 45 gold a level, until its cap of 1000 takes over at level 23.
	return std::min<int64_t>(Util::ToWhole(std::ceil(price)), 1000 * grade);
}

// -- stats

int64_t SoulItemInfo::GetStatLongValue(eStatType stat) const {
	// An item without the stat gives 0, which the comparisons count on.
	const auto line = std::ranges::find(GetStatAddList(), stat, &StatAddInfo::statType);
	return line != GetStatAddList().end() ? line->statLongValue : 0;
}

float SoulItemInfo::GetStatFloatValue(eStatType stat) const {
	const auto line = std::ranges::find(GetStatAddList(), stat, &StatAddInfo::statType);
	return line != GetStatAddList().end() ? line->statFloatValue : 0;
}

std::vector<eItemStatCompareResultType> SoulItemInfo::GetCompareStatResult(const SoulItemInfo& other) const {
	std::vector<StatAddInfo> sorted(GetStatAddList().begin(), GetStatAddList().end());
	// The item's own order comes from its slot, so a copy is sorted by the stat enum. The results
	// carry no stat, and a caller has to match them by this order.
	std::ranges::sort(sorted, {}, &StatAddInfo::statType);
	std::vector<eItemStatCompareResultType> results;
	for (const StatAddInfo& line : sorted)
		results.push_back(Compare(line, other));
	return results;
}

// -- texts

std::string SoulItemInfo::GetItemName() const {
	// In the order of `eSoulItemID`, where the shield follows the armor and the ring precedes the
	// trinket, unlike in the slots.
	static constexpr const char* names[] = {"",
	                                        "영혼의 검",
	                                        "영혼의 투구",
	                                        "영혼의 갑옷",
	                                        "영혼의 방패",
	                                        "영혼의 신발",
	                                        "영혼의 장갑",
	                                        "영혼의 목걸이",
	                                        "영혼의 반지",
	                                        "영혼의 장신구"};
	return NameIn(names, itemID);
}

std::string SoulItemInfo::GetItemNameBBCode() const {
	return Util::GetItemQualityColorCode(itemQuality) + GetItemName() + "[-]";
}

std::string SoulItemInfo::GetItemQualityNameBBCode() const {
	return Util::GetItemQualityColorCode(itemQuality) + Util::GetItemQualityName(itemQuality) + "[-]";
}

std::string SoulItemInfo::GetStatInfo() const {
	return Lines(GetStatAddList(), [](const StatAddInfo& line) { return "[00FF00]" + ValueText(line) + "[-]"; });
}

// A mark never leaves its number.
std::string SoulItemInfo::GetCompareStatInfo(const SoulItemInfo* other) const {
	return Lines(GetStatAddList(), [&](const StatAddInfo& line) {
		const std::string value = ValueText(line);
		// Without another item, or where it lacks the stat, there is no arrow.
		// `GetCompareStatResult` takes the missing stat as 0 instead and answers `Upper` for a
		// value above that.
		const bool bothHaveIt =
		    other && (other->GetStatLongValue(line.statType) > 0 || other->GetStatFloatValue(line.statType) > 0);
		const auto result = bothHaveIt ? Compare(line, *other) : eItemStatCompareResultType::Same;
		if (result == eItemStatCompareResultType::Upper)
			return "[00FF00]" + value + "\u00A0[b]▲[/b][-][-]";
		if (result == eItemStatCompareResultType::Lower)
			return "[CACACA]" + value + "\u00A0[b]▼[/b][-][-]";
		return IsLongValueType(line.statType) ? value : "[00FF00]" + value + "[-]";
	});
}

// -- the icon

std::string SoulItemInfo::GetAtlas() const {
	// In the order of `eSoulItemEquipmentType`, not of the ids.
	static constexpr const char* atlases[] = {
	    "itemIcon",           "soulItemSwordIcon", "soulItemShieldIcon",   "soulItemHelmetIcon",  "soulItemArmorIcon",
	    "soulItemGlovesIcon", "soulItemShoesIcon", "soulItemNecklaceIcon", "soulItemTrinketIcon", "soulItemRingIcon"};
	return TextIn(atlases, GetEquipmentType());
}

std::string SoulItemInfo::GetIcon() const {
	const int32_t grade = int32_t(itemQuality);
	// Relies on necklace, ring and trinket being the last three ids.
	if (itemID >= eSoulItemID::Necklace) {
		const int32_t count = itemID == eSoulItemID::Necklace ? 80 : itemID == eSoulItemID::Ring ? 88 : 78;
		// Seeded with level + 10 * grade, so an item keeps its picture each time it is shown. A
		// grade C ring of level 12 and a grade B ring of level 2 both have the seed 12 and share
		// one. The sum is unsigned because a level near the `int32_t` limit would overflow, which
		// is undefined for signed numbers.
		return Util::GetNumber(Util::GetRandom(int32_t(uint32_t(level) + uint32_t(10 * grade)), 1, count + 1));
	}
	static constexpr const char* names[] = {"", "sword_0", "helmet_0", "armor_0", "shield_0", "shoes_0", "gloves_0"};
	// The grade gives the tens and the level goes round within them. A grade A sword of level 12
	// gets 20 + 12 % 9 = 23. From grade E on the remainder can pass 10 and is held there.
	return TextIn(names, itemID) + Util::GetNumber(10 * grade + std::min(level % (3 * grade + 3), 10));
}

float SoulItemInfo::GetScale() const {
	const eSoulItemEquipmentType type = GetEquipmentType();
	return type == eSoulItemEquipmentType::Necklace ? 0.8f : type == eSoulItemEquipmentType::Ring ? 0.7f : 1;
}
