/*
 * Builds the exploration map from the artifact table, rolls what a win there brings and keeps the
 * progress of each spot. The constructor makes the spots in order of area and number and links
 * them; the area totals depend on that order. Drops and claims ask the player's UserArtifactData,
 * which spots refer to but do not own. A save holds only the progress, so Read looks up the spot
 * that the table made and lays the record over it.
 */
#include "items/user_artifact_map_data.h"

#include "data/user_data.h"
#include "engine/random.h"
#include "foundation/numbers.h"
#include "foundation/seeded_random.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using enum eOtherBattleBGIndex;

namespace {

const RegisterPart<UserArtifactMapData> part(13);

struct Background {
	std::string_view bg;
	eOtherBattleBGIndex theme;
};

// The number of the spot less one is the index, so an area can have six spots at most.
constexpr Background ofFirstArea[] = {
    {"infinitydungeonbg5", ArtifactGrassland}, {"worldmapbg1", ArtifactMushroomForest},
    {"mine3", ArtifactRockClimbers},           {"w4", ArtifactRockClimbers},
    {"infinitydungeonbg3", ArtifactForest},    {"islandbf2", ArtifactBeach},
};

constexpr Background ofOtherAreas[] = {
    {"dungeonbg2", ArtifactRockClimbers},
    {"infinitydungeonbg3", ArtifactGrassland},
    {"islandbf3", ArtifactBeach},
    {"infinitydungeonbg13", ArtifactMushroomForest},
    {"infinitydungeonbg6", ArtifactRockClimbers},
    {"bg5", ArtifactForest},
};

// Nobody gets that far; a damaged save would have a win count out copies for ever.
constexpr int32_t highestDifficulty = 1'000'000;

// The null result for a missing spot is what ends the loops that build the map.
const ArtifactRow* FirstOfSpot(int32_t area, int32_t spot) {
	for (const ArtifactRow& row : ArtifactData::GetList())
		if (row.areaLevel == area && row.spotLevel == spot)
			return &row;
	return nullptr;
}

} // namespace

UserArtifactMapInfo::UserArtifactMapInfo(int32_t area, int32_t spot, eArtifactAbilityType ability,
                                         UserArtifactData& artifacts)
    : artifactAbilityType(ability), artifacts(artifacts) {
	this->area = area;
	level = spot;
	const Background& background = (area == 1 ? ofFirstArea : ofOtherAreas)[spot - 1];
	bg = background.bg;
	bgThemeType = background.theme;
}

const ArtifactRow& UserArtifactMapInfo::GetArtifact() const {
	// There is a row for certain, as the map makes a spot only where the table has one.
	return *FirstOfSpot(area, level);
}

void UserArtifactMapInfo::IncreaseClearedCount(int32_t difficulty) {
	// Only a win at the highest open difficulty opens another: with 4 open, a win at 4 opens 5 and
	// a win at 3 opens nothing. The 0 that stands for the highest is not translated here, so pass
	// the real number.
	if (difficulty == maxLevel)
		maxLevel++;
	clearedCount = std::min(clearedCount + 1, GetMaximumClearedCount());
}

std::vector<AssetInfoClass> UserArtifactMapInfo::GetRewardList() {
	return {{.assetType = eAssetType::Jewel, .amount = 10}, {.assetType = eAssetType::Gold, .amount = 20000}};
}

std::vector<RandomArtifactInfo> UserArtifactMapInfo::GetRandomArtifactList(Random& random, int32_t difficulty) const {
	auto candidates = artifacts.GetArtifactList(artifactAbilityType, eItemQuality::B);
	if (candidates.size() > 1) {
		// The shuffle comes before the cut, or the first artifacts of the table would be found
		// each time.
		Util::Shuffle(candidates, random.Range(1, INT32_MAX));
		candidates.resize(size_t(random.Range(1, 4)));
	}
	std::vector<RandomArtifactInfo> drops;
	for (UserArtifactInfo* artifact : candidates)
		drops.push_back({artifact});

	// Difficulty 10 gives 8 and 14, so 8 to 13 copies. A placed bonus of 0.1 raises the bounds to
	// 9 and 16, so 9 to 15.
	const int64_t least = GetMinDropCount(difficulty), end = GetMaxDropCount(difficulty);
	const int64_t total = random.RangeLong(least + GetPlusDropCount(least), end + GetPlusDropCount(end));
	// Every drop starts with one copy, so counting starts at the number of drops and only the rest
	// is dealt out at random.
	for (int64_t given = int64_t(drops.size()); given < total; given++)
		drops[size_t(random.Range(0, int32_t(drops.size())))].amount++;
	return drops;
}

