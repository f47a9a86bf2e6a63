#pragma once

#include "data/unit_id.h"
#include "engine/binding.h"
#include "engine/controls.h"
#include "items/soul_item_record.h"

class UserCharacterInfo;

// One of a hero's slots for soul items: what he wears there, or faintly what belongs there. A tap tells about the item
// and up to which levels the smithy forges for the slot.
class HeroSoulItemSlot : public Component {
public:
	void Init(UserCharacterInfo& shown, eSoulItemEquipSlotType slot);
	eSoulItemEquipSlotType GetSlotType() const { return equipSlotType; }
	// On the slot that is forged for next.
	void SetShowActiveFrame(bool show) { activeEffect->SetActive(show); }

	// Up to which level each grade that the smithy can forge comes.
	static std::string GetMaxLevels(const UserCharacterInfo& hero, eSoulItemEquipSlotType slot);

	void Made() override;
	void OnClick_Item();

private:
	void ShowLevelUpEffect(eUnitID unitID, int32_t slot, int32_t quality);

	Ref<Node> activeEffect;
	Ref<Sprite> itemIcon;
	Ref<Sprite> itemQualityBorder;
	Ref<Label> itemLevel;
	BIND(HeroSoulItemSlot, activeEffect, itemIcon, itemQualityBorder, itemLevel)
	HANDLERS(HeroSoulItemSlot, OnClick_Item)

	Ref<UserCharacterInfo> hero;
	eSoulItemEquipSlotType equipSlotType = eSoulItemEquipSlotType::Weapon;
};
