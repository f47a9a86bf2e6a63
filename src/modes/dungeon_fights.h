#pragma once

#include "data/asset_record.h"
#include "data/outcome.h"
#include "data/place_names.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "engine/task.h"

#include <cstdint>
#include <vector>

enum class eBattleResult : int32_t;
class DungeonInfo;

// The player's ways into the dungeons, and what he brings back; it arrives by mail. The highest open level is fought,
// those below it are swept.
class DungeonFights : public UserPart {
public:
	static constexpr int32_t levelsDown = 10;

	using UserPart::UserPart;
	~DungeonFights() override { Leave(); }

	static int32_t GetNeedTicketCount(eDungeonType dungeon) { return dungeon == eDungeonType::GoldDungeon ? 4 : 1; }
	Outcome CanStart(eDungeonType dungeon) const;
	// Into the fight, which takes the tickets when the land is there. False when that fails: then nothing was paid.
	Task<bool> Fight(eDungeonType dungeon);
	void SetUpBattle() const;
	void Finish(eBattleResult result);
	Outcome Sweep(eDungeonType dungeon, int32_t level);
	// Opens lower levels again, for who has come too far.
	Outcome LevelDown(eDungeonType dungeon);

	eDungeonType GetDungeon() const { return current; } // of the last fight or sweep
	// What the last victory or sweep brought.
	const std::vector<AssetInfoClass>& GetRewards() const { return rewards; }

private:
	DungeonInfo& Find(eDungeonType dungeon) const;
	bool IsFree(eDungeonType dungeon) const;
	bool PayTickets(eDungeonType dungeon);
	void Reward(int32_t level);
	std::vector<AssetInfoClass> RollRewards(int32_t level) const;

	eDungeonType current = eDungeonType::Swamp;
	int32_t currentLevel = 1;
	std::vector<AssetInfoClass> rewards;
};
