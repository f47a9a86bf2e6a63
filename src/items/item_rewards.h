#pragma once

#include "data/asset_record.h"
#include "data/outcome.h"
#include "items/item_info.h"

#include <optional>
#include <span>
#include <string>

class UserData;

namespace Util {

// The item as a reward, without a gem in its socket.
AssetInfoClass ToReward(const ItemInfo& item);
// One piece of the item that is given; nothing when there is no such item.
std::optional<ItemInfo> ToItem(const AssetInfoClass& reward);

// How much of the same the player has: of an item, all pieces of its quality in the bag.
int64_t GetHeldAmount(const UserData& player, const AssetInfoClass& asset);

// Puts items into the player's mailbox, three in a mail.
void MailItems(UserData& player, const std::string& title, std::span<const ItemInfo> items);

} // namespace Util

// Materials that the bag lacks.
Outcome NotEnough(const ItemInfo& item, int64_t needed);
