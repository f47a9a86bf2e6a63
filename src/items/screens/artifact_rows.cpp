/*
 * Fills the lines of the artifact book. A spot is first cut into rows by job, and a line then
 * shows one row and hands its spot and job on to the reward cell. That cell keeps no state of its
 * own beyond these two: it works out what to show from the player's data, both when it is filled
 * and after a claim.
 */
#include "items/screens/artifact_rows.h"

#include "data/job_names.h"
#include "data/my_player.h"
#include "data/server_prefab_data.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/artifact_bench.h"
#include "ui/getting_asset.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

#include <cmath>

std::vector<ArtifactRowContent> ArtifactRowContent::Of(UserArtifactMapInfo& spot) {
	UserArtifactData& artifacts = Mine<UserArtifactData>();
	std::vector<ArtifactRowContent> rows;
	// Max is included in the loop, so the row for any job comes last.
	for (int32_t job = 0; job <= int32_t(eUnitJob::Max); job++) {
		auto list = artifacts.GetExplorationArtifactList(spot.artifactAbilityType, eUnitJob(job));
		// `rows.empty()` is read before the row goes in, so the first row kept carries the title,
		// even when the jobs before it had no artifacts.
		if (!list.empty())
			rows.push_back({&spot, eUnitJob(job), std::move(list), rows.empty()});
	}
	return rows;
}

// -- the reward

void ArtifactBookRowGridRewardItem::Init(Ref<UserArtifactMapInfo> spot, eUnitJob ofJob) {
	mapInfo = spot;
	job = ofJob;
	UpdateInfo();
}

void ArtifactBookRowGridRewardItem::UpdateInfo() {
	const bool canClaim = mapInfo->CanClaimed(job), left = ArtifactBench::GetNextRewarded(MyPlayer(), *mapInfo, job);
	ready->SetActive(canClaim);
	reward->SetActive(left);
	finished->SetActive(!left);
	lockContainer->SetActive(left && !canClaim);
	rewardAmount->SetText(ExtensionMethods::ToNumberFormat(mapInfo->RewardAmount(job)));
}

// What waits pulses.
void ArtifactBookRowGridRewardItem::Step() {
	// One swing a second, between 0.92 and 1.08: at a quarter of a second the sine is 1. Taking
	// the time modulo 1 before the cast keeps the float exact however long the game runs.
	if (ready->ActiveSelf())
		reward->SetScale(1 + 0.08f * std::sin(float(std::fmod(Game::Current().Time(), 1.0)) * 6.2832f));
}

void ArtifactBookRowGridRewardItem::OnClick_Item() {
	constexpr int32_t notices = 3; // after that he knows
	const ArtifactBench::Claimed claimed = ArtifactBench::ClaimReward(MyPlayer(), *mapInfo, job);
	// Redrawn before the outcome is looked at, so a refused claim also leaves the cell up to date.
	UpdateInfo();
	if (!Util::TellOutcome(claimed.outcome, eToastType::CenterMessage))
		return;
	const std::string key = Util::GetServerUniqueKey("ArtifactBookReward");
	// Stored counts 0, 1 and 2 show the notice; from 3 on just the jewels are shown.
	if (const int32_t told = Preferences::GetInt(key); told < notices) {
		Preferences::SetInt(key, told + 1);
		Toast::Instance().Show(eToastType::NormalMessage, claimed.outcome.notice);
	}
	GettingAsset::Instance().Show("ArtifactBookReward", false,
	                              {{.assetType = eAssetType::Jewel, .amount = claimed.jewels}});
}

// -- the line

void ArtifactBookRowItem::Made() {
	// Connected once to the cells, while Forget clears the listeners of the line itself, so a line
	// can be filled again without wiring its cells anew.
	for (const Ref<ArtifactBookRowGridItem>& item : items)
		item->clicked.Connect(this, [this](ArtifactBookRowGridItem& cell) { clicked(cell); });
}

void ArtifactBookRowItem::Show(const ArtifactRowContent& content) {
	const UserArtifactMapInfo& spot = *content.spot;
	titleContainer->SetActive(content.first);
	if (content.first) {
		bg->SetName(std::string(spot.bg));
		titleLabel->SetText(Format("{0}({1}-{2})", spot.GetSpotName(), spot.area, spot.level));
	}
	const bool any = content.job == eUnitJob::Max;
	jobIcon->SetName(any ? "more_heroes" : Util::GetJobIcon(content.job));
	jobName->SetText(any ? std::string() : Util::GetJobName(content.job));
	for (size_t i = 0; i < items.size(); i++) {
		items[i]->GetNode()->SetActive(i < content.artifacts.size());
		if (i < content.artifacts.size())
			items[i]->SetArtifact(*content.artifacts[i]);
	}
	rewardItem->Init(content.spot, content.job);
}

void ArtifactBookRowItem::UpdateInfo() {
	// Hidden cells are left out, as they may hold no artifact or one of an earlier row.
	for (const Ref<ArtifactBookRowGridItem>& item : items)
		if (item->GetNode()->ActiveSelf())
			item->UpdateInfo();
	rewardItem->UpdateInfo();
}
