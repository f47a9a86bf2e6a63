#pragma once

#include "engine/window.h"
#include "items/screens/item.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"

// A magic scroll of the bag, and what it would do.
class SelectEnchantScrollItem : public Component {
public:
	void Init(ItemInfo& shown);
	ItemInfo* GetItem() const { return itemSlot->GetItem(); }

	void OnClick_SelectItem() { clicked(*this); }
	Signal<SelectEnchantScrollItem&> clicked;
	void Forget() { clicked.DisconnectAll(); }

private:
	Ref<Item> itemSlot;
	Ref<Label> itemName;
	Ref<Label> desc;
	BIND(SelectEnchantScrollItem, itemSlot, itemName, desc)
	HANDLERS(SelectEnchantScrollItem, OnClick_SelectItem)
};

// The magic scrolls that suit a weapon. The chosen one enchants it for good.
class SelectEnchantScroll : public Window, public iMessageBox {
public:
	void Show(Ref<ItemInfo> weapon);
	void OnClick_Help();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void Choose(ItemInfo* chosen);

	Ref<ScrollView> scrollView;
	Ref<Label> info;
	BIND(SelectEnchantScroll, scrollView, info)
	HANDLERS(SelectEnchantScroll, OnClick_Help)

	CellList<SelectEnchantScrollItem> itemList{"SelectEnchantScrollItem"};
	Ref<ItemInfo> baseItem;
	Ref<ItemInfo> scroll; // that the open question is about
};
