/*
 * Turns saved records into items and back, and hashes what is saved. Row and stats are not in the
 * record: loading fills in the plain numbers, then has the registered rules work out the rest.
 */
#include "data/item_info.h"

#include <stdexcept>

ItemRules& ItemRules::Current() {
	static ItemRules rules;
	return rules;
}

namespace {

// The members that an item and the gem in its socket have in common, as the record numbers them.
template<size_t count>
ItemInfo FromNumbers(const std::array<int32_t, count>& numbers) {
	// Both arrays begin with these seven numbers; from index 7 on their meanings differ.
	ItemInfo item;
	item.itemID = eItemID(numbers[0]);
	item.itemQuality = eItemQuality(numbers[1]);
	item.reinforceLevel = numbers[2];
	item.itemCount = numbers[3];
	item.itemLock = numbers[4] != 0;
	item.randomSeed = numbers[5];
	item.randomSeed2 = numbers[6];
	return item;
}

template<size_t count>
void ToNumbers(const ItemInfo& item, std::array<int32_t, count>& numbers) {
	// Assigning the list sets all later places to zero, so callers must fill theirs afterwards.
	numbers = {int32_t(item.itemID), int32_t(item.itemQuality), item.reinforceLevel, item.itemCount,
	           item.itemLock,        item.randomSeed,           item.randomSeed2};
}

int32_t HashOfShared(const ItemInfo& item) {
	return Util::CombineHashCodes({int32_t(item.itemID), int32_t(item.itemQuality), item.reinforceLevel, item.itemCount,
	                               item.itemLock, item.randomSeed, item.randomSeed2, item.isBinded});
}

bool Complete(ItemInfo& item) {
	// Until the rules have registered setData, no item is complete and loading one throws.
	const auto setData = ItemRules::Current().setData;
	return item.reinforceLevel >= 0 && setData && setData(item);
}

} // namespace

ItemInfo::ItemInfo(const ItemInfoClass& record) : ItemInfo(FromNumbers(record.i1.a)) {
	uniqueID = record.i1.h;
	socketCount = record.i1.a[7];
	itemAbility = eItemAbility(record.i1.a[8]);
	itemSpecialAbility = eItemSpecialAbility(record.i1.a[9]);
	isBinded = record.i1.a[10] != 0;
	// A first number of 0 means an empty socket. The gem goes in before the item itself is
	// completed, so setData finds it there.
	if (record.i1.b[0] != 0) {
		ItemInfo gem = FromNumbers(record.i1.b);
		gem.isBinded = record.i1.b[7] != 0;
		if (Complete(gem))
			socketItem.push_back(std::move(gem));
	}
	if (!Complete(*this))
		throw std::runtime_error("there is no item " + std::to_string(record.i1.a[0]) + " like this");
}

ItemInfoClass ItemInfo::ToRecord() const {
	ItemInfoClass record;
	record.i1.h = uniqueID;
	ToNumbers(*this, record.i1.a);
	record.i1.a[7] = socketCount;
	record.i1.a[8] = int32_t(itemAbility);
	record.i1.a[9] = int32_t(itemSpecialAbility);
	record.i1.a[10] = isBinded;
	// The record has room for one gem; a second would overwrite the first.
	for (const ItemInfo& gem : socketItem) {
		ToNumbers(gem, record.i1.b);
		record.i1.b[7] = gem.isBinded;
	}
	return record;
}

int32_t ItemInfo::GetHashCode() const {
	// The row and statAddList are left out, being worked out from the rest.
	return Util::CombineHashCodes({uniqueID, HashOfShared(*this), socketCount, int32_t(itemAbility),
	                               int32_t(itemSpecialAbility), socketItem.empty() ? 0 : HashOfShared(socketItem[0])});
}
