#pragma once

#include "data/outcome.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "items/item_info.h"
#include "shop/store_data.h"
#include "ui/message_box_manager.h"

// Sells a product of the store, as many at once as the player likes and can pay.
class PurchaseWindow : public Window, public iMessageBox {
public:
	void Show(const Ref<StoreInfo>& shown);

	void OnClick_Prev() { SetCount(count - 1); }
	void OnClick_Next() { SetCount(count + 1); }
	void OnClick_AssetIcon();
	void OnClick_Purchase();

protected:
	virtual void ShowGoods(const std::vector<AssetInfoClass>& given);
	// Who lacks the price gets a window that tells more of it, or else a notice.
	virtual bool ExplainsPrice() const { return false; }

	Ref<StoreInfo> product;

private:
	void SetCount(int32_t newCount);
	void TakeOutcome(const Outcome& outcome, const std::vector<AssetInfoClass>& given);
	std::string GetName() const;

	std::vector<Ref<Sprite>> icon;
	Ref<Label> itemName;
	Ref<Label> confirmTitle;
	Ref<Node> details;
	Ref<Label> dropRate;
	Ref<Node> amountContainer;
	Ref<Button> minus;
	Ref<Label> amount;
	Ref<Button> plus;
	Ref<Sprite> needAsset;
	Ref<Label> needAmountLabel;
	Ref<Button> okButton;
	BIND(PurchaseWindow, icon, itemName, confirmTitle, details, dropRate, amountContainer, minus, amount, plus,
	     needAsset, needAmountLabel, okButton)
	HANDLERS(PurchaseWindow, OnClick_Prev, OnClick_Next, OnClick_AssetIcon, OnClick_Purchase)

	int32_t count = 0;
};

// Gold, boosts and tickets.
class PurchaseAsset : public PurchaseWindow {
	BIND(PurchaseAsset)
};

// What is sold one at a time.
class PurchaseConfirm : public PurchaseWindow {
private:
	bool ExplainsPrice() const override { return true; }
	BIND(PurchaseConfirm)
};

// Random boxes. Another window shows what was inside.
class PurchaseRandomItem : public PurchaseWindow {
private:
	void ShowGoods(const std::vector<AssetInfoClass>& given) override;
	void ShowResult();
	// Jewels can be had at once, all else has to be earned.
	bool ExplainsPrice() const override { return product->GetNeedAsset() == eAssetType::Jewel; }
	BIND(PurchaseRandomItem)

	std::vector<ItemInfo> itemList; // of the last purchase
};
