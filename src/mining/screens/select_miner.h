#pragma once

#include "data/place_names.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "ui/cell_list.h"
#include "ui/hero_face.h"
#include "ui/message_box_manager.h"
#include "ui/star_row.h"

class UserMinerInfo;

// A miner who is free to work in a mine.
class SelectMinerItem : public Component, public iMessageBox {
public:
	void Init(eMineType newMine, UserMinerInfo& newMiner);
	Node* GetSelectButton() const { return selectButton.Get(); }

	void OnClick_MineIcon();
	void OnClick_Item();
	void OnClick_Select() { selected(*miner); }
	Signal<UserMinerInfo&> selected;
	// Back in its pool nobody hears from it.
	void Forget() { selected.DisconnectAll(); }

private:
	Ref<HeroFace> face;
	Ref<StarRow> stars;
	Ref<Sprite> countFrame;
	Ref<Label> count;
	Ref<Sprite> mineIcon;
	Ref<Label> level;
	Ref<Node> selectButton;
	BIND(SelectMinerItem, face, stars, countFrame, count, mineIcon, level, selectButton)
	HANDLERS(SelectMinerItem, OnClick_MineIcon, OnClick_Item, OnClick_Select)

	eMineType mine = eMineType::Mine1;
	Ref<UserMinerInfo> miner;
};

// All free miners, the best for this mine first. One tap places him.
class SelectMiner : public Window {
public:
	void Show(eMineType newMine);

private:
	void SetMiner(UserMinerInfo& miner);

	Ref<Label> title;
	Ref<Texture> bg;
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Label> info;
	BIND(SelectMiner, title, bg, scrollView, grid, info)

	eMineType mine = eMineType::Mine1;
	CellList<SelectMinerItem> minerList{"SelectMinerItem"};
};
