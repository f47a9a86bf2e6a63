/*
 * Runs an auction house in one table, `auction`, where players trade with made-up people. A new
 * `Market` first works out the hours since the last look, adding offers and sales of others; the
 * lists, purchases and claims then work on the same rows. A sale is planned when the offer is
 * made: `sale` may lie in the future, and until then the offer counts as unsold. What a player
 * changes bears the number of his request until that is settled or taken back. `TellOfMarket`
 * passes the news to the heartbeat.
 */
#include "server/world/market.h"

#include "auction/auction_market.h"
#include "engine/random.h"
#include "items/auction_stats.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "server/goods.h"
#include "server/heartbeat.h"
#include "server/main_servers.h"
#include "server/world/population.h"
#include "server/world/profiles.h"
#include "server/world/rules_turn.h"

#include <algorithm>
#include <cmath>

using AuctionMarket::comparedSales, AuctionMarket::durations;
using AuctionMarket::highestPrice, AuctionMarket::lowestPrice;

namespace {

constexpr int64_t longestPast = 30 * day;
constexpr int64_t hidden = 300; // how long a new offer is only its owner's to see

constexpr int32_t mostOffers = 10, mostOffersADay = 20, mostPurchasesADay = 20;

constexpr int32_t mostNewOffers = 5; // of others, in an hour
constexpr int32_t arrangedOf = 40;   // one of so many is meant for a certain buyer
constexpr int32_t reportedOf = 30;   // one of so many other sales
constexpr uint64_t aboutMarket = 10'000'000;

// What a gem or a talisman is worth, from a hundred to some thousand jewels. Good rolls are rare.
int32_t WorthOf(const ItemInfo& item) {
	// A talisman's quality comes from its seed, a gem's is a tenth of the mean rating of its
	// lines. The cube keeps middling items cheap: a quality of 0.5 adds 4,000 * 0.125 = 500 to the
	// lowest price, 1.0 adds the whole 4,000.
	float quality = float(item.randomSeed2) / 30;
	if (item.IsJewel()) {
		quality = 0;
		for (const StatAddInfo& line : item.GetStatAddList())
			quality += std::stof(item.GetStatRatingString(line.statType)) / 10 / float(item.GetStatAddList().size());
	}
	return lowestPrice + int32_t(4'000 * std::pow(std::clamp(quality, 0.0f, 1.0f), 3.0f));
}

ItemInfo MakeItem(Random& random) {
	if (random.Range(0, 5) < 3)
		return ItemData::GetRandomJewel(random, eItemQuality::S);
	ItemInfo talisman = ItemData::GetNewTalismanItem(random, random.Range(1, 31));
	talisman.isBinded = false;
	return talisman;
}

std::string NameOf(const Request& request, int32_t number) {
	const auto person = FindAnybody(request, number);
	return person ? person->nickname : "";
}

// In the statements with these, ?1 is the account or how long a new offer is hidden, and ?2 is the time.
#define UNSOLD "(sale = 0 OR sale > ?2) AND cancelled = 0 "
// `sale` is 0 without a buyer, otherwise the planned or actual time. An offer with its sale still
// ahead therefore runs on, and somebody else can buy it first.
#define RUNS "end > ?2 AND " UNSOLD
// Rows of others have no account and show at once. A player's show only when his request is
// settled and the first 300 seconds are over.
#define SEEN_BY_ALL "listedBy = 0 AND (account IS NULL OR start + ?1 <= ?2) "
#define UNCLAIMED "cancelled = 0 AND claimed = 0 AND listedBy = 0 "
// Because `SaleTime` gives no time at or after the end, an ended offer with `sale` 0 found no
// buyer.
#define ITEM_WAITS "account = ?1 AND end <= ?2 AND sale = 0 AND " UNCLAIMED
// While `boughtBy` is positive the purchase can still be taken back, so the seller has to wait for
// his proceeds.
#define PROCEEDS_WAIT "account = ?1 AND sale BETWEEN 1 AND ?2 AND boughtBy <= 0 AND " UNCLAIMED

// The columns that the statements below begin with.
#define OFFER "SELECT no, type, item, stats, price, end, seller, sellerName, listedBy, start, account FROM auction "

SafeList<AuctionInfoClass> ReadOffers(Rows rows, int64_t now) {
	SafeList<AuctionInfoClass> offers;
	while (rows.Next()) {
		AuctionInfoClass& offer = offers.emplace_back();
		offer.no = rows.Number(0);
		offer.itemType = eItemTypeForAuction(rows.Number(1));
		offer.itemData = rows.Text(2);
		offer.itemStats = rows.Text(3);
		offer.assetAmount = rows.Number(4);
		offer.endTime = TimeText(rows.Number(5));
		offer.userNo = rows.Number(6);
		offer.server = Population::ServerOf(int32_t(offer.userNo));
		offer.nickname = rows.Text(7);
		const bool isNew = rows.Number(10) != 0 && (rows.Number(8) > 0 || rows.Number(9) + hidden > now);
		offer.state = isNew ? eResultAuctionStateType::StandByToAuction : eResultAuctionStateType::Bids;
	}
	return offers;
}

// Each pair settles or undoes one kind of change, found by account and request numbers. Settled
// listings and purchases go back to 0, but settled cancellations and claims become -1, since 0
// there means that there was none.
const OpenActs openActs{
    {.settle = "UPDATE auction SET listedBy = 0 WHERE account = ? AND listedBy BETWEEN ? AND ?",
     .takeBack = "DELETE FROM auction WHERE account = ? AND listedBy BETWEEN ? AND ?"},
    {.settle = "UPDATE auction SET boughtBy = 0 WHERE buyer = ? AND boughtBy BETWEEN ? AND ?",
     .takeBack = "UPDATE auction SET boughtBy = 0, sale = 0, buyer = 0, buyerName = '' WHERE buyer = ? AND boughtBy "
                 "BETWEEN ? AND ?"},
    {.settle = "UPDATE auction SET cancelled = -1 WHERE account = ? AND cancelled BETWEEN ? AND ?",
     .takeBack = "UPDATE auction SET cancelled = 0 WHERE account = ? AND cancelled BETWEEN ? AND ?"},
    {.settle = "UPDATE auction SET claimed = -1 WHERE account = ? AND claimed BETWEEN ? AND ?",
     .takeBack = "UPDATE auction SET claimed = 0 WHERE account = ? AND claimed BETWEEN ? AND ?"},
};

// By `eShowAuctionListType`: the first and the last type that it shows.
constexpr std::pair<int32_t, int32_t> shownTypes[] = {{1, 5}, {1, 1}, {2, 5}, {2, 2}, {3, 3}, {4, 4}, {5, 5}};

} // namespace

Market::Market(const Request& request) : request(request), now(request.Seconds()) {
	CatchUp();
}

// -- the others

void Market::CatchUp() {
	Database& database = request.database;
	const auto known = database.ReadText("SELECT value FROM setting WHERE name = 'marketTime'");
	// At first there are all those trades that somebody could remember.
	const int64_t from = known ? std::max<int64_t>(std::stoll(*known), now - longestPast) : now - longestMemory * day;
	// Also leaves early when the clock was set back, as `from` then lies in a later hour.
	if (from / hour >= now / hour)
		return;
	const RulesTurn turn(request);
	const Population population(request);
	// `begin` is the end of the hour being made up. With `from` 7,500 and `now` 15,000 it takes
	// 10,800 and 14,400; the hour that is still running waits for a later call.
	for (int64_t begin = from - from % hour + hour; begin <= now - now % hour; begin += hour) {
		// Seeded by the hour, so the draws for its offers do not depend on when somebody looks or
		// how many hours are made up at once.
		Random random(population.SeedOf(0, aboutMarket + uint64_t(begin / hour)));
		for (int32_t count = random.Range(0, mostNewOffers + 1); count > 0; count--)
			AddOfOthers(random, begin - random.RangeLong(0, hour));
		// Offers of the hour must be in first: some are sold within it, and each hour is looked
		// through only once.
		ReportSome(random, begin - hour, begin);
	}
	database.Do("INSERT OR REPLACE INTO setting VALUES ('marketTime', ?)", now - now % hour);
	// What no list shows any more. An item that nobody bought waits for its player. Others stay as long as sales do:
	// the clock can be ahead just now.
	database.Do("DELETE FROM auction WHERE end < ? AND (account IS NULL OR claimed < 0)", now - longestMemory * day);
	// Only settled cancellations are below 0. A positive number could still be taken back and
	// needs its row.
	database.Do("DELETE FROM auction WHERE cancelled < 0");
}

// The dearer, the later: the first row whose limit lies above the rate counts, and from 1.5 on
// nobody buys. At rate 1.0 the row is 48 hours; a draw of 0.5 gives the start + 300 + 86,400
// seconds. An offer of 24 hours has ended by then, so the result is 0.
int64_t Market::SaleTime(Random& random, double priceRate, int64_t start, int64_t end) {
	// By how much the price lies above the usual one: until when it is sold at the latest, in hours.
	constexpr std::pair<double, float> patience[] = {{0.8, 6}, {1.1, 48}, {1.5, 300}};
	const auto* const row = std::ranges::find_if(patience, [&](const auto& one) { return priceRate < one.first; });
	if (row == std::end(patience))
		return 0;
	const int64_t sale = start + hidden + int64_t(random.Range(0.1f, 1.0f) * row->second * float(hour));
	return sale < end ? sale : 0;
}

void Market::AddOfOthers(Random& random, int64_t time) {
	const Population population(request);
	const auto anybody = [&] {
		const auto servers = MainServers();
		return population.Draw(random, servers[size_t(random.Range(0, int32_t(servers.size())))]);
	};
	const ItemInfo item = MakeItem(random);
	const bool isArranged = random.Range(0, arrangedOf) == 0;
	const float rate = isArranged ? 0 : random.Range(0.7f, 1.9f);
	const int32_t price = std::max(int32_t(float(WorthOf(item)) * rate) / 10 * 10, lowestPrice);
	const int64_t end = time + durations[size_t(random.Range(0, int32_t(durations.size())))] * hour;
	// An arranged buyer comes while a player's offer would still be hidden; `IsArranged` knows the
	// deal by that.
	const int64_t sale = isArranged ? time + random.RangeLong(10, hidden) : SaleTime(random, rate, time, end);
	const Person seller = anybody(), buyer = anybody();
	const bool isSold = sale > 0 && buyer.number != seller.number;
	// Leaves only after all draws, so that the random numbers for the other offers of the hour
	// stay the same whatever `now` is.
	if (!isSold && end < now)
		return; // nobody would ever see it
	// Sets no `account`: that marks the row as one of others, so it waits for no player and can be
	// deleted when it is old.
	request.database.Do("INSERT INTO auction (seller, sellerName, type, hash, item, stats, price, start, end, buyer, "
	                    "buyerName, sale) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
	                    seller.number, seller.nickname, item.GetItemTypeForAuction(),
	                    Util::GetAutionItemStatsHashCode(item), Util::Serialize(item.ToRecord()),
	                    Util::GetAuctionItemStatsData(item), price, time, end, isSold ? buyer.number : 0,
	                    isSold ? buyer.nickname : "", isSold ? sale : 0);
}

void Market::ReportSome(Random& random, int64_t from, int64_t to) {
	// Collected first, and the block ends the read, before `Report` reads and writes on the same
	// database.
	std::vector<ReportAuctionItemInfoClass> reports;
	{
		Rows rows = request.database.Read(
		    "SELECT no, seller, buyer, start, sale FROM auction WHERE sale >= ? AND sale < ?", from, to);
		while (rows.Next()) {
			const Deal deal{int32_t(rows.Number(1)), int32_t(rows.Number(2)), rows.Number(3), rows.Number(4)};
			if (deal.IsArranged())
				reports.push_back({rows.Number(0), eReportAuctionReasonType::TransferAssetBetweenAccount, ""});
			else if (random.Range(0, reportedOf) == 0)
				reports.push_back({rows.Number(0), eReportAuctionReasonType::Etc, ""});
		}
	}
	const Population population(request);
	for (const ReportAuctionItemInfoClass& report : reports)
		Report(random, report, population.Draw(random, MainServers()[0]).number, to);
}

void Market::Report(Random& random, const ReportAuctionItemInfoClass& report, int32_t reporter, int64_t time) {
	Deal deal;
	{
		Rows rows =
		    request.database.Read("SELECT seller, buyer, start, sale FROM auction WHERE no = ?", report.auctionNo);
		if (rows.Next())
			deal = {int32_t(rows.Number(0)), int32_t(rows.Number(1)), rows.Number(2), rows.Number(3)};
	}
	// Votes go by what the deal was, not by the reason given: an arranged one gets 30 to 59 who
	// agree and up to 24 who do not, any other the reverse.
	const int32_t most = random.Range(30, 60), fewest = random.Range(0, 25);
	request.database.Do("INSERT OR IGNORE INTO report (auction, reporter, reason, comment, time, agreeing, "
	                    "disagreeing) VALUES (?, ?, ?, ?, ?, ?, ?)",
	                    report.auctionNo, reporter, report.reportReasonType, report.comment, time,
	                    deal.IsArranged() ? most : fewest, deal.IsArranged() ? fewest : most);
}

bool Market::Deal::IsArranged() const {
	// With a start of 1,000 a sale at 1,299 is arranged, one at 1,300 is not. A deal with a player
	// on either side never is.
	return !Population::IsPlayersNumber(seller) && !Population::IsPlayersNumber(buyer) && sale < start + hidden;
}

// -- for sale

SafeList<AuctionInfoClass> Market::Offers(const RequestAuctionDataClass& wanted) const {
	if (size_t(wanted.itemType) >= std::size(shownTypes))
		throw Refusal{Refusal::unreadable};
	const auto [first, last] = shownTypes[wanted.itemType];
	const int64_t page = std::max(wanted.page, 0);
	// An order type without a case sorts nothing, as all rows get NULL; then the highest number
	// comes first. `no` also keeps equal rows in a fixed order from page to page.
	return ReadOffers(request.database.Read(
	                      OFFER "WHERE " RUNS "AND " SEEN_BY_ALL "AND type BETWEEN ?3 AND ?4 " SORTED(
	                          "WHEN 1 THEN end WHEN 2 THEN sellerName WHEN 4 THEN price") "no DESC LIMIT ?7 OFFSET ?8",
	                      hidden, now, first, last, wanted.sortOrderType, wanted.sortOrder, rowsOfPage,
	                      page * rowsOfPage),
	                  now);
}

SafeList<AuctionInfoClass> Market::OwnOffers(int32_t page) const {
	return ReadOffers(request.database.Read(OFFER "WHERE account = ?1 AND " RUNS "ORDER BY no DESC LIMIT ?3 OFFSET ?4",
	                                        request.account.number, now, rowsOfPage,
	                                        std::max(page, 0) * int64_t(rowsOfPage)),
	                  now);
}

SafeList<AuctionInfoClass> Market::SimilarSales(const RequestAuctionDataClass& wanted) const {
	// Type 0 takes all sales, 1 only those of type 1, and any other number only those that are not
	// of type 1. Planned sales stay out, as their time is after now. The offset is ?7 because
	// `SORTED` takes ?5 and ?6.
	Rows rows = request.database.Read(
	    "SELECT no, type, item, stats, price, sale, seller, sellerName FROM auction WHERE hash = ?1 AND sale BETWEEN 1 "
	    "AND ?2 AND (?3 = 0 OR (type = 1) = (?3 = 1)) " SORTED(
	        "WHEN 1 THEN sale WHEN 2 THEN sellerName WHEN 4 THEN price") "sale DESC LIMIT ?4 OFFSET ?7",
	    wanted.hashCode, now, wanted.itemType, rowsOfPage, wanted.sortOrderType, wanted.sortOrder,
	    std::max(wanted.page, 0) * int64_t(rowsOfPage));
	SafeList<AuctionInfoClass> sales;
	while (rows.Next()) {
		AuctionInfoClass& sale = sales.emplace_back();
		sale.no = rows.Number(0);
		sale.itemType = eItemTypeForAuction(rows.Number(1));
		sale.itemData = rows.Text(2);
		sale.itemStats = rows.Text(3);
		sale.assetAmount = rows.Number(4);
		sale.endTime = sale.purchasedTime = TimeText(rows.Number(5));
		sale.userNo = rows.Number(6);
		sale.server = Population::ServerOf(int32_t(sale.userNo));
		sale.nickname = rows.Text(7);
		sale.state = eResultAuctionStateType::Sold;
	}
	return sales;
}

eAddAuctionResultType Market::Add(const RequestAddAuctionDataClass& offer) {
	using enum eAddAuctionResultType;
	Database& database = request.database;
	const int32_t account = request.account.number;
	const RulesTurn turn(request);
	std::optional<ItemInfo> item;
	try {
		item.emplace(Util::Deserialize<ItemInfoClass>(offer.itemData).value());
	} catch (const std::exception&) {
		return AddFailed;
	}
	if (!(item->IsJewel() || item->IsTalisman()) || item->itemQuality != eItemQuality::S || item->itemLock ||
	    item->isBinded || item->reinforceLevel != 0 || item->itemCount != 1 || offer.assetType != eAssetType::Jewel ||
	    offer.assetAmount < lowestPrice || offer.assetAmount > highestPrice ||
	    std::ranges::find(durations, offer.durationHour) == std::end(durations))
		return AddFailed;
	if (database.ReadNumber("SELECT COUNT(*) FROM auction WHERE account = ?1 AND " RUNS, account, now) >= mostOffers)
		return LimitAddCount;
	if (database.ReadNumber("SELECT COUNT(*) FROM auction WHERE account = ? AND start >= ?", account,
	                        now - now % day) >= mostOffersADay)
		return LimitTodayCount;

	const int32_t hash = Util::GetAutionItemStatsHashCode(*item);
	// Similar items differ much in what they are worth.
	double rates = 0;
	int32_t sales = 0;
	// Past prices are compared as a share of `WorthOf`, not as jewels. Say two sales went for 1.2
	// and 0.8 times theirs: the mean is 1.0, an item with a worth of 500 stays at 500, and asking
	// 600 gives a rate of 1.2. Without sales `WorthOf` alone counts.
	for (Rows rows = database.Read("SELECT item, price FROM auction WHERE hash = ? AND sale BETWEEN 1 AND ? "
	                               "ORDER BY sale DESC LIMIT ?",
	                               hash, now, comparedSales);
	     rows.Next(); sales++)
		rates += double(rows.Number(1)) / WorthOf(ItemInfo(Util::Deserialize<ItemInfoClass>(rows.Text(0)).value()));
	const double worth = WorthOf(*item) * (sales > 0 ? rates / sales : 1);
	Random& random = Game::Current().random;
	const int64_t end = now + offer.durationHour * hour;
	const int64_t sale = SaleTime(random, offer.assetAmount / worth, now, end);
	const Person buyer = Population(request).Draw(random, request.mainServer);
	// The buyer and the time are stored ahead, but `UNSOLD` holds until then. `listedBy` takes the
	// plain number, since 0 there already means settled.
	database.Do("INSERT INTO auction (seller, sellerName, account, type, hash, item, stats, price, start, end, buyer, "
	            "buyerName, sale, listedBy) VALUES (?1, ?2, ?1, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?13)",
	            account, NameOf(request, account), item->GetItemTypeForAuction(), hash, offer.itemData,
	            Util::GetAuctionItemStatsData(*item), offer.assetAmount, now, end, sale > 0 ? buyer.number : 0,
	            sale > 0 ? buyer.nickname : "", sale, request.number);
	return AddSuccess;
}

void Market::Withdraw(const RequestAddAuctionDataClass& offer) {
	// Matches the item's text exactly as `Add` stored it. Of several equal offers only the newest
	// goes.
	request.database.Do("DELETE FROM auction WHERE no = (SELECT no FROM auction WHERE account = ?1 AND item = ?3 AND "
	                    "price = ?4 AND " UNSOLD "ORDER BY no DESC LIMIT 1)",
	                    request.account.number, now, offer.itemData, offer.assetAmount);
}

int64_t Market::OldestOffer(const Request& request) {
	return request.database.ReadNumber("SELECT MIN(no) FROM auction WHERE account = ?1 AND " RUNS,
	                                   request.account.number, request.Seconds());
}

namespace {

struct Found {
	bool exists = false;
	int32_t seller = 0;
	int32_t price = 0;
	bool isVisible = false; // to all
	eResultAuctionStateType state{};
};

Found Find(const Request& request, int64_t number, int64_t now) {
	using enum eResultAuctionStateType;
	Rows rows = request.database.Read(
	    "SELECT seller, price, " SEEN_BY_ALL ", cancelled, sale, end FROM auction WHERE no = ?3", hidden, now, number);
	if (!rows.Next())
		return {};
	// The order of the tests matters: a sold offer can have ended as well, and a cancelled one may
	// still have a planned sale.
	const int64_t sale = rows.Number(4);
	return {true, int32_t(rows.Number(0)), int32_t(rows.Number(1)), rows.Number(2) != 0,
	        rows.Number(3) != 0       ? Canceled
	        : sale > 0 && sale <= now ? Sold
	        : rows.Number(5) <= now   ? Expired
	                                  : Ok};
}

} // namespace

RequestAuctionResultClass Market::Buy(int64_t number) {
	using enum eResultAuctionStateType;
	const int32_t account = request.account.number;
	const Found offer = Find(request, number, now);
	if (!offer.exists || !offer.isVisible || offer.seller == account)
		return {Error};
	if (offer.state != Ok)
		return {offer.state};
	if (request.database.ReadNumber("SELECT COUNT(*) FROM auction WHERE buyer = ? AND sale BETWEEN ? AND ?", account,
	                                now - now % day, now) >= mostPurchasesADay)
		return {LimitPurchasedCount};
	// Overwrites the buyer who was planned. The row is all that changes here; the price goes back
	// in the result.
	request.database.Do("UPDATE auction SET buyer = ?, buyerName = ?, sale = ?, boughtBy = ? WHERE no = ?", account,
	                    NameOf(request, account), now, request.number, number);
	return {Ok, eAssetType::Jewel, offer.price};
}

RequestAuctionResultClass Market::Cancel(int64_t number) {
	using enum eResultAuctionStateType;
	const Found offer = Find(request, number, now);
	if (!offer.exists)
		return {Error};
	if (offer.seller != request.account.number)
		throw Refusal{Refusal::forbidden};
	// `RequestNumber` gives -1 without a number, because 0 would leave the offer running. The
	// state returned is the one before, so `Ok` means that it has been cancelled.
	if (offer.state == Ok)
		request.database.Do("UPDATE auction SET cancelled = ? WHERE no = ?", RequestNumber(), number);
	return {offer.state};
}

// -- what waits for the player

std::vector<std::string> Market::TakeExpired() {
	std::vector<std::string> items;
	// The rows are read before they are marked, as the mark takes them out of `ITEM_WAITS`. Both
	// statements use the same `now`, so what is marked is what was read.
	Rows rows = request.database.Read("SELECT item FROM auction WHERE " ITEM_WAITS, request.account.number, now);
	while (rows.Next())
		items.push_back(rows.Text(0));
	request.database.Do("UPDATE auction SET claimed = ?3 WHERE " ITEM_WAITS, request.account.number, now,
	                    RequestNumber());
	return items;
}

std::vector<AssetInfoClass> Market::TakeProceeds() {
	std::vector<AssetInfoClass> proceeds;
	Rows rows = request.database.Read("SELECT price FROM auction WHERE " PROCEEDS_WAIT, request.account.number, now);
	while (rows.Next()) {
		AssetInfoClass& asset = proceeds.emplace_back();
		asset.assetType = eAssetType::Jewel;
		asset.amount = rows.Number(0);
	}
	request.database.Do("UPDATE auction SET claimed = ?3 WHERE " PROCEEDS_WAIT, request.account.number, now,
	                    RequestNumber());
	return proceeds;
}

void TellOfMarket(const Request& request, CheckConnectClass& reply) {
	const int64_t now = request.Seconds();
	Database& database = request.database;
	// The unnamed `Market` is made just for its constructor, which catches up. Within one hour
	// that is needed only once.
	if (database.ReadNumber("SELECT value FROM setting WHERE name = 'marketTime'") / hour < now / hour)
		Market{request};
	reply.lastAuctionNo = int32_t(database.ReadNumber(
	    "SELECT no FROM auction WHERE cancelled = 0 AND " SEEN_BY_ALL "ORDER BY no DESC LIMIT 1", hidden, now));
	reply.isAuctionItemAvailableForReturn =
	    database.ReadNumber("SELECT COUNT(*) FROM auction WHERE " ITEM_WAITS, request.account.number, now) > 0;
	reply.lastSoldAuctionNo =
	    database.ReadNumber("SELECT MAX(no) FROM auction WHERE " PROCEEDS_WAIT, request.account.number, now);
}

// Enters the function while static variables are set up; the variable is there only to make that
// run.
static const bool entered = (HeartbeatNews().push_back(&TellOfMarket), true);
