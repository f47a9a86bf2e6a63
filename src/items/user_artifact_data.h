#pragma once

#include "data/save_part.h"
#include "items/hero_bonuses.h"
#include "items/user_artifact_info.h"

#include <deque>
#include <optional>
#include <vector>

// The artifacts of one player: all that there are, whether owned or not. The placed ones have an effect, each for
// itself or on the stats of the heroes of a job.
class UserArtifactData : public SavePart, public ArtifactStats {
public:
	explicit UserArtifactData(UserData& owner);

	std::deque<UserArtifactInfo> artifactList; // in the order of their numbers

	// -- Effects

	// 0 when none with the ability is placed.
	float GetAllocatedAbilityValue(eArtifactAbilityType ability) const;
	// Without a job it is the first one.
	const UserArtifactInfo* GetAllocatedArtifactInfo(eArtifactAbilityType ability,
	                                                 std::optional<eUnitJob> job = {}) const;
	float GetFloatStatValue(eStatType stat, eUnitJob job) const override;

	// -- Slots. A player has six and can buy more.

	int32_t GetTotalSlot() const;
	bool CanAllocateArtifact() const { return int32_t(allocatedList.size()) < GetTotalSlot(); }
	// Places an owned artifact, and takes out the one with the same ability for the same job. False when no slot is
	// free.
	bool SetAllocated(UserArtifactInfo& artifact);
	void SetUnallocated(UserArtifactInfo& artifact);

	bool CanExpand() const;
	// For who has paid.
	void AddSlot();

	// -- Lists. There are artifacts for knights, but no such heroes: only the table and saves know of them.

	using ArtifactList = std::vector<UserArtifactInfo*>;

	// Nothing when there is no such artifact.
	UserArtifactInfo* GetArtifactInfo(eArtifactType artifactType);
	// The first of the ability with these stars.
	UserArtifactInfo* GetArtifactInfo(eArtifactAbilityType ability, eItemQuality quality);
	// One for each ability.
	ArtifactList GetAllArtifactList();
	ArtifactList GetNormalArtifactList();
	ArtifactList GetExplorationArtifactList(eArtifactAbilityType ability);
	ArtifactList GetExplorationArtifactList(eArtifactAbilityType ability, eUnitJob job);
	ArtifactList GetArtifactList(eArtifactAbilityType ability, eItemQuality quality);
	// What copies of this one can be turned into.
	ArtifactList GetArtifactList(const UserArtifactInfo& baseArtifact);

	// Those that the player owns, the placed ones first.
	ArtifactList GetHaveAllArtifactList();
	ArtifactList GetPurchasedArtifactList();
	ArtifactList GetPurchasedArtifactList(eArtifactAbilityType ability, eUnitJob job);
	ArtifactList GetUnPurchasedArtifactList();
	bool HasExplorationArtifact(eArtifactAbilityType ability) const;

	ArtifactList GetAllocatedArtifactList();
	// Those for any job, without the ones that the list of effects names elsewhere.
	ArtifactList GetAllocatedArtifactListForEffectList();
	bool IsExplorationArtifactAllocated(eArtifactAbilityType ability);

	// The guide asks for the first artifact.
	bool IsPurchasedMissionItem() const { return artifactList[0].IsPurchased(); }
	bool IsAllocatedMissionItem() const { return artifactList[0].IsAllocated(); }

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	template<class Test>
	ArtifactList Where(Test test);
	// Takes out whatever excludes this one, itself too.
	void Clear(const UserArtifactInfo& artifact);
	void UpdateAllocatedList();

	std::vector<UserArtifactInfo*> allocatedList; // in the order of the numbers, in which stats are summed up
};