int64_t UserArtifactMapInfo::GetPlusDropCount(int64_t dropCount) const {
	const float rate = artifacts.GetAllocatedAbilityValue(eArtifactAbilityType::TreasureHunterCompass);
	// Rounding up makes even a small bonus worth one copy: 0.1 of 8 is 0.8 and adds 1.
	return Util::ToWhole(std::ceil(rate * float(dropCount)));
}

bool UserArtifactMapInfo::CanClaimed(eUnitJob job) const {
	// Compares numbers only: artifacts owned, not their copies, against claims made so far.
	return GetClaimedCount(job) < int32_t(artifacts.GetPurchasedArtifactList(artifactAbilityType, job).size());
}

int64_t UserArtifactMapInfo::RewardAmount(eUnitJob job) const {
	// The first claim brings 20, the second 40 and each later one 60. It depends on the claims so
	// far, so read the amount before calling SetClaimed.
	return 20 * (std::min(GetClaimedCount(job), 2) + 1);
}

UserArtifactMapData::UserArtifactMapData(UserData& owner) : SavePart(owner) {
	// Areas and spots have to be numbered from 1 without gaps, since the first missing number ends
	// the search.
	for (int32_t area = 1; FirstOfSpot(area, 1); area++)
		for (int32_t spot = 1; const ArtifactRow* artifact = FirstOfSpot(area, spot); spot++)
			list.emplace_back(area, spot, artifact->abilityType, owner.Get<UserArtifactData>());
	// The links run on across areas; IsLastLevel finds the end of an area by the change of number.
	for (size_t i = 1; i < list.size(); i++)
		list[i - 1].nextSpot = &list[i];
}

UserArtifactMapInfo* UserArtifactMapData::GetArtifactMapInfo(int32_t area, int32_t spot) {
	for (UserArtifactMapInfo& info : list)
		if (info.area == area && info.level == spot)
			return &info;
	return nullptr;
}

UserArtifactMapInfo* UserArtifactMapData::GetArtifactMapInfo(eArtifactAbilityType ability) {
	const auto info = std::ranges::find(list, ability, &UserArtifactMapInfo::artifactAbilityType);
	return info != list.end() ? &*info : nullptr;
}

int32_t UserArtifactMapData::GetArtifactMapAreaClearedLevel() const {
	return int32_t(std::ranges::count_if(list, &UserArtifactMapInfo::IsCleared));
}

int32_t UserArtifactMapData::GetClearedAreaLevel() const {
	int32_t highest = 0;
	// Holds for the spots of the current area so far and starts afresh after its last one. An
	// uncleared area does not stop the count: with only area 2 cleared the result is 2.
	bool isAreaCleared = true;
	for (const UserArtifactMapInfo& spot : list) {
		isAreaCleared = isAreaCleared && spot.IsCleared();
		if (!spot.IsLastLevel())
			continue;
		highest = isAreaCleared ? spot.area : highest;
		isAreaCleared = true;
	}
	return highest;
}

std::string UserArtifactMapData::Write() {
	return Entries(list, [](const UserArtifactMapInfo& spot) { return EntryKey(spot.area, spot.level); });
}

void UserArtifactMapData::Read(const std::string& text) {
	TakeEntries<0, 1>(Util::Deserialize<SafeList<UserArtifactMapInfoClass>>(text).value(),
	                  [this](const UserArtifactMapInfoClass& record) {
		                  UserArtifactMapInfo* const spot = GetArtifactMapInfo(record.area, record.level);
		                  if (!spot)
			                  throw std::runtime_error("a spot that is not on the exploration map");
		                  // Assigning through the base replaces just the saved fields; the
		                  // ability, the background and the link to the next spot stay.
		                  UserArtifactMapInfoClass& state = *spot;
		                  state = record;
		                  // The limit is that of the spot: for the first spot of area 1 it is 5 +
		                  // 2 - 2 = 5, so a saved 99 becomes 5.
		                  state.clearedCount = std::clamp(record.clearedCount, 0, spot->GetMaximumClearedCount());
		                  state.maxLevel = std::clamp(record.maxLevel, 1, highestDifficulty);
		                  // A count below zero would allow more claims than there are artifacts
		                  // owned.
		                  for (int32_t& claims : state.claimedCount)
			                  claims = std::max(claims, 0);
		                  return EntryKey(record.area, record.level);
	                  });
}
