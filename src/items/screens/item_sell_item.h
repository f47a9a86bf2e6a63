#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/label.h"
#include "engine/task.h"
#include "items/screens/item.h"

#include <span>
#include <string>

class Particles;

// An item and what it becomes when it is taken apart.
class ItemSellItem : public Component {
public:
	void Init(ItemInfo& shown);
	Item& GetItem() const { return *itemSlot; }
	// Its picture bursts after this time.
	void BreakApart(float delay);
	void OnClick_AssetInfo();
	void Forget() { itemSlot->Forget(); }
	void Hidden() override;

	// What the player reads afterwards.
	static std::string GetNotice(std::span<const AssetInfoClass> yields);

private:
	Task<> Burst(float delay);

	Ref<Node> itemContainer;
	Ref<Item> itemSlot;
	Ref<Sprite> assetIcon;
	Ref<Label> assetAmount;
	BIND(ItemSellItem, itemContainer, itemSlot, assetIcon, assetAmount)
	HANDLERS(ItemSellItem, OnClick_AssetInfo)

	AssetInfoClass asset;
	Ref<Particles> shards;
	Task<> breaking;
};
