/*
 * Describes the messages exchanged with the server about the market, past trades and reports of
 * suspicious ones. A request names its call in `api` and the type of its answer in `Reply`, and
 * FIELDS lists the members that make up a message. Requests that send the same values derive from
 * one another and replace `api`, and `Reply` too where the answer differs. A new member has to be
 * added to FIELDS as well as declared. Lists and details are separate messages, linked by the
 * numbers of sales and reports.
 */
#pragma once

#include "data/asset_record.h"
#include "data/item_kinds.h"
#include "foundation/enum.h"
#include "foundation/record.h"
#include "items/item_record.h"
#include "net/requests.h"
#include "social/profile_record.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

// What the auction house asks of the server. Items travel as the text of their `ItemInfoClass`.

// By which column a list is sorted.
ENUM(eAuctionOrderType, Default, TimeLeft, Seller, Buyer, Price, Count, RecentlyTime, ReportDate, AgreeCount,
     DisagreeCount, Sanctions)
ENUM(eSortOrder, Asc, Desc)

// -- The market

ENUM(eShowAuctionListType, All, Jewel, AllTalisman, TalismanAqua, TalismanGreen, TalismanPurple, TalismanRed, Max)
ENUM(eResultAuctionStateType, Bids, Canceled, Sold, Expired, Ok, Error, StandByToAuction, ProhibitionNewAccount,
     LimitPurchasedCount)

// An item for sale, or one that was sold. Where a trader's sales are listed, the names are those of the other side.
struct AuctionInfoClass {
	int64_t no = 0; // the newer, the higher
	eItemTypeForAuction itemType{};
	// The serialized record of the item. AuctionMarket::Sell writes such a text into its offer.
	std::string itemData;
	std::string itemStats; // a list of `AuctionItemStatDataClass`
	eAssetType assetType = eAssetType::Jewel;
	int64_t assetAmount = 0;
	std::string endTime; // of a sale: when it was
	int64_t server = 0;
	// Together with the server this names one trader. Which side of the trade he is on depends on
	// the list that was asked for.
	int64_t userNo = 0;
	std::string nickname;
	std::string purchasedTime;
	eResultAuctionStateType state{}; // `StandByToAuction` as long as nobody else sees it
	FIELDS(AuctionInfoClass, KeysFrom(1), AsBi(no), itemType, itemData, itemStats, assetType, AsBi(assetAmount),
	       endTime, AsBi(server), AsBi(userNo), nickname, purchasedTime, state)
};
// Answers both the request for the market and the one for recent sales, so the same reading code
// serves offers and past prices.
struct AuctionDataClass {
	SafeList<AuctionInfoClass> auctionDataList;
	int32_t paging = 0;
	bool enabled = false;
	bool testMode = false; // prices are in gold
	FIELDS(AuctionDataClass, KeysFrom(1), auctionDataList, paging, enabled, testMode)
};
// Members left alone keep their defaults. To find cheap talismans, AuctionHabit sets just the item
// type and the order by price.
struct RequestAuctionDataClass {
	static constexpr auto api = eServerAPIType::GetAuctionDataList;
	using Reply = AuctionDataClass;

	int32_t page = 0;
	bool requestMyAuctionData = false;
	// A plain number and not an enum, because the derived request below puts values of another
	// enum into it.
	int32_t itemType = 0; // `eShowAuctionListType`
	eAuctionOrderType sortOrderType{};
	eSortOrder sortOrder{};
	// Computed from an item's stats when similar sales are wanted; the habit leaves it at 0 when
	// it looks through the market.
	int32_t hashCode = 0;
	FIELDS(RequestAuctionDataClass, page, BoolToInt(requestMyAuctionData), itemType, sortOrderType, sortOrder, hashCode)
};
// Sales of items with the same kinds of stats; here the type is an `eAuctionItemType`.
struct RequestRecentlyAuctionData : RequestAuctionDataClass {
	// Hides the call of the base. Fields and Reply are inherited, so the same message goes to
	// another call and the same kind of list comes back.
	static constexpr auto api = eServerAPIType::GetRecentlyAuctionDataList;
};

// AddSuccess alone makes AuctionMarket::Sell take the item and the commission. AddFailed can also
// be made by the game itself, after it has withdrawn an offer it could not complete.
ENUM(eAddAuctionResultType, AddSuccess, AddFailed, UnknowError, LimitAddCount, LimitTodayCount, DeleteMyAuction)
struct AddAuctionResultClass {
	eAddAuctionResultType result{};
	FIELDS(AddAuctionResultClass, KeysFrom(1), result)
};
struct RequestAddAuctionDataClass {
	static constexpr auto api = eServerAPIType::AddAuctionData;
	using Reply = AddAuctionResultClass;

