#pragma once

#include "data/asset_record.h"
#include "engine/window.h"
#include "ui/message_box_manager.h"

// Explains jewels or gold, and leads to where gold is sold.
class AssetInfoWindow : public Window, public iMessageBox {
public:
	void Made() override;
	void Show(eAssetType type);
	void OnClick_Purchase();

private:
	void ShowAmount();

	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Label> amount;
	Ref<Label> desc;
	Ref<Button> buttonPurchase;
	BIND(AssetInfoWindow, icon, title, amount, desc, buttonPurchase)
	HANDLERS(AssetInfoWindow, OnClick_Purchase)

	eAssetType assetType = eAssetType::Jewel;
};
