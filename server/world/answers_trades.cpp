/*
 * Answers requests about the sales in the auction table: lists of sales, rankings of sellers and
 * buyers, one trader or trade in detail, and reports on trades with the votes about them. Trades
 * pass from the TRADE query through ReadTrade and, where one side looks at them, through SeenBy;
 * reports pass from the REPORT query into a Report. The vote counts of a report and whether it is
 * closed are worked out from its age at each reading, so list, detail and voting agree because
 * they share that query. Filing a report and voting are the two requests that write.
 */
#include "engine/random.h"
#include "engine/utf8.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "server/handlers.h"
#include "server/world/guilds.h"
#include "server/world/market.h"
#include "server/world/profiles.h"
#include "server/world/texts.h"

#include <algorithm>

using enum eServerAPIType;

namespace {

// In seconds, as it is compared with request.Seconds(). It is both the time in which votes are
// accepted and the time over which the prepared votes come in, so changing it also closes or
// reopens reports that already exist.
constexpr int64_t reportStays = 3 * day;
// Limits the sales and the purchases in the details of a trader, each list on its own.
constexpr int32_t lastTrades = 10;
// Measured with Utf8::Count, not by the byte length of the string.
constexpr int32_t longestComment = 500;

// Patterns of reports get the price, and after how many seconds somebody bought.
struct MarketTextsClass {
	// Reasons for reports that no player made: this list if the deal counts as arranged, the next
	// one if not.
	std::vector<std::string> arranged;
	std::vector<std::string> others;
	// Outcomes of closed reports: this list with sanctions, the next one without. Each of the four
	// lists needs at least one text, since TextOf divides by its size.
	std::vector<std::string> sanctioned;
	std::vector<std::string> cleared;
	FIELDS(MarketTextsClass, KeysByName(), arranged, others, sanctioned, cleared)
};

// Who does not play in Korean is told in English.
eSupportLanguage LanguageOf(const Request& request) {
	return request.account.language == int32_t(eSupportLanguage::Korean) ? eSupportLanguage::Korean
	                                                                     : eSupportLanguage::English;
}

const MarketTextsClass& TextsFor(const Request& request) {
	// Read at the first call and kept until the program ends, so the returned reference stays
	// valid. A changed file shows only after a restart.
	static const auto texts = ReadTexts<InBothLanguages<MarketTextsClass>>("market.json");
	return texts.In(LanguageOf(request) == eSupportLanguage::Korean);
}

const std::string& TextOf(const std::vector<std::string>& texts, int64_t number) {
	// The number of a report picks its text, so the same report reads the same each time although
	// the choice is not stored. With 3 texts, report 7 gets index 1.
	return texts[size_t(number) % texts.size()];
}

// From when on the wanted days are; 0 for all of them.
int64_t Since(const Request& request, int32_t days) {
	// The lower bound of 1 keeps out rows with a sale time of 0 even when all days are wanted.
	// More days than Market::longestMemory count as that many.
	return days <= 0 ? 1 : std::max<int64_t>(request.Seconds() - std::min(days, Market::longestMemory) * day, 1);
}

int64_t FirstOf(int32_t page) {
	// Pages count from 0 and a negative one is taken as the first. Page 2 skips two full pages of
	// rows.
	return int64_t(std::max(page, 0)) * Market::rowsOfPage;
}

// Ends in a condition so that users can go on with AND. The first two parameters are the span of
// sale times; with the present as its end, sales dated later stay hidden. ReadTrade takes the
// columns by position, so both must change together.
#define TRADE                                                                                                          \
	"SELECT no, type, item, stats, price, seller, sellerName, buyer, buyerName, sale FROM auction WHERE sale "         \
	"BETWEEN ?1 AND ?2 AND cancelled = 0 "

// The row must already have been fetched with Next(). The two servers are not columns of the query
// but follow from the numbers of the people.
AuctionReviewSoldItemInfoClass ReadTrade(const Rows& rows) {
	AuctionReviewSoldItemInfoClass trade;
	trade.no = rows.Number(0);
	trade.itemType = int32_t(rows.Number(1));
	trade.itemData = rows.Text(2);
	trade.itemStats = rows.Text(3);
	trade.assetAmount = int32_t(rows.Number(4));
	trade.sellerUserNo = int32_t(rows.Number(5));
	trade.sellerUserServer = Population::ServerOf(trade.sellerUserNo);
	trade.sellerNickname = rows.Text(6);
	trade.buyerUserNo = int32_t(rows.Number(7));
	trade.buyerUserServer = Population::ServerOf(trade.buyerUserNo);
	trade.buyerNickname = rows.Text(8);
	trade.purchasedTime = TimeText(rows.Number(9));
	return trade;
}

// As one side of it sees it, with the name of the other.
AuctionInfoClass SeenBy(const AuctionReviewSoldItemInfoClass& trade, bool seller) {
	AuctionInfoClass seen;
	seen.no = trade.no;
	seen.itemType = eItemTypeForAuction(trade.itemType);
	seen.itemData = trade.itemData;
	seen.itemStats = trade.itemStats;
	seen.assetAmount = trade.assetAmount;
	// For the seller the other side is the buyer, and the reverse. Server, number and name must
	// come from the same side.
	seen.server = seller ? trade.buyerUserServer : trade.sellerUserServer;
	seen.userNo = seller ? trade.buyerUserNo : trade.sellerUserNo;
	seen.nickname = seller ? trade.buyerNickname : trade.sellerNickname;
	// A sold auction ends with its purchase, so one moment serves as both times.
	seen.endTime = seen.purchasedTime = trade.purchasedTime;
	seen.state = eResultAuctionStateType::Sold;
	return seen;
}

// Sales or purchases of one person. The default order is 0, which is not among the WHEN cases, so
// the newest come first then.
SafeList<AuctionInfoClass> TradesOf(const Request& request, int32_t trader, bool asSeller, int64_t since, int64_t first,
                                    int32_t count, eAuctionOrderType order = {}, eSortOrder direction = {}) {
	SafeList<AuctionInfoClass> trades;
	// The CASE compares the trader with either the seller or the buyer column. Parameters 5 and 6,
	// the order and its direction, do not appear in the SQL written here: they belong to SORTED,
	// so they must keep these places in each query that uses it.
	Rows rows = request.database.Read(TRADE "AND ?3 = CASE WHEN ?4 THEN seller ELSE buyer END " SORTED(
	                                      "WHEN 2 THEN sellerName WHEN 3 THEN buyerName WHEN 4 THEN price WHEN 6 THEN "
	                                      "sale") "sale DESC LIMIT ?7 OFFSET ?8",
	                                  since, request.Seconds(), trader, asSeller, order, direction, count, first);
	while (rows.Next())
		trades.push_back(SeenBy(ReadTrade(rows), asSeller));
	return trades;
}

// Sellers or buyers, with the number of their trades.
std::string Traders(Request& request, bool sellers) {
	const auto wanted = request.Data<RequestAuctionReviewSalesCompletedDataClass>();
	// Nothing below names this object, so it is here for what its constructor does. Keep it ahead
	// of the query.
	const Market market(request);
	AuctionReviewDataClass reply;
	reply.paging = Market::rowsOfPage;
	// Gives one row for each person. As MAX(sale) is the only MIN or MAX aggregate, SQLite takes
	// the name from the row of the latest sale, so whoever traded under several names appears
	// under the newest. Orders 2 and 3 both sort by name because one query serves sellers and
	// buyers.
	Rows rows = request.database.Read(
	    "SELECT CASE WHEN ?1 THEN seller ELSE buyer END AS trader, CASE WHEN ?1 THEN sellerName ELSE buyerName END AS "
	    "name, COUNT(*) AS trades, MAX(sale) AS last FROM auction WHERE sale BETWEEN ?2 AND ?3 AND cancelled = 0 "
	    "GROUP BY trader " SORTED(
	        "WHEN 2 THEN name WHEN 3 THEN name WHEN 5 THEN trades WHEN 6 THEN last") "trades DESC, last DESC LIMIT ?4 "
	                                                                                 "OFFSET ?7",
	    sellers, Since(request, wanted.duration), request.Seconds(), Market::rowsOfPage, wanted.sortOrderType,
	    wanted.sortOrder, FirstOf(wanted.page));
	while (rows.Next()) {
		AuctionReviewInfoClass& trader = reply.auctionReviewDataList.emplace_back();
		trader.userNo = rows.Number(0);
		trader.server = Population::ServerOf(int32_t(trader.userNo));
		trader.nickname = rows.Text(1);
		trader.totalCount = int32_t(rows.Number(2));
		trader.updateDate = TimeText(rows.Number(3));
		// Portrait and country are not stored with the trades. If nobody is found for the number,
		// they keep their defaults and the row still counts.
		if (const auto person = FindAnybody(request, int32_t(trader.userNo))) {
			trader.portrait = person->portrait;
			trader.location = person->country;
		}
		const GuildBadge guild = GuildBadgeOf(request, int32_t(trader.userNo));
		trader.guildNo = guild.number;
		trader.guildMark = guild.mark;
	}
	return Util::Serialize(reply);
}

std::optional<AuctionReviewSoldItemInfoClass> FindTrade(const Request& request, int64_t number) {
	// The span starts at 1, so age does not matter. A cancelled auction, or one dated after the
	// present, is not found.
	Rows rows = request.database.Read(TRADE "AND no = ?3", 1, request.Seconds(), number);
	return rows.Next() ? std::optional(ReadTrade(rows)) : std::nullopt;
}

} // namespace

