/*
 * Walks through the market's windows as a player would, pressing buttons and letting time pass,
 * and checks which window is on top and which rows it shows. Replies arrive while Wait runs, or
 * one at a time through link.Answer, so the tests can close or cover a window before its answer is
 * there. Several of them buy an item in different ways and expect the same end: the market is open
 * again with 19 of its 20 rows.
 */
#include "auction/screens/auction_filter.h"
#include "auction/screens/auction_house_item.h"
#include "auction/screens/auction_sort_bar.h"
#include "items/screens/select_item_list_view.h"
#include "tests/auction/window_test.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"

namespace {

struct MarketWindows : WindowTest {
	std::vector<AuctionHouseItem*> Rows() {
		std::vector<AuctionHouseItem*> rows = Top().FindBelow("grid")->GetAllInChildren<AuctionHouseItem>();
		// Hidden rows stay in the grid as inactive nodes, so they must be sorted out before
		// counting.
		std::erase_if(rows, [](const AuctionHouseItem* row) { return !row->Active(); });
		return rows;
	}
	void OpenMarket() {
		windows().Show(nullptr, Type::AuctionHouse);
		Wait();
	}
};

} // namespace

TEST_F(MarketWindows, ABoughtItemLeavesTheList) {
	OpenMarket();
	ASSERT_EQ(Rows().size(), 20u);
	// The trade number is kept, as the row may show another trade once the list has changed.
	const int64_t no = Rows()[3]->GetTrade()->no;
	Rows()[3]->OnClick_Buy();
	ASSERT_TRUE(windows().IsShowMessageBox(Type::PurchaseConfirmAuctionItem));
	Jewels() = 1'000'000;
	Tap("buttonBuy");
	link.Answer(Fate::Lost);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::PurchaseConfirmAuctionItem)) << "he can try again";
	Tap("buttonBuy");
	Wait(1.5f);
	ASSERT_TRUE(windows().IsShowMessageBox(Type::AuctionHouse));
	EXPECT_EQ(Mailed().size(), 1u);
	EXPECT_EQ(Rows().size(), 19u);
	EXPECT_EQ(std::ranges::count(Rows(), no, [](const auto* row) { return row->GetTrade()->no; }), 0);
}

TEST_F(MarketWindows, WhenAllOfAPageAreGoneTheNextOnesCome) {
	OpenMarket();
	const std::vector<AuctionHouseItem*> first = Rows();
	const int64_t no = first[0]->GetTrade()->no;
	// The rows are hidden without a purchase. An emptied page makes the list ask again, and since
	// the server's offers are unchanged, the same first trade returns.
	for (AuctionHouseItem* row : first)
		row->HideItem();
	Wait(0.5f);
	ASSERT_EQ(Rows().size(), 20u);
	EXPECT_EQ(Rows()[0]->GetTrade()->no, no) << "the server still has them";
}

TEST_F(MarketWindows, WhoLeavesAtOnceDoesNotSeeWhatHeBoughtForSale) {
	OpenMarket();
	Rows()[0]->OnClick_Buy();
	Jewels() = 1'000'000;
	Tap("buttonBuy");
	Wait();
	// The purchase window is closed by hand soon after the answer, before it would have gone by
	// itself.
	Tap("closeButton");
	ASSERT_TRUE(windows().IsShowMessageBox(Type::AuctionHouse));
	Wait(0.5f);
	EXPECT_EQ(Rows().size(), 19u);
}

TEST_F(MarketWindows, AnotherQuestionKeepsNoPurchaseOpen) {
	OpenMarket();
	Rows()[0]->OnClick_Buy();
	Jewels() = 1'000'000;
	Tap("buttonBuy");
	// The question comes up while the purchase is still unanswered. The purchase window has to go
	// from beneath it, so that closing the question leads straight to the market.
	Open::SimpleConfirm(nullptr, "quit?");
	Wait(1.5f);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::SimpleConfirm));
	windows().CloseMessageBox();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::AuctionHouse));
	EXPECT_EQ(Rows().size(), 19u);
}

TEST_F(MarketWindows, WhatWasBoughtUnseenLeavesTheListToo) {
	OpenMarket();
	Rows()[0]->OnClick_Buy();
	Jewels() = 1'000'000;
	Tap("buttonBuy");
	// Closed before any time has passed, so the answer comes when the purchase window is gone. The
	// market must still learn of it.
	windows().CloseMessageBox(eMessageBoxResult::Close);
	Wait();
	ASSERT_TRUE(windows().IsShowMessageBox(Type::AuctionHouse));
	Wait(0.5f);
	EXPECT_EQ(Rows().size(), 19u);
}

