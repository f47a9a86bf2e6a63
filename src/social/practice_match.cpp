/*
 * Lets the local player fight another's saved team for jewels. The price follows his best forest
 * stage; CanFight tests place and jewels beforehand, and Fight pays while the mode is being
 * entered.
 */
#include "social/practice_match.h"

#include "data/common_definition.h"
#include "data/data_manager.h"
#include "data/game_flow.h"
#include "foundation/game_state.h"
#include "modes/pvp_matches.h"

static const RegisterPart<PracticeMatch> part;

int64_t PracticeMatch::GetPrice() const {
	const int32_t stage = owner.GetRealMaxStage(eStageMode::Forest);
	// Both limits belong to the dearer side: a player exactly at BEGINNER_MAX_STAGE already pays
	// 5.
	return stage < CommonDefinition::BEGINNER_MAX_STAGE ? 1 : stage < CommonDefinition::INTERMEDIATE_MAX_STAGE ? 5 : 10;
}

Outcome PracticeMatch::CanFight() const {
	if (!GameState::Current().InStages() || !GameFlow::Current().modes)
		return eOutcome::NotNow;
	return owner.IsEnoughAsset(eAssetType::Jewel, GetPrice()) ? eOutcome::Done : Outcome(eOutcome::NotEnoughAsset);
}

Task<bool> PracticeMatch::Fight(const SaveDataClass& opponent) {
	// The opponent is copied into the step, since the caller's record may be gone when it runs.
	return GameFlow::Current().modes->Enter(eGameType::TestMatch, 0, [this, opponent] {
		DataManager& data = DataManager::Instance();
		data.SetOtherUserData(opponent);
		// The order matters: without a team the second half is not reached, and no jewels are
		// spent.
		return PvPMatches::HasTeam(opponent, *data.otherUserData) &&
		       owner.ConsumeAsset(eAssetType::Jewel, GetPrice(), "PracticeMatch");
	});
}