// -- trades

const Handler getAuctionReviewListDuration(GetAuctionReviewListDuration, [](Request&) {
	// In days, the unit in which Since takes a duration.
	return Util::Serialize(AuctionDurationDaysClass{{1, 7, 30}});
});

const Handler getAuctionSalesCompletedDataList(GetAuctionSalesCompletedDataList, [](Request& request) {
	const auto wanted = request.Data<RequestAuctionReviewSalesCompletedDataClass>();
	const Market market(request);
	AuctionReviewSoldItemDataClass reply;
	reply.paging = Market::rowsOfPage;
	// A hash of 0 means that no particular item is wanted. Otherwise the search covers sales of
	// any age and ignores the duration. Types are compared only as being 1 or not: a row of type 2
	// fits a wanted type 3, but not a wanted type 1.
	Rows rows = request.database.Read(TRADE "AND (?3 = 0 OR (hash = ?3 AND (type = 1) = (?4 = 1))) " SORTED(
	                                      "WHEN 1 THEN sale WHEN 2 THEN sellerName WHEN 3 THEN buyerName WHEN 4 THEN "
	                                      "price WHEN 6 THEN sale") "sale DESC LIMIT ?7 OFFSET ?8",
	                                  wanted.hashCode != 0 ? 1 : Since(request, wanted.duration), request.Seconds(),
	                                  wanted.hashCode, wanted.itemType, wanted.sortOrderType, wanted.sortOrder,
	                                  Market::rowsOfPage, FirstOf(wanted.page));
	while (rows.Next())
		reply.dataList.push_back(ReadTrade(rows));
	return Util::Serialize(reply);
});

