/*
 * Declares the window that buys several random boxes at once. Show must come first, since the
 * click handlers work on the product it stores and on the number it resets.
 */
#pragma once

#include "engine/controls.h"
#include "engine/window.h"
#include "items/item_info.h"
#include "shop/store_data.h"
#include "ui/held_buttons.h"
#include "ui/message_box_manager.h"

struct Outcome;

// Buys random boxes of one product, up to a hundred at once.
class PurchaseRandomItem : public Window, public iMessageBox {
public:
	void Show(const Ref<StoreInfo>& product);

	// Both steps rely on SetCount to keep the number within its limits.
	void OnClick_Prev() { SetCount(count - 1); }
	void OnClick_Next() { SetCount(count + 1); }
	void OnClick_AssetIcon();
	void OnClick_Purchase();

	void Made() override;

private:
	void SetCount(int32_t newCount);
	void TellOutcome(const Outcome& outcome);
	void ShowResult();

	// All show the same picture. The last one is animated when the number grows, so the list must
	// not be empty.
	std::vector<Ref<Sprite>> icon;
	Ref<Label> itemName;
	Ref<Label> dropRate;
	Ref<Button> minus;
	Ref<Label> amount;
	Ref<Button> plus;
	Ref<Sprite> needAsset;
	Ref<Label> needAmountLabel;
	Ref<Button> okButton;
	BIND(PurchaseRandomItem, icon, itemName, dropRate, minus, amount, plus, needAsset, needAmountLabel, okButton)
	HANDLERS(PurchaseRandomItem, OnClick_Prev, OnClick_Next, OnClick_AssetIcon, OnClick_Purchase)

	Ref<StoreInfo> box;
	int32_t count = 1;
	std::vector<ItemInfo> itemList; // of the last purchase
};
