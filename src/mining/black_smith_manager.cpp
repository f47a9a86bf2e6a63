/*
 * Forges soul items and counts them for each hero in a kept record. The count decides the slot,
 * the village the quality, and the hero's best level so far the range of the new level. Init
 * brings in the stored counts, so it belongs before the first forging.
 */
#include "mining/black_smith_manager.h"

#include "data/signals.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/numbers.h"
#include "heroes/user_character_info.h"
#include "mining/user_village_data.h"

#include <algorithm>

namespace {

const RegisterPart<BlackSmithManager> part;

constexpr int32_t slots = int32_t(eSoulItemEquipSlotType::Max);

// Near the best that the hero has had of the quality, and never what lies in the slot already.
int32_t DrawLevel(int32_t highest, eVillageItemQuality quality, int32_t equippedLevel) {
	// With a highest of 50 and quality 2 the levels run from 35 to 51. If 40 is equipped, one
	// number fewer is drawn, 35 to 50, and those from 40 on move up by one. So 40 cannot come, and
	// the others stay equally likely.
	const int32_t lowest = std::max(highest - int32_t(quality) - 13, 1), end = highest + 2;
	const bool isInRange = equippedLevel >= lowest && equippedLevel < end;
	const int32_t level = Game::Current().random.Range(lowest, end - isInRange);
	return isInRange && level >= equippedLevel ? level + 1 : level;
}

} // namespace

void BlackSmithManager::Init() {
	blackSmithData.Load({}, [](BlackSmithDataClass& stored) {
		// A negative count would give a negative remainder, and with it a slot that does not
		// exist.
		if (stored.totalProcuctCountInfos)
			for (TotalProductCountInfo& info : *stored.totalProcuctCountInfos)
				info.totalProductCount = std::max(info.totalProductCount, 0);
	});
}

int32_t BlackSmithManager::GetTotalProductCount(eUnitID hero) const {
	if (const auto& infos = blackSmithData->totalProcuctCountInfos)
		for (const TotalProductCountInfo& info : *infos)
			if (info.unitID == int32_t(hero))
				return info.totalProductCount;
	return 0;
}

void BlackSmithManager::DoIncreaseTotalProductCount(eUnitID hero, int32_t count) {
	auto& infos = blackSmithData->totalProcuctCountInfos;
	if (!infos)
		infos.emplace();
	auto info = std::ranges::find(*infos, int32_t(hero), &TotalProductCountInfo::unitID);
	// A hero without an entry gets one that starts at 0. The iterator is taken from `insert`, as
	// the old one is no longer valid after it.
	if (info == infos->end())
		info = infos->insert(info, {int32_t(hero)});
	// Added in 64 bits, so a full counter stays at its maximum and does not overflow.
	info->totalProductCount = int32_t(Util::Clamp(int64_t(info->totalProductCount) + count, 0, INT32_MAX));
}

eSoulItemEquipSlotType BlackSmithManager::GetCurrentProductSlot(eUnitID hero) const {
	return eSoulItemEquipSlotType(GetTotalProductCount(hero) % slots);
}

BlackSmithProductItemInfo BlackSmithManager::DoProductItem(const UserCharacterInfo& hero, int32_t count) {
	// Read before the count goes up, or the item would be for a later slot. The count moves on by
	// `count`, though one item is made.
	const eSoulItemEquipSlotType slot = GetCurrentProductSlot(hero.unitID);
	DoIncreaseTotalProductCount(hero.unitID, count);
	owner.Tell(&PlayerSignals::missionCounted, eRepectMission::SmithySoulItem, count);

	const eVillageItemQuality quality = owner.Get<UserVillageData>().GetRandomItemQuality();
	const SoulItemInfoClass* const equipped = hero.GetSoulItem(slot);
	if (!equipped)
		return {slot, std::nullopt, SoulItemInfo(slot, quality)};
	const SoulItemInfo before(slot, *equipped);
	// The upper limit leaves room for the 2 that DrawLevel adds.
	const int32_t highest = std::clamp(hero.GetEquippedSoulItemSlotMaxLevel(slot, quality), 1, INT32_MAX - 2);
	return {slot, before, SoulItemInfo(slot, quality, DrawLevel(highest, quality, before.level))};
}