	eItemTypeForAuction itemType{};
	// Sell compares this text with the item again when the answer arrives, to notice that the item
	// was changed meanwhile.
	std::string itemData;
	std::string itemStats;
	// The hours themselves, not the place in the table: place 1 is sent as 168.
	int32_t durationHour = 0;
	eAssetType assetType = eAssetType::Jewel;
	// The price asked. The commission has no field here, as the game takes it itself: 1,000 jewels
	// for 72 hours cost 30.
	int32_t assetAmount = 0;
	int32_t itemStatsHashCode = 0;
	FIELDS(RequestAddAuctionDataClass, itemType, itemData, itemStats, durationHour, assetType, assetAmount,
	       itemStatsHashCode)
};
// Withdraws what was added, when the game could not complete it.
struct RequestDeleteAuctionData : RequestAddAuctionDataClass {
	// The answer to an offer brings no number for it, so the withdrawal repeats the complete
	// offer. Of the reply it matters only that one came.
	static constexpr auto api = eServerAPIType::DeleteAuctionData;
	using Reply = ReplyUnread;
};

ENUM(eRequestAuctionStateType, Purchase, Cancel)
struct RequestAuctionResultClass {
	// Ok alone lets the game finish a purchase or a cancellation. The other values reach the
	// caller's callback without any goods moving.
	eResultAuctionStateType resultAuctionState{};
	eAssetType assetType = eAssetType::Jewel;
	// AuctionMarket::Buy does not charge by this amount but by the price in the offer the player
	// chose, with the tax added.
	int32_t assetAmount = 0; // without the tax
	FIELDS(RequestAuctionResultClass, resultAuctionState, assetType, assetAmount)
};
struct RequestAuctionClass {
	static constexpr auto api = eServerAPIType::RequestAuction;
	using Reply = RequestAuctionResultClass;

	// AuctionMarket fills this and the number by position, so the two members must keep their
	// order.
	eRequestAuctionStateType requestAuctionState{};
	// The number alone identifies the sale. No price is sent with it.
	int64_t auctionNo = 0;
	FIELDS(RequestAuctionClass, requestAuctionState, auctionNo)
};
// What a sale brought. Servers send it by mail instead, so no screen asks for it any more.
struct RequestClaimMySoldAuctionItem : RequestAuctionClass {
	static constexpr auto api = eServerAPIType::RequestClaimMySoldAuctionItem;
};

// -- Trades, which everybody may review

ENUM(eGetAuctionReviewDataType, SoldAuction, VendorList, BuyerList)

// Each tab shows so many days.
struct AuctionDurationDaysClass {
	std::vector<int32_t> durationDays;
	FIELDS(AuctionDurationDaysClass, KeysFrom(1), durationDays)
};
// Has nothing to send and therefore no FIELDS.
struct RequestAuctionReviewListDuration {
	static constexpr auto api = eServerAPIType::GetAuctionReviewListDuration;
	using Reply = AuctionDurationDaysClass;
};

// Names both sides of a trade, where AuctionInfoClass has room for one trader. It also serves as
// the answer when a single sale is looked up by its number.
struct AuctionReviewSoldItemInfoClass {
	int64_t no = 0;
	int32_t itemType = 0;
	std::string itemData;
	std::string itemStats;
	eAssetType assetType = eAssetType::Jewel;
	int32_t assetAmount = 0;
	int32_t sellerUserServer = 0;
	int32_t sellerUserNo = 0;
	std::string sellerNickname;
	int32_t buyerUserServer = 0;
	int32_t buyerUserNo = 0;
	std::string buyerNickname;
	std::string purchasedTime;
	FIELDS(AuctionReviewSoldItemInfoClass, no, itemType, itemData, itemStats, assetType, assetAmount, sellerUserServer,
	       sellerUserNo, sellerNickname, buyerUserServer, buyerUserNo, buyerNickname, purchasedTime)
};
struct AuctionReviewSoldItemDataClass {
	SafeList<AuctionReviewSoldItemInfoClass> dataList;
	int32_t paging = 0;
	FIELDS(AuctionReviewSoldItemDataClass, dataList, paging)
};
// One set of filters for several views of past trades. The derived requests for sellers, buyers
// and a trader's list add no members; they change the call and the type of the answer.
struct RequestAuctionReviewSalesCompletedDataClass {
	static constexpr auto api = eServerAPIType::GetAuctionSalesCompletedDataList;
	using Reply = AuctionReviewSoldItemDataClass;

