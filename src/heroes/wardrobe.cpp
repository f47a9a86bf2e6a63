/*
 * Moves gear between the bag of a hero's owner and the hero, and destroys talismans. Equipment is
 * put on through EquipOn, which swaps the new item for the old one in a single exchange with the
 * bag. Talismans have no way back to the bag here. Room is checked before anything is taken off.
 */
#include "heroes/wardrobe.h"

#include "data/guide_state.h"
#include "data/user_data.h"
#include "heroes/user_character_data.h"

#include <algorithm>

namespace {

InventoryManager& BagOf(const UserCharacterInfo& hero) {
	// The bag belongs to the owner, so a preview hero cannot be used here.
	return hero.userData->Get<InventoryManager>();
}

Outcome EquipOn(UserCharacterInfo& hero, const ItemInfo* item, eEquipSlotType slot) {
	if (!item || !hero.CanEquipmentItem(*item) || !item->CanEquipItemOnSlot(slot))
		return eOutcome::NotOffered;
	// EquipItem returns the item that was worn before, or the new one if it does not fit, and the
	// exchange receives whichever it is.
	if (!BagOf(hero).ExchangeItem(item, [&](ItemInfo taken) { return hero.EquipItem(std::move(taken), slot); }))
		return eOutcome::NotOffered;
	// Reported from the hero's slot, because the pointer was to the item in the bag.
	BagOf(hero).Changed(*hero.GetItem(slot));
	return eOutcome::Done;
}

} // namespace

// -- equipment

Outcome Wardrobe::Equip(UserCharacterInfo& hero, const ItemInfo* item) {
	if (!item)
		return eOutcome::NotOffered;
	if (item->IsTalisman())
		return EquipTalisman(hero, item, hero.GetEquipableTalismanSlot(*item));
	return EquipOn(hero, item, hero.GetEquipmentSlotType(*item));
}

Outcome Wardrobe::Equip(UserCharacterInfo& hero, std::span<const SelectItemInfo> items) {
	// The counting does the work: the predicate puts each item on, and a refusal does not stop the
	// rest. One success is enough for the mission.
	const int64_t worn = std::ranges::count_if(
	    items, [&](const SelectItemInfo& chosen) { return bool(EquipOn(hero, chosen.item.Get(), chosen.slot)); });
	if (worn == 0)
		return eOutcome::NotOffered;
	GuideState::Current().taskDone(eMissionID::AutoEquipItem);
	return eOutcome::Done;
}

Outcome Wardrobe::UnEquip(UserCharacterInfo& hero, const ItemInfo* worn) {
	const auto places = hero.GetCharacterItemList();
	// Compares addresses, not contents. A null pointer would match the first free place, hence the
	// test for it below.
	const auto place = std::ranges::find(places, worn, &UserCharacterInfo::ItemPlace::get);
	if (!worn || place == places.end())
		return eOutcome::NotOffered;
	if (BagOf(hero).IsFullInventory())
		return eOutcome::NoRoom;
	BagOf(hero).AddItem(hero.UnEquipItem(eEquipSlotType(place - places.begin())).value());
	return eOutcome::Done;
}

Outcome Wardrobe::UnEquipAll(UserCharacterInfo& hero) {
	// A free place hands null to UnEquip, which refuses it, so the loop just goes on. What came
	// off before the bag was full stays off.
	for (const UserCharacterInfo::ItemPlace& place : hero.GetCharacterItemList()) {
		if (BagOf(hero).IsFullInventory())
			return eOutcome::NoRoom;
		UnEquip(hero, place.get());
	}
	return eOutcome::Done;
}

std::vector<ItemInfo*> Wardrobe::GetSpareItems(UserData& player, const DismantleFilter& filter) {
	const InventoryManager& bag = player.Get<InventoryManager>();
	// What one of them takes is not there for the next.
	std::vector<const ItemInfo*> needed;
	// The list grows from hero to hero, so those earlier in the team choose first.
	for (const UserCharacterInfo* const hero : player.Get<UserCharacterData>().GetAllocatedCharacterList(-1))
		for (const SelectItemInfo& better : bag.GetEquipAbleItemInfoList(*hero, needed))
			needed.push_back(better.item.Get());
	std::vector<ItemInfo*> items = bag.GetSellItemList(filter);
	std::erase_if(items, [&](const ItemInfo* item) { return std::ranges::find(needed, item) != needed.end(); });
	return items;
}

// -- talismans

Outcome Wardrobe::EquipTalisman(UserCharacterInfo& hero, const ItemInfo* item, int32_t slot) {
	if (!item || !hero.CanEquipmentTalismanItem(*item, slot))
		return eOutcome::NotOffered;
	const std::unique_ptr<ItemInfo> taken = BagOf(hero).RemoveItem(item);
	if (!taken || !hero.EquipTalismanItem(*taken, slot))
		return eOutcome::NotOffered;
	// The hero was given a copy, so the one in the slot is the one to report.
	BagOf(hero).Changed(*hero.GetActiveSlotTalismanItemList()[size_t(slot)]);
	return eOutcome::Done;
}

Outcome Wardrobe::DeleteTalisman(UserCharacterInfo& hero, int32_t slot) {
	const std::optional<ItemInfo> gone = hero.UnEquipTalisman(slot);
	if (!gone)
		return eOutcome::NotOffered;
	// The item is in no list any more; listeners get this last copy of it.
	hero.userData->Tell(&PlayerSignals::itemRemoved, *gone);
	return eOutcome::Done;
}

Outcome Wardrobe::ResetTalismans(UserCharacterInfo& hero) {
	// Free slots are refused and passed over. Destroying one by one, before the colours change,
	// lets listeners hear of each talisman.
	for (int32_t slot = 0; slot < int32_t(hero.GetActiveSlotTalismanItemList().size()); slot++)
		DeleteTalisman(hero, slot);
	hero.ResetTalismanSlots();
	hero.userData->Save();
	return eOutcome::Done;
}
