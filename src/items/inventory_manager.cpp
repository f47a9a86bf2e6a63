/*
 * Changes the player's bag and tells listeners about it. The items lie in UserInventoryData;
 * AddItem, ConsumeItem, RemoveItem and ExchangeItem signal the items they touch and the change in
 * the amount of a kind. Rewards arrive through GiveItem, registered for the item asset, which
 * returns what found no place. Arrange prepares a loaded bag by rolling raid items, merging stacks
 * and sorting. Listeners may change the bag in turn, so code that has told something must not rely
 * on places it looked up before.
 */
#include "items/inventory_manager.h"

#include "data/common_definition.h"
#include "data/guide_state.h"
#include "data/rewards.h"
#include "data/user_data.h"
#include "engine/game.h"
#include "foundation/numbers.h"
#include "items/item_data.h"
#include "items/item_rewards.h"
#include "items/item_upgrades.h"
#include "items/random_items.h"

#include <algorithm>

namespace {

const RegisterPart<InventoryManager> part;

using ItemPlaces = std::vector<std::unique_ptr<ItemInfo>>;

// Level, lock and seeds do not count here, so ConsumeItem can refuse a cost that GetItemCount
// seems to cover.
bool IsSameKind(const ItemInfo& a, const ItemInfo& b) {
	return a.row == b.row && a.itemQuality == b.itemQuality;
}

// Whether the item can pay for the other one.
bool CanStandFor(const ItemInfo& item, const ItemInfo& kind) {
	// A jewel must also match in lock, seeds and binding; for other items kind and level are
	// enough.
	if (!IsSameKind(item, kind) || item.reinforceLevel != kind.reinforceLevel)
		return false;
	return !item.IsJewel() || (item.itemLock == kind.itemLock && item.randomSeed == kind.randomSeed &&
	                           item.randomSeed2 == kind.randomSeed2 && item.isBinded == kind.isBinded);
}

// Moves what fits from one stack onto another.
void Merge(ItemInfo& from, ItemInfo& onto) {
	const int32_t moved = std::min(from.itemCount, onto.row->maxStackCount - onto.itemCount);
	from.itemCount -= moved;
	onto.itemCount += moved;
}

// What stacks of the kind can still take.
int64_t RoomInStacks(const ItemPlaces& items, const ItemInfo& kind) {
	int64_t room = 0;
	for (const std::unique_ptr<ItemInfo>& item : items)
		if (IsSameKind(*item, kind) && item->CanAddToStack())
			room += item->row->maxStackCount - item->itemCount;
	return room;
}

// What decides the order of an item, the most important first.
std::array<int32_t, 5> OrderOf(const ItemInfo& item, const Util::ItemSortOption& option) {
	const auto& [descending, ascending, byType, byQuality, byLevel, byLock] = option;
	// Sorting runs from low to high. By level and descending, levels 7 and 3 become -7 and -3, so
	// 7 leads; ascending turns the sign, and 3 leads.
	const int32_t way = descending ? 1 : -1;
	const int32_t type = item.GetItemTypeLevel(), quality = -int32_t(item.itemQuality);
	const int32_t key = byType ? type : byQuality ? quality : byLevel ? -item.reinforceLevel : -int32_t(item.itemLock);
	// The direction turns only the first key. Ties go by quality, or by type when quality came
	// first, then unbound before bound, lower ID and larger stack.
	return {way * key, !byType && byQuality ? type : quality, item.isBinded, int32_t(item.row->itemID),
	        -item.itemCount};
}

void SortItems(ItemPlaces& items, const Util::ItemSortOption& option) {
	// The first two options only give the direction; without one of the others the order stays.
	if (std::none_of(option.begin() + 2, option.end(), [](bool flag) { return flag; }))
		return;
	std::ranges::stable_sort(items, {}, [&](const std::unique_ptr<ItemInfo>& item) { return OrderOf(*item, option); });
}

// Of a loaded bag.
bool Arrange(UserInventoryData& bag) {
	ItemPlaces& items = bag.inventoryItemList;
	bool changed = false;
	for (size_t place = 0; place < items.size(); place++) {
		ItemInfo& item = *items[place];
		if (item.IsRaidItem() && item.randomSeed == 0 && item.randomSeed2 == 0) {
			ItemData::SetRaidItemRandomValue(Game::Current().random, item);
			changed = true;
		}
		// Only earlier stacks take from this one, so items move to the front and an emptied one
		// can go at once.
		for (size_t other = 0; other < place && item.itemCount > 0; other++)
			if (IsSameKind(*items[other], item) && items[other]->CanAddToStack()) {
				Merge(item, *items[other]);
				changed = true;
			}
		// The next item slides into this place, so the index steps back. At 0 it wraps around, and
		// the loop's increment brings it to 0 again, which is well defined for size_t.
		if (item.itemCount == 0)
			bag.RemoveItem(place--);
	}
	if (bag.owner.IsMyData())
		SortItems(items, Util::GetItemSortOption());
	// Rolls and merges count as a change, sorting does not.
	return changed;
}

const bool arranges = (UserInventoryData::arrange = &Arrange) != nullptr;

int64_t GiveItem(UserData& player, const AssetInfoClass& reward) {
	InventoryManager& bag = player.Get<InventoryManager>();
	std::optional<ItemInfo> item = Util::ToItem(reward);
	if (!item)
		return reward.amount;
	const bool hasRolls =
	    (item->randomSeed != 0 || item->randomSeed2 != 0) && item->itemSpecialAbility != eItemSpecialAbility::None;
	if (!item->IsRaidItem() || hasRolls)
		return bag.AddItem(*item, reward.amount);

	Random& random = Game::Current().random;
	// Each piece gets rolls of its own, so they go in one by one until the bag is full.
	int64_t left = reward.amount;
	for (; left > 0 && !bag.IsFullInventory(); left--) {
		ItemInfo rolled = *item;
		ItemData::SetRaidItemRandomValue(random, rolled);
		bag.AddItem(rolled);
	}
	// Nobody should end the game to roll once more.
	if (left < reward.amount && player.IsMyData() && random.Range(0, 3) == 0)
		player.Save();
	return left;
}

const RegisterGrant grant(eAssetType::Item, &GiveItem);

} // namespace

