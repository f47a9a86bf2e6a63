/*
 * Answers questions about the player's boosts and artifacts by looking up the part that keeps
 * them; without a player or that part, the answer is false or 0.
 */
#include "battle/battle_sources.h"

#include "data/data_manager.h"
#include "items/user_artifact_data.h"

template<class Part>
static const Part* FindMine() {
	const UserData* const player = DataManager::Instance().userData.get();
	return player ? player->Find<Part>() : nullptr;
}

bool Util::IsSpeedBoosted() {
	const Boosts* const boosts = FindMine<Boosts>();
	return boosts && boosts->IsSpeedBoosted();
}

float Util::GetArtifactAbility(eArtifactAbilityType ability) {
	const UserArtifactData* const artifacts = FindMine<UserArtifactData>();
	return artifacts ? artifacts->GetAllocatedAbilityValue(ability) : 0;
}