// The two rankings differ only in the side by which Traders groups.
const Handler getAuctionSalesVendorCountDataList(GetAuctionSalesVendorCountDataList,
                                                 [](Request& request) { return Traders(request, true); });
const Handler getAuctionSalesBuyerCountDataList(GetAuctionSalesBuyerCountDataList,
                                                [](Request& request) { return Traders(request, false); });

const Handler getAuctionReviewDetailData(GetAuctionReviewDetailData, [](Request& request) {
	const Market market(request);
	const auto trader = FindAnybody(request, request.Data<RequestUserInfoClass>().userNo);
	if (!trader)
		throw Refusal{Refusal::notFound};
	// Both statements below take the person first and the present second, in the order bound here.
	const auto count = [&](const char* sql) {
		return int32_t(request.database.ReadNumber(sql, trader->number, request.Seconds()));
	};
	const GuildBadge guild = GuildBadgeOf(request, trader->number);
	AuctionReviewDetailDataClass reply;
	reply.nickName = trader->nickname;
	reply.portrait = trader->portrait;
	reply.guildName = guild.name;
	reply.guildNo = guild.number;
	reply.guildMark = guild.mark;
	reply.location = trader->country;
	// The totals cover all time, so they can be larger than the lists below, which stop at
	// lastTrades.
	reply.totalSoldCount =
	    count("SELECT COUNT(*) FROM auction WHERE seller = ? AND sale BETWEEN 1 AND ? AND cancelled = 0");
	reply.totalPurchasedCount =
	    count("SELECT COUNT(*) FROM auction WHERE buyer = ? AND sale BETWEEN 1 AND ? AND cancelled = 0");
	reply.auctionSoldDataList = TradesOf(request, trader->number, true, 1, 0, lastTrades);
	reply.auctionPurchasedDataList = TradesOf(request, trader->number, false, 1, 0, lastTrades);
	// A block counts only while its end is still ahead; one that has run out is not shown.
	reply.blocked = Accounts(request.database).WithNumber(trader->number).blockEnd > request.Now();
	return Util::Serialize(reply);
});

