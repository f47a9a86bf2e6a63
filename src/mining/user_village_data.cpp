/*
 * Keeps the village's bag of ores, takes its payments and restores its saved state. The bag holds
 * one stack of a kind: AddItem and ConsumeItem change it and then signal the change, while
 * PutIntoBag changes it silently. Read first brings loaded numbers into range, then checks the
 * bag, the queue and the machines. A frame hook also sets off automatic refining.
 */
#include "mining/user_village_data.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/numbers.h"
#include "mining/mining_signals.h"

#include <algorithm>

namespace {

const RegisterPart<UserVillageData> part(18);

constexpr MineItemInfo startingBag[] = {
    {eMineOreID::Ore1, 300}, {eMineOreID::Ore2, 200}, {eMineOreID::RefinedOre1, 100}, {eMineOreID::RefinedOre2, 80}};

// Counted in frames, not in time: 2 seconds at 60 frames a second, 4 at 30.
constexpr int64_t framesOfAutoRefine = 120;

} // namespace

void UserVillageData::Join(GameFlow& flow) {
	flow.frame.Fill("MineBag", [] {
		if (Game::Current().FrameNumber() % framesOfAutoRefine == 0)
			Mine<UserVillageData>().DoAutoRefine();
	});
}

static const bool joins = GameFlow::Add("UserVillageData", &UserVillageData::Join);

UserVillageData::UserVillageData(UserData& owner) : SavePart(owner) {
	GiveStartingBag();
}

void UserVillageData::GiveStartingBag() {
	mineItemList.assign(std::begin(startingBag), std::end(startingBag));
}

Outcome UserVillageData::Pay(int64_t jewels, int64_t gold) {
	// Jewels are tested before gold is taken, so a player short of jewels loses no gold. Saving is
	// left to the caller.
	if (!owner.IsEnoughAsset(eAssetType::Jewel, jewels))
		return NotEnough(eAssetType::Jewel, jewels);
	if (!owner.ConsumeAsset(eAssetType::Gold, gold))
		return NotEnough(eAssetType::Gold, gold);
	return owner.ConsumeAsset(eAssetType::Jewel, jewels) ? eOutcome::Done : NotEnough(eAssetType::Jewel, jewels);
}

// -- the bag

std::vector<MineItemInfo> UserVillageData::GetMineItemList() const {
	std::vector<MineItemInfo> sorted = mineItemList;
	// Sorts a copy, so the stored bag keeps its own order.
	std::ranges::sort(sorted, {}, &MineItemInfo::id);
	return sorted;
}

// The pointer holds only until the bag changes.
const MineItemInfo* UserVillageData::FindItem(eMineOreID id) const {
	const auto found = std::ranges::find(mineItemList, id, &MineItemInfo::id);
	return found == mineItemList.end() ? nullptr : &*found;
}

int32_t UserVillageData::GetItemCount(eMineOreID id) const {
	const MineItemInfo* const stack = FindItem(id);
	return stack ? stack->count : 0;
}

void UserVillageData::PutIntoBag(eMineOreID id, int32_t count) {
	// Keeps an empty stack from being created for a kind that the bag lacks.
	if (count <= 0)
		return;
	auto stack = std::ranges::find(mineItemList, id, &MineItemInfo::id);
	// Inserting can move the stacks, so the iterator is taken anew from the result.
	if (stack == mineItemList.end())
		stack = mineItemList.insert(stack, {id});
	stack->IncreaseCount(count);
}

void UserVillageData::AddItem(eMineOreID id, int32_t count) {
	PutIntoBag(id, count);
	owner.Tell(&MiningSignals::bagChanged);
}

void UserVillageData::ConsumeItem(eMineOreID id, int32_t count) {
	const auto stack = std::ranges::find(mineItemList, id, &MineItemInfo::id);
	if (stack == mineItemList.end())
		return;
	stack->ConsumeCount(count);
	// Used-up stacks are removed, so a bag without ore is truly empty, which Read tests for. The
	// iterator is dead after this.
	if (stack->count == 0)
		mineItemList.erase(stack);
	owner.Tell(&MiningSignals::bagChanged);
}

// -- the save

std::string UserVillageData::Write() {
	return Whole(static_cast<const UserVillageInfoClass&>(*this));
}

void UserVillageData::Read(const std::string& text) {
	// Only the saved base is replaced; nextAutoOre is not part of it.
	UserVillageInfoClass& village = *this;
	village = Util::Deserialize<UserVillageInfoClass>(text).value();
	pandingAdditionalSlotCount = std::clamp(pandingAdditionalSlotCount, 0, maxPendingSlots);
	// One machine is there from the start, so at most 3 of the 4 can be extra.
	refineryAdditionalCount = std::clamp(refineryAdditionalCount, 0, int32_t(refiningItems.size()) - 1);
	refineryLevel = std::clamp(refineryLevel, 1, GetRefineryMaxLevel());
	smithyLevel = std::clamp(smithyLevel, 1, GetSmithyMaxLevel());
	IncreaseRefineryExp(0);
	IncreaseSmithyExp(0);
	// Adding nothing applies the limit of the store, 500 souls for each smithy level, which is why
	// that level is settled first.
	IncreaseSoulCount(0);
	totalProductCount = std::max(totalProductCount, 0);

	mineItemList = MineItemData::Check(std::move(mineItemList));
	queueToRefineryItemList = MineItemData::Check(std::move(queueToRefineryItemList));
	for (std::optional<RefiningItemInfo>& working : refiningItems) {
		if (!working)
			continue;
		// A machine can only work on a known, unrefined item. Anything else is kept as text among
		// the queue's unread entries, and the machine becomes free.
		if (MineItemData::GetItem(int32_t(working->item.id)) && !working->item.IsRefined()) {
			working->item.IncreaseCount(0);
			continue;
		}
		queueToRefineryItemList.unread.push_back(Util::Serialize(working->item));
		working.reset();
	}

	const bool isNew = refineryLevel == 1 && refineryExp == 0 && IsAllEmptyRefiningSlots();
	if (isNew && mineItemList.empty() && queueToRefineryItemList.empty()) {
		GiveStartingBag();
		// Marks the gift as a change, so that it gets saved.
		SetChanged();
	}
}