InventoryManager::InventoryManager(UserData& owner) : UserPart(owner), bag(owner.Get<UserInventoryData>()) {}

// -- room

int32_t InventoryManager::GetTotalRowCount() const {
	return std::min(DEFAULT_ROW_COUNT + owner.userSaveData.expandedInventoryRow,
	                CommonDefinition::MAX_INVENTORY_ROW_COUNT);
}

int32_t InventoryManager::GetEmptySlotCount() const {
	return GetAllSlotCount() - int32_t(bag.inventoryItemList.size());
}

int64_t InventoryManager::GetRoomFor(const ItemInfo& kind) const {
	return int64_t(std::max(GetEmptySlotCount(), 0)) * kind.row->maxStackCount +
	       RoomInStacks(bag.inventoryItemList, kind);
}

// Rewards of one kind are added up first because they share the same stacks; checked singly, the
// same room would count twice.
bool InventoryManager::HasRoomFor(std::span<const AssetInfoClass> rewards) const {
	std::vector<ItemCost> added;
	for (const AssetInfoClass& reward : rewards) {
		if (reward.assetType != eAssetType::Item)
			continue;
		const std::optional<ItemInfo> item = Util::ToItem(reward);
		if (!item)
			return false;
		const int64_t count = std::max<int64_t>(reward.amount, 1);
		const auto same = std::ranges::find_if(added, [&](const ItemCost& one) { return IsSameKind(one.kind, *item); });
		if (same == added.end())
			added.push_back({*item, count});
		else
			same->count = Util::SaturatedAdd(same->count, count);
	}
	int64_t places = std::max(GetEmptySlotCount(), 0);
	for (const auto& [kind, count] : added) {
		const int64_t size = kind.row->maxStackCount;
		// Only what the stacks cannot take needs new places: with stacks of 10, a rest of 25 takes
		// (25 + 9) / 10 = 3, and a rest of 0 or less takes none.
		const int64_t rest = count - RoomInStacks(bag.inventoryItemList, kind);
		if (rest > places * size)
			return false;
		places -= std::max<int64_t>(rest + size - 1, 0) / size;
	}
	return true;
}

