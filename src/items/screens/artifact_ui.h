#pragma once

#include "items/user_artifact_data.h"
#include "ui/busy_indicator.h"
#include "ui/cell_list.h"
#include "ui/main_menu.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"

#include <vector>

struct GameFlow;

// A slot for an artifact: what it does, and the ways to raise it or to take it out.
class ArtifactItem : public Component {
public:
	void SetItem(UserArtifactInfo* newArtifact); // nothing empties it
	UserArtifactInfo* GetArtifactInfo() const { return artifact.Get(); }

	void OnClick_Button();
	void OnClick_Empty();
	void OnClick_Class();

	Signal<ArtifactItem&> clicked;
	void Forget() { clicked.DisconnectAll(); }

private:
	Task<> DropIn();

	Ref<Node> nicheLit;
	Ref<Sprite> frameBorder;
	Ref<Sprite> icon;
	Ref<StarRow> stars;
	Ref<Node> plusObject;
	Ref<Node> info;
	Ref<Node> contentObject;
	Ref<Label> title;
	Ref<Label> content;
	Ref<Node> classButton;
	Ref<Sprite> classIcon;
	Ref<Node> buttonObject;
	Ref<Button> levelUpButton;
	BIND(ArtifactItem, nicheLit, frameBorder, icon, stars, plusObject, info, contentObject, title, content, classButton,
	     classIcon, buttonObject, levelUpButton)
	HANDLERS(ArtifactItem, OnClick_Button, OnClick_Empty, OnClick_Class)

	Ref<UserArtifactInfo> artifact;
	Task<> dropping;
};

// The artifacts at work, the way to the book of all artifacts, and the way to the lands where they are found.
class ArtifactUI : public SingletonMono_Destroyable<ArtifactUI>,
                   public iMenu,
                   public iMessageBox,
                   public iLocaleUpdate {
public:
	static void Join(GameFlow& flow);

	void Made() override;
	void Show(bool reload) override;
	void Hide() override { SetActive(false); }
	void DoUpdateLocale() override { UpdateItems(); }
	bool PointAtTask() override { return ShowQuestArrow(); }
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;
	static void SetShowNew(bool show);

	void OnClick_ArtifactBook();
	void OnClick_ArtifactMap();
	void OnClick_AddSlot();

private:
	void UpdatePanelSize();
	void UpdateItems();
	void OnClicked(ArtifactItem& slot);
	bool ShowQuestArrow();

	Ref<Widget> main;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Node> expandButton;
	Ref<Label> expandAmount;
	Ref<Node> artifactShopFrame;
	Ref<Node> newIcon;
	BIND(ArtifactUI, main, scrollView, grid, expandButton, expandAmount, artifactShopFrame, newIcon)
	HANDLERS(ArtifactUI, OnClick_ArtifactBook, OnClick_ArtifactMap, OnClick_AddSlot)

	CellList<ArtifactItem> slotList{"ArtifactItem"};
	std::vector<Ref<UserArtifactInfo>> places; // empty ones too
	size_t slotToEquip = SIZE_MAX;             // where the next artifact goes; else to the first free one
};
