/*
 * Plays an auction house against a running test server: a client lists gems, buys, cancels and
 * claims, while the tests move the server's clock so that simulated buyers and sellers can act.
 * Items travel inside requests as serialized records, and replies are parsed back and compared.
 * What a client does on the market stays pending until it saves; loading instead of saving takes
 * it back, as when the game dies. Most tests therefore repeat a step after a load and again after
 * a save, and the order of these calls is what they check.
 */
#include "auction/auction_records.h"
#include "engine/random.h"
#include "items/auction_stats.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "net/heartbeat_records.h"
#include "server/control.h"
#include "tests/world/world_test.h"

#include <set>

namespace {

// GoogleTest builds a new fixture for each test, so each one starts with this save and with a
// random built from 3, whatever the tests before it have drawn.
struct WorldMarket : WorldTest {
	WorldMarket() { SaveAs(client, 100); }

	// Only fills in the request; nothing is sent until it goes through Ask or Send. The type is
	// taken from the item itself, so that it agrees with the serialized record. The 72 hours are
	// why later tests move the clock by 73 to see an offer run out.
	static RequestAddAuctionDataClass Offer(const ItemInfo& item, int32_t price) {
		RequestAddAuctionDataClass offer;
		offer.itemType = item.GetItemTypeForAuction();
		offer.itemData = Util::Serialize(item.ToRecord());
		offer.durationHour = 72;
		offer.assetAmount = price;
		return offer;
	}
	ItemInfo Gem() { return ItemData::GetRandomJewel(random, eItemQuality::S); }
	// Pages count from 0. Without further arguments all types are listed and the order is left at
	// its zero value.
	SafeList<AuctionInfoClass> Page(int32_t page, eShowAuctionListType type = eShowAuctionListType::All,
	                                eAuctionOrderType order = {}, eSortOrder direction = {}) {
		return Ask(RequestAuctionDataClass{page, false, int32_t(type), order, direction, 0}).auctionDataList;
	}
	// The second field, true here and false in Page, narrows the list to the client's own offers,
	// whatever their state: it shows them even while they are still waiting to go on the market.
	SafeList<AuctionInfoClass> Own() { return Ask(RequestAuctionDataClass{0, true, 0, {}, {}, 0}).auctionDataList; }
	CheckConnectClass Beat() {
		return Util::Deserialize<CheckConnectClass>(client.Call(eServerAPIType::CheckConnect).text).value();
	}
	// For answers that carry a state. A request the server refuses with an HTTP status has to be
	// checked with Status instead.
	eResultAuctionStateType Act(eRequestAuctionStateType act, int64_t number) {
		return Ask(RequestAuctionClass{act, number}).resultAuctionState;
	}
	// Claiming hands the items over but does not settle them: after a load the same claim brings
	// them again, and only a save ends that.
	size_t ClaimItems() {
		return Util::Deserialize<MyAuctionReturnItemClass>(client.Call(eServerAPIType::RequestReturnMyAuctionItem).text)
		    ->items.size();
	}
	std::vector<AssetInfoClass> ClaimProceeds() {
		return Util::Deserialize<AssetDataInfoClass>(client.Call(eServerAPIType::RequestClaimMySoldAuctionProfit).text)
		    ->assets;
	}
	// An ASSERT returns from the function it stands in, which is why this one is void. After a
	// failed save the calling test still goes on.
	void Save() { ASSERT_EQ(client.Save({{0, ""}}), 200); }

	Random random{3};
};

} // namespace

