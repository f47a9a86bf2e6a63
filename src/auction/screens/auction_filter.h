#pragma once

#include "auction/auction_records.h"

// What the player wants to see of the market. He chooses it each time, or keeps it.
namespace AuctionFilter {

eShowAuctionListType Get();
// The market opens.
void Begin();

} // namespace AuctionFilter
