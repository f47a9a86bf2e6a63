/*
 * Builds the common TradedItem from three kinds of server record: offers, finished sales and
 * reports. The constructors copy the fields, read the item from its text and end with Check, which
 * throws if the result makes no sense. ReadAll relies on these exceptions to leave out a bad
 * record and keep the rest of the page.
 */
#include "auction/traded_item.h"

#include "foundation/time.h"

#include <stdexcept>

namespace {

void Check(const TradedItem& item) {
	// Only jewels and gold count as a price, which must be at least 1. A price of 0, another asset
	// type or a time that cannot be parsed rejects the record.
	const bool isPriced = item.assetType == eAssetType::Jewel || item.assetType == eAssetType::Gold;
	if (!isPriced || item.price < 1 || !Util::TryDateTimeParse(item.time))
		throw std::invalid_argument("a price or time makes no sense");
}

} // namespace

ItemInfo TradedItem::ReadItem(const std::string& itemData) {
	// Throws if the text yields no item, which rejects the record before Check is reached.
	return ItemInfo(Util::Deserialize<ItemInfoClass>(itemData).value());
}

// An offer without a purchase time is dated by its end, a bought one by its purchase. It names no
// buyer, so buyer and buyerNickname keep their defaults.
TradedItem::TradedItem(const AuctionInfoClass& offer)
    : no(offer.no), item(ReadItem(offer.itemData)), assetType(offer.assetType),
      price(offer.assetAmount), trader{int32_t(offer.server), int32_t(offer.userNo)}, nickname(offer.nickname),
      time(offer.purchasedTime.empty() ? offer.endTime : offer.purchasedTime),
      isHidden(offer.state == eResultAuctionStateType::StandByToAuction) {
	Check(*this);
}

TradedItem::TradedItem(const AuctionReviewSoldItemInfoClass& sale)
    : no(sale.no), item(ReadItem(sale.itemData)), assetType(sale.assetType),
      price(sale.assetAmount), trader{sale.sellerUserServer, sale.sellerUserNo}, nickname(sale.sellerNickname),
      time(sale.purchasedTime), buyer{sale.buyerUserServer, sale.buyerUserNo}, buyerNickname(sale.buyerNickname) {
	Check(*this);
}

// The number is that of the auction and not of the report, so it matches the same trade read from
// a sale.
TradedItem::TradedItem(const ReportAuctionItemDetailInfoClass& report)
    : no(report.auctionNo), item(ReadItem(report.itemData)), assetType(report.assetType),
      price(report.assetAmount), trader{report.sellerUserServer, report.sellerUserNo}, nickname(report.sellerNickname),
      time(report.purchasedTime), buyer{report.buyerUserServer, report.buyerUserNo},
      buyerNickname(report.buyerNickname) {
	Check(*this);
}
