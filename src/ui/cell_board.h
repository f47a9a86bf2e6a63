#pragma once

#include "data/user_data.h"
#include "engine/binding.h"
#include "engine/layouts.h"
#include "engine/widget.h"
#include "foundation/singleton.h"

#include <memory>
#include <string_view>

// A board over the screen with cells on it: the picture of a kind of cell shows it in all its states (see `Motifs`).
class CellBoard : public SingletonMono_Destroyable<CellBoard> {
public:
	// Empty, with a player of its own whom the cells can show.
	UserData& Show(float cellWidth, float cellHeight, float gap = 14);
	template<class Cell>
	Cell& Add(std::string_view layout) {
		return *Layouts::Load(layout, grid->GetNode())->Get<Cell>();
	}
	void DoHide();
	bool IsShow() const { return content->Active(); }

	void Made() override { DoHide(); }

private:
	Ref<Node> content;
	Ref<Grid> grid;
	BIND(CellBoard, content, grid)

	std::unique_ptr<UserData> player;
};
