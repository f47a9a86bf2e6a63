#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "ui/message_box_manager.h"

// A currency in the list of all that the player holds: short and in full.
class AssetListItem : public Component, public iMessageBox {
public:
	void Made() override;
	void Init(eAssetType type);
	void UpdateInfo();
	void OnClick_Plus();

private:
	Ref<Sprite> icon;
	Ref<Label> title;
	Ref<Label> abbAmount;
	Ref<Label> realAmount;
	BIND(AssetListItem, icon, title, abbAmount, realAmount)
	HANDLERS(AssetListItem, OnClick_Plus)

	eAssetType asset = eAssetType::Jewel;
};
