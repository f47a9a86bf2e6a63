#pragma once

#include "data/asset_record.h"
#include "items/item_info.h"

#include <optional>

namespace Util {

// The item as a reward, without a gem in its socket.
AssetInfoClass ToReward(const ItemInfo& item);
// One piece of the item that is given; nothing when there is no such item.
std::optional<ItemInfo> ToItem(const AssetInfoClass& reward);

} // namespace Util
