/*
 * Tests selling, withdrawing and buying on the market against a server whose replies the test
 * hands out one by one through link. An action is asked first and changes jewels, bag or letters
 * when its answer is handled, so a test can lose an answer or change the player in between. The
 * callbacks tellSold and tell gather the results in sold and answers, where an empty answer stands
 * for one that was lost or could not be carried through.
 */
#include "tests/auction/test_market.h"

#include "auction/auction_texts.h"
#include "foundation/system_popup.h"

using namespace AuctionMarket;
using enum eServerAPIType;

TEST_F(MarketTest, ACommissionFollowsPriceAndTime) {
	// The amounts fit 3, 5 and 8 percent for the durations 0, 1 and 2, with halves going to the
	// even number: 250 gives 7.5 and so 8, 350 gives 10.5 and so 10, 2'450 gives 122.5 and so 122.
	// For 100 it would be 3, but 5 is the least.
	const struct {
		int64_t price;
		size_t duration;
		int64_t commission;
	} cases[] = {{100, 0, 5}, {250, 0, 8}, {350, 0, 10}, {2'450, 1, 122}, {900'000, 2, 72'000}};
	for (const auto& [price, duration, commission] : cases)
		EXPECT_EQ(GetCommission({price, duration}), commission) << price;
}

TEST_F(MarketTest, OnlyWhatTheRulesAllowIsOffered) {
	ItemInfo& gem = PutGem();
	const auto refused = [&](const Terms& terms) { return CanSell(MyPlayer(), &gem, terms).kind; };
	EXPECT_EQ(refused({100}), eOutcome::Done);
	EXPECT_EQ(refused({99}), eOutcome::NotOffered);
	// The price itself is allowed, but its commission of 27'000 is more than the player holds; one
	// jewel more and the price is refused instead.
	EXPECT_EQ(refused({900'000}), eOutcome::NotEnoughAsset);
	EXPECT_EQ(refused({900'001}), eOutcome::NotOffered);
	EXPECT_EQ(refused({4'999, 0, eAssetType::Gold}), eOutcome::NotOffered);
	EXPECT_EQ(CanSell(MyPlayer(), nullptr, {100}), eOutcome::NotEnoughMaterial);
	gem.reinforceLevel = 1;
	EXPECT_EQ(refused({100}), eOutcome::NotEnoughMaterial);
	gem.reinforceLevel = 0;
	// The commission for 100 is 5, so 4 jewels are too few. The next step gives 5, which leaves
	// the stage as the reason to refuse.
	Jewels() = 4;
	EXPECT_EQ(refused({100}), eOutcome::NotEnoughAsset);
	Jewels() = 5;
	MyPlayer().userSaveData.rs[0] = openingStage - 1;
	EXPECT_EQ(refused({100}), eOutcome::StageLocked);
	// The stage is still too low here, so this also shows that the missing nickname is reported
	// first.
	MyPlayer().userSaveData.settingNickname = false;
	EXPECT_EQ(Sell(MyPlayer(), gem, {100}, tellSold), eOutcome::NotReached);
	EXPECT_TRUE(link.sent.empty());
	EXPECT_EQ(Jewels(), 5);
}

TEST_F(MarketTest, AnItemLeavesTheBagWhenTheServerHasIt) {
	ItemInfo& gem = PutGem();
	const std::string data = Util::Serialize(gem.ToRecord());
	ASSERT_TRUE(Sell(MyPlayer(), gem, {1'000, 1}, tellSold));
	// Without an answer neither the item nor the commission may be taken, so the same offer can be
	// made again.
	link.Answer(Fate::Lost);
	EXPECT_EQ(Mine<InventoryManager>().GetItemDataList().size(), 1u);
	EXPECT_EQ(Jewels(), 10'000);
	ASSERT_TRUE(Sell(MyPlayer(), gem, {1'000, 1}, tellSold));
	link.Answer();
	EXPECT_EQ(sold, (std::vector{eAddAuctionResultType::UnknowError, eAddAuctionResultType::AddSuccess}));
	EXPECT_TRUE(Mine<InventoryManager>().GetItemDataList().empty());
	// 5 percent of 1'000 is 50, taken once although the offer was sent twice.
	EXPECT_EQ(Jewels(), 9'950);

	const std::vector<TradedItem> own = List(true);
	ASSERT_EQ(own.size(), 1u);
	EXPECT_TRUE(own[0].isHidden);
	EXPECT_EQ(Util::Serialize(own[0].item.ToRecord()), data);
	EXPECT_EQ(CanBuy(MyPlayer(), own[0]), eOutcome::NotOffered);
	ASSERT_TRUE(Cancel(MyPlayer(), own[0], tell));
	link.Answer(Fate::Lost);
	EXPECT_TRUE(Mailed().empty());
	ASSERT_TRUE(Cancel(MyPlayer(), own[0], tell));
	link.Answer();
	ASSERT_EQ(Mailed().size(), 1u);
	EXPECT_EQ(Mailed()[0].binded, 0);
	// The offer is already gone, so the server answers Canceled and no second letter with the item
	// may come.
	ASSERT_TRUE(Cancel(MyPlayer(), own[0], tell));
	link.AnswerAll();
	using enum eResultAuctionStateType;
	EXPECT_EQ(answers, (std::vector<std::optional<eResultAuctionStateType>>{std::nullopt, Ok, Canceled}));
	EXPECT_EQ(Mailed().size(), 1u);
}

// Dismantling goes on while the server thinks.
TEST_F(MarketTest, AnOfferWithoutItsItemIsWithdrawn) {
	int popups = 0;
	Util::SystemPopupNeeded().Connect(&link, [&](const SystemPopupInfo&) { popups++; });
	for (const bool lost : {false, true}) {
		link.AnswerAll();
		ItemInfo& gem = PutGem();
		ASSERT_TRUE(Sell(MyPlayer(), gem, {1'000}, tellSold));
		// The item vanishes between the offer and its answer. The server accepts, so the game must
		// ask it to delete the offer again.
		Mine<InventoryManager>().RemoveItem(&gem);
		link.Answer();
		ASSERT_EQ(link.waiting.back().api, DeleteAuctionData);
		// Other requests may stand before the deletion, and answers are given from the front.
		while (link.waiting.front().api != DeleteAuctionData)
			link.Answer();
		link.Answer(lost ? Fate::Lost : Fate::Answered);
		// The count runs on over both rounds: 0 after the answered deletion, 1 after the lost one,
		// where the player is told.
		EXPECT_EQ(popups, lost);
	}
	// A single entry for two rounds: when the deletion was lost, no result has been reported by
	// now.
	EXPECT_EQ(sold, std::vector{eAddAuctionResultType::AddFailed});
	EXPECT_EQ(Jewels(), 10'000);
}

TEST_F(MarketTest, ABuyerPaysWhatWasShownAndKeepsTheItem) {
	std::vector<TradedItem> offers = List(false);
	ASSERT_EQ(offers.size(), 20u);
	const TradedItem& offer = offers[0];
	// The buyer pays a twentieth on top, rounded down.
	const int64_t total = offer.price + offer.price / 20;
	Jewels() = total - 1;
	EXPECT_EQ(Buy(MyPlayer(), offer, tell), eOutcome::NotEnoughAsset);
	Jewels() = total;
	ASSERT_TRUE(Buy(MyPlayer(), offer, tell));
	// The server has sold the item, but the buyer does not hear of it and pays nothing. The
	// purchase must be undone there, or the next try would find the item sold.
	link.Answer(Fate::DoneButLost);
	EXPECT_EQ(Jewels(), total);
	ASSERT_TRUE(Buy(MyPlayer(), offer, tell)) << "the server took the lost purchase back";
	link.Answer();
	EXPECT_EQ(Jewels(), 0);
	ASSERT_EQ(Mailed().size(), 1u);
	EXPECT_EQ(Mailed()[0].itemID, int32_t(offer.item.row->itemID));
	EXPECT_EQ(Mailed()[0].randomSeed, offer.item.randomSeed);
	// A bought item arrives bound, while one taken back from the market does not.
	EXPECT_EQ(Mailed()[0].binded, 1);
	Jewels() = total;
	ASSERT_TRUE(Buy(MyPlayer(), offer, tell));
	link.AnswerAll();
	using enum eResultAuctionStateType;
	EXPECT_EQ(answers, (std::vector<std::optional<eResultAuctionStateType>>{std::nullopt, Ok, Sold}));
	EXPECT_EQ(Jewels(), total);
}

// Three presses, while no answer has come yet.
TEST_F(MarketTest, WhoHasNoMoneyLeftGetsNothing) {
	std::vector<TradedItem> offers = List(false);
	std::ranges::sort(offers, {}, &TradedItem::price);
	const int64_t total = offers[0].price + GetTax(offers[0].price);
	// Enough for either of the two cheapest offers but not for both. Both pass the check, since
	// jewels go when an answer comes, and the second one then finds too few left.
	Jewels() = offers[1].price + GetTax(offers[1].price);
	for (const size_t i : {0, 1})
		ASSERT_TRUE(Buy(MyPlayer(), offers[i], tell));
	Log::SetPrinting(false);
	const int64_t held = Jewels();
	link.AnswerAll();
	EXPECT_EQ(Jewels(), held - total);
	EXPECT_EQ(Mailed().size(), 1u);
	using enum eResultAuctionStateType;
	EXPECT_EQ(answers, (std::vector<std::optional<eResultAuctionStateType>>{Ok, std::nullopt}));
	Jewels() = 1'000'000;
	ASSERT_TRUE(Buy(MyPlayer(), offers[1], tell));
	link.AnswerAll();
	EXPECT_EQ(answers.back(), Ok) << "the server took the other purchase back";

	// An offer without its commission.
	for (int i = 0; i < 3; i++)
		ASSERT_TRUE(Sell(MyPlayer(), PutGem(), {10'000}, tellSold));
	// The offers were made with plenty of jewels; now there is enough for one commission. One
	// offer stands and the other two items stay in the bag.
	Jewels() = GetCommission({10'000});
	link.AnswerAll();
	EXPECT_EQ(std::ranges::count(sold, eAddAuctionResultType::AddSuccess), 1);
	EXPECT_EQ(Jewels(), 0);
	EXPECT_EQ(Mine<InventoryManager>().GetItemDataList().size(), 2u);
	EXPECT_EQ(List(true).size(), 1u);
}

TEST_F(MarketTest, AnOfferThatMakesNoSenseIsLeftOut) {
	const auto good = Ask(RequestAuctionDataClass{0, false, 0, {}, {}, 0}).auctionDataList.at(0);
	// Six copies of a good offer, five of them spoilt in one field each, so exactly one may be
	// read.
	std::vector<AuctionInfoClass> page(6, good);
	page[1].itemData = "{}";
	page[2].itemData = "nonsense";
	page[3].assetAmount = -500;
	page[4].assetType = eAssetType::Item;
	page[5].endTime = "soon";
	Log::SetPrinting(false);
	EXPECT_EQ(TradedItem::ReadAll(page).size(), 1u);
}

TEST_F(MarketTest, TheAverageIsThatOfTheLatestTen) {
	std::vector<TradedItem> sales = List(false);
	EXPECT_EQ(GetAveragePrice({}), 0);
	// The first ten run from 100 to 1'000 and average 550; a single later one would push the
	// result far up.
	for (size_t i = 0; i < sales.size(); i++)
		sales[i].price = i < 10 ? int64_t(100 * (i + 1)) : 1'000'000;
	EXPECT_EQ(GetAveragePrice(sales), 550);
	sales.resize(3, sales[0]);
	// With fewer than ten the average is over what there is: 100, 200 and 250 make 550, and a
	// third of that is 183 without its fraction.
	sales[2].price = 250;
	EXPECT_EQ(GetAveragePrice(sales), 183);
}
