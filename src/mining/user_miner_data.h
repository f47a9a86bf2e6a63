#pragma once

#include "data/outcome.h"
#include "data/save_part.h"
#include "heroes/miners.h"
#include "mining/mine_items.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class iCardInfo;

ENUM(eMinerType, Miner1, Miner2, Miner3, Miner4)

struct UserMinerInfoClass : MinerState {
	static constexpr int32_t noMine = -1;

	std::array<int32_t, 7> mineLevel{1, 1, 1, 1, 1, 1, 1};
	std::array<int64_t, 7> mineExp{};
	int32_t mineID = noMine;
	std::string lastGetExpTime; // since when the miner works there
	FIELDS(UserMinerInfoClass, id, AsBi(grade), AsBi(mineLevel), AsBi(mineExp), AsBi(purchased), AsBi(mineID),
	       lastGetExpTime)
};

// One of the miners of a player, whether owned or not. It learns each mine by itself.
class UserMinerInfo : public Object, public UserMinerInfoClass {
public:
	UserMinerInfo(UserData& owner, eMinerID minerID);

	UserData& owner;
	const int32_t quality; // 0 to 2
	const eMinerType minerType;

	bool IsPurchased() const { return purchased != 0; }
	iCardInfo* GetCard() const;
	int32_t GetHaveCardCount() const;

	std::string GetMinerName() const;
	std::string GetMinerInfo() const;
	std::string GetAtlas() const { return "mineItemIcon"; }
	std::string GetPortrait() const { return std::string(EnumName(id)); }
	std::string GetStarPrefab() const;
	int32_t GetStarCount() const;

	// -- the place of work

	bool IsAllocated() const { return mineID != noMine; }
	std::optional<eMineType> GetAllocatedMineType() const;
	void SetAllocated(eMineType mine);
	void SetUnAllocated();

	// -- what the miner can do; speeds end at 10

	float GetMiningSpeed() const;
	float GetMoveSpeed() const;
	int32_t GetMiningAmount() const;
	// Of one load.
	int32_t GetMiningAmount(eMineType mine) const;
	int32_t GetOfflineMiningAmount(eMineType mine, int32_t minutes) const;
	int32_t GetIncreaseExpAmount() const;

	// -- levels of the mines; there is no highest one

	int32_t GetMineLevel(eMineType mine) const { return mineLevel[size_t(mine)]; }
	// What the level adds to each load, as a fraction.
	float GetMiningRateForLevel(eMineType mine, int32_t plusLevel) const;
	int64_t GetExp(eMineType mine) const { return mineExp[size_t(mine)]; }
	void SetExp(eMineType mine, int64_t exp);
	void IncreaseExp(eMineType mine);
	void IncreaseLevel(eMineType mine, int32_t levels);
	// Over all levels up to this one; the experience stops there.
	static int64_t GetNeedMineExpForLevelUp(eMineType mine, int32_t level);
	bool CanMineLevelUp(eMineType mine) const { return GetExp(mine) >= GetNeedExp(mine); }
	float GetMineProgress(eMineType mine) const;
	std::string GetMineProgressInfo(eMineType mine) const;
	int32_t GetNeedCardCountForMineLevelUp(eMineType mine) const;
	int64_t GetNeedGoldAmountForMineLevelUp(eMineType mine) const;

private:
	// For the next level alone.
	int64_t GetNeedExp(eMineType mine) const;
};

// The twelve miners of a player. Cards make them owned; each works in one mine at most, and each mine has one at most.
class UserMinerData : public SavePart, public Miners {
public:
	explicit UserMinerData(UserData& owner);

	std::vector<std::unique_ptr<UserMinerInfo>> minerList; // in the order of their ids

	UserMinerInfo* GetMiner(eMinerID id) const;
	MinerState& GetMinerState(eMinerID id) override { return *GetMiner(id); }
	// Owned and free. For a mine the best one comes first.
	std::vector<UserMinerInfo*> GetAllocatableMiners() const;
	std::vector<UserMinerInfo*> GetAllocatableMiners(eMineType mine) const;
	UserMinerInfo* GetAllocatedMiner(eMineType mine) const;

	// What the working miners dig in that time while the player is away, a stack for each mine.
	std::vector<MineItemInfo> GetOfflineMineItemList(int32_t minutes) const;
	// The miner of the mine brings what one way carries: ore for the bag, and experience. Returns the load.
	MineItemInfo DeliverLoad(eMineType mine);

	// -- Presses of the player: each tests everything, pays, and saves.

	// Whoever worked in the mine before is free then.
	Outcome PlaceMiner(UserMinerInfo& miner, eMineType mine);
	Outcome LevelUpMine(UserMinerInfo& miner, eMineType mine);

protected:
	std::string Write() override;
	void Read(const std::string& text) override;
};
