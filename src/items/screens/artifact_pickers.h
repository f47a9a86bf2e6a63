#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "items/inventory_manager.h"
#include "items/screens/artifact_cell.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

#include <optional>

// A material that a reset gives back.
class ArtifactBookDetailInfoResetMaterialItem : public Component {
public:
	void Init(const ItemCost& material);
	void OnClick_Item();

private:
	Ref<Sprite> frameBorder;
	Ref<Sprite> icon;
	Ref<Label> amountLabel;
	BIND(ArtifactBookDetailInfoResetMaterialItem, frameBorder, icon, amountLabel)
	HANDLERS(ArtifactBookDetailInfoResetMaterialItem, OnClick_Item)

	std::optional<ItemInfo> itemInfo;
};

// Puts an artifact back to its first level, and tells before what that gives back.
class ArtifactBookDetailInfoReset : public Window, public iMessageBox {
public:
	void Show(Ref<UserArtifactInfo> artifact);
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	void OnClick_Reset();

private:
	void DoResetItem();

	Ref<Label> info;
	Ref<Node> returned;
	Ref<ArtifactPlace> copies;
	Ref<Label> copiesAmount;
	Ref<Node> grid;
	BIND(ArtifactBookDetailInfoReset, info, returned, copies, copiesAmount, grid)
	HANDLERS(ArtifactBookDetailInfoReset, OnClick_Reset)

	CellList<ArtifactBookDetailInfoResetMaterialItem> materialItems{"ArtifactBookDetailInfoResetMaterialItem"};
	Ref<UserArtifactInfo> artifactInfo;
};

// An artifact that can get the copy of another one.
class SelectArtifactItemItem : public Component {
public:
	void Init(UserArtifactInfo& shown);
	void OnClick_SelectItem() { chosen(*artifact); }
	void Forget() { chosen.DisconnectAll(); }
	Signal<UserArtifactInfo&> chosen;

private:
	Ref<ArtifactPlace> item;
	BIND(SelectArtifactItemItem, item)
	HANDLERS(SelectArtifactItemItem, OnClick_SelectItem)

	Ref<UserArtifactInfo> artifact;
};

// Asks which job gets it.
class SelectArtifactItem : public Window {
public:
	void Show(Ref<UserArtifactInfo> baseItem);

private:
	void Choose(UserArtifactInfo& target);

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(SelectArtifactItem, scrollView, grid)

	CellList<SelectArtifactItemItem> itemList{"SelectArtifactItemItem"};
};

// A placed artifact in the profile of any player.
class UserArtifactItem : public Component {
public:
	void Init(const UserArtifactInfo& artifact);

private:
	Ref<ArtifactPlace> item;
	Ref<Label> level;
	BIND(UserArtifactItem, item, level)
};