TEST_F(MarketWindows, AColumnSortsUpThenDownThenNotAtAll) {
	OpenMarket();
	const auto prices = [this] {
		std::vector<int64_t> list;
		for (const AuctionHouseItem* row : Rows())
			list.push_back(row->GetTrade()->price);
		return list;
	};
	// The order without sorting, to which the third press has to return.
	const std::vector<int64_t> newest = prices();
	const auto tapPrice = [this] {
		Top().FindBelow("sortBar")->GetAllInChildren<AuctionSortColumn>()[2]->OnClick_Sort();
		Wait();
	};
	tapPrice();
	EXPECT_TRUE(std::ranges::is_sorted(prices()));
	tapPrice();
	EXPECT_TRUE(std::ranges::is_sorted(prices(), std::greater()));
	tapPrice();
	EXPECT_EQ(prices(), newest);
}

TEST_F(MarketWindows, AKeptFilterIsThereNextTime) {
	// The first round leaves the last toggle alone, the second presses it; the filter may outlive
	// the window in the second round only.
	for (const bool keeps : {false, true}) {
		OpenMarket();
		windows().Show(windows().GetCurrentMessageBoxObject()->Get<iMessageBox>(), Type::SettingShowAuctionList);
		std::vector<Toggle*> toggles = Top().GetAllInChildren<Toggle>();
		toggles.at(1)->Click();
		// Pressing the chosen kind again must not undo it: the rows below are still checked to be
		// jewels.
		toggles.at(1)->Click();
		if (keeps)
			toggles.back()->Click();
		Top().Get<::Window>()->OnClick_Confirm();
		Wait();
		EXPECT_TRUE(std::ranges::all_of(Rows(), [](const auto* row) { return row->GetTrade()->item.IsJewel(); }));
		windows().CloseAll();
		OpenMarket();
		EXPECT_EQ(AuctionFilter::Get() == eShowAuctionListType::Jewel, keeps);
		windows().CloseAll();
	}
}

TEST_F(MarketWindows, WhoDoesNotAgreeToTheRulesStaysOutside) {
	// Brings the agreement up, as if this device had not been asked yet.
	Preferences::SetInt("ShowAuctionAgreement", 0);
	MyPlayer().userSaveData.createDate = Util::Now();
	OpenMarket();
	ASSERT_TRUE(windows().IsShowMessageBox(Type::AuctionAgreement));
	EXPECT_FALSE(Top().FindBelow("agreeButton")->Get<Button>()->IsEnabled());
	windows().OnClick_Cancel();
	Wait(0.3f);
	EXPECT_FALSE(windows().IsActiveMessageBox());
	OpenMarket();
	// The button starts out disabled and can be pressed after a while.
	Wait(6);
	Tap("agreeButton");
	Wait();
	EXPECT_EQ(Rows().size(), 20u);
	windows().CloseAll();
	OpenMarket();
	EXPECT_TRUE(windows().IsShowMessageBox(Type::AuctionHouse)) << "once a device";
}

TEST_F(MarketWindows, AnItemIsSoldAndTakenBack) {
	PutGem();
	OpenMarket();
	windows().Show(nullptr, Type::MyAuction);
	Wait();
	EXPECT_TRUE(Rows().empty());
	Tap("addButton");
	ASSERT_TRUE(windows().IsShowMessageBox(Type::AuctionAdd));
	windows().Show(dynamic_cast<iMessageBox*>(Top().Get<::Window>()), Type::SelectAuctionItem);
	Top().GetAllInChildren<SelectItemListViewListItem>().at(0)->OnClick_SelectItem();
	// At the shortest duration 3 percent of 2'450 is 73.5, which rounds to the 74 jewels missing
	// below.
	Top().FindBelow("priceInput")->Get<TextField>()->SetText("2450");
	Tap("listButton");
	Wait(0.3f);
	ASSERT_TRUE(windows().IsShowMessageBox(Type::MyAuction));
	EXPECT_EQ(Jewels(), 10'000 - 74);
	ASSERT_EQ(Rows().size(), 1u);
	// On the player's own board the same press asks whether to take the offer back, and the item
	// then returns by letter.
	Rows()[0]->OnClick_Buy();
	ASSERT_TRUE(windows().IsShowMessageBox(Type::SimpleConfirm));
	windows().OnClick_Confirm();
	Wait(0.5f);
	EXPECT_TRUE(Rows().empty());
	EXPECT_TRUE(Top().FindBelow("info")->Active()) << "an empty board tells nothing";
	EXPECT_EQ(Mailed().size(), 1u);
}
