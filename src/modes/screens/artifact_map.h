#pragma once

#include "engine/controls.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "engine/tween.h"
#include "engine/window.h"
#include "items/user_artifact_map_data.h"
#include "modes/screens/exploration_ticket.h"
#include "ui/message_box_manager.h"

#include <vector>

// A spot on the map: a stone, a coin that bobs where the player is to go next, or the artifact that he found there.
class ArtifactMapSpot : public Component {
public:
	void Show(Ref<UserArtifactMapInfo> spot, bool open);
	void OnClick_Spot();

	Signal<UserArtifactMapInfo&> clicked;

private:
	Ref<Node> position;
	Ref<Sprite> icon;
	Ref<Node> next;
	Ref<Sprite> itemIcon;
	BIND(ArtifactMapSpot, position, icon, next, itemIcon)
	HANDLERS(ArtifactMapSpot, OnClick_Spot)

	Ref<UserArtifactMapInfo> mapData;
	Ref<Tween> bobbing;
};

// A cloud that crosses the map from the right to the left.
class ArtifactMapCloudItem : public Component {
public:
	void Step() override;

private:
	BIND(ArtifactMapCloudItem)
};

// The lands where heroes look for artifacts. They open one after the other, and so do their spots.
class ArtifactMap : public Window, public iMessageBox {
public:
	void Made() override;
	void Show();
	void OnResult(eMessageBoxType, eMessageBoxResult, Node*) override { UpdateMap(); }

private:
	void UpdateMap();
	void ShowLand(size_t area, bool isNew);
	Task<> GoToNext();
	Task<> ShowHint();

	Ref<ScrollView> scrollView;
	Ref<Widget> room;               // that no notch takes
	std::vector<Ref<Node>> painted; // the farthest comes first
	std::vector<Ref<Sprite>> land;  // the same again: bright, or as the dark over it
	std::vector<Ref<Node>> path;
	std::vector<Ref<ArtifactMapSpot>> spot;
	Ref<Label> info;
	Ref<ExplorationTicket> ticket;
	BIND(ArtifactMap, scrollView, room, painted, land, path, spot, info, ticket)

	int32_t openAreas = 0; // as shown
	Ref<Node> nextSpot;
	bool hinted = false;
	Task<> hinting;
	Task<> going;
};
