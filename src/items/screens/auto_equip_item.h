#pragma once

#include "engine/window.h"
#include "items/inventory_manager.h"
#include "items/screens/item.h"
#include "ui/hero_stage.h"

// The best that the bag holds for the hero whose gear lies open. The player can take single items out, and the others
// are put on at once.
class AutoEquipItem : public Window {
public:
	void Show(const std::vector<SelectItemInfo>& better);
	void OnClick_Equip();

	void Made() override;

private:
	void ShowArrow();
	void UpdateButton(Item&);

	Ref<HeroStage> heroStage;
	std::vector<Ref<Item>> itemSlot; // by `eEquipSlotType`
	Ref<Label> info;
	Ref<Button> okButton;
	BIND(AutoEquipItem, heroStage, itemSlot, info, okButton)
	HANDLERS(AutoEquipItem, OnClick_Equip)
};
