#pragma once

#include "data/asset_record.h"
#include "engine/task.h"
#include "engine/window.h"
#include "ui/message_box_manager.h"

class ItemInfo;

// A price in its light: what it is, how much of it is needed, and how much the player has.
class PriceWindow : public Window, public iMessageBox {
public:
	void OnClick_Asset1();
	void OnClick_Asset2();

protected:
	void ShowPrice(const AssetInfoClass& needed, std::string heading, std::string text);
	void ShowHeld();
	int64_t GetHaveAmount() const;

	AssetInfoClass price;
	Ref<Label> haveAmountLabel;

private:
	void ExplainAt(size_t place);
	Task<> PopUp();
	Task<> Shake();

	Ref<Sprite> stage, rays, glow;
	std::vector<Ref<Sprite>> assetIcon; // the large one and the small one
	Ref<Label> title;
	Ref<Label> needTitle;
	Ref<Label> needAmountLabel;
	Ref<Label> haveTitle;
	Ref<Label> message;
	BIND(PriceWindow, stage, rays, glow, assetIcon, title, needTitle, needAmountLabel, haveTitle, haveAmountLabel,
	     message)
	HANDLERS(PriceWindow, OnClick_Asset1, OnClick_Asset2)

	Task<> popping, shaking;
};

// Asks whether to pay. When it confirms, the price has been taken, or is there for later.
class NeedAssetQuestion : public PriceWindow {
public:
	void Show(eAssetType asset, int64_t amount, std::string heading, std::string text, std::string cancelText,
	          std::string okText, bool paysLater = false);
	void OnClick_Purchase();
	void OnClick_PurchaseAsset();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void UpdateButton();

	bool isPaidLater = false;
	Ref<Label> cancelLabel;
	Ref<Label> okLabel;
	Ref<Button> buttonOK;
	BIND(NeedAssetQuestion, cancelLabel, okLabel, buttonOK)
	HANDLERS(NeedAssetQuestion, OnClick_Purchase, OnClick_PurchaseAsset)
};

// Tells that a currency is short and, where there is one, shows the way to more.
class NotEnoughAssetConfirm : public PriceWindow {
public:
	void Show(eAssetType asset, int64_t amount, bool offersMore);
	void OnClick_PurchaseAsset();

private:
	void OpenPurchaseAsset();

	Ref<Label> okLabel;
	Ref<Button> plus;
	BIND(NotEnoughAssetConfirm, okLabel, plus)
	HANDLERS(NotEnoughAssetConfirm, OnClick_PurchaseAsset)
};

// The same for an item, which the shop for materials sells.
class NotEnoughItemConfirm : public PriceWindow {
public:
	void Show(const ItemInfo& item, int64_t amount);
	void OnClick_PurchaseItem();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void OpenShop();

	Ref<Label> okLabel;
	Ref<Button> plusObject;
	BIND(NotEnoughItemConfirm, okLabel, plusObject)
	HANDLERS(NotEnoughItemConfirm, OnClick_PurchaseItem)
};
