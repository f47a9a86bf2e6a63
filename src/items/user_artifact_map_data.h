#pragma once

#include "data/asset_record.h"
#include "data/save_part.h"
#include "items/user_artifact_data.h"

#include <array>
#include <cstdint>
#include <deque>
#include <string_view>
#include <vector>

class Random;

// Where a battle takes place that is not about a region's stages.
ENUM(eOtherBattleBGIndex, ArtifactGrassland = 5, ArtifactMushroomForest, ArtifactForest, ArtifactBeach,
     ArtifactRockClimbers)

// How far the player has come at one spot, as the save holds it.
struct UserArtifactMapInfoClass {
	int32_t area = 1;
	int32_t level = 1; // the number of the spot in its area
	int32_t clearedCount = 0;
	bool claimedArtifact = false; // nothing uses it
	int32_t maxLevel = 1;         // the highest difficulty that is open
	std::array<int32_t, 13> claimedCount{};
	FIELDS(UserArtifactMapInfoClass, AsBi(area), AsBi(level), AsBi(clearedCount), BoolToInt(claimedArtifact),
	       AsBi(maxLevel), AsBi(claimedCount))
};

// Some copies of an artifact that exploration found.
struct RandomArtifactInfo {
	UserArtifactInfo* artifactInfo;
	int64_t amount = 1;
};

// A spot of the exploration map. Fights there bring the artifacts of one ability, and each win opens a higher
// difficulty.
class UserArtifactMapInfo : public Object, public UserArtifactMapInfoClass {
public:
	UserArtifactMapInfo(int32_t area, int32_t spot, eArtifactAbilityType ability, UserArtifactData& artifacts);

	const eArtifactAbilityType artifactAbilityType;
	const UserArtifactMapInfo* nextSpot = nullptr; // nothing after the last one of the map
	std::string_view bg;
	eOtherBattleBGIndex bgThemeType;

	// -- Wins

	int32_t GetMaximumClearedCount() const { return area * 5 + level * 2 - 2; }
	bool IsCleared() const { return clearedCount >= GetMaximumClearedCount(); }
	bool IsLastLevel() const { return !nextSpot || nextSpot->area != area; }
	void IncreaseClearedCount(int32_t difficulty);

	// What every win brings, next to the artifacts.
	static std::vector<AssetInfoClass> GetRewardList();
	std::vector<RandomArtifactInfo> GetRandomArtifactList(Random& random, int32_t difficulty) const;
	// A win brings from the one to the other, which itself is never reached. Difficulty 0 stands for the highest one.
	int64_t GetMinDropCount(int32_t difficulty) const { return OrHighest(difficulty) / 2 + 3; }
	int64_t GetMaxDropCount(int32_t difficulty) const { return OrHighest(difficulty) + 4; }
	// What the placed artifacts add to either.
	int64_t GetPlusDropCount(int64_t dropCount) const;

	// -- Jewels for collecting: once for each artifact of a job that the player owns. What is for any job counts as
	// one.

	bool CanClaimed(eUnitJob job) const;
	int32_t GetClaimedCount(eUnitJob job) const { return claimedCount[Place(job)]; }
	int64_t RewardAmount(eUnitJob job) const;
	void SetClaimed(eUnitJob job) { claimedCount[Place(job)]++; }

	// What is found there: the artifact of the first job that has one.
	const ArtifactRow& GetArtifact() const;
	std::string GetSpotName() const { return Util::GetArtifactMapSpotName(area, level); }

private:
	int32_t OrHighest(int32_t difficulty) const { return difficulty == 0 ? maxLevel : difficulty; }
	static size_t Place(eUnitJob job) { return job == eUnitJob::Max ? 0 : size_t(job); }

	UserArtifactData& artifacts;
};

// The map that heroes explore for artifacts.
class UserArtifactMapData : public SavePart {
public:
	explicit UserArtifactMapData(UserData& owner);

	std::deque<UserArtifactMapInfo> list; // area by area

	// Nothing when there is no such spot.
	UserArtifactMapInfo* GetArtifactMapInfo(int32_t area, int32_t spot);
	UserArtifactMapInfo* GetArtifactMapInfo(eArtifactAbilityType ability);

	// The spots of the whole map that are cleared.
	int32_t GetArtifactMapAreaClearedLevel() const;
	// The highest area of which all spots are cleared; 0 for none.
	int32_t GetClearedAreaLevel() const;

protected:
	std::string Write() override;
	void Read(const std::string& text) override;
};
