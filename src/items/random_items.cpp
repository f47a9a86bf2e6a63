/*
 * Draws new items: finds from the stages, pieces of a given quality, talismans and raid items.
 * GetRandomItem settles the quality and then whether gear or material falls, and DrawGear and
 * DrawMaterial pass on to narrower draws that end in DrawItem, which copies an entry from an index
 * built once from the item table. Jewels, talismans and raid items get drawn values on top, kept
 * in randomSeed and randomSeed2, followed by SetData. Chance comes from the Random passed in, so
 * the number and order of draws decide what a given seed yields.
 */
#include "items/random_items.h"

#include "data/user_data.h"
#include "engine/random.h"
#include "items/item_abilities.h"
#include "items/item_data.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

using enum eItemQuality;
using enum eItemSpecialAbility;
using ItemData::ItemSpecialAbilityInfo;

namespace {

// clang-format off
constexpr ItemSpecialAbilityInfo weaponAbilityList[] = {
	{AllSkillLevelIncrease, 200, 2, 30},
	{IncreaseGold, 801, 1, 10},
	{HPRecoveryWhenAttack, 800, 2, 10},
	{AttackRateIncrease, 0, 10, 50},
	{CriticalRateIncrease, 0, 3, 10},
	{IgnoreTargetArmor, 0, 5, 20},
	{PhysicsDefenceRateIncrease, 0, 5, 40},
	{MagicDefenceRateIncrease, 0, 5, 40},
};

// Serves each category but Weapon. The entries with rate 0 are needed: they keep DrawAbility from
// ending up with no candidates.
constexpr ItemSpecialAbilityInfo armorAbilityList[] = {
	{IncreaseGold, 800, 1, 5},
	{AllSkillLevelIncrease, 100, 1, 20},
	{HPRecoveryWhenDamaged, 750, 1, 5},
	{StaminaRateIncrease, 0, 5, 15},
	{PhysicsDefenceRateIncrease, 0, 2, 10},
	{MagicDefenceRateIncrease, 0, 2, 10},
	{EvadeRateIncrease, 0, 1, 5},
	{ResistRateIncrease, 0, 2, 10},
	{HitRateIncrease, 0, 1, 5},
	{ToughRateIncrease, 0, 1, 5},
	{PhysicsDamageReduceRateIncrease, 0, 2, 10},
	{MagicDamageReduceRateIncrease, 0, 2, 10},
};
// clang-format on

template<class Enum>
Enum Draw(Random& random, Enum first, Enum last) {
	// Range stops short of its upper bound, so 1 is added to let last be drawn too. The enum has
	// to be without gaps between first and last.
	return Enum(random.Range(int32_t(first), int32_t(last) + 1));
}

// What is drawn together. Weapons and armour can be of one type, or of any.
struct DropKind {
	eItemType itemType;
	eEquipmentType slot = eEquipmentType::None;
	int32_t type = 0;
	auto operator<=>(const DropKind&) const = default;
};

// What enemies and boxes give, in the order of the item table.
std::map<std::pair<DropKind, eItemQuality>, std::vector<const ItemInfo*>> MakeDrops() {
	// The pointers lead into the item list, which must therefore stay in place once this index is
	// made.
	std::map<std::pair<DropKind, eItemQuality>, std::vector<const ItemInfo*>> drops;
	for (const ItemInfo& item : ItemData::GetItemList()) {
		const ItemRow& row = *item.row;
		if (row.lootWhere != eLootWhere::All || (row.itemType == eItemType::Material && !row.canDrop))
			continue;
		DropKind kind{row.itemType, row.equipmentType};
		drops[{kind, item.itemQuality}].push_back(&item);
		// A piece with a weapon or armour type is entered twice, above under type 0 and here under
		// its own, so both the wide and the narrow draws find it.
		kind.type = std::max(int32_t(row.weaponType), int32_t(row.armorType));
		if (kind.type != 0)
			drops[{kind, item.itemQuality}].push_back(&item);
	}
	return drops;
}

// As it stands in the table.
ItemInfo DrawItem(Random& random, eItemQuality quality, DropKind kind) {
	// Made at the first draw, so the item table has to be complete by then. A kind that has no
	// entry in that quality makes at throw std::out_of_range.
	static const auto drops = MakeDrops();
	const std::vector<const ItemInfo*>& candidates = drops.at({kind, quality});
	return *candidates[size_t(random.Range(0, int32_t(candidates.size())))];
}

ItemInfo GetRandomMaterial(Random& random, eItemQuality quality) {
	return DrawItem(random, quality, {eItemType::Material});
}

ItemInfo GetRandomWeapon(Random& random, eWeaponType type, eItemQuality quality) {
	return DrawItem(random, quality, {eItemType::Equipment, eEquipmentType::Weapon, int32_t(type)});
}

ItemInfo GetRandomArmor(Random& random, eArmorType type, eItemQuality quality) {
	const eEquipmentType slot = Draw(random, eEquipmentType::Helmet, eEquipmentType::Glove);
	return DrawItem(random, quality, {eItemType::Equipment, slot, int32_t(type)});
}

eItemQuality DrawQuality(Random& random, const UserData& player, int32_t stage) {
	// One draw is held against the rates from S down, so the rate of A includes that of S: with
	// 0.01 for S and 0.05 for A, an A comes in 4 of 100 cases.
	const float draw = random.Range(0.0f, 1.0f);
	for (const eItemQuality quality : {S, A, B})
		if (draw < player.GetItemDropQualityRate(quality, stage))
			return quality;
	return C;
}

ItemInfo DrawGear(Random& random, eItemQuality quality) {
	const int32_t draw = random.Range(0, 100);
	// The draw is 0 to 99, so this takes 11 of 100. The order of the tests matters: quality C uses
	// up 11 to 30 for material before accessories and runes are reached. What is left goes to
	// armour, 69 of 100 for C and B and 49 for A and S.
	if (draw <= 10)
		return GetRandomWeapon(random, Draw(random, eWeaponType::Dagger, eWeaponType::Harp), quality);
	if (draw <= 30 && quality == C)
		return GetRandomMaterial(random, C);
	if (draw <= 20)
		return ItemData::GetRandomAccessory(random, quality);
	if (draw <= 30)
		return ItemData::GetRandomRune(random, quality);
	// The material is of quality A even when S was drawn; the jewel keeps the drawn quality.
	if (draw <= 50 && quality >= A)
		return random.Range(0, 2) == 0 ? ItemData::GetRandomJewel(random, quality) : GetRandomMaterial(random, A);
	return GetRandomArmor(random, Draw(random, eArmorType::Fabric, eArmorType::Plate), quality);
}

ItemInfo DrawMaterial(Random& random, eItemQuality quality) {
	if (quality >= A && random.Range(0, 100) <= 34)
		return ItemData::GetRandomJewel(random, quality);
	if (quality == B && random.Range(0, 1000) <= 2)
		return ItemData::GetRandomJewel(random, A);
	return GetRandomMaterial(random, quality);
}

// The most that a raid item's attack and stamina can gain; a high ceiling is rare.
int32_t DrawRaidCeiling(Random& random, eEquipmentCategoryType category) {
	const int32_t draw = random.Range(0, 100);
	if (category == eEquipmentCategoryType::Weapon)
		return draw <= 10 ? 50 : draw <= 30 ? 30 : 10;
	return draw <= 10 ? 80 : draw <= 30 ? 50 : 30;
}

const ItemSpecialAbilityInfo& DrawAbility(Random& random, eEquipmentCategoryType category) {
	const int32_t draw = random.Range(0, 1000);
	std::vector<const ItemSpecialAbilityInfo*> candidates;
	// A draw of 760 for armour lets in rate 750 but not 800, so rare abilities join the even
	// choice below only on high draws.
	for (const ItemSpecialAbilityInfo& ability : ItemData::GetSpecialAbilityList(category))
		if (ability.rate <= draw)
			candidates.push_back(&ability);
	return *candidates[size_t(random.Range(0, int32_t(candidates.size())))];
}

void SetRaidValues(Random& random, ItemInfo& item, const ItemSpecialAbilityInfo& ability, int32_t ceiling) {
	item.itemSpecialAbility = ability.itemAbility;
	// Despite their names these fields hold the drawn values. Adding 1 makes ceiling and endValue
	// reachable.
	item.randomSeed = random.Range(1, ceiling + 1);
	item.randomSeed2 = random.Range(ability.startValue, ability.endValue + 1);
	item.SetData();
}

eItemSpecialAbility DrawJobSkill(Random& random) {
	// There are no talismans for knights.
	constexpr std::array jobs = {eUnitJob::Tank,      eUnitJob::Berserker, eUnitJob::Assassin, eUnitJob::Archer,
	                             eUnitJob::WhiteMage, eUnitJob::DarkMage,  eUnitJob::Healer,   eUnitJob::Buffer,
	                             eUnitJob::Bard,      eUnitJob::Paladin,   eUnitJob::Gunner};
	const eUnitJob job = jobs[size_t(random.Range(0, int32_t(jobs.size())))];
	// Of 700 draws 401 give skill 1, 120 skill 2, 90 skill 3, 30 each skills 4 and 5, and 29 skill
	// 6.
	const int32_t draw = random.Range(0, 700);
	const int32_t skill = draw > 670 ? 6 : draw > 640 ? 5 : draw > 610 ? 4 : draw > 520 ? 3 : draw > 400 ? 2 : 1;
	return Util::GetJobSkillAbility(job, skill);
}

eItemSpecialAbility DrawTalismanAbility(Random& random) {
	// Of 10000 draws 39 give a reinforcing ability, 40 AllSkillLevel, 2920 a skill of a job, 3001
	// a Plus ability and 4000 an Increase ability. The ranges lean on the order of
	// eItemSpecialAbility.
	const int32_t draw = random.Range(0, 10000);
	if (draw > 9960)
		return random.Range(0, 100) <= 90 ? Draw(random, ReinforceWeapon, ReinforceAll) : ReinforceAll;
	if (draw > 9920)
		return AllSkillLevel;
	if (draw > 7000)
		return DrawJobSkill(random);
	return draw >= 4000 ? Draw(random, PlusAttack, PlusMDefence) : Draw(random, IncreaseAttack, IncreaseMDamageReduce);
}

// How a talisman's value is drawn: it is the smallest of so many draws.
struct TalismanRange {
	// The upper end is not reached, since GetNewTalismanItem passes it to Range as it is. Taking
	// the smallest pushes values down: with 3 draws, about 1 talisman in 8 lands in the upper
	// half.
	int32_t from, to;
	int32_t draws;
};

float Log(float base, int32_t level) {
	return float(std::log(double(level)) / std::log(double(base)));
}

int32_t Round(float value) {
	return int32_t(std::nearbyint(value));
}

int32_t Floor(float value) {
	return int32_t(std::floor(value));
}

// Needs a level of at least 1, where the logarithms are 0 and PlusAttack runs from 200 to 2000.
// IncreaseAttack at level 30 runs from 6 to 30. Abilities without a case of their own are sorted
// out below the switch.
TalismanRange RangeOf(eItemSpecialAbility ability, int32_t level) {
	const float half = float(level) / 2;
	switch (ability) {
	case PlusAttack:
	case PlusPDefence:
	case PlusMDefence:
		return {Round(100 * std::pow(Log(1.2f, level), 1.3f) + 200),
		        Round(100 * std::pow(Log(1.1f, level), 1.2f) + 2000), 3};
	case PlusHP: {
		const TalismanRange attack = RangeOf(PlusAttack, level);
		return {2 * attack.from, 2 * attack.to, 3};
	}
	case IncreaseAttack:
	case IncreasePDefence:
	case IncreaseMDefence:
		return {Round(100 * std::pow(half, 1.2f) / 1000 + 3), Round(300 * std::pow(half, 1.6f) / 1000 + 7),
		        ability == IncreaseAttack ? 6 : 3};
	case IncreaseHP:
		return {Round(100 * std::pow(half, 1.2f) / 1000 + 5), 2 * Round(300 * std::pow(half, 1.5f) / 1000 + 5), 3};
	case ReinforceWeapon:
		return {1, Floor(Log(5, level) + 2), 4};
	case ReinforceAll:
		return {1, Floor(Log(6, level) + 2), 4};
	case AllSkillLevel:
		return {Floor(1.5f * std::pow(Log(3, level), 1.01f) + 1), Floor(2 * std::pow(Log(1.2f, level), 1.01f) + 5), 3};
	default:
		break;
	}
	if (!Util::IsTalismanIntValue(ability)) {
		// Whole-number division: levels 8 and 9 both count 4 steps.
		const float steps = float(level / 2);
		return {Floor(1.5f * (100 * std::pow(steps, 1.3f) / 1000 + 1.5f)), Floor(2 * (300 * steps * steps / 4000 + 1)),
		        6};
	}
	// This too depends on the order of the enum; the reinforcing abilities with a case above have
	// returned already.
	if (ability > AllSkillLevel)
		return {1, Floor(Log(4, level) + 2), 3};
	if (Util::GetSkillID(ability) == eSkillID::None)
		return RangeOf(AllSkillLevel, level);
	return {Floor(2 * std::pow(Log(3, level), 1.01f) + 2), Floor(4 * std::pow(Log(1.2f, level), 1.03f) + 10), 3};
}

} // namespace

