#pragma once

#include "data/save_part.h"
#include "items/item_info.h"

#include <memory>
#include <unordered_set>
#include <vector>

// The items in the player's bag, as the save has them. The rules of the bag, such as room and stacks, work on this
// list.
class UserInventoryData : public SavePart {
public:
	using SavePart::SavePart;

	// In the order of the bag. An item keeps its address as long as it is here.
	std::vector<std::unique_ptr<ItemInfo>> inventoryItemList;

	// Rolls what loaded items lack, merges stacks and sorts. Tells whether more than the order changed. The rules of
	// the bag set this.
	static inline bool (*arrange)(UserInventoryData& bag) = nullptr;

	// Puts the item at the end, under a new id.
	ItemInfo& AddItem(ItemInfo item);
	// Gives the item back, for whoever needs it once more.
	std::unique_ptr<ItemInfo> RemoveItem(size_t place);

protected:
	std::string Write() override;
	void Read(const std::string& text) override;

private:
	// In the new mode a save names the items that are gone, until the server has heard of them. What never was in a
	// save just goes.
	std::vector<ItemInfoClass> removedItems;
	std::unordered_set<int32_t> knownIDs; // of the items that the server may have
};
