#pragma once

#include "data/outcome.h"
#include "items/inventory_manager.h"
#include "items/user_artifact_info.h"

#include <cstdint>
#include <vector>

class UserArtifactMapInfo;

// What the player makes of his artifacts. Each press tests everything anew, pays, and changes the artifact. What is
// done with a notice tells it in the outcome.
namespace ArtifactBench {

int64_t GetPrice(const UserData& player, const UserArtifactInfo& artifact); // jewels
Outcome Buy(UserData& player, UserArtifactInfo& artifact);

// The placed one that has to go: of an ability there is one for each job.
const UserArtifactInfo* FindRival(const UserData& player, const UserArtifactInfo& artifact);
Outcome Place(UserData& player, UserArtifactInfo& artifact);
Outcome TakeOut(UserData& player, UserArtifactInfo& artifact);

// -- The next level takes materials, and copies of what comes from exploration

std::vector<ItemCost> GetMaterials(const UserArtifactInfo& artifact);
Outcome LevelUp(UserData& player, UserArtifactInfo& artifact);
// What the bag lacks for it, and its price.
std::vector<ItemCost> GetMissingMaterials(const UserData& player, const UserArtifactInfo& artifact);
int64_t GetPriceOfMaterials(const UserData& player, const UserArtifactInfo& artifact, eAssetType asset);
// One after the other, as far as room and money last.
Outcome BuyMaterials(UserData& player, const UserArtifactInfo& artifact);

// Five copies become one with one more star, so many times.
Outcome Promote(UserData& player, UserArtifactInfo& artifact, int64_t times);
// Three copies become one for another job.
Outcome Synthesise(UserData& player, UserArtifactInfo& artifact, UserArtifactInfo& target);
// Back to the first level. Most of what the others cost comes by mail.
Outcome Reset(UserData& player, UserArtifactInfo& artifact);

// -- Jewels for collecting, once for each artifact of an ability and job

// The artifact that the next ones are for; nothing after the last.
const UserArtifactInfo* GetNextRewarded(UserData& player, const UserArtifactMapInfo& spot, eUnitJob job);
struct Claimed {
	Outcome outcome;
	int64_t jewels = 0;
};
Claimed ClaimReward(UserData& player, UserArtifactMapInfo& spot, eUnitJob job);

} // namespace ArtifactBench