ItemInfo ItemData::GetRandomItem(Random& random, const UserData& player, int32_t stage) {
	const eItemQuality quality = DrawQuality(random, player, stage);
	const bool isGear = UserData::GetMaterialDropRate(stage) < random.Range(0.0f, 1.0f);
	return isGear ? DrawGear(random, quality) : DrawMaterial(random, quality);
}

ItemInfo ItemData::GetRandomWeapon(Random& random, eItemQuality quality) {
	return DrawItem(random, quality, {eItemType::Equipment, eEquipmentType::Weapon});
}

ItemInfo ItemData::GetRandomArmor(Random& random, eItemQuality quality) {
	const eEquipmentType slot = Draw(random, eEquipmentType::Helmet, eEquipmentType::Glove);
	return DrawItem(random, quality, {eItemType::Equipment, slot});
}

ItemInfo ItemData::GetRandomAccessory(Random& random, eItemQuality quality) {
	const eEquipmentType slot = Draw(random, eEquipmentType::Necklace, eEquipmentType::Ring);
	return DrawItem(random, quality, {eItemType::Equipment, slot});
}

ItemInfo ItemData::GetRandomRune(Random& random, eItemQuality quality) {
	return DrawItem(random, quality, {eItemType::Rune});
}

ItemInfo ItemData::GetRandomJewel(Random& random, eItemQuality quality) {
	ItemInfo jewel = DrawItem(random, quality, {eItemType::Jewel});
	jewel.randomSeed = random.Range(1, 10000);
	jewel.randomSeed2 = random.Range(1, 10000);
	jewel.SetData();
	return jewel;
}

