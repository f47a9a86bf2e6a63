#pragma once

#include "engine/task.h"
#include "engine/window.h"
#include "items/screens/item.h"
#include "ui/cell_list.h"
#include "ui/message_box_manager.h"
#include "ui/tabs.h"

struct Outcome;

// A material and what ten of it become: once with a tap, faster and faster while the button is held, or all at once.
class ConvertItem : public Component, public iMessageBox {
public:
	void Made() override;
	void Init(const ItemInfo& material, bool selected);
	void UpdateCount();
	void FixedStep() override;
	void Hidden() override { beginTouch = false; }

	void OnClick_Convert();
	void OnClick_ConvertAll();
	void OnClick_BaseItemPurchase();
	void OnClick_UpperItemPurchase();

private:
	Outcome Convert(int64_t times);
	void OnPress();
	void OnRelease() { beginTouch = false; }
	Task<> Fly();

	Ref<Node> selectFrame;
	Ref<Item> baseItem;
	Ref<Item> upperItem;
	Ref<Label> itemAmount;
	Ref<Sprite> moveIcon;
	Ref<Label> amount;
	Ref<Label> allAmount;
	Ref<Button> button;
	Ref<Button> allButton;
	BIND(ConvertItem, selectFrame, baseItem, upperItem, itemAmount, moveIcon, amount, allAmount, button, allButton)
	HANDLERS(ConvertItem, OnClick_Convert, OnClick_ConvertAll, OnClick_BaseItemPurchase, OnClick_UpperItemPurchase)

	std::optional<ItemInfo> item;
	bool beginTouch = false;
	float sumTimeForTouch = 0;
	float sumTimeForConvert = 0;
	Task<> flying;
};

// Turns materials into those of the next grade, for some gold.
class ItemConvert : public Window {
public:
	void Made() override;
	void Show();
	void Show(const ItemInfo& material);

	void OnClick_Tab1() { ShowTab(eItemQuality::C); }
	void OnClick_Tab2() { ShowTab(eItemQuality::B); }
	void OnClick_Tab3() { ShowTab(eItemQuality::A); }

private:
	void ShowTab(eItemQuality quality);
	void UpdateCount();

	std::vector<Ref<TabItem>> tabs; // by the quality of what is turned
	Ref<ScrollView> scrollView;
	Ref<Node> grid;
	BIND(ItemConvert, tabs, scrollView, grid)
	HANDLERS(ItemConvert, OnClick_Tab1, OnClick_Tab2, OnClick_Tab3)

	CellList<ConvertItem> convertItemList{"ConvertItem"};
	std::optional<ItemInfo> item;
};
