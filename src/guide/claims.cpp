#include "guide/claims.h"

#include "data/data_manager.h"
#include "data/guide_state.h"

eClaimOutcome Util::GetClaimOutcome(const UserData& player, bool isReached) {
	if (player.IsMyData() && !GuideState::Current().completedAllMission)
		return eClaimOutcome::BeginnerMissionsFirst;
	return isReached ? eClaimOutcome::Done : eClaimOutcome::NotReached;
}

ClaimResult Util::GiveClaimed(UserData& player, int64_t jewels, std::string_view from) {
	player.IncreaseAsset(eAssetType::Jewel, jewels, from);
	if (player.IsMyData())
		DataManager::Instance().RealForceSaveData();
	return {eClaimOutcome::Done, jewels};
}