ItemInfo ItemData::GetNewTalismanItem(Random& random, int32_t bossLevel) {
	ItemInfo talisman(Draw(random, eItemID::TalisMan1Aqua, eItemID::TalisMan4Purple));
	// Keeps the logarithms in RangeOf finite and not negative.
	const int32_t level = std::clamp(bossLevel, 1, 30);
	talisman.itemSpecialAbility = DrawTalismanAbility(random);
	talisman.randomSeed2 = level;
	const TalismanRange range = RangeOf(talisman.itemSpecialAbility, level);
	talisman.randomSeed = INT32_MAX;
	for (int32_t i = 0; i < range.draws; i++)
		talisman.randomSeed = std::min(talisman.randomSeed, random.Range(range.from, range.to));
	talisman.SetData();
	return talisman;
}

std::span<const ItemSpecialAbilityInfo> ItemData::GetSpecialAbilityList(eEquipmentCategoryType category) {
	if (category == eEquipmentCategoryType::Weapon)
		return weaponAbilityList;
	return armorAbilityList;
}

ItemInfo ItemData::GetNewRaidItem(Random& random, eItemID itemID) {
	ItemInfo item(itemID);
	const ItemSpecialAbilityInfo& ability = DrawAbility(random, item.GetEquipmentCategoryType());
	const int32_t ceiling = DrawRaidCeiling(random, item.GetEquipmentCategoryType());
	SetRaidValues(random, item, ability, ceiling);
	return item;
}

void ItemData::SetRaidItemRandomValue(Random& random, ItemInfo& item) {
	const eEquipmentCategoryType category = item.GetEquipmentCategoryType();
	const int32_t ceiling = DrawRaidCeiling(random, category);
	const auto abilities = GetSpecialAbilityList(category);
	auto ability = std::ranges::find(abilities, item.itemSpecialAbility, &ItemSpecialAbilityInfo::itemAbility);
	// An item without a listed ability gets one by an even draw, without the rates that
	// DrawAbility heeds.
	if (ability == abilities.end())
		ability = abilities.begin() + random.Range(0, int32_t(abilities.size()));
	SetRaidValues(random, item, *ability, ceiling);
}
