#pragma once

#include "items/screens/item_sell_item.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// All that the player's filter selects, and no hero of his team needs, can be taken apart at once. He may leave single
// items out.
class ItemSell : public Window, public iMessageBox {
public:
	void Made() override;
	void Hidden() override { selling.Stop(); }
	void Show();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_SetupFilter();
	void OnClick_Sell();

private:
	void OnRemoved(const ItemInfo& item);
	std::vector<ItemInfo*> ChooseItems();
	void UpdateSellButton();
	void ShowQuestArrow();
	Task<> Sell();

	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	Ref<Node> nothing;
	Ref<Toggle> autoSort;
	Ref<Button> sellButton;
	BIND(ItemSell, scrollView, grid, nothing, autoSort, sellButton)
	HANDLERS(ItemSell, OnClick_SetupFilter, OnClick_Sell)

	CellList<ItemSellItem> sellItemList{"ItemSellItem"};
	Task<> selling;
};