bool InventoryManager::CanExpand() const {
	return GetTotalRowCount() < CommonDefinition::MAX_INVENTORY_ROW_COUNT;
}

void InventoryManager::AddRow() {
	if (CanExpand())
		owner.userSaveData.expandedInventoryRow++;
}

// -- counting

int64_t InventoryManager::GetItemCount(eItemID itemID) const {
	int64_t count = 0;
	for (const std::unique_ptr<ItemInfo>& item : bag.inventoryItemList)
		if (item->row->itemID == itemID)
			count += item->itemCount;
	return count;
}

int64_t InventoryManager::GetItemCount(const ItemInfo& kind) const {
	int64_t count = 0;
	for (const std::unique_ptr<ItemInfo>& item : bag.inventoryItemList)
		if (IsSameKind(*item, kind))
			count += item->itemCount;
	return count;
}

// -- adding and taking

void InventoryManager::TellAmount(const ItemInfo& kind, int64_t before, int64_t change) const {
	// Without a change there is no signal, as when AddItem finds the bag full.
	if (change != 0)
		owner.Tell(&PlayerSignals::itemAmountChanged, {kind.row->itemID, kind.itemQuality, before, change});
}

int64_t InventoryManager::AddItem(const ItemInfo& item, int64_t count) {
	const int64_t before = GetItemCount(item);
	// Whoever hears of it may change the bag, so each step looks at it anew.
	int64_t left = count;
	// Stacks are filled before new places are used: 120 onto a stack of 95 with a limit of 100
	// puts 5 there, then makes stacks of 100 and 15.
	for (size_t place = 0; left > 0 && place < bag.inventoryItemList.size(); place++) {
		ItemInfo& stack = *bag.inventoryItemList[place];
		if (!IsSameKind(stack, item) || !stack.CanAddToStack())
			continue;
		const auto added = int32_t(std::min<int64_t>(left, stack.row->maxStackCount - stack.itemCount));
		stack.itemCount += added;
		left -= added;
		Changed(stack);
	}
	while (left > 0 && !IsFullInventory()) {
		ItemInfo added = item;
		added.itemCount = int32_t(std::min<int64_t>(left, item.row->maxStackCount));
		left -= added.itemCount;
		owner.Tell(&PlayerSignals::itemAdded, bag.AddItem(std::move(added)));
	}
	TellAmount(item, before, count - left);
	return left;
}

bool InventoryManager::ConsumeItem(const ItemInfo& kind, int64_t count) {
	const ItemCost cost{kind, count};
	return ConsumeItem({&cost, 1});
}

// Plans first and changes later, so an unpaid cost leaves the bag as it was. It takes from the
// back: a cost of 7 against stacks of 5 and then 4 uses up the 4 and leaves 2 of the 5.
bool InventoryManager::ConsumeItem(std::span<const ItemCost> costs) {
	struct Bill {
		const ItemCost& cost;
		int64_t open;
		int64_t held = 0; // of the kind
	};
	struct Stack {
		size_t place;
		int32_t left;
	};
	std::vector<Bill> bills;
	for (const ItemCost& cost : costs)
		bills.push_back({cost, std::max<int64_t>(cost.count, 0)});
	std::vector<Stack> touched;
	for (size_t place = bag.inventoryItemList.size(); place-- > 0;) {
		const ItemInfo& item = *bag.inventoryItemList[place];
		int32_t left = item.itemCount;
		for (Bill& bill : bills) {
			if (!IsSameKind(item, bill.cost.kind))
				continue;
			bill.held += item.itemCount;
			if (!CanStandFor(item, bill.cost.kind))
				continue;
			// What one cost takes from the stack is gone for the next, so two costs cannot be paid
			// with the same pieces.
			const auto taken = int32_t(std::min<int64_t>(left, bill.open));
			left -= taken;
			bill.open -= taken;
		}
		if (left != item.itemCount)
			touched.push_back({place, left});
	}
	if (std::ranges::any_of(bills, [](const Bill& bill) { return bill.open > 0; }))
		return false;

	std::vector<std::unique_ptr<ItemInfo>> removed;
	std::vector<Ref<ItemInfo>> changed;
	// The places run from high to low, so a removal does not shift those still to come.
	for (const auto& [place, left] : touched) {
		ItemInfo& item = *bag.inventoryItemList[place];
		item.itemCount = left;
		if (left == 0)
			removed.push_back(bag.RemoveItem(place));
		else
			changed.push_back(&item);
	}
	// Signals wait until the whole price is taken. The removed items live on in their list until
	// then, and a changed one is checked again because a listener may have removed it.
	for (const std::unique_ptr<ItemInfo>& item : removed)
		owner.Tell(&PlayerSignals::itemRemoved, *item);
	for (const Ref<ItemInfo>& item : changed)
		if (item)
			Changed(*item);
	for (const Bill& bill : bills)
		TellAmount(bill.cost.kind, bill.held, -bill.cost.count);
	return true;
}

