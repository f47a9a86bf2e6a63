#pragma once

#include "data/outcome.h"
#include "items/item_info.h"

#include <functional>
#include <vector>

class StoreInfo;
class UserData;

// Random boxes of the store, many at once. What is in them comes by mail.
namespace RandomBoxes {

constexpr int32_t maxCount = 100;

int64_t GetPrice(const StoreInfo& box, int32_t count);

// Buys them once the server has answered, for the price of this moment, and tells what was in them. It never tells
// within this call when it returns `Done`, and not at all otherwise.
using Then = std::function<void(const Outcome& outcome, const std::vector<ItemInfo>& items)>;
Outcome Buy(UserData& player, const StoreInfo& box, int32_t count, Then then);

} // namespace RandomBoxes
