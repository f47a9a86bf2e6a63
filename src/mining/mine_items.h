#pragma once

#include "data/place_names.h"
#include "foundation/record.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

class UserData;

// The ores of the seven mines, and what the refinery makes of them.
ENUM(eMineOreID, Ore1, Ore2, Ore3, Ore4, Ore5, Ore6, Ore7, RefinedOre1 = 100, RefinedOre2, RefinedOre3, RefinedOre4,
     RefinedOre5, RefinedOre6, RefinedOre7)

// A stack of an ore or an ingot: in the bag, on its way through the refinery, or due after an absence.
struct MineItemInfo {
	static constexpr int32_t maxCount = 9999; // what goes beyond is lost

	eMineOreID id = eMineOreID::Ore1;
	int32_t count = 0;
	FIELDS(MineItemInfo, id, AsBi(count))

	void SetCount(int64_t newCount);
	void IncreaseCount(int32_t n) { SetCount(int64_t(count) + n); }
	void ConsumeCount(int32_t n) { SetCount(int64_t(count) - n); }

	bool IsRefined() const { return id >= eMineOreID::RefinedOre1; }

	// -- refining, of an ore

	int32_t GetNeedSecToRefine() const { return 30 + 10 * int32_t(id); }
	// The time in the refinery's present state.
	int32_t GetNeedSecToRefineBySpeedUp() const;
	std::string GetNeedTimeForRefine() const;
	float GetRefineRate() const;
	static constexpr int32_t GetMinimumNeedCountForRefine() { return 20; }
	bool IsEnoughMinimumCountForRefine() const { return count >= GetMinimumNeedCountForRefine(); }

	// Of one piece, for who lacks it in the smithy.
	int64_t GetGoldAMountForPurchase() const;

	std::string GetName() const;
	std::string GetAtlas() const { return "mineItemIcon"; }
	std::string GetIcon() const;
	std::string GetToolTip() const;
};

namespace MineItemData {

// An empty stack; nothing when there is no such thing.
std::optional<MineItemInfo> GetItem(int32_t id);
// An empty stack of what the refinery makes of the ore.
MineItemInfo GetRefinedItem(eMineOreID ore);
// Takes stacks from outside. What this client does not know stays in `unread`, and goes back with the list.
SafeList<MineItemInfo> Check(SafeList<MineItemInfo> stacks);

} // namespace MineItemData

namespace Util {

// An empty stack of the mine's ore.
MineItemInfo GetMineItem(eMineType mine);
float GetDefaultMiningRate(eMineType mine);
// The stage of the first region that opens the mine of the ore.
int32_t GetRequireStageToUnlockMine(eMineOreID ore);
// Nobody works in the last mine yet.
bool IsMineOpen(const UserData& player, eMineType mine);

} // namespace Util
