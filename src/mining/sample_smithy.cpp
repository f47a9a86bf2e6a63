/*
 * Registers a function that raises the smithy through its ordinary level-up, paying each time with
 * exactly the jewels and gold granted just before.
 */
#include "data/sample_player.h"
#include "data/user_data.h"
#include "mining/user_village_data.h"

#include <utility>

// A smithy of the third level at work, past the free forges.
static const bool shown = SamplePlayer::Add("Smithy", [](UserData& player) {
	UserVillageData& village = player.Get<UserVillageData>();
	int32_t& stage = player.userSaveData.rs[size_t(eStageMode::Forest)];
	// The stage record is 1000 only during the level-ups; the player's own value returns
	// afterwards.
	const int32_t reached = std::exchange(stage, 1000);
	for (int32_t level = 1; level < 3; level++) {
		player.IncreaseAsset(eAssetType::Jewel, village.GetNeedAmountJewelForSmithyLevelUp());
		player.IncreaseAsset(eAssetType::Gold, village.GetNeedAmountGoldForSmithyLevelUp());
		village.IncreaseSmithyExp(village.GetNeedSmithyExpForLevelUp(level));
		village.LevelUpSmithy();
	}
	stage = reached;
	// Leaves the experience half of a level's need further on.
	village.IncreaseSmithyExp(village.GetNeedSmithyExpForLevelUp(3) / 2);
	village.IncreaseTotalProductCount(1240);
	village.IncreaseSoulCount(704);
});
