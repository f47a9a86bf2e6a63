// Copies of artifacts as rewards.
#include "data/data_manager.h"
#include "data/job_names.h"
#include "data/qualities.h"
#include "data/reward_look.h"
#include "data/rewards.h"
#include "foundation/amount_text.h"
#include "items/user_artifact_data.h"

namespace {

// Null when there is no player, when he has no artifact data or when that data knows no such
// artifact. Both callers test for this one null instead of three cases.
UserArtifactInfo* Find(const UserData* player, const AssetInfoClass& reward) {
	UserArtifactData* const artifacts = player ? player->Find<UserArtifactData>() : nullptr;
	return artifacts ? artifacts->GetArtifactInfo(eArtifactType(reward.artifactType)) : nullptr;
}

// The result is the part of the reward that was not given: the whole amount when the artifact is
// not found, otherwise 0.
int64_t GiveArtifact(UserData& player, const AssetInfoClass& reward) {
	UserArtifactInfo* const artifact = Find(&player, reward);
	if (!artifact)
		return reward.amount;
	artifact->DoIncreaseCount(reward.amount);
	return 0;
}

// The tooltip tells the level that the player has of it.
RewardLook ShowArtifact(const AssetInfoClass& reward) {
	const UserArtifactInfo* const artifact = Find(DataManager::Instance().userData.get(), reward);
	// Without a player or a known artifact the look stays empty.
	if (!artifact)
		return {};
	RewardLook look{std::string(artifact->row->atlas), std::string(artifact->row->icon), artifact->GetFullName(false),
	                'x' + ExtensionMethods::ToAbbFormat(reward.amount), artifact->GetFullDescriptWithName()};
	look.stars = artifact->row->GetStarCount();
	look.hasClass = Util::IsRandomClassItem(artifact->row->abilityType);
	// Sold artifacts have no job at all. They are treated like those for any job, so they get no
	// class icon.
	const eUnitJob job = artifact->row->needJob.value_or(eUnitJob::Max);
	if (look.hasClass && job != eUnitJob::Max)
		look.classIcon = Util::GetJobIcon(job);
	look.classInfo = Util::GetArtifactJobInfo(job);
	look.frame = Util::GetQualityPicture("quality", artifact->row->itemQuality);
	return look;
}

// These two objects register the functions above for the artifact asset during static
// initialisation.
const RegisterGrant grant(eAssetType::Artifact, &GiveArtifact);
const RegisterLook look(eAssetType::Artifact, &ShowArtifact);

} // namespace
