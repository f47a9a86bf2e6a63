#pragma once

#include "engine/binding.h"
#include "engine/controls.h"
#include "engine/task.h"
#include "items/soul_item_record.h"

class SoulItemInfo;

// One soul item on the colour of its grade, with the badge of the slot that it is for.
class HeroSoulItemInfo : public Component {
public:
	void Init(const SoulItemInfo& item);
	// The item falls into its frame, which it does when it has just been forged.
	void FallIn();
	void OnClick_ItemType();

private:
	Task<> Fall();

	Ref<Sprite> equipmentTypeIcon;
	Ref<Sprite> itemIcon;
	Ref<Sprite> itemQualityBorder;
	Ref<Label> itemLevel;
	BIND(HeroSoulItemInfo, equipmentTypeIcon, itemIcon, itemQualityBorder, itemLevel)
	HANDLERS(HeroSoulItemInfo, OnClick_ItemType)

	eSoulItemEquipSlotType slot = eSoulItemEquipSlotType::Weapon;
	float scale = 1;
	Task<> falling;
};
