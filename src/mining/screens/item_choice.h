#pragma once

#include "mining/screens/hero_soul_item_info.h"
#include "mining/soul_smithy.h"
#include "ui/message_box_manager.h"

class SelectMultiItemForEquipSlot;

// The first item for a slot: it can only be worn.
class SingleItemForEquip : public Window {
public:
	void Show(const ForgedItems& items);
	void OnClick_Equip();

private:
	Ref<Sprite> stage, rays, glow;
	Ref<HeroSoulItemInfo> newItem;
	Ref<ScrollView> newScrollView;
	Ref<Label> newItemInfo;
	BIND(SingleItemForEquip, stage, rays, glow, newItem, newScrollView, newItemInfo)
	HANDLERS(SingleItemForEquip, OnClick_Equip)

	ForgedItems forged;
};

// A new item beside the one that the hero wears: one of them is sold. Opened by a row of a set, it only sets that row.
class SelectItemForEquip : public Window, public iMessageBox {
public:
	void Show(const ForgedItems& items);
	void Show(SelectMultiItemForEquipSlot& row);
	void OnClick_Sell();
	void OnClick_Equip();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	void Show(const ForgedItems& items, const ForgedItem& item);
	void ShowBetterOne();
	void Choose(bool wear);
	void Settle();

	std::vector<Ref<Sprite>> stage, rays, glow; // of the worn item, then of the new one
	Ref<HeroSoulItemInfo> equippedItem;
	Ref<HeroSoulItemInfo> newItem;
	Ref<ScrollView> equippedScrollView;
	Ref<ScrollView> newScrollView;
	Ref<Label> equippedItemInfo;
	Ref<Label> newItemInfo;
	Ref<Label> resultLabel;
	std::vector<Ref<Label>> assetAmounts;
	Ref<Node> closeButton;
	BIND(SelectItemForEquip, stage, rays, glow, equippedItem, newItem, equippedScrollView, newScrollView,
	     equippedItemInfo, newItemInfo, resultLabel, assetAmounts, closeButton)
	HANDLERS(SelectItemForEquip, OnClick_Sell, OnClick_Equip)

	ForgedItems forged;
	Ref<SelectMultiItemForEquipSlot> selectMultiItemForEquipSlot;
	eItemStatCompareResultType verdict = eItemStatCompareResultType::Same;
	bool wears = false; // what the player is asked about
};
