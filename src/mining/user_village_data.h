#pragma once

#include "battle/battle_sources.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "items/soul_item_record.h"
#include "mining/mine_items.h"

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

struct GameFlow;

// A machine of the refinery at work. Which of the two ends holds is decided whenever somebody looks.
struct RefiningItemInfo {
	MineItemInfo item;
	std::string timeToFinishForRefine;
	std::string speedUpTimeToFinishForRefine;
	FIELDS(RefiningItemInfo, item, timeToFinishForRefine, JsonOnly(speedUpTimeToFinishForRefine))
};

struct UserVillageInfoClass {
	int32_t pandingAdditionalSlotCount = 0; // bought, like the machines
	int32_t refineryAdditionalCount = 0;
	int32_t refineryLevel = 1;
	int32_t refineryExp = 0;
	int32_t smithyLevel = 1;
	int32_t smithyExp = 0;
	int32_t soulCount = 0;
	int32_t totalProductCount = 0;                                // soul items ever forged
	SafeList<MineItemInfo> mineItemList;                          // the bag: one stack of a kind
	SafeList<MineItemInfo> queueToRefineryItemList;               // the oldest first
	std::array<std::optional<RefiningItemInfo>, 4> refiningItems; // by machine
	FIELDS(UserVillageInfoClass, AsBi(pandingAdditionalSlotCount), AsBi(refineryAdditionalCount), AsBi(refineryLevel),
	       AsBi(refineryExp), AsBi(smithyLevel), AsBi(smithyExp), AsBi(soulCount), AsBi(totalProductCount),
	       mineItemList, queueToRefineryItemList, refiningItems)
};

// One quality of what the smithy forges at a level.
struct ProductProbabilityInfo {
	eVillageItemQuality quality;
	int32_t probability; // out of 100,000

	std::string GetProbabilityText() const;
};

// What a player has in the village: the bag of ores and ingots, the refinery, and the smithy with its souls.
class UserVillageData : public SavePart, public SoulStore, private UserVillageInfoClass {
public:
	static void Join(GameFlow& flow);

	// A new player has some ore to begin with.
	explicit UserVillageData(UserData& owner);

	void Update() override;

	// -- The bag

	// By kind, ores first.
	std::vector<MineItemInfo> GetMineItemList() const;
	int32_t GetItemCount(eMineOreID id) const;
	bool IsEnoughItem(const MineItemInfo& need) const { return GetItemCount(need.id) >= need.count; }
	void AddItem(eMineOreID id, int32_t count);
	// Takes what is there, however little: ask `IsEnoughItem` first.
	void ConsumeItem(eMineOreID id, int32_t count);

	// -- The refinery: machines that work on a batch each, and a queue before them

	int32_t GetOpenedRefineryCount() const { return refineryAdditionalCount + 1; }
	static int64_t GetNeedAmountJewelForPurchaseRefinery(int32_t machine);
	static constexpr int32_t maxPendingSlots = 110; // that can be bought
	int32_t GetOpenedPendingSlotCount() const { return pandingAdditionalSlotCount + 10; }
	static constexpr int64_t GetNeedAmountJewelForPurchasePendingSlot() { return 100; }

	std::span<const std::optional<RefiningItemInfo>> GetRefiningItems() const { return refiningItems; }
	std::span<const MineItemInfo> GetRefineItemList() const { return queueToRefineryItemList; }
	bool IsEmptyRefiningItem() const;
	bool IsAllEmptyRefiningSlots() const;
	bool IsExistSlotForRefine() const;
	// Empty for a machine without work.
	std::string GetTimeToFinishForRefine(int32_t machine) const;
	int64_t GetRemainSecsToRefine(int32_t machine) const;
	// What the machine's batch will bring at the present level.
	MineItemInfo GetRefinedItem(int32_t machine) const;

	// Takes out what is done and lets the queue move up, also for the time that the game was closed.
	void UpdateRefineInfo();
	// While the player has that boost switched on: sends a batch of the next ore that is enough for one.
	void DoAutoRefine();

	int32_t GetRefineryLevel() const { return refineryLevel; }
	int32_t GetRefineryExp() const { return refineryExp; }
	static constexpr int32_t GetRefineryMaxLevel() { return 10; }
	bool IsMaxRefineryLevel() const { return refineryLevel >= GetRefineryMaxLevel(); }
	static int32_t GetNeedRefineryExpForLevelUp(int32_t level);
	void IncreaseRefineryExp(int32_t exp);
	bool CanRefineryLevelUp() const { return refineryExp >= GetNeedRefineryExpForLevelUp(refineryLevel); }
	float GetRefineryProgress() const;
	std::string GetRefineryProgressInfo() const;
	int64_t GetNeedAmountJewelForRefineryLevelUp() const;
	int64_t GetNeedAmountGoldForRefineryLevelUp() const;
	// The largest batch.
	int32_t GetRefiningOreCount(int32_t plusLevel) const { return (refineryLevel + plusLevel) * 10 + 40; }
	// The part of a batch that comes out, before the ore's own rate.
	float GetRefiningRate(int32_t plusLevel) const;