	eGetAuctionReviewDataType auctionReviewDataType{};
	int32_t server = 0; // of the trader, for his own trades
	int32_t userNo = 0;
	int32_t page = 0;
	int32_t duration = 0; // in days
	eAuctionOrderType sortOrderType{};
	eSortOrder sortOrder{};
	int32_t durationType = 0;
	int32_t itemType = 0; // with the hash: only similar items
	int32_t hashCode = 0;
	FIELDS(RequestAuctionReviewSalesCompletedDataClass, auctionReviewDataType, server, userNo, page, duration,
	       sortOrderType, sortOrder, durationType, itemType, hashCode)
};

// A trader with the number of his sales or purchases.
struct AuctionReviewInfoClass {
	int32_t server = 0;
	int64_t userNo = 0;
	std::string nickname;
	int32_t portrait = 0;
	int32_t totalCount = 0;
	std::string updateDate; // of the last one
	int32_t guildNo = 0;
	int32_t guildMark = 0;
	std::string location;
	FIELDS(AuctionReviewInfoClass, server, userNo, nickname, portrait, totalCount, updateDate, guildNo, guildMark,
	       location)
};
struct AuctionReviewDataClass {
	SafeList<AuctionReviewInfoClass> auctionReviewDataList;
	int32_t paging = 0;
	FIELDS(AuctionReviewDataClass, KeysFrom(1), auctionReviewDataList, AsBi(paging))
};
struct RequestAuctionVendors : RequestAuctionReviewSalesCompletedDataClass {
	// Sellers and buyers come back in the same type, which does not say what was counted. Whoever
	// handles the answer has to know which request he sent.
	static constexpr auto api = eServerAPIType::GetAuctionSalesVendorCountDataList;
	using Reply = AuctionReviewDataClass;
};
struct RequestAuctionBuyers : RequestAuctionReviewSalesCompletedDataClass {
	static constexpr auto api = eServerAPIType::GetAuctionSalesBuyerCountDataList;
	using Reply = AuctionReviewDataClass;
};

// One trader's page in a single answer: his profile, his totals and two lists. The totals are
// separate numbers, so they need not equal the lengths of the lists.
struct AuctionReviewDetailDataClass {
	std::string nickName;
	int32_t portrait = 0;
	std::string guildName;
	int32_t totalSoldCount = 0;
	int32_t totalPurchasedCount = 0;
	SafeList<AuctionInfoClass> auctionSoldDataList; // the last ones
	SafeList<AuctionInfoClass> auctionPurchasedDataList;
	int32_t guildNo = 0;
	int32_t guildMark = 0;
	std::string location;
	bool blocked = false;
	FIELDS(AuctionReviewDetailDataClass, KeysFrom(1), nickName, AsBi(portrait), guildName, AsBi(totalSoldCount),
	       AsBi(totalPurchasedCount), auctionSoldDataList, auctionPurchasedDataList, AsBi(guildNo), AsBi(guildMark),
	       location, BoolToInt(blocked))
};
// What is sent, namely whose page is wanted, comes from the base request for a user's profile.
struct RequestAuctionReviewDetailData : RequestUserInfoClass {
	static constexpr auto api = eServerAPIType::GetAuctionReviewDetailData;
	using Reply = AuctionReviewDetailDataClass;
};

struct AuctionReviewListDataClass {
	SafeList<AuctionInfoClass> dataList;
	int32_t paging = 0;
	FIELDS(AuctionReviewListDataClass, dataList, paging)
};
// Takes the filters of the completed sales, but its answer holds entries with one trader each and
// not with both sides.
struct RequestAuctionReviewListData : RequestAuctionReviewSalesCompletedDataClass {
	static constexpr auto api = eServerAPIType::GetAuctionReviewListData;
	using Reply = AuctionReviewListDataClass;
};

// -- Reports of trades that look wrong

ENUM(eReportAuctionReasonType, TransferAssetBetweenAccount, TransferAssetBetweenGuildMember, UsingKnownBug, Etc,
     JustTest, Max)
ENUM(eReportAuctionItemResultType, Ok, AlreadyReportedByMe, AlreadyReportedByOther, AlreadyProcessed)
ENUM(eMyVoteState, None, SetAgreed, SetDisgreed)
ENUM(eVoteReportAuctionItemResultType, Ok, AlreadyAgreed, Error)

struct RequestAuctionItemInfoClass {
	static constexpr auto api = eServerAPIType::RequestAuctionItemInfo;
	using Reply = AuctionReviewSoldItemInfoClass;

