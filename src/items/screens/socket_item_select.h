#pragma once

#include "engine/window.h"
#include "items/screens/select_item_list_view.h"

// The gems of the bag that fit into the socket of an item. Whoever opens it puts the chosen one in.
class SocketItemSelect : public Window {
public:
	void Made() override;
	void Show(Ref<ItemInfo> baseItem);
	// Once the window has closed with a yes.
	ItemInfo* GetSelectedItem() const { return selectItemListView->GetSelectedItem(); }

	void OnClick_Help();

private:
	Ref<SelectItemListView> selectItemListView;
	BIND(SocketItemSelect, selectItemListView)
	HANDLERS(SocketItemSelect, OnClick_Help)
};