const Handler getAuctionReviewListData(GetAuctionReviewListData, [](Request& request) {
	const auto wanted = request.Data<RequestAuctionReviewSalesCompletedDataClass>();
	const Market market(request);
	// Anything but the buyers' list is read as the seller's side, unknown values included.
	const bool asSeller = wanted.auctionReviewDataType != eGetAuctionReviewDataType::BuyerList;
	return Util::Serialize(AuctionReviewListDataClass{
	    TradesOf(request, wanted.userNo, asSeller, Since(request, wanted.duration), FirstOf(wanted.page),
	             Market::rowsOfPage, wanted.sortOrderType, wanted.sortOrder),
	    Market::rowsOfPage});
});

const Handler requestAuctionItemInfo(RequestAuctionItemInfo, [](Request& request) {
	const auto trade = FindTrade(request, request.Data<RequestAuctionItemInfoClass>().no);
	if (!trade)
		throw Refusal{Refusal::notFound};
	return Util::Serialize(*trade);
});

// -- reports. Others vote little by little, until the report closes.

const Handler reportAuctionItem(ReportAuctionItem, Handler::Changes, [](Request& request) {
	using enum eReportAuctionItemResultType;
	const auto report = request.Data<ReportAuctionItemInfoClass>();
	// The cast turns a negative reason into a huge number, so one comparison refuses values beyond
	// both ends.
	if (size_t(report.reportReasonType) >= size_t(eReportAuctionReasonType::Max) ||
	    Utf8::Count(report.comment) > longestComment)
		throw Refusal{Refusal::unreadable};
	// Only a completed sale can be reported.
	if (!FindTrade(request, report.auctionNo))
		throw Refusal{Refusal::notFound};
	const int32_t account = request.account.number;
	auto result = Ok;
	{
		// The block gives up the rows before anything is written. Age is tested first: a player's
		// own report from four days ago gives AlreadyProcessed, not AlreadyReportedByMe. Since a
		// row of either kind leaves result different from Ok, a trade that has a report gets no
		// second one here.
		Rows rows = request.database.Read("SELECT reporter, time FROM report WHERE auction = ?", report.auctionNo);
		if (rows.Next())
			result = rows.Number(1) + reportStays <= request.Seconds() ? AlreadyProcessed
			         : rows.Number(0) == account                       ? AlreadyReportedByMe
			                                                           : AlreadyReportedByOther;
	}
	if (result == Ok) {
		Random random(request.server.chance());
		Market(request).Report(random, report, account, request.Seconds());
	}
	return Util::Serialize(ReportAuctionItemResultClass{result});
});

