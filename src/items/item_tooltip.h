#pragma once

#include <string>

class ItemInfo;
class SoulItemInfo;

namespace Util {

// Everything that a player wants to know of an item, for the bubble beside its icon.
std::string GetItemToolTip(const ItemInfo& item);
std::string GetItemToolTip(const SoulItemInfo& item);
// The two halves of an item's own page: what it is, and what it gives.
std::string GetItemContent(const ItemInfo& item);
std::string GetItemStatInfo(const ItemInfo& item);
// Its stats in one line, as lists of items show them; of a talisman that has none its ability.
std::string GetAuctionItemStats(const ItemInfo& item);

} // namespace Util
