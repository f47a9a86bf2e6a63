/*
 * Builds items from a kind or a saved record, writes them back, and answers what sort of thing
 * they are. Each constructor finds its row through RowOf, which throws for an unknown kind, so an
 * item always has one. An item and the gem in its socket share the first seven numbers of their
 * records; FromNumbers reads them and ToNumbers writes them, so the two must change together.
 */
#include "items/item_info.h"

#include "foundation/locale.h"
#include "items/item_data.h"
#include "items/talisman_slots.h"

#include <algorithm>
#include <stdexcept>

namespace {

const ItemRow& RowOf(int32_t itemID) {
	if (const ItemRow* row = ItemData::FindRow(eItemID(itemID)))
		return *row;
	throw std::runtime_error("there is no item " + std::to_string(itemID));
}

// Guards the fixed indices that the constructor reads, before FromNumbers touches the first one. A
// new record tells the right count.
const std::vector<int32_t>& Checked(const std::vector<int32_t>& numbers) {
	if (numbers.size() != I1().a.size())
		throw std::runtime_error("an item of " + std::to_string(numbers.size()) + " numbers");
	return numbers;
}

// The members that an item and the gem in its socket have in common, as the record numbers them.
ItemInfo FromNumbers(std::span<const int32_t> numbers) {
	const ItemRow& row = RowOf(numbers[0]);
	// Older saves hold this one in any quality.
	const auto quality = row.itemID == eItemID::OblivionBead ? row.upgradeRange : eItemQuality(numbers[1]);
	if (quality < eItemQuality::C || quality > eItemQuality::S || numbers[2] < 0)
		throw std::runtime_error("the numbers of item " + std::to_string(numbers[0]) + " make no sense");
	// The constructor works out the lines while both seeds are still 0, so whoever calls this has
	// to call SetData afterwards.
	ItemInfo item(row.itemID, quality);
	item.reinforceLevel = numbers[2];
	item.itemCount = numbers[3];
	item.itemLock = numbers[4] != 0;
	item.randomSeed = numbers[5];
	item.randomSeed2 = numbers[6];
	return item;
}

// The binding is left to the caller, because it stands at 10 for an item and at 7 for a gem.
void ToNumbers(const ItemInfo& item, std::span<int32_t> numbers) {
	const int32_t shared[] = {
	    int32_t(item.row->itemID), int32_t(item.itemQuality), item.reinforceLevel, item.itemCount, item.itemLock,
	    item.randomSeed,           item.randomSeed2};
	std::ranges::copy(shared, numbers.begin());
}

int32_t HashOfShared(const ItemInfo& item) {
	return Util::CombineHashCodes({int32_t(item.row->itemID), int32_t(item.itemQuality), item.reinforceLevel,
	                               item.itemCount, item.itemLock, item.randomSeed, item.randomSeed2, item.isBinded});
}

} // namespace

ItemInfo::ItemInfo(eItemID itemID) : ItemInfo(itemID, RowOf(int32_t(itemID)).upgradeRange) {}

ItemInfo::ItemInfo(eItemID itemID, eItemQuality quality) : row(&RowOf(int32_t(itemID))), itemQuality(quality) {
	SetData();
}

ItemInfo::ItemInfo(const ItemInfoClass& record) : ItemInfo(FromNumbers(Checked(record.i1.a))) {
	uniqueID = record.i1.h;
	socketCount = record.i1.a[7];
	itemAbility = eItemAbility(record.i1.a[8]);
	itemSpecialAbility = eItemSpecialAbility(record.i1.a[9]);
	isBinded = record.i1.a[10] != 0;
	SetData();
	// The number 0 is None and means an empty socket.
	if (record.i1.b[0] == 0)
		return;
	// A damaged gem is dropped here, or its exception would cost the player the whole item.
	try {
		ItemInfo gem = FromNumbers(record.i1.b);
		gem.isBinded = record.i1.b[7] != 0;
		gem.SetData();
		socketItem.push_back(std::move(gem));
	} catch (const std::runtime_error&) {
	}
}

