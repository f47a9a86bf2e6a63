/*
 * Judges claims and pays them: unfinished missions outrank an unreached goal, but only where
 * IsMyData holds, and each payment asks for a save at once.
 */
#include "guide/claims.h"

#include "data/guide_state.h"
#include "data/user_data.h"

Outcome Util::GetClaimOutcome(const UserData& player, bool isReached) {
	if (player.IsMyData() && !GuideState::Current().completedAllMission)
		return eOutcome::AllMissionsFirst;
	return isReached ? eOutcome::Done : eOutcome::NotReached;
}

ClaimResult Util::GiveClaimed(UserData& player, int64_t jewels, std::string_view from) {
	player.IncreaseAsset(eAssetType::Jewel, jewels, from);
	player.Save(SaveNeed::High);
	return {eOutcome::Done, jewels};
}
