/*
 * Holds the bag's items and turns them into save records and back. Items are owned through
 * pointers, so sorting or growing the list does not move them. An id becomes known once its item
 * was read or written to a save, and removing a known item leaves a record that marks it as gone.
 * Write adds those records in the new mode.
 */
#include "items/user_inventory_data.h"

#include "data/user_data.h"
#include "engine/game.h"
#include "net/link.h"

#include <algorithm>

namespace {

const RegisterPart<UserInventoryData> part(2);

constexpr size_t countOfRecord = 3; // its place among the numbers
constexpr int32_t isRemoved = -2;   // a count that tells the server to forget the item

} // namespace

ItemInfo& UserInventoryData::AddItem(ItemInfo item) {
	item.uniqueID = int32_t(Game::Current().random.RangeLong(INT32_MIN, INT32_MAX));
	return *inventoryItemList.emplace_back(std::make_unique<ItemInfo>(std::move(item)));
}

std::unique_ptr<ItemInfo> UserInventoryData::RemoveItem(size_t place) {
	// Throws when the place is past the end, before anything has changed.
	std::unique_ptr<ItemInfo> item = std::move(inventoryItemList.at(place));
	inventoryItemList.erase(inventoryItemList.begin() + ptrdiff_t(place));
	if (knownIDs.erase(item->uniqueID) != 0) {
		removedItems.push_back(item->ToRecord());
		// The rest of the record stays, so its id still tells which item is meant.
		removedItems.back().i1.a[countOfRecord] = isRemoved;
	}
	return item;
}

std::string UserInventoryData::Write() {
	int32_t hash = 0;
	for (const std::unique_ptr<ItemInfo>& item : inventoryItemList)
		hash = Util::CombineHashCodes({hash, item->GetHashCode()});
	const std::string text = Whole(hash, [this] {
		std::vector<ItemInfoClass> records;
		for (const std::unique_ptr<ItemInfo>& item : inventoryItemList) {
			records.push_back(item->ToRecord());
			knownIDs.insert(item->uniqueID);
		}
		if (LinkState::Current().newInventoryMode)
			records.insert(records.end(), removedItems.begin(), removedItems.end());
		return Util::Serialize(records);
	});
	// Removal records survive each write that yields text, so they are repeated until a bundled
	// write yields none.
	if (text.empty() && IsInBundle())
		removedItems.clear();
	return text;
}

void UserInventoryData::Read(const std::string& text) {
	TakeWhole(Util::Deserialize<SafeList<ItemInfoClass>>(text).value(), [this](const ItemInfoClass& record) {
		// Leaves out removal records, whose count is -2, and used-up items. A record too short to
		// have a count is kept.
		if (record.i1.a.size() <= countOfRecord || record.i1.a[countOfRecord] > 0)
			inventoryItemList.push_back(std::make_unique<ItemInfo>(record));
	});
	for (const std::unique_ptr<ItemInfo>& item : inventoryItemList)
		knownIDs.insert(item->uniqueID);
	// Runs after the ids are known, so that an item it takes out through RemoveItem leaves a
	// removal record.
	if (arrange && arrange(*this))
		SetChanged();
}
