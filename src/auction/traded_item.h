#pragma once

#include "auction/auction_records.h"
#include "data/player_key.h"
#include "engine/log.h"
#include "items/item_info.h"

#include <cstdint>
#include <string>
#include <vector>

// An item that is for sale, or one that was sold, as all lists of the auction house show it.
struct TradedItem {
	// They throw when a record makes no sense, or when this client does not know such an item.
	explicit TradedItem(const AuctionInfoClass& offer);
	explicit TradedItem(const AuctionReviewSoldItemInfoClass& sale);
	explicit TradedItem(const ReportAuctionItemDetailInfoClass& report);
	explicit TradedItem(ItemInfo item) : item(std::move(item)) {}

	int64_t no = 0;
	ItemInfo item;
	eAssetType assetType = eAssetType::Jewel; // or gold
	int64_t price = 0;
	PlayerKey trader; // the seller, or the other side in the list of one player's trades
	std::string nickname;
	std::string time;      // until when it is for sale, or since when it is sold
	bool isHidden = false; // from all but its seller, for the first time
	PlayerKey buyer;       // where the record names both
	std::string buyerNickname;

	// From the text of its record.
	static ItemInfo ReadItem(const std::string& itemData);
	// Those of a page that make sense.
	template<class Records>
	static std::vector<TradedItem> ReadAll(const Records& records) {
		std::vector<TradedItem> list;
		for (const auto& record : records)
			Log::Guard([&] { list.emplace_back(record); }, [] { return "a traded item"; });
		return list;
	}
};
