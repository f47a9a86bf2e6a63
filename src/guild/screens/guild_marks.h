#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/cell_list.h"

// A mark that a guild can have.
class GuildMarkItem : public Component {
public:
	void Init(int32_t newMark);
	void SetSelect(int32_t chosen) { selectFrame->SetActive(mark == chosen); }

	void OnClick_Select() { clicked(mark); }
	Signal<int32_t> clicked;
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Sprite> icon;
	Ref<Node> selectFrame;
	BIND(GuildMarkItem, icon, selectFrame)
	HANDLERS(GuildMarkItem, OnClick_Select)

	int32_t mark = 0;
};

// All of them on a grid, to choose one.
class GuildMarks : public Component {
public:
	void Show(int32_t mark); // 0: none is chosen yet
	int32_t GetSelected() const { return selected; }

	Signal<int32_t> chosen; // by the player

private:
	void Select(int32_t mark);
	BIND(GuildMarks)

	CellList<GuildMarkItem> items{"GuildMarkItem"};
	int32_t selected = 0;
};
