#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/curve.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"

#include <vector>

struct AssetChange;
struct ItemAmountChange;

// The amount of one currency or kind of item. It counts up to a new amount, and a tap explains it.
class AssetItem : public Component, public iMessageBox {
public:
	void Init(eAssetType type);
	// An item by its id and quality; the rest does not matter.
	void Init(const AssetInfoClass& shown);

	eAssetType GetAssetType() const { return asset.assetType; }
	const AssetInfoClass& GetAsset() const { return asset; }
	bool Shows(const AssetInfoClass& reward) const;
	Vector3 GetIconPos() const { return icon->GetNode()->WorldPosition(); }

	void JustUpdate();
	// Counts from the amount before to the present one.
	void UpdateAssetAmount(int64_t before);
	void OnClick_Info();

private:
	int64_t GetAmount() const;
	void ShowAmount(int64_t shown, bool exact);
	Task<> CountUp(int64_t before);

	Ref<Sprite> icon;
	Ref<Label> amount;
	BIND(AssetItem, icon, amount)
	HANDLERS(AssetItem, OnClick_Info)

	AssetInfoClass asset;
	Task<> counting;
};

// A row of such cells: jewels and gold first, then what the screen on show asks for.
class AssetBar : public Component, public iMessageBox, public iLocaleUpdate {
public:
	void AddAsset(const std::vector<eAssetType>& types);
	void AddItems(const std::vector<AssetInfoClass>& items);
	void ClearAddedAsset();

	AssetItem* GetAssetItem(eAssetType type) const;
	AssetItem* GetAssetItem(const AssetInfoClass& item) const;

	void Made() override;
	void UpdateAsset();
	void DoUpdateLocale() override { UpdateAsset(); }
	void OnClick_Item();

private:
	AssetItem* AddCell();

	Ref<Box> grid;
	std::vector<Ref<AssetItem>> defaultAsset;
	BIND(AssetBar, grid, defaultAsset)
	HANDLERS(AssetBar, OnClick_Item)

	std::vector<Ref<AssetItem>> cells; // all of them, in the order in which they stand
};

// The bar of the main screen and its menus.
class AssetUI : public SingletonMono_Destroyable<AssetUI> {
public:
	void Made() override;

	bool IsShow() const { return GetNode()->Active(); }
	// The place on the battlefield behind the cell, for what flies there.
	Vector3 GetAssetWorldPos(eAssetType type) const;

	Ref<AssetBar> bar;

private:
	void OnAssetChanged(const AssetChange& change);
	void OnItemAmountChanged(const ItemAmountChange& change);
	BIND(AssetUI, bar)
};

// The bar above open windows.
class TopAssetUI : public SingletonMono_Destroyable<TopAssetUI> {
public:
	void Made() override;
	void Step() override;

	bool IsShow() const { return container->ActiveSelf(); }

	Ref<AssetBar> bar;

private:
	void StayBelowNotch(float offset);
	void SetShow(bool show);
	void OnAssetChanged(const AssetChange& change);

	Ref<Node> container;
	BIND(TopAssetUI, container, bar)
};