	// The number of a sale, as the lists give it.
	int64_t no = 0;
	FIELDS(RequestAuctionItemInfoClass, no)
};

struct ReportAuctionItemResultClass {
	eReportAuctionItemResultType result{};
	FIELDS(ReportAuctionItemResultClass, result)
};
// Reports a sale by its number, with a reason from the list and a free comment. The answer tells a
// new report from one that somebody has made before.
struct ReportAuctionItemInfoClass {
	static constexpr auto api = eServerAPIType::ReportAuctionItem;
	using Reply = ReportAuctionItemResultClass;

	int64_t auctionNo = 0;
	eReportAuctionReasonType reportReasonType{};
	std::string comment;
	FIELDS(ReportAuctionItemInfoClass, auctionNo, reportReasonType, comment)
};

// A short entry for the list of reports, without price, traders or reason. Those come with
// ReportAuctionItemDetailInfoClass.
struct AuctionReportItemInfoClass {
	int64_t no = 0; // of the report
	std::string itemData;
	int32_t agreeCount = 0;
	int32_t disagreeCount = 0;
	bool processed = false;
	std::string time;
	// The player's own vote, kept apart from the two counts, which are totals.
	eMyVoteState myVoteState{};
	bool sanctions = false;
	FIELDS(AuctionReportItemInfoClass, KeysFrom(1), AsBi(no), itemData, AsBi(agreeCount), disagreeCount,
	       BoolToInt(processed), time, myVoteState, BoolToInt(sanctions))
};
struct AuctionReportItemDataClass {
	SafeList<AuctionReportItemInfoClass> dataList;
	int32_t paging = 0;
	FIELDS(AuctionReportItemDataClass, dataList, paging)
};
// Pages and sorts like the request for completed sales, but has no item type or hash, so reports
// cannot be narrowed to similar items.
struct RequestAuctionReportDataClass {
	static constexpr auto api = eServerAPIType::RequestAuctionReportDataList;
	using Reply = AuctionReportItemDataClass;

	bool requestProcessedData = false;
	int32_t page = 0;
	int32_t duration = 0;
	eAuctionOrderType sortOrderType{};
	eSortOrder sortOrder{};
	int32_t durationType = 0;
	FIELDS(RequestAuctionReportDataClass, requestProcessedData, page, duration, sortOrderType, sortOrder, durationType)
};

// Holds everything about one report: the sale with both traders, the reason given and the state of
// the vote. It carries the number of the report and that of the sale because a vote has to send
// both.
struct ReportAuctionItemDetailInfoClass {
	int64_t reportNo = 0;
	int64_t auctionNo = 0;
	std::string itemData;
	eAssetType assetType = eAssetType::Jewel;
	int32_t assetAmount = 0;
	int32_t sellerUserServer = 0;
	int32_t sellerUserNo = 0;
	std::string sellerNickname;
	int32_t buyerUserServer = 0;
	int32_t buyerUserNo = 0;
	std::string buyerNickname;
	std::string purchasedTime;
	eReportAuctionReasonType reasonType{};
	std::string comment;
	bool canVote = false;
	int32_t agreedCount = 0;
	int32_t disagreedCount = 0;
	int32_t lang = 0; // of the comment below: 1 for the player's own
	std::string processedComment;
	FIELDS(ReportAuctionItemDetailInfoClass, reportNo, auctionNo, itemData, assetType, assetAmount, sellerUserServer,
	       sellerUserNo, sellerNickname, buyerUserServer, buyerUserNo, buyerNickname, purchasedTime, reasonType,
	       comment, BoolToInt(canVote), agreedCount, disagreedCount, lang, processedComment)
};
// Inherits the single number it sends and replaces both the call and the answer.
struct RequestReportAuctionItemInfo : RequestAuctionItemInfoClass {
	static constexpr auto api = eServerAPIType::RequestReportAuctionItemInfo;
	using Reply = ReportAuctionItemDetailInfoClass;
};

struct VoteReportAuctionItemResultClass {
	eVoteReportAuctionItemResultType result{};
	FIELDS(VoteReportAuctionItemResultClass, result)
};
struct RequestAuctionReportItemAgreeClass {
	static constexpr auto api = eServerAPIType::SetAuctionReportItemAgree;
	using Reply = VoteReportAuctionItemResultClass;

	int64_t reportNo = 0;
	int64_t auctionNo = 0;
	// One request serves both votes: true agrees with the report, false disagrees.
	bool agreed = false;
	FIELDS(RequestAuctionReportItemAgreeClass, reportNo, auctionNo, BoolToInt(agreed))
};