	// -- The smithy, its souls, and what it has forged

	int32_t GetSmithyLevel() const { return smithyLevel; }
	int32_t GetSmithyExp() const { return smithyExp; }
	static constexpr int32_t GetSmithyMaxLevel() { return 5; }
	bool IsMaxSmithyLevel() const { return smithyLevel >= GetSmithyMaxLevel(); }
	static int32_t GetNeedSmithyExpForLevelUp(int32_t level);
	void IncreaseSmithyExp(int32_t exp);
	bool CanSmithyLevelUp() const { return smithyExp >= GetNeedSmithyExpForLevelUp(smithyLevel); }
	float GetSmithyProgress() const;
	std::string GetSmithyProgressInfo() const;
	int64_t GetNeedAmountJewelForSmithyLevelUp() const { return int64_t(smithyLevel) * 1000; }
	int64_t GetNeedAmountGoldForSmithyLevelUp() const;

	int32_t GetSoulCount() const { return soulCount; }
	int32_t GetMaxSoulCountForStack(int32_t plusLevel) const { return (smithyLevel + plusLevel) * 500; }
	float GetProgressForSoulCount() const { return float(soulCount) / float(GetMaxSoulCountForStack(0)); }
	// What goes beyond the store is lost.
	void IncreaseSoulCount(int32_t count) override;
	void ConsumeSoulCount(int32_t count);
	static std::string GetSoulName();

	static constexpr int32_t GetNeedSoulCountForItemProduct(int32_t items) { return items * 50; }
	std::vector<MineItemInfo> GetMaterialsForItemProduct(int32_t items) const;

	int32_t GetTotalProductCount() const { return totalProductCount; }
	void IncreaseTotalProductCount(int32_t count);
	// The first items cost nothing.
	static constexpr int32_t GetNeedCountForBeginnerMode() { return 300; }
	bool IsBeginnerMode() const { return totalProductCount < GetNeedCountForBeginnerMode(); }
	int32_t GetRemainBeginnerModeProductCount(int32_t itemsOfASet) const;
	bool CanProductOneSetForFree() const { return GetRemainBeginnerModeProductCount(10) > 0; }

	// By quality, also those that the level never brings.
	static std::vector<ProductProbabilityInfo> GetProbabilityListForInfo(int32_t level);
	eVillageItemQuality GetRandomItemQuality() const;

	// -- Presses of the player: each tests everything, pays, and saves.

	// Sends the largest possible batch of the ore into the refinery.
	Outcome RefineOre(eMineOreID ore);
	// Puts a waiting batch back into the bag, if it still waits at that place.
	Outcome TakeBack(size_t place, const MineItemInfo& batch);
	Outcome BuyRefinery();
	Outcome BuyPendingSlot();
	// Time in which the refinery is twice as fast, or fed by itself; a step of each also for an advert.
	static constexpr int32_t maxBoostSteps = 50;
	static constexpr int32_t minutesOfBoostStep = 10;
	static constexpr int64_t GetNeedAmountJewelForSpeedUp(int32_t steps) { return steps * int64_t(40); }
	static constexpr int64_t GetNeedAmountJewelForAutoRefine(int32_t steps) { return steps * int64_t(100); }
	Outcome BuySpeedUp(int32_t steps);
	Outcome BuyAutoRefine(int32_t steps);
	void SpeedUpForAD();
	void AutoRefineForAD();
	// What holds the next level back, besides its price.
	Outcome FindObstacleToRefineryLevelUp() const;
	Outcome FindObstacleToSmithyLevelUp() const;
	Outcome LevelUpRefinery();
	Outcome LevelUpSmithy();

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	void GiveStartingBag();
	const MineItemInfo* FindItem(eMineOreID id) const;
	void PutIntoBag(eMineOreID id, int32_t count);

	void SendBatch(const MineItemInfo& ore);
	size_t FindEmptyMachine() const;
	void StartBatch(size_t machine, const MineItemInfo& batch);
	MineItemInfo TakeFromQueue();
	void FinishBatch(size_t machine);
	bool UpdateMachine(size_t machine);

	Outcome BuyPlace(int32_t& bought, int32_t most, int64_t jewels);
	Outcome BuyBoost(int32_t steps, int64_t jewels, void (*add)(int32_t minutes));
	Outcome FindObstacle(int32_t level, int32_t exp, int32_t needExp) const;
	Outcome LevelUp(int32_t& level, int32_t& exp, int64_t jewels, int64_t gold);
	Outcome Pay(int64_t jewels, int64_t gold);

	int32_t nextAutoOre = 0;
};

namespace Util {

// The stage of the first region that opens the next level of the refinery or the smithy.
int32_t GetRequireStageToLevelUpRefinery(int32_t level);
int32_t GetRequireStageToLevelUpSmithy(int32_t level);

} // namespace Util
