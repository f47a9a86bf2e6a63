#pragma once

#include "engine/window.h"
#include "items/screens/select_item_list_view.h"

struct CubeRun;

// What the bag has for a place of the magic cube. The cube takes the chosen item.
class CubeItemSelect : public Window {
public:
	void Made() override;
	void Show(const CubeRun& run, size_t place);
	// Once the window has closed with a yes.
	ItemInfo* GetSelectedItem() const { return selectItemListView->GetSelectedItem(); }

private:
	Ref<Label> wanted;
	Ref<SelectItemListView> selectItemListView;
	BIND(CubeItemSelect, wanted, selectItemListView)
};
