// What the bag offers: for dismantling, for heroes, and for windows to choose from.
#include "foundation/game_option.h"
#include "items/inventory_manager.h"
#include "items/item_abilities.h"
#include "items/item_upgrades.h"

#include <algorithm>

namespace {

// The place of the item's kind in the filter.
std::optional<size_t> KindOf(const ItemInfo& item) {
	// The order is the index into kinds and qualities of DismantleFilter, so runes are 0 and
	// materials 5. An item of more than one kind counts as the first that matches.
	const bool kinds[] = {item.IsRune(),  item.IsJewel(),     item.IsWeapon(),
	                      item.IsArmor(), item.IsAccessory(), item.IsMaterial()};
	const bool* const kind = std::ranges::find(kinds, true);
	return kind == std::end(kinds) ? std::nullopt : std::optional(size_t(kind - kinds));
}

// An item of none of the six kinds stays, and so does one that is locked, holds a gem or has an
// ability. An exclusion needs both ID and quality to match.
bool MayBeDismantled(const ItemInfo& item, const DismantleFilter& filter) {
	const std::optional<size_t> kind = KindOf(item);
	return kind && filter.kinds[*kind] && filter.qualities[*kind].at(size_t(item.itemQuality)) && !item.itemLock &&
	       !item.HasSocketItem() && item.itemAbility == eItemAbility::None &&
	       std::ranges::none_of(filter.excluded, [&](const ExcludeItemInfo& excluded) {
		       return excluded.itemID == int32_t(item.row->itemID) && excluded.itemQuality == int32_t(item.itemQuality);
	       });
}

// Lower keys come first, so callers negate a number whose high values should lead. Items with
// equal keys keep their order in the bag.
template<class Key>
InventoryManager::ItemList SortedBy(InventoryManager::ItemList items, Key key) {
	std::ranges::stable_sort(items, {}, [&](const ItemInfo* item) { return key(*item); });
	return items;
}

bool IsAmong(std::span<const ItemInfo* const> items, const ItemInfo& item) {
	return std::ranges::find(items, &item) != items.end();
}

} // namespace

// With the simple settings one set of qualities goes for each kind; otherwise the kinds have their
// own.
DismantleFilter DismantleFilter::OfPlayer() {
	DismantleFilter filter{Util::GetItemSellOption(), {}, Util::ExcludeItemList()};
	if (Util::IsUseSimpleItemSellSettings())
		filter.qualities.fill(Util::GetItemSellSimpleQualityOption());
	else
		filter.qualities = Util::GetItemSellQualityOption();
	return filter;
}

// The pointers still belong to the bag and last only as long as their items stay in it.
// std::invoke also accepts a member function, such as the one GetRune passes.
template<class Test>
InventoryManager::ItemList InventoryManager::Where(Test test) const {
	ItemList items;
	for (const std::unique_ptr<ItemInfo>& item : bag.inventoryItemList)
		if (std::invoke(test, *item))
			items.push_back(item.get());
	return items;
}

// Turned round, so the last item in the bag comes first.
InventoryManager::ItemList InventoryManager::GetSellItemList(const DismantleFilter& filter) const {
	ItemList items = Where([&](const ItemInfo& item) { return MayBeDismantled(item, filter); });
	std::ranges::reverse(items);
	return items;
}

// -- for heroes

// What is stronger than what the hero wears, slot by slot; or only the first such thing.
static std::vector<SelectItemInfo> FindBetter(std::span<const std::unique_ptr<ItemInfo>> items, const ItemWearer& hero,
                                              std::span<const ItemInfo* const> exclude, bool onlyFirst) {
	std::vector<SelectItemInfo> found;
	for (eEquipSlotType slot = {}; slot != eEquipSlotType::Max; slot = eEquipSlotType(int32_t(slot) + 1)) {
		// A locked item is not replaced, however weak it is.
		const ItemInfo* const worn = hero.GetItem(slot);
		if (worn && worn->itemLock)
			continue;
		// Each slot looks back only at the latest pick. With rings of 50 and 40 in the bag and two
		// of 10 worn, the first slot gets the 50 and the second the 40.
		ItemInfo* best = nullptr;
		// An empty slot starts at -1, so an item with power 0 is already better; over a worn item,
		// equal power is not enough.
		int64_t power = worn ? worn->GetItemBattlePower() : -1;
		for (const std::unique_ptr<ItemInfo>& item : items) {
			// Of two rings the better one goes to the first slot.
			const bool isTaken = !found.empty() && found.back().item == item.get();
			if (isTaken || !item->CanEquipItemOnSlot(slot) || !hero.CanEquipmentItem(*item) ||
			    item->GetItemBattlePower() <= power || IsAmong(exclude, *item))
				continue;
			best = item.get();
			power = item->GetItemBattlePower();
		}
		if (best)
			found.push_back({best, slot});
		if (best && onlyFirst)
			break;
	}
	return found;
}

std::vector<SelectItemInfo> InventoryManager::GetEquipAbleItemInfoList(const ItemWearer& hero,
                                                                       std::span<const ItemInfo* const> exclude) const {
	return FindBetter(GetItemDataList(), hero, exclude, false);
}

// Stops at the first slot that can be improved, as only yes or no is asked.
bool InventoryManager::ExistAutoEquipEquipmentItem(const ItemWearer& hero) const {
	return !FindBetter(GetItemDataList(), hero, {}, true).empty();
}

