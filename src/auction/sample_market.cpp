/*
 * Builds made-up replies to the market's requests and registers them with SampleAnswers. MakePage
 * is the root: trades are made from its offers, reports from those trades, and a trader's details
 * from the same page. As it starts each time from the same Random value, numbers, names and prices
 * agree between the replies. Times are counted from now, so they move along with the clock. Most
 * request fields are ignored; the few that matter are passed on or echoed.
 */
#include "auction/auction_records.h"
#include "engine/random.h"
#include "foundation/time.h"
#include "items/auction_stats.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "net/sample_answers.h"

#include <iterator>

// A full page of the market for its pictures.

namespace {

// Lists take these by index modulo the length, so the array may grow or shrink, but AnswerTrader
// reads names[2] directly and needs at least three.
constexpr const char* names[] = {"Selene",          "Eisenfelser",    "さくら姫の剣士", "Владимир99",
                                 "[FF0000]Drakhar", "龍之谷的守護者", "무적의골드파머"}; // as is

ItemInfo MakeItem(Random& random, bool isTalisman) {
	return isTalisman ? ItemData::GetNewTalismanItem(random, random.Range(20, 31))
	                  : ItemData::GetRandomJewel(random, eItemQuality::S);
}

// With the kinds of stats that the hash stands for, if there are such items.
ItemInfo MakeSimilarItem(Random& random, const RequestAuctionDataClass& wanted) {
	// Any other type than Charm gets a jewel.
	const bool isTalisman = wanted.itemType == int32_t(eAuctionItemType::Charm);
	// Draws at random until the hash of an item's stats equals the wanted one. The limit ends the
	// search for a hash that no item can have.
	for (int32_t tries = 0; tries < 1'000; tries++)
		if (ItemInfo item = MakeItem(random, isTalisman); Util::GetAutionItemStatsHashCode(item) == wanted.hashCode)
			return item;
	// Without a match any item of the right kind will do, so the page still has all its rows.
	return MakeItem(random, isTalisman);
}

// When isOver is false, wanted has no effect, which is why other functions can pass {}. When it is
// true, the items resemble the wanted one and the times lie in the past.
AuctionDataClass MakePage(const RequestAuctionDataClass& wanted, bool isOver) {
	Random random(9);
	AuctionDataClass page;
	page.enabled = true;
	page.paging = 20;
	for (int32_t i = 0; i < page.paging; i++) {
		// In the mixed page rows 1, 4, 7 and so on up to 19 are talismans, the other 13 are
		// jewels.
		const ItemInfo item = isOver ? MakeSimilarItem(random, wanted) : MakeItem(random, i % 3 == 1);
		AuctionInfoClass& offer = page.auctionDataList.emplace_back();
		// Numbers fall by one per row from a start that doesn't fit into 32 bits.
		// AnswerTradesOfOne computes the row back from them, so both places must use the same
		// start.
		offer.no = 9'000'000'000 - i;
		offer.itemType = item.GetItemTypeForAuction();
		offer.itemData = Util::Serialize(item.ToRecord());
		offer.itemStats = Util::GetAuctionItemStatsData(item);
		// Row 2 of the mixed page has a price far above the others, which are multiples of ten
		// from 100 to 6,000.
		offer.assetAmount = i == 2 && !isOver ? 900'000 : random.Range(10, 600) * 10;
		// Past times grow apart with the square of the row: offsets are -600, -2,400, -7,800 and
		// so on, the latest first.
		offer.endTime = Util::GetAddTime(isOver ? -int64_t(i * i) * 1'800 - 600 : random.RangeLong(3'600, 250'000));
		offer.server = 7;
		offer.userNo = 1'000 + i;
		offer.nickname = names[size_t(i) % std::size(names)];
	}
	return page;
}

AuctionDataClass AnswerOffers(const RequestAuctionDataClass& request) {
	AuctionDataClass page = MakePage(request, false);
	if (request.requestMyAuctionData) {
		// The player's own list is the first four offers, with the first one still waiting to be
		// listed.
		page.auctionDataList.resize(4);
		page.auctionDataList[0].state = eResultAuctionStateType::StandByToAuction;
	}
	return page;
}

// The bools exist to run Add while static objects are initialized; their values are not read here.
const bool offers = SampleAnswers::Add<RequestAuctionDataClass>(&AnswerOffers);
const bool sales = SampleAnswers::Add<RequestRecentlyAuctionData>(
    [](const RequestRecentlyAuctionData& request) { return MakePage(request, true); });

// The trades that everybody may review.

AuctionReviewSoldItemDataClass AnswerTrades(const RequestAuctionReviewSalesCompletedDataClass&) {
	AuctionReviewSoldItemDataClass reply;
	reply.paging = 20;
	// The loop's hidden reference to the list keeps the whole temporary page alive until the loop
	// ends.
	for (const AuctionInfoClass& offer : MakePage({}, false).auctionDataList) {
		AuctionReviewSoldItemInfoClass& trade = reply.dataList.emplace_back();
		// Counted after the new row was added, so it starts at 1: the first buyer is 2,001.
		const auto number = int32_t(reply.dataList.size());
		trade.no = offer.no;
		trade.itemData = offer.itemData;
		trade.assetAmount = int32_t(offer.assetAmount);
		trade.sellerUserServer = trade.buyerUserServer = 7;
		trade.sellerUserNo = int32_t(offer.userNo);
		trade.sellerNickname = offer.nickname;
		trade.buyerUserNo = 2'000 + number;
		// The seller's name has index row, the buyer's row + 3, both modulo 7, so nobody trades
		// with a namesake. Row 0 gives names[0] and names[3].
		trade.buyerNickname = names[size_t(number + 2) % std::size(names)];
		trade.purchasedTime = Util::GetAddTime(-int64_t(number * number) * 1'800 - 600);
	}
	return reply;
}

// Sellers and buyers get the same rows. It is a template because each registration needs a
// function that takes its own request type.
template<class Request>
AuctionReviewDataClass AnswerTraders(const Request&) {
	AuctionReviewDataClass reply;
	reply.paging = 20;
	// The values go into the record by position, so their order must follow its fields. One number
	// is 0 in rows 0, 3, 6 and so on, and the last text runs "", "de", "kr", "de" and then
	// repeats.
	for (int32_t i = 0; i < reply.paging; i++)
		reply.auctionReviewDataList.push_back({7, 1'000 + i, names[size_t(i) % std::size(names)], i * 3 + 1,
		                                       12'345 / (i + 1), Util::GetAddTime(-int64_t(i * i) * 1'800 - 600),
		                                       i % 3 == 0 ? 0 : i, i + 1,
		                                       i % 4 == 0 ? ""
		                                       : i % 2    ? "de"
		                                                  : "kr"});
	return reply;
}

AuctionReviewListDataClass AnswerTradesOfOne(const RequestAuctionReviewListData&) {
	AuctionReviewListDataClass reply;
	reply.paging = 20;
	reply.dataList = MakePage({}, false).auctionDataList;
	// The distance from the first number is the row: row 3 has 8,999,999,997, which gives -3 *
	// 3,600 - 600 = -11,400.
	for (AuctionInfoClass& trade : reply.dataList)
		trade.purchasedTime = Util::GetAddTime(-(9'000'000'000 - trade.no) * 3'600 - 600);
	return reply;
}

AuctionReviewDetailDataClass AnswerTrader(const RequestAuctionReviewDetailData&) {
	AuctionReviewDetailDataClass reply;
	reply.nickName = names[2];
	reply.portrait = 12;
	reply.guildName = "Wächter der Morgenröte";
	reply.totalSoldCount = 12'345;
	reply.totalPurchasedCount = 678;
	reply.guildNo = 12;
	reply.guildMark = 4;
	reply.location = "de";
	reply.blocked = true;
	// Both lists start as the same trades and are then cut to three; the totals above are
	// independent of them.
	reply.auctionSoldDataList = reply.auctionPurchasedDataList = AnswerTradesOfOne({}).dataList;
	reply.auctionSoldDataList.resize(3);
	reply.auctionPurchasedDataList.resize(3);
	return reply;
}

AuctionReportItemDataClass AnswerReports(const RequestAuctionReportDataClass& request) {
	AuctionReportItemDataClass reply;
	reply.paging = 20;
	for (const AuctionReviewSoldItemInfoClass& trade : AnswerTrades({}).dataList) {
		// Taken before the row is added, so it starts at 0 here, unlike in AnswerTrades. The
		// divisions below therefore use number + 1.
		const auto number = int32_t(reply.dataList.size());
		// The requested processed state is echoed, so the rows fit the list that was asked for.
		// Vote states cycle through the values 0, 1 and 2.
		reply.dataList.push_back({number + 1, trade.itemData, number * 321, 4'000 / (number + 1),
		                          request.requestProcessedData, trade.purchasedTime, eMyVoteState(number % 3),
		                          number % 2 == 0});
	}
	return reply;
}

ReportAuctionItemDetailInfoClass AnswerReport(const RequestReportAuctionItemInfo& request) {
	// A copy, because the reply that holds the trade is gone after this statement. Whatever report
	// is asked for, the first trade is used; just reportNo follows the request.
	const AuctionReviewSoldItemInfoClass trade = AnswerTrades({}).dataList[0];
	ReportAuctionItemDetailInfoClass reply;
	reply.reportNo = request.no;
	reply.auctionNo = trade.no;
	reply.itemData = trade.itemData;
	reply.assetAmount = trade.assetAmount;
	reply.sellerUserServer = reply.buyerUserServer = 7;
	reply.sellerUserNo = trade.sellerUserNo;
	reply.sellerNickname = trade.sellerNickname;
	reply.buyerUserNo = trade.buyerUserNo;
	reply.buyerNickname = trade.buyerNickname;
	reply.purchasedTime = trade.purchasedTime;
	reply.reasonType = eReportAuctionReasonType::TransferAssetBetweenGuildMember;
	reply.comment = "The price is twenty times as high as usual, and both are in the same guild.";
	reply.canVote = true;
	reply.agreedCount = 1'234;
	reply.disagreedCount = 56;
	reply.processedComment = "Both accounts belong to one person. They are blocked for thirty days.";
	return reply;
}

const bool trades = SampleAnswers::Add<RequestAuctionReviewSalesCompletedDataClass>(&AnswerTrades);
const bool vendors = SampleAnswers::Add<RequestAuctionVendors>(&AnswerTraders<RequestAuctionVendors>);
const bool buyers = SampleAnswers::Add<RequestAuctionBuyers>(&AnswerTraders<RequestAuctionBuyers>);
const bool tradesOfOne = SampleAnswers::Add<RequestAuctionReviewListData>(&AnswerTradesOfOne);
const bool trader = SampleAnswers::Add<RequestAuctionReviewDetailData>(&AnswerTrader);
const bool reports = SampleAnswers::Add<RequestAuctionReportDataClass>(&AnswerReports);
const bool report = SampleAnswers::Add<RequestReportAuctionItemInfo>(&AnswerReport);
const bool trade = SampleAnswers::Add<RequestAuctionItemInfoClass>(
    [](const RequestAuctionItemInfoClass&) { return AnswerTrades({}).dataList[0]; });
// Registered under the name of the request with a plain text handler, so the reply has to be
// serialized here.
const bool durations = SampleAnswers::Add(RequestAuctionReviewListDuration::api, [](const std::string&) {
	return Util::Serialize(AuctionDurationDaysClass{{1, 7, 30}});
});

} // namespace
