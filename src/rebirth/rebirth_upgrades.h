#pragma once

#include "data/kept_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "data/user_save_record.h"
#include "foundation/game_kinds.h"
#include "items/inventory_manager.h"

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

struct GameFlow;

// What the player's list of small values keeps of one. The level stands in the save record too.
struct RebirthUpgradeRecord {
	int32_t level = 1;
	int32_t enabled = 1;
	FIELDS(RebirthUpgradeRecord, AsBi(level), AsBi(enabled))
};

// A lasting upgrade, which no rebirth takes away. Each level raises its effect in one region, one after the other.
class RebirthUpgrade : public UserPart {
public:
	// Once the player's list of small values is there.
	void Init();

	int32_t GetLevel() const;
	bool IsMaxLevel() const { return GetLevel() >= rules.maxLevel; }
	bool IsEnabled() const { return record->enabled == 1; }
	void SetEnabled(bool enabled);

	// -- The next level

	// The region whose effect it raises.
	eStageMode GetLevelUpStageMode() const { return eStageMode((GetLevel() - 1) % regions); }
	std::vector<ItemCost> GetMaterials() const;
	int64_t GetJewelAmountForLevelUp() const;
	int64_t GetHonorAmountForLevelUp() const { return GetJewelAmountForLevelUp() / 2; }
	// For jewels or honour points, and the materials.
	Outcome DoLevelUp(eAssetType currency);

	Signal<> changed;

protected:
	static constexpr int32_t regions = 6;

	struct Rules {
		std::string_view key; // of the record
		int32_t UserSaveDataOrgClass::*level;
		int32_t maxLevel;
		int64_t jewels;                  // that every level costs at least
		std::array<int64_t, 3> divisors; // of the materials of quality B, A and S
	};

	RebirthUpgrade(UserData& owner, const Rules& rules);

	// How often the levels have raised the effect in a region.
	static int32_t GetSteps(int32_t level, eStageMode region);

private:
	int64_t GetNeedMaterialAmount(eItemQuality quality) const;

	const Rules rules;
	KeptRecord<RebirthUpgradeRecord> record;
};

// The blessing: rebirths bring more points.
class RebirthGodManager : public RebirthUpgrade {
public:
	static void Join(GameFlow& flow);
	explicit RebirthGodManager(UserData& owner);

	// A fraction; also for the level of another player.
	static float GetRebirhPointBonus(int32_t level, eStageMode region) { return 0.1f * float(GetSteps(level, region)); }
	float GetRebirhPointBonus(eStageMode region) const { return GetRebirhPointBonus(GetLevel(), region); }
};

// The shoes: a win leads over stages that were cleared before.
class ShoesManager : public RebirthUpgrade {
public:
	static void Join(GameFlow& flow);
	explicit ShoesManager(UserData& owner);

	// Also for the level of another player.
	static int32_t GetStageSkipCount(int32_t level, eStageMode region) { return 2 * GetSteps(level, region); }
	int32_t GetStageSkipCount(eStageMode region) const { return GetStageSkipCount(GetLevel(), region); }
	// In the region being played; 0 while they are off.
	int32_t GetSkipStageLevel() const;
};
