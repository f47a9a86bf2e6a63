#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "items/soul_item_record.h"

class SoulItemInfo;

// One soul item on the colour of its grade, with the badge of the slot that it is for.
class HeroSoulItemInfo : public Component {
public:
	void Init(const SoulItemInfo& item);
	void OnClick_ItemType();

private:
	Ref<Sprite> equipmentTypeIcon;
	Ref<Sprite> itemIcon;
	Ref<Sprite> itemQualityBorder;
	Ref<Label> itemLevel;
	BIND(HeroSoulItemInfo, equipmentTypeIcon, itemIcon, itemQualityBorder, itemLevel)
	HANDLERS(HeroSoulItemInfo, OnClick_ItemType)

	eSoulItemEquipSlotType slot = eSoulItemEquipSlotType::Weapon;
};
