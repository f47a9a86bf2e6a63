#pragma once

#include <string>

class ItemInfo;

namespace Util {

// Everything that a player wants to know of an item, for the bubble beside its icon.
std::string GetItemToolTip(const ItemInfo& item);

} // namespace Util