ItemInfoClass ItemInfo::ToRecord() const {
	ItemInfoClass record;
	record.i1.h = uniqueID;
	ToNumbers(*this, record.i1.a);
	record.i1.a[7] = socketCount;
	record.i1.a[8] = int32_t(itemAbility);
	record.i1.a[9] = int32_t(itemSpecialAbility);
	record.i1.a[10] = isBinded;
	for (const ItemInfo& gem : socketItem) {
		ToNumbers(gem, record.i1.b);
		record.i1.b[7] = gem.isBinded;
	}
	return record;
}

// Who wears the item is left out, as it is from the record.
int32_t ItemInfo::GetHashCode() const {
	return Util::CombineHashCodes({uniqueID, HashOfShared(*this), socketCount, int32_t(itemAbility),
	                               int32_t(itemSpecialAbility), socketItem.empty() ? 0 : HashOfShared(socketItem[0])});
}

std::string ItemInfo::GetTooltip() const {
	const std::string mark = "*\u00A0";
	if (IsJewel())
		return mark + Locale::Text(IsJewelForWeapon() ? "무기류 소켓에만 장착 할 수 있습니다."
		                                              : "무기, 방어구 소켓에 장착 할 수 있습니다.");
	if (!*row->tooltipNote)
		return Locale::Text(row->tooltip);
	return Locale::Text(row->tooltip) + (IsMaterial() ? "\r\n" + mark : "\r\n\r\n*") + Locale::Text(row->tooltipNote);
}

bool ItemInfo::IsArmor() const {
	return row->equipmentType >= eEquipmentType::Helmet && row->equipmentType <= eEquipmentType::Glove;
}

eEquipmentCategoryType ItemInfo::GetEquipmentCategoryType() const {
	return IsArmor()       ? eEquipmentCategoryType::Armor
	       : IsAccessory() ? eEquipmentCategoryType::Accessory
	                       : eEquipmentCategoryType::Weapon;
}

// Slots are numbered one below the equipment types. Rings have a single type that belongs to
// Ring1, so Ring2 is asked as Ring1.
bool ItemInfo::CanEquipItemOnSlot(eEquipSlotType slot) const {
	return IsHeroEquipmentItem() && (slot == eEquipSlotType::Ring2 ? eEquipSlotType::Ring1 : slot) ==
	                                    eEquipSlotType(int32_t(row->equipmentType) - 1);
}

// Runes come before equipment, which starts from 10 and stays below the consumables as long as its
// type numbers are under 20.
int32_t ItemInfo::GetItemTypeLevel() const {
	switch (row->itemType) {
	case eItemType::Rune:
		return 0;
	case eItemType::Equipment:
		return 10 + int32_t(row->equipmentType);
	case eItemType::Consumeable:
		return 30;
	default:
		return 31;
	}
}

eItemTypeForAuction ItemInfo::GetItemTypeForAuction() const {
	if (IsJewel())
		return eItemTypeForAuction::Jewel;
	// Counts on from TalismanAqua by colour, so both enums need the same order, and whatever is no
	// jewel is taken for a talisman.
	return eItemTypeForAuction(int32_t(eItemTypeForAuction::TalismanAqua) + int32_t(GetTalismanColor()));
}

// The gem is bound along with the item. Null binds as well, and nothing here unbinds.
void ItemInfo::SetEquippedHero(ItemWearer* hero) {
	equippedHero = hero;
	isBinded = true;
	for (ItemInfo& gem : socketItem)
		gem.isBinded = true;
}

bool ItemInfo::CanHasSocket() const {
	return row->equipmentType >= eEquipmentType::Weapon && row->equipmentType <= eEquipmentType::Pants;
}

// A copy goes in and replaces any gem already there. An item that can have no socket stays as it
// is.
void ItemInfo::SetSocketItem(const ItemInfo& gem) {
	if (CanHasSocket())
		socketItem = {gem};
}
