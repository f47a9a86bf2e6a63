#pragma once

#include "auction/traded_item.h"
#include "data/outcome.h"

#include <array>
#include <cstdint>
#include <functional>
#include <span>

class UserData;

// What a player does at the auction house: he sells, buys and takes back. The server has the last word, and only then
// goods and money change hands.
namespace AuctionMarket {

constexpr int32_t openingStage = 50; // of the first region
constexpr int32_t lowestPrice = 100, lowestPriceInGold = 5'000, highestPrice = 900'000;
constexpr std::array<int32_t, 3> durations{72, 168, 336};  // in hours
constexpr std::array<int32_t, 3> commissionRates{3, 5, 8}; // of each, in per cent of the price

// Whom others may meet there.
Outcome CanTrade(const UserData& player);

// -- Selling costs a commission at once, whether or not somebody buys

struct Terms {
	int64_t price = 0;
	size_t duration = 0;                      // by its place
	eAssetType assetType = eAssetType::Jewel; // gold while the server tests the market
};
int64_t GetCommission(const Terms& terms);
Outcome CanSell(const UserData& player, const ItemInfo* item, const Terms& terms);

// These three ask the server and hand on its answer, or null when there was none. They never do that within this call
// when it returns `Done`, and not at all otherwise.
using Sold = std::function<void(const AddAuctionResultClass* answer)>;
using Answered = std::function<void(const RequestAuctionResultClass* answer)>;

Outcome Sell(UserData& player, ItemInfo& item, const Terms& terms, Sold then);

// -- Buying. What was bought comes by mail and stays with the player.

int64_t GetTax(int64_t price);
Outcome CanBuy(const UserData& player, const TradedItem& offer);
Outcome Buy(UserData& player, const TradedItem& offer, Answered then);

// The own item comes back by mail.
Outcome Cancel(UserData& player, const TradedItem& offer, Answered then);

// What the latest sales of a list brought, the newest first; 0 when there are none.
constexpr size_t comparedSales = 10;
int64_t GetAveragePrice(std::span<const TradedItem> sales);

} // namespace AuctionMarket
