#pragma once

#include "data/kept_record.h"
#include "data/save_part.h"
#include "items/soul_item_info.h"

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

class UserCharacterInfo;
enum class eUnitID : int32_t;

// How many soul items were forged for a hero. The slots take their turns by it.
struct TotalProductCountInfo {
	int32_t unitID = 0;
	int32_t totalProductCount = 0;
	FIELDS(TotalProductCountInfo, KeysFrom(1), unitID, AsBi(totalProductCount))
};

struct BlackSmithDataClass {
	int32_t level = 1; // nobody reads this, nor the ore
	std::optional<std::vector<TotalProductCountInfo>> totalProcuctCountInfos;
	std::array<int32_t, 2> oreCounts{};
	FIELDS(BlackSmithDataClass, KeysFrom(1), AsBi(level), totalProcuctCountInfos, AsBi(oreCounts))
};

// What a forge offers: an item for the hero's next slot.
struct BlackSmithProductItemInfo {
	eSoulItemEquipSlotType equipSlotType;
	std::optional<SoulItemInfo> equippedItem; // that was in the slot
	SoulItemInfo productItem;

	bool IsNew() const { return !equippedItem; }
};

// Forges soul items, one hero at a time. Who lets it forge has paid before and counts it in the village.
class BlackSmithManager : public UserPart {
public:
	using UserPart::UserPart;

	// Once the player's list of small values is there.
	void Init();

	// Which slot the next item is for.
	eSoulItemEquipSlotType GetCurrentProductSlot(eUnitID hero) const;
	BlackSmithProductItemInfo DoProductItem(const UserCharacterInfo& hero, int32_t count);

private:
	int32_t GetTotalProductCount(eUnitID hero) const;
	void DoIncreaseTotalProductCount(eUnitID hero, int32_t count);

	KeptRecord<BlackSmithDataClass> blackSmithData{"BlackSmithDataClass"};
};
