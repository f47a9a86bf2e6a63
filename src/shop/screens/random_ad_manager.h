#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/window.h"
#include "foundation/singleton.h"
#include "ui/getting_asset.h"
#include "ui/message_box_manager.h"

// The button of the hourly gift for an advert. Nothing in the game shows it; `Init` does.
class RandomADManager : public SingletonMono_Destroyable<RandomADManager>, public iMessageBox {
public:
	void Init();
	// After the advert.
	void DoReward();
	void OnClick_ShowAD();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void Made() override;
	void Step() override;

private:
	void UpdateProgress();

	Ref<Button> button;
	Ref<Label> leftTime;
	Ref<Sprite> progress;
	BIND(RandomADManager, button, leftTime, progress)
	HANDLERS(RandomADManager, OnClick_ShowAD)
};

// What the advert would bring this time.
class RandomAD : public Window {
public:
	void Show(const AssetInfoClass& asset);
	void OnClick_Show();

private:
	Ref<GettingAssetItem> item;
	Ref<Button> button;
	BIND(RandomAD, item, button)
	HANDLERS(RandomAD, OnClick_Show)
};
