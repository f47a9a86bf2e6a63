#pragma once

#include "data/asset_record.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "items/item_info.h"

#include <optional>
#include <string>

// An item as an icon on the colour of its grade: with its level or number, its lock, its gem, and the job that alone
// can use it. The place of an item stays when it is gone.
class Item : public Component {
public:
	// One that somebody has. It shows changes after `UpdateInfo`.
	void SetItem(ItemInfo& shown);
	// One that is only shown.
	void SetItem(ItemInfo&& shown);
	// The icon of a currency.
	void SetAsset(eAssetType type);
	// With the picture of what belongs here.
	void SetEmpty(std::string belongs = {});
	void UpdateInfo();

	ItemInfo* GetItem() const { return itemInfo.Get(); }
	bool IsEmpty() const { return !itemInfo; }
	// It has just come.
	void PopIn();
	// Instead of the item's own number, such as how many are needed.
	void SetItemCount(int64_t count);
	void SetItemCount(std::string text) { number->SetText(std::move(text)); }
	void HideItemCount() { number->SetText(""); }
	void SetEnable(bool enable);
	bool showsGemLevel = true; // in a small place it would cover the item's own
	// A mark that lets the player take the item out.
	void SetShowRemoveIcon(bool show);

	void OnClick_Item();
	void OnClick_Empty();
	void Explain();
	// While nobody listens, a tap explains the item.
	Signal<Item&> clicked;
	// The player took it out.
	Signal<Item&> removed;
	// Back in its pool nobody hears from it.
	void Forget();

private:
	void ShowMarks(const ItemInfo* item);

	Ref<Node> slot;
	Ref<Sprite> emptyIcon;
	Ref<Sprite> quality;
	Ref<Sprite> icon;
	Ref<Label> number;
	Ref<Label> rating;
	Ref<Node> lockItem;
	Ref<Node> socketContainer;
	Ref<Sprite> socketIcon;
	Ref<Label> socketReinforce;
	Ref<Node> classContainer;
	Ref<Sprite> classIcon;
	BIND(Item, slot, emptyIcon, quality, icon, number, rating, lockItem, socketContainer, socketIcon, socketReinforce,
	     classContainer, classIcon)
	HANDLERS(Item, OnClick_Item)

	Ref<ItemInfo> itemInfo;
	std::optional<ItemInfo> own; // when nobody else has it
	eAssetType assetType = eAssetType::Item;
	Ref<Node> removeIcon;
};
