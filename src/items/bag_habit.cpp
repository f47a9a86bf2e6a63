#include "data/habit.h"
#include "data/user_data.h"
#include "foundation/format.h"
#include "items/user_inventory_data.h"

#include <algorithm>

namespace {

class BagHabit : public Habit {
public:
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
