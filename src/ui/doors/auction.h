#pragma once

#include "ui/doors/door.h"

class ItemInfo;
struct PlayerKey;
struct TradedItem;

// What such items brought lately: those like one of the player, one for sale, or one that was sold.
DOOR(RecentlyAuctionHouse, void(const ItemInfo&), void(const TradedItem&, bool isSold))

// Selling, in gold while the server tests the market; and buying.
DOOR(AuctionAdd, void(bool inGold))
DOOR(PurchaseConfirmAuctionItem, void(const TradedItem&))

// All trades of a player, and a suspicious one by its number.
DOOR(AuctionDetailReview, void(const PlayerKey&))
DOOR(ReportAuctionItem, void(int64_t))
// A report by its number: one that can still be judged, and one that was decided.
DOOR(OngoingReportAuctionItemDetailView, void(int64_t))
DOOR(ProcessedReportAuctionItemDetailView, void(int64_t))
