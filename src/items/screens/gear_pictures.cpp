/*
 * Names the picture for an empty equipment place: the job's weapon icon for the weapon, otherwise
 * a name by slot.
 */
#include "items/screens/gear_pictures.h"

#include "data/job_names.h"

std::string Util::GetPictureOfSlot(eEquipSlotType slot, eUnitJob job) {
	constexpr const char* names[] = {"",      "helmet",   "armor",   "pants", "boots",
	                                 "glove", "necklace", "jewelry", "ring",  "ring"};
	return slot == eEquipSlotType::Weapon ? GetWeaponIcon(job) : std::string("icon_item_") + names[size_t(slot)] + '1';
}
