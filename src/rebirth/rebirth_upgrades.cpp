/*
 * Holds the rules and the way to level up two lasting upgrades, which differ in their `Rules`:
 * save field, highest level, least price and divisors. The level is kept twice, in the save record
 * and in a small record of its own; `Init` brings both to the higher value and `DoLevelUp` writes
 * both. Prices, materials and the region to be raised all follow from the current level.
 */
#include "rebirth/rebirth_upgrades.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "items/item_data.h"
#include "items/item_rewards.h"

#include <algorithm>

using enum eItemID;
using eItemQuality::A, eItemQuality::B, eItemQuality::S;

namespace {

const RegisterPart<ShoesManager> shoes;
const RegisterPart<RebirthGodManager> blessing;

} // namespace

// -- what both have in common

RebirthUpgrade::RebirthUpgrade(UserData& owner, const Rules& rules)
    : UserPart(owner), rules(rules), record(rules.key) {}

void RebirthUpgrade::Init() {
	// Without a stored record the level of the save is the start; a stored level below 1 becomes
	// 1.
	record.Load({.level = GetLevel()}, [](RebirthUpgradeRecord& stored) { stored.level = std::max(stored.level, 1); });
	// Whatever became of one of the two copies, a paid level stays.
	owner.userSaveData.*rules.level = record->level = std::max(record->level, GetLevel());
	changed();
}

int32_t RebirthUpgrade::GetLevel() const {
	return std::max(owner.userSaveData.*rules.level, 1);
}

void RebirthUpgrade::SetEnabled(bool enabled) {
	record->enabled = enabled;
	owner.Save();
	changed();
}

// At level 1 each region has one step. Level 9 has raised 8 times: one full round of six makes 2,
// and the rest of 2 gives regions 0 and 1 a third step.
int32_t RebirthUpgrade::GetSteps(int32_t level, eStageMode region) {
	const int32_t raised = std::max(level, 1) - 1;
	return raised / regions + 1 + (raised % regions > int32_t(region));
}

int64_t RebirthUpgrade::GetJewelAmountForLevelUp() const {
	const int64_t level = GetLevel();
	// Whole-number division makes the price climb in jumps. At level 13 it is 6 * (2 * 1000 +
	// 1000) = 18000 plus the least price. Another order of the terms would change it.
	return level / 2 * (level / 6 * 1000 + 1000) + rules.jewels;
}

int64_t RebirthUpgrade::GetNeedMaterialAmount(eItemQuality quality) const {
	static constexpr struct { int64_t factor, least; } amounts[] = {{30, 100}, {10, 25}, {5, 10}};
	// The rows stand for B, A and S, as do the divisors. A quality before B has no row.
	const size_t row = size_t(quality) - size_t(B);
	const auto& [factor, least] = amounts[row];
	const int64_t level = GetLevel();
	// Level 13 with quality B and divisor 5: 13 * (2 * 30 + 30) / 5 + 100 = 334. No amount goes
	// above 9999.
	return std::min<int64_t>(level * (level / 6 * factor + factor) / rules.divisors[row] + least, 9999);
}

std::vector<ItemCost> RebirthUpgrade::GetMaterials() const {
	struct Material {
		eItemID itemID;
		eItemQuality quality;
	};
	static constexpr Material firstHalf[] = {{StrangeEgg, B}, {DragonTeeth, B}, {EvilEssence, B}};
	static constexpr Material secondHalf[] = {{MagicFlower, A}, {DragonWing, A}, {BlackBlood, A}};
	static constexpr Material always[] = {{AncientStone, S}, {DragonHeart, S}, {SpritDead, S}};
	std::vector<ItemCost> materials;
	// The arrays turn into pointers in this list, so the span needs the length, and each array
	// must have three entries.
	for (const auto& list : {GetLevelUpStageMode() < eStageMode::Hellfire ? firstHalf : secondHalf, always})
		for (const auto& [itemID, quality] : std::span(list, 3))
			materials.push_back({ItemData::GetItem(itemID, quality).value(), GetNeedMaterialAmount(quality)});
	return materials;
}

Outcome RebirthUpgrade::DoLevelUp(eAssetType currency) {
	// A wrong currency is a mistake in the calling code, so it throws instead of giving an outcome
	// for the player.
	if (currency != eAssetType::Jewel && currency != eAssetType::HonorPoint)
		throw std::logic_error("nothing but jewels and honour points pays for this");
	if (IsMaxLevel())
		return eOutcome::AtMaximum;
	if (!owner.HasNetwork())
		return eOutcome::NoNetwork;
	InventoryManager& bag = owner.Get<InventoryManager>();
	const std::vector<ItemCost> materials = GetMaterials();
	// Materials and price are both checked before either is taken, so a refusal costs nothing.
	for (const ItemCost& material : materials)
		if (!bag.IsEnoughItem(material.kind, material.count))
			return NotEnough(material.kind, material.count);
	const int64_t price = currency == eAssetType::HonorPoint ? GetHonorAmountForLevelUp() : GetJewelAmountForLevelUp();
	if (!owner.IsEnoughAsset(currency, price))
		return NotEnough(currency, price);
	// The materials go first; if that fails, the currency is still untouched.
	if (!bag.ConsumeItem(materials))
		return eOutcome::NotEnoughMaterial;
	owner.IncreaseAsset(currency, -price);
	owner.userSaveData.*rules.level = record->level = GetLevel() + 1;
	owner.Save(SaveNeed::High);
	changed();
	return eOutcome::Done;
}

// -- the blessing

RebirthGodManager::RebirthGodManager(UserData& owner)
    : RebirthUpgrade(owner, {"RebirthGodData", &UserSaveDataOrgClass::adVipLevel, 25, 2000, {5, 4, 3}}) {}

void RebirthGodManager::Join(GameFlow& flow) {
	flow.start.Fill("RebirthGodManager", OfPlayer<RebirthGodManager>(&RebirthGodManager::Init));
}

static const bool rebirthGodJoins = GameFlow::Add("RebirthGodManager", &RebirthGodManager::Join);

// -- the shoes

ShoesManager::ShoesManager(UserData& owner)
    : RebirthUpgrade(owner, {"ShoesData", &UserSaveDataOrgClass::vipLevel, 50, 5000, {4, 3, 2}}) {}

void ShoesManager::Join(GameFlow& flow) {
	flow.start.Fill("ShoesManager", OfPlayer<ShoesManager>(&ShoesManager::Init));
	// Asked anew at each use, so a new level or the switch counts at once.
	flow.skippedStages.Fill("ShoesManager", [] { return Mine<ShoesManager>().GetSkipStageLevel(); });
}

static const bool shoesJoins = GameFlow::Add("ShoesManager", &ShoesManager::Join);

int32_t ShoesManager::GetSkipStageLevel() const {
	return IsEnabled() ? GetStageSkipCount(owner.userSaveData.currentStageMode) : 0;
}
