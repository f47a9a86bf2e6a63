#pragma once

#include "data/asset_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/task.h"

#include <cstdint>
#include <vector>

enum class eBattleResult : int32_t;
class UserArtifactMapInfo;

// The player's ways to the spots of the exploration map, and what he brings back. The highest open difficulty is
// fought, those below it are swept; either takes a key.
class ArtifactExplorations : public UserPart {
public:
	static constexpr int32_t firstStage = 20; // that has to be cleared before
	static constexpr int32_t lastArea = 5;    // those behind it are not open yet

	using UserPart::UserPart;
	~ArtifactExplorations() override { Leave(); }

	// Areas and spots open one after the other.
	int32_t GetOpenAreaCount() const;
	bool IsOpen(const UserArtifactMapInfo& spot) const;

	Outcome CanStart(const UserArtifactMapInfo& spot) const;
	// Into the fight, which takes the key when the land is there. False when that fails: then nothing was paid.
	Task<bool> Fight(Ref<UserArtifactMapInfo> spot);
	void SetUpBattle() const;
	void Finish(eBattleResult result);
	Outcome Sweep(UserArtifactMapInfo& spot, int32_t difficulty);

	// What every clear brings besides the artifacts, with what others add to it.
	std::vector<AssetInfoClass> GetFixedRewards() const;
	// What the last victory or sweep brought.
	const std::vector<AssetInfoClass>& GetRewards() const { return rewards; }

private:
	void Reward(UserArtifactMapInfo& spot, int32_t difficulty);

	Ref<UserArtifactMapInfo> current;
	int32_t currentLevel = 1;
	std::vector<AssetInfoClass> rewards;
};