namespace {

// Parameters 1 to 3 are the present, reportStays and the asking account; users add theirs from 4
// on. Prepared votes come in evenly: of 30 agreeing, 30 * 86400 / 259200 = 10 are there after one
// of three days, and 2 votes of players make it 12. MIN stops the growth at closing. The column
// since is the time of the report while it is open and the time of closing afterwards.
#define REPORT                                                                                                         \
	"SELECT report.no, item, agreeing * MIN(?1 - report.time, ?2) / ?2 + (SELECT COUNT(*) FROM vote WHERE report = "   \
	"report.no AND agreed) AS agrees, disagreeing * MIN(?1 - report.time, ?2) / ?2 + (SELECT COUNT(*) FROM vote "      \
	"WHERE report = report.no AND NOT agreed) AS disagrees, report.time + ?2 <= ?1 AS closed, "                        \
	"report.time + (report.time + ?2 <= ?1) * ?2 AS since, "                                                           \
	"(SELECT agreed FROM vote WHERE report = report.no AND account = ?3) AS own, reporter, reason, comment, auction, " \
	"seller, buyer, start, sale "                                                                                      \
	"FROM report JOIN auction ON auction.no = auction "

struct Report {
	// Takes the columns of REPORT by position. Without a vote the column is NULL and reads as
	// empty text; this is tested before the number because a vote against is 0.
	explicit Report(const Rows& rows)
	    : number(rows.Number(0)), item(rows.Text(1)), agrees(int32_t(rows.Number(2))),
	      disagrees(int32_t(rows.Number(3))), isClosed(rows.Number(4) != 0), time(rows.Number(5)),
	      vote(rows.Text(6).empty()  ? eMyVoteState::None
	           : rows.Number(6) != 0 ? eMyVoteState::SetAgreed
	                                 : eMyVoteState::SetDisgreed),
	      reporter(int32_t(rows.Number(7))), reason(eReportAuctionReasonType(rows.Number(8))), comment(rows.Text(9)),
	      trade(rows.Number(10)), deal{int32_t(rows.Number(11)), int32_t(rows.Number(12)), rows.Number(13),
	                                   rows.Number(14)} {}

	// A tie clears: 12 against 12 brings no sanctions. While the report is open the answer is no,
	// however the votes stand.
	bool HasSanctions() const { return isClosed && agrees > disagrees; }

	int64_t number;
	std::string item;
	// Prepared votes that have come in so far, plus those of players.
	int32_t agrees, disagrees;
	bool isClosed;
	int64_t time; // when it was made, or decided
	// Belongs to the account that asks, so a Report must not be reused for another one.
	eMyVoteState vote;
	int32_t reporter;
	eReportAuctionReasonType reason;
	std::string comment; // of a player
	int64_t trade;
	Market::Deal deal;
};

// Throws for an unknown number, so callers can use the result without a check.
Report FindReport(const Request& request, int64_t number) {
	Rows rows = request.database.Read(REPORT "WHERE report.no = ?4", request.Seconds(), reportStays,
	                                  request.account.number, number);
	if (!rows.Next())
		throw Refusal{Refusal::notFound};
	return Report(rows);
}

} // namespace