bool InventoryManager::IsExistAutoEquipTalismanItem(const ItemWearer& hero) const {
	return std::ranges::any_of(
	    GetItemDataList(), [&](const std::unique_ptr<ItemInfo>& item) { return hero.CanEquipmentTalismanItem(*item); });
}

// An alarm that is switched off also spares the search through the bag.
bool InventoryManager::IsExistAutoAllEquipItemForNewIcon(const ItemWearer& hero) const {
	return (GameOption::GetOptionValue(eOptionType::AutoEquipEquipmentAlarm) && ExistAutoEquipEquipmentItem(hero)) ||
	       (GameOption::GetOptionValue(eOptionType::AutoEquipTalismanAlarm) && IsExistAutoEquipTalismanItem(hero));
}

// -- for windows

InventoryManager::ItemList InventoryManager::GetJewelryItemList(const ItemInfo& baseItem) const {
	// Jewels for weapons show up only when the base item is a weapon.
	return SortedBy(Where([&](const ItemInfo& item) {
		                return item.IsJewel() && (baseItem.IsWeapon() || !item.IsJewelForWeapon());
	                }),
	                [](const ItemInfo& item) {
		                // Higher quality values first, then unbound before bound, then the higher
		                // level.
		                return std::array{-int32_t(item.itemQuality), int32_t(item.isBinded), -item.reinforceLevel};
	                });
}

InventoryManager::ItemList InventoryManager::GetTalismanItemList(eUnitJob job, eTalismanColorType color) const {
	return SortedBy(Where([&](const ItemInfo& item) {
		                // Max stands for no exclusive job, so such a talisman passes for whatever
		                // job is asked.
		                const eUnitJob only = Util::GetTalismanExclusiveJob(item.itemSpecialAbility);
		                return item.IsTalisman() && item.GetTalismanColor() == color &&
		                       (only == eUnitJob::Max || only == job);
	                }),
	                [](const ItemInfo& item) {
		                // Locked ones first, then unbound before bound, then the higher level.
		                return std::array{int32_t(!item.itemLock), int32_t(item.isBinded), -item.reinforceLevel};
	                });
}

// Sorted by type alone, so offers of one type keep their order in the bag.
InventoryManager::ItemList InventoryManager::GetAuctionItemListForCreateAuction() const {
	return SortedBy(Where([](const ItemInfo& item) {
		                return (item.IsJewel() || item.IsTalisman()) && item.itemQuality == eItemQuality::S &&
		                       !item.itemLock && !item.isBinded && item.reinforceLevel == 0;
	                }),
	                [](const ItemInfo& item) { return item.row->itemType; });
}

// Excluding what other places hold keeps one item from filling two of them.
InventoryManager::ItemList InventoryManager::GetCubeMaterialItemList(std::span<const ItemInfo* const> exclude,
                                                                     eItemType type, eItemQuality quality) const {
	return Where([&](const ItemInfo& item) {
		return item.row->itemType == type && item.itemQuality == quality && !item.itemLock && !IsAmong(exclude, item);
	});
}

InventoryManager::ItemList InventoryManager::GetConvertItemList(std::span<const ItemInfo* const> exclude,
                                                                const ItemInfo* source, int32_t reinforceLevel) const {
	// Without a source, S equipment from the given level on fits. With one, hero equipment needs
	// the same equipmentType, and other equipment the same itemType but no talisman.
	return Where([&](const ItemInfo& item) {
		if (!item.IsEquipmentItem() || item.itemQuality != eItemQuality::S || item.reinforceLevel < reinforceLevel ||
		    IsAmong(exclude, item))
			return false;
		if (!source)
			return true;
		return source->IsHeroEquipmentItem() ? item.row->equipmentType == source->row->equipmentType
		                                     : item.row->itemType == source->row->itemType && !item.IsTalisman();
	});
}

// With a search item the row must be the same, and the item does not match itself; without one,
// each unlocked raid item fits.
InventoryManager::ItemList InventoryManager::GetRaidItemListA(const ItemInfo* searchItem) const {
	return Where([&](const ItemInfo& item) {
		return item.IsRaidItem() && !item.itemLock &&
		       (!searchItem || (&item != searchItem && item.row == searchItem->row));
	});
}

// Looser than GetRaidItemListA: the same equipmentType is enough, the row may differ.
InventoryManager::ItemList InventoryManager::GetRaidItemListB(const ItemInfo* searchItem) const {
	return Where([&](const ItemInfo& item) {
		return item.IsRaidItem() && !item.itemLock &&
		       (!searchItem || (&item != searchItem && item.row->equipmentType == searchItem->row->equipmentType));
	});
}

// The first rune in bag order, or null; the bag goes on owning it.
ItemInfo* InventoryManager::GetRune() const {
	const ItemList runes = Where(&ItemInfo::IsRune);
	return runes.empty() ? nullptr : runes[0];
}

// The level must match exactly. The first match in bag order is returned, or null.
ItemInfo* InventoryManager::GetEquipmentItem(eItemQuality quality, eEquipmentType type, int32_t reinforceLevel) const {
	const ItemList items = Where([&](const ItemInfo& item) {
		return item.row->equipmentType == type && item.itemQuality == quality && item.reinforceLevel == reinforceLevel;
	});
	return items.empty() ? nullptr : items[0];
}
