#pragma once

#include "items/screens/artifact_cell.h"
#include "items/user_artifact_map_data.h"

#include <vector>

// The artifacts of a spot for one job, from one star to three.
struct ArtifactRowContent {
	Ref<UserArtifactMapInfo> spot;
	eUnitJob job = eUnitJob::Max; // for any
	UserArtifactData::ArtifactList artifacts;
	bool first = true; // of its spot, which it names

	static std::vector<ArtifactRowContent> Of(UserArtifactMapInfo& spot);
};

// Jewels for who has collected more of a row.
class ArtifactBookRowGridRewardItem : public Component {
public:
	void Init(Ref<UserArtifactMapInfo> spot, eUnitJob ofJob);
	void UpdateInfo();
	void OnClick_Item();
	void Step() override;

private:
	Ref<Node> ready;
	Ref<Node> reward;
	Ref<Label> rewardAmount;
	Ref<Node> lockContainer;
	Ref<Node> finished;
	BIND(ArtifactBookRowGridRewardItem, ready, reward, rewardAmount, lockContainer, finished)
	HANDLERS(ArtifactBookRowGridRewardItem, OnClick_Item)

	Ref<UserArtifactMapInfo> mapInfo;
	eUnitJob job = eUnitJob::Max;
};

// A line of the book: the job, its artifacts, and the reward.
class ArtifactBookRowItem : public Component {
public:
	void Show(const ArtifactRowContent& content);
	void UpdateInfo();

	Signal<ArtifactBookRowGridItem&> clicked;
	void Forget() { clicked.DisconnectAll(); }
	void Made() override;

private:
	Ref<Node> titleContainer;
	Ref<Sprite> bg;
	Ref<Label> titleLabel;
	Ref<Sprite> jobIcon;
	Ref<Label> jobName;
	std::vector<Ref<ArtifactBookRowGridItem>> items;
	Ref<ArtifactBookRowGridRewardItem> rewardItem;
	BIND(ArtifactBookRowItem, titleContainer, bg, titleLabel, jobIcon, jobName, items, rewardItem)
};
