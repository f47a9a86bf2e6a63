#pragma once

#include "ui/doors/door.h"

class ItemInfo;

// What such items brought lately.
DOOR(RecentlyAuctionHouse, void(const ItemInfo&))