TEST_F(WorldMarket, IsFullFromTheFirstDay) {
	std::set<int64_t> seen;
	int32_t pages = 0;
	// Walks on until a page comes back empty. With 250 offers, pages 0 to 11 hold 20 each, page 12
	// holds 10 and page 13 ends the loop.
	for (auto page = Page(0); !page.empty(); page = Page(++pages)) {
		// A page with fewer than 20 offers is allowed only at the end. The page after it is asked
		// for only when this one is short.
		EXPECT_TRUE(page.size() == 20 || Page(pages + 1).empty());
		for (const AuctionInfoClass& offer : page) {
			EXPECT_TRUE(seen.insert(offer.no).second);
			const ItemInfo item(Util::Deserialize<ItemInfoClass>(offer.itemData).value());
			EXPECT_EQ(item.itemQuality, eItemQuality::S);
			EXPECT_EQ(item.GetItemTypeForAuction(), offer.itemType);
			EXPECT_TRUE(offer.assetAmount >= 100 && offer.assetAmount <= 900'000);
			EXPECT_FALSE(offer.nickname.empty());
		}
	}
	EXPECT_GE(seen.size(), 200u);
	EXPECT_LE(seen.size(), 450u);
	// The set is ordered, so its last element is the highest number seen, and the heartbeat must
	// name that same offer.
	EXPECT_EQ(*seen.rbegin(), Beat().lastAuctionNo);

	const auto byPrice = [](const AuctionInfoClass& offer) { return offer.assetAmount; };
	const auto cheap = Page(0, eShowAuctionListType::Jewel, eAuctionOrderType::Price, eSortOrder::Asc);
	EXPECT_TRUE(std::ranges::is_sorted(cheap, {}, byPrice));
	const auto dear = Page(0, eShowAuctionListType::TalismanRed, eAuctionOrderType::Price, eSortOrder::Desc);
	EXPECT_TRUE(std::ranges::is_sorted(dear, std::greater(), byPrice));
	EXPECT_TRUE(std::ranges::all_of(
	    dear, [](const auto& offer) { return offer.itemType == eItemTypeForAuction::TalismanRed; }));
	const int64_t newest = *seen.rbegin();
	// Others go on offering while the client does nothing, so the number in the heartbeat has to
	// rise.
	server.clock.Advance(6 * hour);
	EXPECT_GT(Beat().lastAuctionNo, newest);
}

TEST_F(WorldMarket, SellsForThePlayerOnce) {
	const ItemInfo gem = Gem();
	ASSERT_EQ(Ask(Offer(gem, 100)).result, eAddAuctionResultType::AddSuccess);
	ASSERT_EQ(Own().size(), 1u);
	EXPECT_EQ(Own()[0].state, eResultAuctionStateType::StandByToAuction);
	client.Load(); // the game died before its save, and has the item still
	// The offer was not saved, so the load has removed it. Otherwise the gem would exist twice,
	// once in the game and once on the market.
	EXPECT_TRUE(Own().empty());

	ASSERT_EQ(Ask(Offer(gem, 100)).result, eAddAuctionResultType::AddSuccess);
	Save();
	// By now the saved offer has left StandByToAuction and can be seen by others, at the top of
	// the first page.
	server.clock.Advance(301);
	const AuctionInfoClass own = Own().at(0);
	EXPECT_EQ(own.state, eResultAuctionStateType::Bids);
	EXPECT_EQ(Page(0)[0].no, own.no);
	EXPECT_EQ(Act(eRequestAuctionStateType::Purchase, own.no), eResultAuctionStateType::Error) << "it is his own";
	// 100 is the lowest price the server accepts, so a gem of quality S finds a buyer within these
	// hours.
	server.clock.Advance(7 * hour);
	EXPECT_EQ(Beat().lastSoldAuctionNo, own.no);
	ASSERT_EQ(ClaimProceeds().size(), 1u);
	// A load in place of a save: the profit claimed just before must be paid out again, or the
	// player would lose it.
	client.Load();
	const auto proceeds = ClaimProceeds();
	ASSERT_EQ(proceeds.size(), 1u);
	EXPECT_EQ(proceeds[0].amount, 100);
	Save();
	// After the save nothing is left to claim, and the heartbeat says so with 0.
	EXPECT_EQ(Beat().lastSoldAuctionNo, 0);
	EXPECT_TRUE(ClaimProceeds().empty());
	const auto sold = Ask(RequestAuctionItemInfoClass{own.no});
	EXPECT_EQ(sold.sellerUserNo, client.userNo);
	EXPECT_FALSE(sold.buyerNickname.empty());
}

TEST_F(WorldMarket, ReturnsWhatIsTooDear) {
	const ItemInfo gem = Gem();
	ASSERT_EQ(Ask(Offer(gem, 900'000)).result, eAddAuctionResultType::AddSuccess);
	Save();
	// One hour beyond the 72 of the offer. At the highest price allowed nobody has bought the gem,
	// so it waits to be returned.
	server.clock.Advance(73 * hour);
	EXPECT_TRUE(Beat().isAuctionItemAvailableForReturn);
	EXPECT_EQ(ClaimItems(), 1u);
	client.Load();
	EXPECT_EQ(ClaimItems(), 1u);
	Save();
	EXPECT_EQ(ClaimItems(), 0u);
	EXPECT_FALSE(Beat().isAuctionItemAvailableForReturn);
}

// The purchase was answered with Ok but was not followed by a save, and then the buyer's account
// is deleted. The gem must not vanish with him: once the offer has run out, the seller gets it
// back.
TEST_F(WorldMarket, ReturnsWhatABuyerHadNotSavedWhenHeLeft) {
	ASSERT_EQ(Ask(Offer(Gem(), 900'000)).result, eAddAuctionResultType::AddSuccess);
	Save();
	server.clock.Advance(301);
	TestClient buyer(server, "buyer");
	SaveAs(buyer, 100);
	// Own asks as the fixture's client, the seller, while the purchase has to go out through Send,
	// because Act would speak for the seller too.
	const RequestAuctionClass purchase{eRequestAuctionStateType::Purchase, Own().at(0).no};
	EXPECT_EQ(Util::Deserialize<RequestAuctionResultClass>(Send(buyer, purchase).text)->resultAuctionState,
	          eResultAuctionStateType::Ok);
	EXPECT_EQ(buyer.Call(eServerAPIType::DeleteAccount).status, 200);
	server.clock.Advance(73 * hour);
	EXPECT_EQ(ClaimItems(), 1u);
}

TEST_F(WorldMarket, TheControlPageEndsOffers) {
	Control control(*server.server);
	// Puts together a request such as {"act":"sale","account":7}, with the account as a bare
	// number, and gives back only the status.
	const auto end = [&](const std::string& act) {
		return control.Do("world", R"({"act":")" + act + R"(","account":)" + std::to_string(client.userNo) + "}")
		    .status;
	};
	EXPECT_EQ(end("sale"), 404) << "nothing is for sale";
	// Two offers, one for each way of ending. The second "expiry" then finds none left and gets
	// 404.
	for (int i = 0; i < 2; i++)
		ASSERT_EQ(Ask(Offer(Gem(), 900'000)).result, eAddAuctionResultType::AddSuccess);
	Save();
	EXPECT_EQ(end("sale"), 200);
	EXPECT_EQ(end("expiry"), 200);
	EXPECT_EQ(end("expiry"), 404);
	// A second later the offer ended by sale has brought its profit and the one ended by expiry
	// has brought its gem back.
	server.clock.Advance(1);
	EXPECT_EQ(ClaimProceeds().size(), 1u);
	EXPECT_EQ(ClaimItems(), 1u);
}

TEST_F(WorldMarket, LetsThePlayerBuyAndCancel) {
	using enum eResultAuctionStateType;
	using enum eRequestAuctionStateType;
	const AuctionInfoClass offer = Page(0)[0];
	const RequestAuctionResultClass bought = Ask(RequestAuctionClass{Purchase, offer.no});
	EXPECT_EQ(bought.resultAuctionState, Ok);
	EXPECT_EQ(bought.assetAmount, offer.assetAmount);
	// A purchase blocks the offer at once, even for the one who made it and before he has saved.
	EXPECT_EQ(Act(Purchase, offer.no), Sold);
	client.Load();
	EXPECT_EQ(Act(Purchase, offer.no), Ok) << "it was back on the market";
	Save();
	// The same load as before, but now after a save, so the purchase stands and the offer does not
	// come back.
	client.Load();
	EXPECT_EQ(Act(Purchase, offer.no), Sold);
	EXPECT_EQ(Act(Purchase, 999'999'999), Error);
	// Cancelling somebody else's offer is refused with a status and not with an auction state,
	// hence Status.
	EXPECT_EQ(Status(RequestAuctionClass{Cancel, Page(0)[0].no}), 403);

	ASSERT_EQ(Ask(Offer(Gem(), 50'000)).result, eAddAuctionResultType::AddSuccess);
	Save();
	const int64_t own = Own().at(0).no;
	EXPECT_EQ(Act(Cancel, own), Ok);
	EXPECT_EQ(Act(Cancel, own), Canceled);
	// The cancellation was not saved, so the load revives the offer and it can be cancelled a
	// second time.
	client.Load();
	EXPECT_EQ(Own().size(), 1u) << "it runs on";
	EXPECT_EQ(Act(Cancel, own), Ok);
	Save();
	// Well past the end of the offer. A cancelled and saved offer must bring neither a gem nor
	// money, since the player had the gem back when he cancelled.
	server.clock.Advance(100 * hour);
	EXPECT_EQ(ClaimItems(), 0u);
	EXPECT_TRUE(ClaimProceeds().empty());

	// The first page is fetched anew each time, as the offer bought last can't be bought again.
	// Twenty purchases go through and the next one meets the limit; the one saved more than 100
	// hours earlier does not count towards it.
	for (int i = 0; i < 20; i++)
		EXPECT_EQ(Act(Purchase, Page(0)[0].no), Ok) << i;
	EXPECT_EQ(Act(Purchase, Page(0)[0].no), LimitPurchasedCount);
}

TEST_F(WorldMarket, PaysForQualityAndNotForJunk) {
	// The mean rating over the gem's stat lines. GetStatRatingString gives text, so it is read
	// back as a number; a gem without lines would divide by zero.
	const auto rating = [](const ItemInfo& gem) {
		float sum = 0;
		for (const StatAddInfo& line : gem.GetStatAddList())
			sum += std::stof(gem.GetStatRatingString(line.statType));
		return sum / float(gem.GetStatAddList().size());
	};
	std::vector<ItemInfo> gems;
	for (int i = 0; i < 300; i++)
		gems.push_back(Gem());
	std::ranges::sort(gems, {}, rating);
	// Takes from both ends of the sorted list: gems 0 to 4 are the worst and 299 down to 295 the
	// best. That makes ten offers at one price, as many as a player may have at once.
	for (size_t i = 0; i < 5; i++)
		for (const ItemInfo& gem : {gems[i], gems[gems.size() - 1 - i]})
			ASSERT_EQ(Ask(Offer(gem, 1'000)).result, eAddAuctionResultType::AddSuccess);
	Save();
	server.clock.Advance(10 * hour);
	EXPECT_EQ(ClaimProceeds().size(), 5u) << "they are worth thousands";
	server.clock.Advance(72 * hour);
	// The five sold gems were claimed above and no load has come between, so 0 means that the poor
	// ones found no buyer in the rest of their 72 hours. They come back as items.
	EXPECT_EQ(ClaimProceeds().size(), 0u);
	EXPECT_EQ(ClaimItems(), 5u);
}

TEST_F(WorldMarket, TakesOnlyWhatCanBeTraded) {
	ItemInfo bound = Gem(), strong = Gem(), locked = Gem();
	bound.isBinded = true;
	strong.reinforceLevel = 1;
	locked.itemLock = true;
	// The copies are made before anything is changed, so each of the three requests differs from a
	// good one in a single field.
	RequestAddAuctionDataClass shortOffer = Offer(Gem(), 1'000), gold = shortOffer, broken = shortOffer;
	shortOffer.durationHour = 1;
	gold.assetType = eAssetType::Gold;
	// JSON that breaks off after its first key.
	broken.itemData = "{\"0\":";
	// Each of the ten has one thing wrong: the item's state, its quality or kind, a price one
	// below 100 or one above 900'000, or a field of the request.
	for (const RequestAddAuctionDataClass& offer : {Offer(bound, 1'000), Offer(strong, 1'000), Offer(locked, 1'000),
	                                                Offer(ItemData::GetRandomJewel(random, eItemQuality::A), 1'000),
	                                                Offer(ItemData::GetRandomWeapon(random, eItemQuality::S), 1'000),
	                                                Offer(Gem(), 99), Offer(Gem(), 900'001), shortOffer, gold, broken})
		EXPECT_EQ(Ask(offer).result, eAddAuctionResultType::AddFailed);
	// Ten offers still fit after the ten refusals, so a refused offer does not use up a place.
	for (int i = 0; i < 10; i++)
		EXPECT_EQ(Ask(Offer(Gem(), 900'000)).result, eAddAuctionResultType::AddSuccess);
	EXPECT_EQ(Ask(Offer(Gem(), 900'000)).result, eAddAuctionResultType::LimitAddCount);
	RequestDeleteAuctionData last;
	// Assigning through the base reference copies only the fields of the add request and leaves
	// those that the delete request adds as they were. The next line replaces the item with one
	// that is really on the market.
	static_cast<RequestAddAuctionDataClass&>(last) = Offer(Gem(), 900'000);
	last.itemData = Own().at(0).itemData;
	EXPECT_EQ(Status(last), 200);
	EXPECT_EQ(Own().size(), 9u);
}

TEST_F(WorldMarket, TradesCanBeReviewedAndReported) {
	RequestAuctionReviewSalesCompletedDataClass wanted;
	wanted.duration = 30;
	const auto trades = Ask(wanted).dataList;
	ASSERT_EQ(trades.size(), 20u);
	EXPECT_TRUE(std::ranges::is_sorted(trades, std::greater(), &AuctionReviewSoldItemInfoClass::purchasedTime));
	const ItemInfo item(Util::Deserialize<ItemInfoClass>(trades[0].itemData).value());
	// The client works out the type code and the hash of the stats from the item. The trade the
	// item came from must be the first one found, so server and client have to compute both alike.
	RequestRecentlyAuctionData similar;
	similar.itemType = int32_t(Util::GetItemTypeCodeForSearchAuction(item));
	similar.hashCode = Util::GetAutionItemStatsHashCode(item);
	const auto sales = Ask(similar).auctionDataList;
	ASSERT_FALSE(sales.empty());
	EXPECT_EQ(sales[0].no, trades[0].no);

	const auto sellers = Ask(RequestAuctionVendors()).auctionReviewDataList;
	ASSERT_EQ(sellers.size(), 20u);
	EXPECT_EQ(Ask(RequestAuctionBuyers()).auctionReviewDataList.size(), 20u);
	RequestAuctionReviewDetailData trader;
	trader.mainServer = sellers[0].server;
	trader.userNo = int32_t(sellers[0].userNo);
	const auto detail = Ask(trader);
	// The list of sellers and the page of a single trader must count the same sales.
	EXPECT_EQ(detail.totalSoldCount, sellers[0].totalCount);
	ASSERT_FALSE(detail.auctionSoldDataList.empty());
	EXPECT_NE(detail.auctionSoldDataList[0].userNo, sellers[0].userNo) << "rows name the other side";

	RequestAuctionReportDataClass board;
	const auto open = Ask(board).dataList;
	ASSERT_FALSE(open.empty());
	board.requestProcessedData = true;
	const auto closed = Ask(board).dataList;
	ASSERT_EQ(closed.size(), 20u);
	board.duration = 2;
	EXPECT_FALSE(Ask(board).dataList.empty()) << "the days since a report was decided count, not those since it came";
	RequestReportAuctionItemInfo report;
	report.no = closed[0].no;
	EXPECT_FALSE(Ask(report).processedComment.empty());
	report.no = open[0].no;
	ASSERT_TRUE(Ask(report).canVote);
	EXPECT_EQ(Ask(RequestAuctionReportItemAgreeClass{report.no, 0, true}).result, eVoteReportAuctionItemResultType::Ok);
	// A vote can't be changed: the answer names the first vote, although this one says the
	// opposite.
	EXPECT_EQ(Ask(RequestAuctionReportItemAgreeClass{report.no, 0, false}).result,
	          eVoteReportAuctionItemResultType::AlreadyAgreed);
	EXPECT_FALSE(Ask(report).canVote);
	// The row was read before the vote, so the report must now show one more.
	EXPECT_EQ(Ask(report).agreedCount, open[0].agreeCount + 1);

	// Accusations and judgements follow from what happened.
	int32_t sanctions = 0;
	// The board still asks for processed reports. Only these have a verdict to compare with the
	// trade.
	board.duration = 0;
	for (board.page = 0; board.page < 6; board.page++)
		for (const AuctionReportItemInfoClass& row : Ask(board).dataList) {
			report.no = row.no;
			const ReportAuctionItemDetailInfoClass accused = Ask(report);
			// Seconds from the start of the offer to its sale. Sold after 120 seconds it must have
			// been punished as a transfer between accounts, after exactly 300 it must not.
			const int64_t seconds =
			    server->GetDatabase().ReadNumber("SELECT sale - start FROM auction WHERE no = ?", accused.auctionNo);
			EXPECT_EQ(row.sanctions, seconds < 300) << accused.comment;
			EXPECT_EQ(accused.reasonType == eReportAuctionReasonType::TransferAssetBetweenAccount, row.sanctions);
			EXPECT_EQ(accused.comment.find('{'), std::string::npos);
			sanctions += row.sanctions;
		}
	// Empty pages would pass the loop without a single check. This makes sure that it met real
	// cases.
	EXPECT_GE(sanctions, 10);

	// The last of the 20 rows sorted by time, so the oldest trade on the page.
	const int64_t trade = trades[19].no;
	EXPECT_EQ(Ask(ReportAuctionItemInfoClass{trade, {}, "odd"}).result, eReportAuctionItemResultType::Ok);
	EXPECT_EQ(Ask(ReportAuctionItemInfoClass{trade, {}, "odd"}).result,
	          eReportAuctionItemResultType::AlreadyReportedByMe);
	// Only finished trades can be reported, and this offer is still on the market.
	EXPECT_EQ(Status(ReportAuctionItemInfoClass{Page(0)[0].no, {}, ""}), 404);
	EXPECT_EQ(Status(ReportAuctionItemInfoClass{trade, {}, std::string(501, 'a')}), 400);
	// Three days later the report has been decided, which outweighs the fact that this player made
	// it.
	server.clock.Advance(3 * day);
	EXPECT_EQ(Ask(ReportAuctionItemInfoClass{trade, {}, "odd"}).result, eReportAuctionItemResultType::AlreadyProcessed);
}
