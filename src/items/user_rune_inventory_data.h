#pragma once

#include "data/save_part.h"
#include "items/hero_bonuses.h"
#include "items/item_info.h"

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

// The two sets of runes that a player put together. Those of the active one strengthen all heroes alike.
class UserRuneInventoryData : public SavePart, public RuneStats {
public:
	using SavePart::SavePart;

	static constexpr int32_t DEFAULT_COL_COUNT = 2;

	// The runes of the active set, in the order of the slots. A loaded set can hold more than there are slots: these
	// wait in it for a slot. A rune keeps its address as long as it is in the set.
	std::span<const std::unique_ptr<ItemInfo>> GetItemList() const;
	// 0 or 1.
	int32_t GetActiveRuneSlot() const;
	void SetActiveRuneSlot(int32_t set);

	// -- Slots, for both sets alike

	int32_t GetTotalColCount() const;
	// Below 0 when runes wait for a slot.
	int32_t GetEmptySlotCount() const;
	bool CanExpand() const;
	// For who has paid.
	void AddCol();

	// False when it is no rune, or no slot is free.
	[[nodiscard]] bool AddItem(ItemInfo rune);
	// Gives back what the player has in hand now; nothing when it is not in the active set.
	[[nodiscard]] std::optional<ItemInfo> RemoveItem(const ItemInfo& rune);

	// -- What heroes gain. Rates are in per cent.

	int64_t GetStatLongValue(eStatType stat) const override;
	float GetStatFloatValue(eStatType stat) const override;

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	using RuneSet = std::vector<std::unique_ptr<ItemInfo>>;

	RuneSet& ActiveSet() { return sets[size_t(GetActiveRuneSlot())]; }
	const RuneSet& ActiveSet() const { return sets[size_t(GetActiveRuneSlot())]; }

	std::array<RuneSet, 2> sets;
	std::array<std::vector<std::string>, 2> unknown; // what this client cannot use goes back into its set
};
