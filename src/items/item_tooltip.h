#pragma once

#include <string>

class ItemInfo;
class SoulItemInfo;

namespace Util {

// Everything that a player wants to know of an item, for the bubble beside its icon.
std::string GetItemToolTip(const ItemInfo& item);
std::string GetItemToolTip(const SoulItemInfo& item);
// Its stats in one line, as lists of items show them; of a talisman that has none its ability.
std::string GetAuctionItemStats(const ItemInfo& item);

} // namespace Util