std::unique_ptr<ItemInfo> InventoryManager::RemoveItem(const ItemInfo* item) {
	// Compares the pointer without reading it, so null or an item that is not in the bag gives
	// null.
	const auto found = std::ranges::find(bag.inventoryItemList, item, &std::unique_ptr<ItemInfo>::get);
	if (found == bag.inventoryItemList.end())
		return nullptr;
	const int64_t before = GetItemCount(*item);
	std::unique_ptr<ItemInfo> removed = bag.RemoveItem(size_t(found - bag.inventoryItemList.begin()));
	owner.Tell(&PlayerSignals::itemRemoved, *removed);
	TellAmount(*removed, before, -removed->itemCount);
	return removed;
}

// The callback gets the item itself and returns what goes into its place; returning nothing leaves
// the place out and still counts as success.
bool InventoryManager::ExchangeItem(const ItemInfo* item,
                                    const std::function<std::optional<ItemInfo>(ItemInfo)>& take) {
	ItemPlaces& places = bag.inventoryItemList;
	const auto found = std::ranges::find(places, item, &std::unique_ptr<ItemInfo>::get);
	const ptrdiff_t place = found - places.begin();
	const std::unique_ptr<ItemInfo> taken = RemoveItem(item);
	if (!taken)
		return false;
	std::optional<ItemInfo> old = take(std::move(*taken));
	if (!old)
		return true;
	const int64_t before = GetItemCount(*old);
	const ItemInfo& added = bag.AddItem(std::move(*old));
	// Moves the last entry to the old place and those behind it on by one. The place is capped
	// because listeners may have shortened the bag. Only pointers move, so the reference to the
	// new item stays valid.
	std::rotate(places.begin() + std::min(place, ptrdiff_t(places.size()) - 1), places.end() - 1, places.end());
	owner.Tell(&PlayerSignals::itemAdded, added);
	TellAmount(added, before, added.itemCount);
	return true;
}

void InventoryManager::Changed(const ItemInfo& item) {
	owner.Tell(&PlayerSignals::itemChanged, item);
}

void InventoryManager::Sort(const Util::ItemSortOption& option) {
	SortItems(bag.inventoryItemList, option);
	owner.Tell(&PlayerSignals::itemsSorted);
}

std::vector<AssetInfoClass> InventoryManager::Dismantle(std::span<ItemInfo* const> items) {
	std::vector<AssetInfoClass> yields = TakeApart(items);
	if (!yields.empty() && owner.IsMyData())
		GuideState::Current().taskDone(eMissionID::ItemExtract);
	return yields;
}

std::vector<AssetInfoClass> InventoryManager::TakeApart(std::span<ItemInfo* const> items) {
	std::vector<AssetInfoClass> yields;
	for (const ItemInfo* const item : items) {
		// A pointer that comes twice finds nothing the second time and is skipped, so it yields
		// once.
		const std::unique_ptr<ItemInfo> removed = RemoveItem(item);
		if (!removed)
			continue;
		const AssetInfoClass yield = Util::GetAssetForSell(*removed);
		const auto same = std::ranges::find_if(yields, [&](const AssetInfoClass& one) {
			return one.assetType == yield.assetType && one.itemQuility == yield.itemQuility;
		});
		if (same == yields.end())
			yields.push_back(yield);
		else
			same->amount = Util::SaturatedAdd(same->amount, yield.amount);
	}
	// Given once, after the items have left, so that yields can use the room they freed.
	Util::GiveRewards(owner, yields, {});
	return yields;
}
