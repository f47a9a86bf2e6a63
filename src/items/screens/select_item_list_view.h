#pragma once

#include "engine/controls.h"
#include "items/screens/item_summary.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// One of the items to choose from, with the button that takes it.
class SelectItemListViewCell : public Component {
public:
	virtual ItemInfo* GetItem() const = 0;
	void OnClick_SelectItem() { clicked(*this); }
	Signal<SelectItemListViewCell&> clicked;
	void Forget() { clicked.DisconnectAll(); }

	HANDLERS(SelectItemListViewCell, OnClick_SelectItem)
};

// Its icon alone.
class SelectItemListViewTileItem : public SelectItemListViewCell {
public:
	void Init(ItemInfo& shown) { itemSlot->SetItem(shown); }
	ItemInfo* GetItem() const override { return itemSlot->GetItem(); }

private:
	Ref<Item> itemSlot;
	BIND(SelectItemListViewTileItem, itemSlot)
};

// With its name and its stats, and the way to more.
class SelectItemListViewListItem : public SelectItemListViewCell {
public:
	void Init(ItemInfo& shown) { summary->Show(shown); }
	ItemInfo* GetItem() const override { return summary->GetSlot().GetItem(); }

private:
	Ref<ItemSummary> summary;
	BIND(SelectItemListViewListItem, summary)
};

// Items to choose one from, as rows or as tiles. It lies in the window that offers them, which closes when it hears of
// the choice:
//
//     <Use layout="SelectItemListView" name="selectItemListView" grow="1"/>
class SelectItemListView : public Component, public iMessageBox {
public:
	// The text shows when there are none. `confirmToSelect` asks first where the choice binds the item for good.
	void Init(std::vector<ItemInfo*> items, std::string infoText, bool confirmToSelect);
	// The last choice, as long as the player still has it.
	ItemInfo* GetSelectedItem() const { return selectedItem.Get(); }
	// Once for each list.
	Signal<> chosen;

	void OnClick_ViewType();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void ShowItems();
	void Choose(ItemInfo* item);
	void SetSelectItem();

	Ref<Sprite> icon;
	Ref<Label> info;
	Ref<ScrollView> scrollView;
	std::vector<Ref<Node>> grids; // for rows and for tiles
	BIND(SelectItemListView, icon, info, scrollView, grids)
	HANDLERS(SelectItemListView, OnClick_ViewType)

	CellList<SelectItemListViewListItem> rows{"SelectItemListViewListItem"};
	CellList<SelectItemListViewTileItem> tiles{"SelectItemListViewTileItem"};
	std::vector<Ref<ItemInfo>> itemList;
	Ref<ItemInfo> selectedItem;
	bool showsTiles = false; // as the player left it
	bool confirms = false;
	bool isOpen = false; // for a choice
};
