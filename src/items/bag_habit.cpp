/*
 * Takes apart jewels, weapons, armor and accessories of the first two quality values when the bag
 * is full, and describes the bag as text that stays the same however its items are ordered.
 */
#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "items/inventory_manager.h"
#include "items/user_inventory_data.h"

#include <algorithm>

namespace {

// A full bag takes nothing new, so the plain gear in it is taken apart.
class BagHabit : public Habit {
public:
	void Play(UserData& player) override {
		InventoryManager& bag = player.Get<InventoryManager>();
		if (!bag.IsFullInventory())
			return;
		DismantleFilter plain;
		// The flags follow the order in KindOf: rune, jewel, weapon, armor, accessory, material;
		// so runes and materials stay.
		plain.kinds = {false, true, true, true, true, false};
		plain.qualities.fill({true, true, false, false});
		bag.AutoSell(plain);
	}

	std::string Describe(const UserData& player) const override {
		std::vector<std::string> items;
		for (const auto& item : player.Get<UserInventoryData>().inventoryItemList)
			items.push_back(
			    Format("{0} {1} {2}\n", EnumName(item->row->itemID), EnumName(item->itemQuality), item->itemCount));
		std::sort(items.begin(), items.end());
		std::string text;
		for (const std::string& item : items)
			text += item;
		return text;
	}
};

const bool bag = Habit::Add<BagHabit>("Bag", 90);

} // namespace
