#pragma once

#include "data/signals.h"
#include "data/user_data.h"
#include "items/item_filters.h"
#include "items/user_inventory_data.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <vector>

// What dismantling may take from the bag.
struct DismantleFilter {
	Util::ItemSellOption kinds{};                           // runes, gems, weapons, armour, accessories, materials
	std::array<Util::ItemSellQualityOption, 6> qualities{}; // of each kind
	std::vector<ExcludeItemInfo> excluded;

	// As the player on this device set it.
	static DismantleFilter OfPlayer();
};

// So many pieces of the same kind, quality and level. Of gems the lock, the seeds and the binding count too.
struct ItemCost {
	ItemInfo kind;
	int64_t count = 1;
};

// An item that is better than what a hero wears in the slot.
struct SelectItemInfo {
	Ref<ItemInfo> item;
	eEquipSlotType slot;
};

// The rules of a player's bag. The items themselves stand in `UserInventoryData`, and `PlayerSignals` tell what happens
// to them.
class InventoryManager : public UserPart {
public:
	explicit InventoryManager(UserData& owner);

	// In the order of the bag.
	std::span<const std::unique_ptr<ItemInfo>> GetItemDataList() const { return bag.inventoryItemList; }

	// -- Room. A loaded bag can hold more than there is room for: it keeps that, and takes nothing new.

	static constexpr int32_t DEFAULT_ROW_COUNT = 8;
	static constexpr int32_t DEFAULT_COL_COUNT = 7;

	int32_t GetTotalRowCount() const;
	int32_t GetAllSlotCount() const { return GetTotalRowCount() * DEFAULT_COL_COUNT; }
	// Can be below 0.
	int32_t GetEmptySlotCount() const;
	bool IsFullInventory() const { return GetEmptySlotCount() < 1; }
	// How many pieces of it can be added.
	int64_t GetRoomFor(const ItemInfo& kind) const;
	// Whether all items among the rewards fit together.
	bool HasRoomFor(std::span<const AssetInfoClass> rewards) const;

	bool CanExpand() const;
	// For who has paid.
	void AddRow();

	// -- Counting, in pieces and at every level

	int64_t GetItemCount(eItemID itemID) const;
	int64_t GetItemCount(const ItemInfo& kind) const;
	bool IsEnoughItem(const ItemInfo& kind, int64_t amount) const { return GetItemCount(kind) >= amount; }

	// -- Adding and taking

	// Fills stacks, then new places. Returns how many pieces found none.
	int64_t AddItem(const ItemInfo& item, int64_t count = 1);
	// Takes all or nothing, and tells which. The last places of the bag are emptied first.
	[[nodiscard]] bool ConsumeItem(const ItemInfo& kind, int64_t count = 1);
	[[nodiscard]] bool ConsumeItem(std::span<const ItemCost> costs);
	// This very item, with all its pieces. It can go on elsewhere; nothing when it is not in the bag.
	std::unique_ptr<ItemInfo> RemoveItem(const ItemInfo* item);
	// Hands this very item over, and what comes back for it takes its place. Tells whether the bag had it.
	bool ExchangeItem(const ItemInfo* item, const std::function<std::optional<ItemInfo>(ItemInfo)>& take);
	// Whoever changes an item in the bag says so.
	void Changed(const ItemInfo& item);

	// -- Sorting, by the first of type, quality, level and lock that the player chose

	void Sort(const Util::ItemSortOption& option);

	// -- Dismantling

	// From the end of the bag.
	std::vector<ItemInfo*> GetSellItemList(const DismantleFilter& filter) const;
	// By the player himself. Turns the items into what they yield, with the gems in them, and returns the sum. What
	// finds no room is mailed.
	std::vector<AssetInfoClass> Dismantle(std::span<ItemInfo* const> items);
	void AutoSell(const DismantleFilter& filter) { TakeApart(GetSellItemList(filter)); }

	// -- What a hero could wear instead. Locked items stay on, and so does what is as strong.

	std::vector<SelectItemInfo> GetEquipAbleItemInfoList(const ItemWearer& hero,
	                                                     std::span<const ItemInfo* const> exclude = {}) const;
	bool ExistAutoEquipEquipmentItem(const ItemWearer& hero) const;
	bool IsExistAutoEquipTalismanItem(const ItemWearer& hero) const;
	// Either, as far as the player wants to be told.
	bool IsExistAutoAllEquipItemForNewIcon(const ItemWearer& hero) const;

	// -- What windows offer to choose from, in the order in which they show it

	using ItemList = std::vector<ItemInfo*>;

	// Gems for the socket of an item.
	ItemList GetJewelryItemList(const ItemInfo& baseItem) const;
	// Talismans for a slot of a hero.
	ItemList GetTalismanItemList(eUnitJob job, eTalismanColorType color) const;
	// What can be traded.
	ItemList GetAuctionItemListForCreateAuction() const;

	// For the cube. What it holds already is left out.
	ItemList GetCubeMaterialItemList(std::span<const ItemInfo* const> exclude, eItemType type,
	                                 eItemQuality quality) const;
	// Equipment from this level on; with a source only what its levels can move to.
	ItemList GetConvertItemList(std::span<const ItemInfo* const> exclude, const ItemInfo* source,
	                            int32_t reinforceLevel) const;
	// Raid items: with one given already, others of the same kind, or for the same place on a hero.
	ItemList GetRaidItemListA(const ItemInfo* searchItem) const;
	ItemList GetRaidItemListB(const ItemInfo* searchItem) const;

	// The first one that there is, for the guide to point at.
	ItemInfo* GetRune() const;
	ItemInfo* GetEquipmentItem(eItemQuality quality, eEquipmentType type, int32_t reinforceLevel) const;

private:
	template<class Test>
	ItemList Where(Test test) const;

	std::vector<AssetInfoClass> TakeApart(std::span<ItemInfo* const> items);
	void TellAmount(const ItemInfo& kind, int64_t before, int64_t change) const;

	UserInventoryData& bag;
};
