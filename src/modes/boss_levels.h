#pragma once

#include "data/asset_record.h"
#include "data/kept_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "data/unit_id.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "foundation/game_kinds.h"
#include "items/item_id.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class eBattleResult : int32_t;
enum class eTicketType : int32_t;
struct GameFlow;

// What a victory can give, and how likely.
struct SpecialDungeonRewardInfo {
	AssetInfoClass asset;
	int32_t dropRate = 1; // of 1000

	std::string GetDropPercentage() const;
};

struct WorldBossData {
	int32_t maxClearLevel = 1; // the highest level that is open to a fight
	int32_t lockedLevel = 0;   // that the player holds on to; 0: none
	FIELDS(WorldBossData, AsBi(maxClearLevel), AsBi(lockedLevel))
};

// Bosses whose levels open one after the other. The highest is fought, the others are swept, each for a ticket; the
// rewards arrive by mail.
class BossLevels : public UserPart {
public:
	struct Rules {
		eGameType mode;
		eTicketType ticket;
		int32_t land; // the first of those where they fight
		int32_t lands;
		std::string_view record;
		std::string_view mailTitle;
		std::array<eItemID, 6> weapons;
		eItemID firstArmor;
		int32_t weaponDropRate;
		int32_t armorDropRate;
	};

	BossLevels(UserData& owner, const Rules& rules) : UserPart(owner), rules(rules), data(rules.record) {}
	~BossLevels() override { Leave(); }

	virtual void Init();
	const Rules rules;

	// -- The level that is shown

	int32_t GetMaxClearLevel() const { return data->maxClearLevel; }
	int32_t GetSelectLevel() const { return IsLocked() ? data->lockedLevel : selectLevel; }
	bool IsLocked() const { return data->lockedLevel != 0; }
	bool CanSweep() const { return GetSelectLevel() < GetMaxClearLevel(); }

	// Also takes the lock off.
	Outcome SetSelectLevel(int32_t level);
	// Holds on to the level, or lets it go.
	void UpdateLock();

	// Both in the order in which they stand.
	virtual std::vector<eUnitID> GetBossList(int32_t level) const = 0;
	virtual int64_t GetBattlePower(int32_t level) const = 0;

	// -- Fights and sweeps

	Outcome CanStart() const;
	// Into the fight, which takes the ticket when the land is there. False when that fails: then nothing was paid.
	Task<bool> Fight();
	void SetUpBattle() const;
	// A victory opens the next level.
	void Finish(eBattleResult result);
	Outcome Sweep();

	// -- Rewards

	std::vector<SpecialDungeonRewardInfo> GetRewardTable() const;
	// What the last victory or sweep brought.
	const std::vector<AssetInfoClass>& GetRewards() const { return rewards; }

	Signal<> changed;

protected:
	virtual void OnRolled(bool equipment) { (void)equipment; }

private:
	bool PayTicket();
	void Reward();
	int32_t GetTalismanRate() const;
	std::vector<AssetInfoClass> RollRewards();

	KeptRecord<WorldBossData> data;
	int32_t selectLevel = 1;
	std::vector<AssetInfoClass> rewards;
};

// Three bosses, who change with the level.
class WorldBossManager : public BossLevels {
public:
	explicit WorldBossManager(UserData& owner);
	static void Join(GameFlow& flow);

	std::vector<eUnitID> GetBossList(int32_t level) const override;
	int64_t GetBattlePower(int32_t level) const override;
	// The same for all levels of a row.
	static int32_t GetBossRow(int32_t level);
};

// All heroes of the player against three dragons. What the rolls withhold, `RaidLuckyPoints` make up for.
class PersonalRaidManager : public BossLevels {
public:
	explicit PersonalRaidManager(UserData& owner);
	static void Join(GameFlow& flow);

	void Init() override;
	std::vector<eUnitID> GetBossList(int32_t level) const override;
	int64_t GetBattlePower(int32_t level) const override;

protected:
	void OnRolled(bool equipment) override;
};
