#pragma once

#include "engine/window.h"
#include "items/screens/select_item_list_view.h"

// What the player has that can be sold at the market.
class SelectAuctionItem : public Window {
public:
	void Made() override;
	void Show();
	void OnClick_Help();
	// Once the window has closed with a yes.
	ItemInfo* GetSelectedItem() const { return selectItemListView->GetSelectedItem(); }

private:
	Ref<SelectItemListView> selectItemListView;
	BIND(SelectAuctionItem, selectItemListView)
	HANDLERS(SelectAuctionItem, OnClick_Help)
};
