#pragma once

#include "engine/binding.h"
#include "engine/panel.h"
#include "engine/task.h"
#include "mining/mine_items.h"
#include "ui/cell_list.h"

#include <optional>

// A place of the bag. A tap on ore sends a batch into the refinery, a held finger one after the other.
class MineBagSlot : public Component {
public:
	void Made() override;
	// Nothing for an empty place.
	void Show(const MineItemInfo* stack);

	void OnClick_Item();
	void OnClick_Help();

private:
	Ref<Node> itemContainer;
	Ref<Node> ready; // its light, while there is enough for a batch
	Ref<Sprite> itemIcon;
	Ref<Label> itemCount;
	BIND(MineBagSlot, itemContainer, ready, itemIcon, itemCount)
	HANDLERS(MineBagSlot, OnClick_Item, OnClick_Help)

	std::optional<MineItemInfo> item;
	eMineOreID touched{}; // when the finger came
};

// The player's ores and ingots on the page of the refinery.
class MineBag : public Component {
public:
	void Show();
	void UpdateItems();
	// At the first ore, while a beginner has to refine it.
	void ShowGuideArrow() const;
	void OnClick_CloseInfo();

private:
	Task<> ShowInfo();

	Ref<Node> grid;
	Ref<Panel> info;
	BIND(MineBag, grid, info)
	HANDLERS(MineBag, OnClick_CloseInfo)

	CellList<MineBagSlot> slots{"MineBagSlot"};
	bool appearedInfo = false;
	Task<> showingInfo;
};
