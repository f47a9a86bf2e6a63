#pragma once

#include "data/asset_record.h"
#include "data/kept_record.h"
#include "data/outcome.h"
#include "data/save_part.h"
#include "engine/signal.h"
#include "engine/task.h"
#include "items/item_info.h"
#include "mining/mine_items.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

enum class eArtifactAbilityType : int32_t;
struct GameFlow;

// What absences have brought and the player has not taken yet.
struct OfflineRewardInfo {
	int32_t lastOfflineMinutes = 0;
	std::string items; // two lists as texts
	std::string mineItems;
	std::array<int64_t, 4> assets{}; // by `OfflineBattleManager::assets`
	int32_t inventoryRowCount = 4;
	std::string paidUntil; // no absence begins earlier
	FIELDS(OfflineRewardInfo, lastOfflineMinutes, items, mineItems, assets, inventoryRowCount, paidUntil)
};

// Pays for the time that the player was away: after a start, and after the device slept.
class OfflineBattleManager : public UserPart {
public:
	using UserPart::UserPart;

	static constexpr std::array assets{eAssetType::Jewel, eAssetType::Gold, eAssetType::RebirthPoint,
	                                   eAssetType::Silver};

	static void Join(GameFlow& flow);

	// Once the first stage runs.
	void Init();

	Signal<int32_t> rewardAdded; // for so many minutes
	Signal<> networkMissed;      // the reward waits until the game is online again
	Signal<> reviewWanted;       // the player has just become richer, and knows the game a little

	// -- What waits for the player

	const OfflineRewardInfo& GetOfflineRewardInfo() const { return *offlineRewardInfo; }
	bool IsEmptyRewardAssets() const;
	std::vector<ItemInfo> GetItemList() const; // the best ones first
	std::vector<MineItemInfo> GetMineItemList() const;
	int32_t GetMaxStackItemCount() const { return offlineRewardInfo->inventoryRowCount * 5; }

	// -- Presses of the player. What finds no room goes on waiting. Where things are moved the outcome always has a
	// notice.

	// All four amounts, in the order of `assets`.
	struct ClaimedAssets {
		Outcome outcome;
		std::vector<AssetInfoClass> amounts;
	};
	ClaimedAssets ClaimAssets();
	Outcome ClaimItems(); // into the bag, the best ones first
	Outcome DropItems();
	Outcome ClaimOres(); // into the bag of the mines

	// The waiting items have rows of their own.
	bool CanExpand() const;
	int64_t GetExpandPrice() const; // jewels
	// For who has paid.
	void AddRow();

	// -- What an absence brings. Boosts count as they stand when it is paid.

	static int64_t GetOfflineJewelAmount(int32_t minutes);
	int64_t GetTotalOfflineGoldAmount(int32_t minutes, bool goldBoost, bool speedBoost) const;
	int64_t GetMaxOfflineGoldAmount() const;
	int64_t GetOfflineRebirthAmount(int32_t minutes, bool speedBoost) const;
	// "45분", "8시 24분"
	static std::string GetTimeText(int32_t minutes);

private:
	// The stages of the first region that the player has ever reached.
	int32_t GetRecordStage() const;
	float GetArtifactValue(eArtifactAbilityType ability) const;
	void Measure(const std::string& begin);
	void RequestReview() { reviewWanted(); }
	void OnResumed();
	// A rebirth takes the silver.
	void ResetSilver() { offlineRewardInfo->assets[3] = 0; }

	// The absence stays due until the server has answered.
	void CheckOfflineReward();
	void TryLater();
	Task<> AddReward();

	KeptRecord<OfflineRewardInfo> offlineRewardInfo{"OfflineRewardInfo"};
	int32_t dueMinutes = 0;
	std::string dueUntil;
	bool paying = false;
	bool toldNetwork = false;
};
