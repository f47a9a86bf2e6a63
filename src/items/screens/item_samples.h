#pragma once

#include "items/item_info.h"

// Items that the player of the pictures has in his bag. A window that is shown again finds the same ones.
namespace ItemSamples {

// Of the best grade, with a gem in its socket.
ItemInfo& Weapon();
// The same as it lies there when somebody else needs one at a certain level.
ItemInfo& Put(const ItemInfo& item, int32_t level = 0);
// All sorts of gems and talismans.
void PutGems();
ItemInfo& Gem();
ItemInfo& Talisman();
// Enemies leave none yet, and the table of items has none.
void PutScrolls();

} // namespace ItemSamples
