#pragma once

#include "engine/task.h"
#include "engine/window.h"
#include "items/item_info.h"
#include "ui/cell_list.h"
#include "ui/held_buttons.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"

// A material on its piece of the shelf. A tap on the amount shows the buttons that change it.
class ItemShopItem : public Component, public iMessageBox {
public:
	// With an amount that somebody lacks, exactly that many are on offer until the player changes it.
	void Init(const ItemInfo& material, bool selected, int64_t amount);
	void Step() override;
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Item();
	void OnClick_ItemFrame();
	void OnClick_Minus() { UpdateItemAmount(-1); }
	void OnClick_Plus() { UpdateItemAmount(1); }
	void OnClick_Purchase();

private:
	std::string GetKey() const;
	int32_t GetMorePacks() const;
	int64_t GetAmount() const;
	void UpdateAmount();
	void UpdateItemAmount(int32_t packs);
	void ShowAmountButtons();
	void DoPurchase();
	Task<> Rise();

	Ref<Node> selectFrame;
	Ref<Sprite> glow;
	Ref<Sprite> icon;
	Ref<Label> bought;
	Ref<Widget> amountFrame;
	Ref<Label> amountLabel;
	Ref<Node> amountContainer;
	Ref<Button> minusButton;
	Ref<Button> plusButton;
	Ref<Sprite> assetIcon;
	Ref<Label> assetAmountLabel;
	BIND(ItemShopItem, selectFrame, glow, icon, bought, amountFrame, amountLabel, amountContainer, minusButton,
	     plusButton, assetIcon, assetAmountLabel)
	HANDLERS(ItemShopItem, OnClick_Item, OnClick_ItemFrame, OnClick_Minus, OnClick_Plus, OnClick_Purchase)

	std::optional<ItemInfo> item;
	int64_t needAmount = 0;
	float sumTime = 0; // since the player last changed the amount
	Task<> rising;
};

// The shop for materials: a shelf for each grade. What another window lacks stands first.
class ItemShop : public Window, public iMessageBox {
public:
	void Show();
	void Show(const ItemInfo& wanted) { Show(wanted, 0); }
	void Show(const ItemInfo& wanted, int64_t amount);

	void OnClick_Tab1() { ShowTab(eItemQuality::C); }
	void OnClick_Tab2() { ShowTab(eItemQuality::B); }
	void OnClick_Tab3() { ShowTab(eItemQuality::A); }
	void OnClick_Tab4() { ShowTab(eItemQuality::S); }
	void OnClick_Setting();

private:
	void ShowTab(eItemQuality quality);

	std::vector<Ref<TabItem>> tabs; // by quality
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(ItemShop, tabs, scrollView, grid)
	HANDLERS(ItemShop, OnClick_Tab1, OnClick_Tab2, OnClick_Tab3, OnClick_Tab4, OnClick_Setting)

	CellList<ItemShopItem> itemShopItemList{"ItemShopItem"};
	std::optional<ItemInfo> selectedItem;
	int64_t needAmount = 0;
};

// Whether the shop offers exactly what another window lacks.
class ItemShopSetting : public Window {
public:
	void Made() override;
	void Show();

private:
	void OnChange_Value(bool on);

	Ref<Toggle> toggle;
	BIND(ItemShopSetting, toggle)
};
