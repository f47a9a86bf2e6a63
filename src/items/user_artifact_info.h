#pragma once

#include "engine/ref.h"
#include "items/artifact_data.h"

#include <cstdint>
#include <string>

class UserData;

// One kind of artifact as a player has it: owned or not, placed or not, with its level and spare copies.
class UserArtifactInfo : public Object {
public:
	UserArtifactInfo(const ArtifactRow& row, const UserData& owner) : row(&row), owner(owner) {}

	const ArtifactRow* const row;
	UserArtifactInfo* nextArtifactForPromote = nullptr; // the same with one star more

	bool IsPurchased() const { return purchased; }
	// In one of the player's slots, so that it has its effect.
	bool IsAllocated() const { return allocated; }
	int64_t GetCount() const { return count; }
	int32_t GetLevel() const { return level; }

	// Whoever gets a copy owns the artifact, also when the copies are used up.
	void DoPurchase();
	void DoIncreaseCount(int64_t copies);
	// All or nothing.
	[[nodiscard]] bool DoConsumeCount(int64_t copies);
	// Gives what these promotions make. Throws when there is no next one.
	void DoPromote(int64_t promotions);
	void IncreaseLevel();
	void ResetLevel();

	// The effect at its level; 0.05 is 5 %.
	float GetValue() const;

	// -- What it takes to change it. Copies and materials are used up.

	// In jewels. The guide gives the first artifact away.
	int64_t GetAmountForPurchase(bool isGuided = false) const;

	bool CanLevelUp() const;
	// Of each material.
	int64_t GetMaterialAmountForLevelUp() const { return GetMaterialAmountForLevelUp(level); }
	int64_t GetMaterialAmountForLevelUp(int32_t ofLevel) const;
	int64_t GetArtifactAmountForLevelUp() const { return GetArtifactAmountForLevelUp(level); }
	int64_t GetArtifactAmountForLevelUp(int32_t ofLevel) const;
	// What a reset gives back, above level 1: copies, and the first material.
	int64_t GetArtifactReturnAmountForReset() const;
	int64_t GetMaterialReturnAmountForReset() const;

	// Three copies become one for another job.
	static constexpr int64_t GetNeedCountForSynsis() { return 3; }
	int64_t GetSynsisGoldAmount() const { return row->GetStarCount() * 20000; }

	// Five copies become one with one star more.
	static constexpr int64_t GetNeedCountForPromote() { return 5; }
	int64_t GetNeedGoldAmountForPromote() const { return nextArtifactForPromote ? row->GetStarCount() * 15000 : 0; }
	int64_t GetTotalPromoteCount() const { return nextArtifactForPromote ? count / GetNeedCountForPromote() : 0; }
	int64_t GetNeedTotalPromoteGoldAmount() const { return GetTotalPromoteCount() * GetNeedGoldAmountForPromote(); }

	// -- Texts; the colour is that of its stars

	std::string GetName() const;
	std::string GetFullName(bool withColor) const; // with its stars
	std::string GetFullNameWithLevel(bool withColor) const;
	std::string GetFullNameWithJob() const;
	std::string GetLevelString() const;
	std::string GetValuePercentage() const;
	// The effect now and at most.
	std::string GetDescript() const;
	// And where it holds.
	std::string GetFullDescript(bool withLevelUp) const;
	std::string GetFullDescriptWithName() const;
	std::string GetTooltip() const;

private:
	friend class UserArtifactData;

	void TellChange() const;

	const UserData& owner;
	bool purchased = false;
	bool allocated = false;
	int32_t level = 1;
	int64_t count = 0;
};

// An ability of artifacts from exploration, whatever the job and the stars.
struct ArtifactItemInfo {
	std::string itemName;
	std::string itemDesc;
};

namespace Util {

ArtifactItemInfo GetArtifactItemInfo(eArtifactAbilityType ability);
// Tells that an artifact is for one job alone.
std::string GetArtifactJobInfo(eUnitJob job);
// Where exploration leads.
std::string GetArtifactMapSpotName(int32_t area, int32_t spot);

} // namespace Util
