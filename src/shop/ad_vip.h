#pragma once

#include "data/outcome.h"
#include "data/save_part.h"
#include "foundation/enum.h"
#include "foundation/record.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct GameFlow;

ENUM(eADVIPRewardType, StageClearGoldIncrease, StageChestGoldIncrease, IslandChestGoldIncrease, ExchangeGoldIncrease,
     RebirthPointIncrease, WorldMapTalismanDropRateIncrease, WorldMapDungeonMaxTicketIncrease,
     ExplorationMaxTicketIncrease, RaidMaxTicketIncrease)

// Points for adverts, seven levels that follow from them, and which gifts for these were taken.
struct ADVIPData {
	int32_t claimedRewardVIPLevel = 0;
	int32_t viewedCount = 1;
	bool reseted = false;
	std::string today{}; // to which the points of the day belong
	int32_t todayViewCount = 1;
	FIELDS(ADVIPData, claimedRewardVIPLevel, viewedCount, reseted, today, todayViewCount)

	static int32_t GetNeedPointForLevelUp(int32_t level);
	int32_t GetVIPLevel() const;
	bool IsMaxLevel() const { return GetVIPLevel() == maxLevel; }
	float GetVIPProgress() const; // 1 at the last level
	std::string GetVIPProgressInfo() const;

	bool ClaimedAllReward() const { return claimedRewardVIPLevel + 1 >= maxLevel; }
	bool CanClaimReward() const { return !ClaimedAllReward() && claimedRewardVIPLevel + 1 < GetVIPLevel(); }
	AssetInfoClass GetNextLevelRewardItem() const;

	static constexpr int32_t maxLevel = 7;
	static constexpr int32_t maxPointsOfDay = 80;
	static constexpr int32_t pointsOfAD = 5;
};

// What loyal watchers of adverts get. It is for players who have a record of that; the game itself makes none.
class ADVIP : public UserPart {
public:
	using UserPart::UserPart;
	static void Join(GameFlow& flow);

	// Once the player's list of small values is there.
	void Init();
	const std::optional<ADVIPData>& GetVIPData() const { return data; }
	void SetVIPData(const ADVIPData& newData);
	int32_t GetVIPLevel() const { return data ? data->GetVIPLevel() : 1; }
	// Begins the points of a new day.
	void UpdateDay();

	// A fraction, or a number of tickets. Without a record nobody has any.
	float GetRewardRate(eADVIPRewardType type) const;
	static float GetRewardRate(eADVIPRewardType type, int32_t level);
	static std::vector<eADVIPRewardType> GetRewards(int32_t level);
	static std::string GetRewardInfo(eADVIPRewardType type, int32_t level);

	// The gift for the next level comes by mail. Its number stands in the title.
	Outcome ClaimReward();

private:
	void Store();

	std::optional<ADVIPData> data;
};
