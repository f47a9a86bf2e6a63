/*
 * Maps an equipment slot to the kind of item it takes, its name and its icon; the tables follow
 * the order of `eSoulItemEquipSlotType` and repeat the ring for the second ring slot.
 */
#include "items/soul_slots.h"

#include "data/name_table.h"

eSoulItemEquipmentType Util::GetEquipmentType(eSoulItemEquipSlotType slot) {
	if (slot < eSoulItemEquipSlotType::Weapon || slot >= eSoulItemEquipSlotType::Max)
		return eSoulItemEquipmentType::Weapon;
	// The types begin with `None`, hence the 1: slot `Trinket` is 7 and its type 8. `Ring2` is 9
	// and would give 10, past `Ring`.
	return slot == eSoulItemEquipSlotType::Ring2 ? eSoulItemEquipmentType::Ring
	                                             : eSoulItemEquipmentType(int32_t(slot) + 1);
}

std::string Util::GetEquipmentTypeString(eSoulItemEquipSlotType slot) {
	static constexpr const char* names[] = {"무기", "방패",   "헬멧",   "갑옷", "글러브",
	                                        "신발", "목걸이", "장신구", "반지", "반지"};
	return NameIn(names, slot);
}

std::string Util::GetEquipmentSlotTypeIcon(eSoulItemEquipSlotType slot) {
	static constexpr const char* icons[] = {
	    "class_Sword",      "class_Shield",        "icon_item_helmet1",  "icon_item_armor1", "icon_item_glove1",
	    "icon_item_boots1", "icon_item_necklace1", "icon_item_jewelry1", "icon_item_ring1",  "icon_item_ring1"};
	return TextIn(icons, slot);
}

std::string Util::GetSoulAtlas() {
	return "itemIcon";
}

std::string Util::GetSoulIcon() {
	return "synthesismaterial_c";
}
