#pragma once

#include "data/item_id.h"
#include "data/item_kinds.h"
#include "data/item_record.h"
#include "data/stats.h"
#include "engine/ref.h"

#include <cstdint>
#include <vector>

// A line of an item's stats. Its kind says which of the two values counts.
struct StatAddInfo {
	eStatType statType = eStatType::Attack;
	eStatValueType statValueType = eStatValueType::Long;
	eStatValueCalcType statValueCalcType = eStatValueCalcType::Value;
	int64_t statLongValue = 0;
	float statFloatValue = 0;
};

struct ItemRow;

// An item as a player has it, or a stack of them: in the bag, on a hero, in a socket or a rune slot. It is a value; a
// copy owns everything that it has. What all items of a kind and quality share stands in a row of the item table.
class ItemInfo : public Object {
public:
	ItemInfo() = default;
	// Throws when there is no such item, or its numbers make no sense. A gem of that sort is left out.
	explicit ItemInfo(const ItemInfoClass& record);

	const ItemRow* row = nullptr;
	int32_t uniqueID = 0; // of this one item, as long as it stays in the bag

	eItemID itemID = eItemID::None;
	eItemQuality itemQuality = eItemQuality::C;
	int32_t reinforceLevel = 0;
	int32_t itemCount = 1;
	bool itemLock = false; // by the player, against selling and dismantling
	bool isBinded = false; // to the player, who cannot trade it any more
	// Rolled values are worked out from these, or stand in them.
	int32_t randomSeed = 0;
	int32_t randomSeed2 = 0;
	int32_t socketCount = 0; // 0 or 1
	eItemAbility itemAbility = eItemAbility::None;
	eItemSpecialAbility itemSpecialAbility = eItemSpecialAbility::None;

	std::vector<ItemInfo> socketItem; // the gem in the socket, if there is one
	std::vector<StatAddInfo> statAddList;

	ItemInfoClass ToRecord() const;
	// Changes with everything that is saved.
	int32_t GetHashCode() const;
};

class UserInventoryData;

// What the rules of items do for the floors below. They stand in `src/items` and register here.
struct ItemRules {
	static ItemRules& Current();

	// Finds the item's row and works out its stats. Tells whether there is such an item.
	bool (*setData)(ItemInfo& item) = nullptr;
	// Rolls what the items of a loaded bag lack, merges stacks and sorts. Tells whether more than the order changed.
	bool (*arrange)(UserInventoryData& bag) = nullptr;
};
