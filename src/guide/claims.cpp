#include "guide/claims.h"

#include "data/guide_state.h"
#include "data/user_data.h"

eClaimOutcome Util::GetClaimOutcome(const UserData& player, bool isReached) {
	if (player.IsMyData() && !GuideState::Current().completedAllMission)
		return eClaimOutcome::BeginnerMissionsFirst;
	return isReached ? eClaimOutcome::Done : eClaimOutcome::NotReached;
}

ClaimResult Util::GiveClaimed(UserData& player, int64_t jewels, std::string_view from) {
	player.IncreaseAsset(eAssetType::Jewel, jewels, from);
	player.Save(SaveNeed::High);
	return {eClaimOutcome::Done, jewels};
}
