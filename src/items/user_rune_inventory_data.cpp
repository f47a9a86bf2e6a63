/*
 * Manages two sets of runes, of which the player's save data names the active one. Adding,
 * removing and summing up stats work on the active set, while Write and Read handle both. The
 * number of columns is shared by the sets and limits how many runes count. Changes by the player
 * are told through the runesChanged signal; Read tells nothing.
 */
#include "items/user_rune_inventory_data.h"

#include "data/common_definition.h"
#include "data/signals.h"
#include "data/user_data.h"
#include "foundation/numbers.h"

#include <algorithm>
#include <stdexcept>

namespace {

const RegisterPart<UserRuneInventoryData> part(3, PartOwners::Everybody);

struct UserRuneInventoryDataClass {
	std::array<SafeList<ItemInfoClass>, 2> sets;
	FIELDS(UserRuneInventoryDataClass, sets[0], sets[1])
};

} // namespace

std::span<const std::unique_ptr<ItemInfo>> UserRuneInventoryData::GetItemList() const {
	const RuneSet& runes = ActiveSet();
	// Runes beyond the columns stay in the set but are not listed and add no stats. The span looks
	// into the set itself, so do not keep it across AddItem or RemoveItem.
	return std::span(runes).first(std::min(runes.size(), size_t(GetTotalColCount())));
}

int32_t UserRuneInventoryData::GetActiveRuneSlot() const {
	// Any number but 0 means the second set, which keeps the index within the two.
	return owner.userSaveData.activeRuneSlot != 0;
}

void UserRuneInventoryData::SetActiveRuneSlot(int32_t set) {
	owner.userSaveData.activeRuneSlot = set != 0;
	owner.Tell(&PlayerSignals::runesChanged);
}

int32_t UserRuneInventoryData::GetTotalColCount() const {
	return std::min(DEFAULT_COL_COUNT + owner.userSaveData.expandedRuneInventoryCol,
	                CommonDefinition::MAX_RUNE_COL_COUNT);
}

int32_t UserRuneInventoryData::GetEmptySlotCount() const {
	// Below zero when a loaded set has more runes than columns, which is why AddItem tests for
	// less than 1 and not for 0.
	return GetTotalColCount() - int32_t(ActiveSet().size());
}

bool UserRuneInventoryData::CanExpand() const {
	return GetTotalColCount() < CommonDefinition::MAX_RUNE_COL_COUNT;
}

void UserRuneInventoryData::AddCol() {
	// At the limit nothing is counted up, so the saved number does not grow without effect.
	if (!CanExpand())
		return;
	owner.userSaveData.expandedRuneInventoryCol++;
	owner.Tell(&PlayerSignals::runesChanged);
}

bool UserRuneInventoryData::AddItem(ItemInfo rune) {
	// The rune comes by value: a caller that moves it in no longer has it when the answer is
	// false.
	if (!rune.IsRune() || GetEmptySlotCount() < 1)
		return false;
	ActiveSet().push_back(std::make_unique<ItemInfo>(std::move(rune)));
	owner.Tell(&PlayerSignals::runesChanged);
	return true;
}

std::optional<ItemInfo> UserRuneInventoryData::RemoveItem(const ItemInfo& rune) {
	RuneSet& runes = ActiveSet();
	// Compares addresses, not contents, so a copy of a rune or one from the other set is not
	// found.
	const auto found = std::ranges::find(runes, &rune, &std::unique_ptr<ItemInfo>::get);
	if (found == runes.end())
		return std::nullopt;
	// Taken out before the erase, which would otherwise destroy the rune that is to be returned.
	// The caller's reference is dead after the return.
	const std::unique_ptr<ItemInfo> removed = std::move(*found);
	runes.erase(found);
	owner.Tell(&PlayerSignals::runesChanged);
	return std::move(*removed);
}

int64_t UserRuneInventoryData::GetStatLongValue(eStatType stat) const {
	int64_t sum = 0;
	// Goes through GetItemList, so only runes within the columns count, and a huge sum stops at
	// the limit instead of overflowing.
	for (const std::unique_ptr<ItemInfo>& rune : GetItemList())
		sum = Util::SaturatedAdd(sum, rune->GetTotalStatLongValue(stat));
	return sum;
}

float UserRuneInventoryData::GetStatFloatValue(eStatType stat) const {
	float sum = 0;
	for (const std::unique_ptr<ItemInfo>& rune : GetItemList())
		sum += rune->GetStatFloatValue(stat);
	return sum;
}

std::string UserRuneInventoryData::Write() {
	int32_t hash = 0;
	// Both sets go into the hash, so that a change shows whichever of them is active.
	for (const RuneSet& runes : sets)
		for (const std::unique_ptr<ItemInfo>& rune : runes)
			hash = Util::CombineHashCodes({hash, rune->GetHashCode()});
	return Whole(hash, [this] {
		UserRuneInventoryDataClass record;
		for (size_t set = 0; set < sets.size(); set++) {
			for (const std::unique_ptr<ItemInfo>& rune : sets[set])
				record.sets[set].push_back(rune->ToRecord());
			// Entries that could not be read go back into their own set, or the next save would
			// lose them.
			record.sets[set].unread = unknown[set];
		}
		return Util::Serialize(record);
	});
}

void UserRuneInventoryData::Read(const std::string& text) {
	UserRuneInventoryDataClass record = Util::Deserialize<UserRuneInventoryDataClass>(text).value();
	for (size_t set = 0; set < sets.size(); set++) {
		// Has to come before the loop, which appends the entries that it rejects; a later
		// assignment would wipe those out.
		unknown[set] = std::move(record.sets[set].unread);
		for (const ItemInfoClass& entry : record.sets[set]) {
			const bool taken = Accept([&] {
				auto rune = std::make_unique<ItemInfo>(entry);
				if (!rune->IsRune())
					throw std::runtime_error("an item among the runes that is none");
				sets[set].push_back(std::move(rune));
			});
			// A rejected entry is kept as text, and the others of the set are still read.
			if (!taken)
				unknown[set].push_back(Util::Serialize(entry));
		}
	}
}
