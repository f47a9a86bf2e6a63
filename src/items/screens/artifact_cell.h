#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "items/user_artifact_data.h"
#include "ui/star_row.h"

// An artifact in its niche: in the light when the player owns it, else as a dark shape. Whoever shows it says what a
// tap does; while nobody listens, it explains the artifact.
class ArtifactBookRowGridItem : public Component {
public:
	// One of the artifacts, with its stars, job and copies.
	void SetArtifact(UserArtifactInfo& shown);
	// All of the ability at once, for whatever job.
	void SetKind(UserArtifactInfo& shown);
	void UpdateInfo();
	UserArtifactInfo* GetArtifactInfo() const { return artifactInfo.Get(); }

	void OnClick_Item();
	void OnClick_Class();
	Signal<ArtifactBookRowGridItem&> clicked;
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Widget> frameBorder;
	Ref<Node> shine;
	Ref<Sprite> itemIcon;
	Ref<Node> classButton;
	Ref<Sprite> classIcon;
	Ref<Node> levelPlate;
	Ref<Label> levelLabel;
	Ref<Node> lockContainer;
	Ref<Node> allocatedContainer;
	Ref<Label> countLabel;
	Ref<StarRow> stars;
	BIND(ArtifactBookRowGridItem, frameBorder, shine, itemIcon, classButton, classIcon, levelPlate, levelLabel,
	     lockContainer, allocatedContainer, countLabel, stars)
	HANDLERS(ArtifactBookRowGridItem, OnClick_Item, OnClick_Class)

	Ref<UserArtifactInfo> artifactInfo;
	bool isKind = false;
};

// An artifact with its stars and job, as a picture in other windows.
class ArtifactPlace : public Component {
public:
	void SetArtifact(const UserArtifactInfo& artifact);
	void OnClick_Item();

private:
	Ref<Sprite> ground;
	Ref<Sprite> itemIcon;
	Ref<Sprite> classIcon;
	Ref<StarRow> stars;
	BIND(ArtifactPlace, ground, itemIcon, classIcon, stars)
	HANDLERS(ArtifactPlace, OnClick_Item)

	Ref<const UserArtifactInfo> shown;
};
