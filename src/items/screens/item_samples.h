#pragma once

#include "items/item_info.h"

// Items that the player of the pictures has in his bag. A window that is shown again finds the same ones.
namespace ItemSamples {

// Of the best grade, with a gem in its socket.
ItemInfo& Weapon();
ItemInfo& Put(const ItemInfo& item, int32_t level = 0);
void PutMaterial(const ItemInfo& kind, int64_t count);
// All sorts of gems and talismans.
void PutGems();
ItemInfo& Gem();
ItemInfo& Talisman();
// Enemies leave none yet, and the table of items has none.
void PutScrolls();

} // namespace ItemSamples
