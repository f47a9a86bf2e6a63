/*
 * Declares the popup for a forged set and the row it uses for each item. A row holds its own copy
 * of the set, reports a choice through changed, and the popup reads the choices back with IsWear.
 */
#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "mining/soul_smithy.h"
#include "ui/message_box_manager.h"

// One item of a set: better or worse than the worn one, and what becomes of it.
class SelectMultiItemForEquipSlot : public Component, public iMessageBox {
public:
	void Init(const ForgedItems& set, size_t place);
	const ForgedItems& GetItems() const { return forged; }
	// Valid only after Init, and only while place lies within the set.
	const ForgedItem& GetItem() const { return forged.items.at(place); }
	bool IsWear() const { return isWear; }
	void SetToggle(bool isOn);

	void OnClick_ToggleOn();
	void OnClick_ToggleOff() { SetToggle(true); }
	void OnClick_ItemType();
	void OnClick_Item();

	// Raised by each SetToggle, even if the choice stays the same, and so by Init too.
	Signal<> changed;

private:
	Ref<Sprite> equipmentTypeIcon;
	Ref<Sprite> itemIcon;
	Ref<Sprite> itemQualityBorder;
	Ref<Label> itemLevel;
	Ref<Label> comparedInfo;
	Ref<Label> itemName;
	Ref<Node> equipContainer;
	Ref<Node> sellContainer;
	BIND(SelectMultiItemForEquipSlot, equipmentTypeIcon, itemIcon, itemQualityBorder, itemLevel, comparedInfo, itemName,
	     equipContainer, sellContainer)
	HANDLERS(SelectMultiItemForEquipSlot, OnClick_ToggleOn, OnClick_ToggleOff, OnClick_ItemType, OnClick_Item)

	ForgedItems forged;
	size_t place = 0;
	// Set when the comparison gave no verdict; such an item can be worn but not sold.
	bool isNew = false;
	bool isWear = false;
};

// The ten items of a set. One press settles them all.
class SelectMultiItemForEquipResult : public Window, public iMessageBox {
public:
	void Made() override;
	void Show(const ForgedItems& set);
	void OnClick_Ok();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

private:
	std::vector<bool> GetWorn() const;
	void UpdateGoldAmount();
	void DoApply();
	Task<> ComeIn();

	// A row's index is its item's place, so there must not be more rows than items in the set.
	std::vector<Ref<SelectMultiItemForEquipSlot>> selectMultiItemForEquipSlots;
	Ref<Label> assetAmount;
	BIND(SelectMultiItemForEquipResult, selectMultiItemForEquipSlots, assetAmount)
	HANDLERS(SelectMultiItemForEquipResult, OnClick_Ok)

	ForgedItems forged;
	Task<> coming;
};