const Handler requestAuctionReportDataList(RequestAuctionReportDataList, [](Request& request) {
	const auto wanted = request.Data<RequestAuctionReportDataClass>();
	const Market market(request);
	AuctionReportItemDataClass reply;
	reply.paging = Market::rowsOfPage;
	// Through since, the duration counts from the closing for closed reports and from the making
	// for open ones. The report number ends the order so that reports of the same second keep
	// their places from page to page.
	Rows rows = request.database.Read(REPORT "WHERE closed = ?4 AND since >= ?7 " SORTED(
	                                      "WHEN 7 THEN since WHEN 8 THEN agrees WHEN 9 THEN disagrees WHEN 10 THEN "
	                                      "agrees > disagrees") "since DESC, report.no DESC LIMIT ?8 OFFSET ?9",
	                                  request.Seconds(), reportStays, request.account.number,
	                                  wanted.requestProcessedData, wanted.sortOrderType, wanted.sortOrder,
	                                  Since(request, wanted.duration), Market::rowsOfPage, FirstOf(wanted.page));
	while (rows.Next()) {
		const Report report(rows);
		reply.dataList.push_back({report.number, report.item, report.agrees, report.disagrees, report.isClosed,
		                          TimeText(report.time), report.vote, report.HasSanctions()});
	}
	return Util::Serialize(reply);
});

const Handler requestReportAuctionItemInfo(eServerAPIType::RequestReportAuctionItemInfo, [](Request& request) {
	const Report report = FindReport(request, request.Data<RequestAuctionItemInfoClass>().no);
	// Names, price and time come from the trade. If it is not found, for example because it was
	// cancelled, the details of the report are refused as well.
	const auto trade = FindTrade(request, report.trade);
	if (!trade)
		throw Refusal{Refusal::notFound};
	const MarketTextsClass& texts = TextsFor(request);
	ReportAuctionItemDetailInfoClass reply;
	reply.reportNo = report.number;
	reply.auctionNo = report.trade;
	reply.itemData = report.item;
	reply.assetAmount = trade->assetAmount;
	reply.sellerUserServer = trade->sellerUserServer;
	reply.sellerUserNo = trade->sellerUserNo;
	reply.sellerNickname = trade->sellerNickname;
	reply.buyerUserServer = trade->buyerUserServer;
	reply.buyerUserNo = trade->buyerUserNo;
	reply.buyerNickname = trade->buyerNickname;
	reply.purchasedTime = trade->purchasedTime;
	reply.reasonType = report.reason;
	// A player's own words are shown as they are. For other reporters a pattern is filled with the
	// price and the seconds from start to sale: start 1000 and sale 1012 give 12.
	reply.comment =
	    Population::IsPlayersNumber(report.reporter)
	        ? report.comment
	        : Format(TextOf(report.deal.IsArranged() ? texts.arranged : texts.others, report.number),
	                 ExtensionMethods::ToNumberFormat(trade->assetAmount), report.deal.sale - report.deal.start);
	// These are the conditions under which setAuctionReportItemAgree accepts a vote; keep the two
	// alike, or a player is offered a vote that is then turned down.
	reply.canVote = !report.isClosed && report.vote == eMyVoteState::None && report.reporter != request.account.number;
	reply.agreedCount = report.agrees;
	reply.disagreedCount = report.disagrees;
	reply.lang = int32_t(LanguageOf(request));
	// An open report gets no outcome, even if the votes so far lean one way.
	if (report.isClosed)
		reply.processedComment = TextOf(report.HasSanctions() ? texts.sanctioned : texts.cleared, report.number);
	return Util::Serialize(reply);
});

const Handler setAuctionReportItemAgree(SetAuctionReportItemAgree, Handler::Changes, [](Request& request) {
	using enum eVoteReportAuctionItemResultType;
	const auto vote = request.Data<RequestAuctionReportItemAgreeClass>();
	const Report report = FindReport(request, vote.reportNo);
	// An earlier vote is told first, even if the report has closed since. Votes on closed or own
	// reports give Error. As only Ok leads to the insertion, players' votes cannot change the
	// result of a closed report.
	const auto result = report.vote != eMyVoteState::None                              ? AlreadyAgreed
	                    : report.isClosed || report.reporter == request.account.number ? Error
	                                                                                   : Ok;
	if (result == Ok)
		request.database.Do("INSERT INTO vote VALUES (?, ?, ?)", report.number, request.account.number, vote.agreed);
	return Util::Serialize(VoteReportAuctionItemResultClass{result});
});
