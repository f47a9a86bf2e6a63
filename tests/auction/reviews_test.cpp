/*
 * Tests the windows for finished trades, traders and reported trades, and the reports and votes
 * made there. Some tests ask the server directly with Ask, either to find a trade to work on or to
 * compare its data with what a window shows. Others put a changed reply into link.replies before
 * the window opens, so that it meets data the server would not normally send.
 */
#include "auction/trade_reports.h"
#include "tests/auction/window_test.h"
#include "ui/doors/auction.h"
#include "ui/tabs.h"
#include "ui/toast.h"

namespace {

struct ReviewTest : WindowTest {
	// How many rows of this class the open window shows.
	int Rows(const char* name) {
		int count = 0;
		// Rows are known by the name of their button's node. Inactive ones do not count, as a list
		// may keep them for later.
		Top().ForEach<Button>(
		    [&](const Button& row) { count += row.GetNode()->name == name && row.GetNode()->Active(); });
		return count;
	}
	void OpenWindow(Type type) {
		windows().Show(nullptr, type);
		Wait();
		// A window may open with its help on top, which would hide the rows and tabs from Top.
		if (windows().IsShowMessageBox(Type::SimpleOK))
			windows().CloseMessageBox(); // the help
	}
	void TapTab(size_t tab) {
		Top().GetAllInChildren<TabControlItem>().at(tab)->OnClick_Tab();
		Wait();
	}
	int64_t AnyTrade() {
		RequestAuctionReviewSalesCompletedDataClass request;
		request.duration = 30;
		return Ask(request).dataList.at(0).no;
	}
};

} // namespace

TEST_F(ReviewTest, TradesAndTradersShareOneList) {
	OpenWindow(Type::AuctionReview);
	TapTab(5); // the longest period
	EXPECT_GT(Rows("AuctionReviewSoldItem"), 0);
	// Both kinds are shown in the same list, so after the change no row of the first kind may stay
	// active.
	TapTab(1);
	TapTab(5);
	EXPECT_EQ(Rows("AuctionReviewSoldItem"), 0);
	EXPECT_GT(Rows("AuctionReviewCountContentItem"), 0);
}

TEST_F(ReviewTest, AnOldTraderDoesNotAnswerForTheNext) {
	Open::AuctionDetailReview(nullptr, PlayerKey{1, 100'001});
	// Opened before the game has run on, so an answer about the first trader can still arrive when
	// the window belongs to the second. It must not disturb that one.
	Open::AuctionDetailReview(nullptr, PlayerKey{1, 100'002});
	Wait(0.5f);
	EXPECT_TRUE(windows().IsShowMessageBox(Type::AuctionDetailReview));
}

TEST_F(ReviewTest, ARowWithoutATimeIsLeftOut) {
	RequestAuctionReportDataClass board;
	board.duration = 30;
	auto reports = Ask(board);
	// One time is made unreadable and the whole reply is kept for the window, which should then
	// show one row fewer than the reply holds.
	reports.dataList.at(0).time = "soon";
	link.replies[eServerAPIType::RequestAuctionReportDataList] = Util::Serialize(reports);
	RequestAuctionVendors wanted;
	wanted.duration = 30;
	auto sellers = Ask(wanted);
	sellers.auctionReviewDataList.at(0).updateDate = "soon";
	link.replies[eServerAPIType::GetAuctionSalesVendorCountDataList] = Util::Serialize(sellers);

	Log::SetPrinting(false);
	OpenWindow(Type::AuctionReport);
	EXPECT_EQ(Rows("AuctionReportItem"), int(reports.dataList.size()) - 1);
	OpenWindow(Type::AuctionReview);
	TapTab(1);
	EXPECT_EQ(Rows("AuctionReviewCountContentItem"), 19);
}

TEST_F(ReviewTest, ATradeIsReportedOnce) {
	const int64_t trade = AnyTrade();
	std::vector<eReportAuctionItemResultType> results;
	const auto report = [&] {
		const Outcome asked = TradeReports::Report(MyPlayer(), {trade, {}, "It looks wrong."}, [&](const auto* answer) {
			// A lost answer comes as null and leaves no result.
			if (answer)
				results.push_back(answer->result);
		});
		link.AnswerAll();
		return asked.kind;
	};
	MyPlayer().userSaveData.settingNickname = false;
	EXPECT_EQ(report(), eOutcome::NotReached);
	MyPlayer().userSaveData.settingNickname = true;
	// One stage below the 50 that reporting needs.
	MyPlayer().userSaveData.rs[0] = 49;
	EXPECT_EQ(report(), eOutcome::StageLocked);
	MyPlayer().userSaveData.rs[0] = 50;
	EXPECT_EQ(report(), eOutcome::Done);
	// Asking is allowed a second time, so the outcome is the same; it is the server's answer that
	// tells of the repetition. The two refusals before brought no answer, which leaves two
	// results.
	EXPECT_EQ(report(), eOutcome::Done);
	using enum eReportAuctionItemResultType;
	EXPECT_EQ(results, (std::vector{Ok, AlreadyReportedByMe}));
}

TEST_F(ReviewTest, ALostReportCanBeSentAgain) {
	Open::ReportAuctionItem(nullptr, AnyTrade());
	Wait();
	Tap("reportButton");
	// A lost report must give the button back, or the player could not try again.
	link.Answer(Fate::Lost);
	EXPECT_TRUE(Top().FindBelow("reportButton")->Get<Button>()->IsEnabled());
	Tap("reportButton");
	Wait();
	ASSERT_TRUE(windows().IsShowMessageBox(Type::SimpleOK));
	windows().CloseMessageBox();
	Wait();
	EXPECT_FALSE(windows().IsActiveMessageBox()) << "the window goes with the thanks";
}

TEST_F(ReviewTest, AVoteCountsOnceAndShowsOnTheBoard) {
	RequestAuctionReportDataClass request;
	request.duration = 30;
	// A copy, so that the count from before the vote is there to compare with.
	const AuctionReportItemInfoClass report = Ask(request).dataList.at(0);
	Open::OngoingReportAuctionItemDetailView(nullptr, report.no);
	Wait();
	Tap("agreeButton");
	Wait();
	EXPECT_FALSE(Top().FindBelow("agreeButton")->Get<Button>()->IsEnabled());
	// Asked anew, so this checks what the server has stored and not just the window's own state.
	EXPECT_EQ(Ask(request).dataList.at(0).myVoteState, eMyVoteState::SetAgreed);
	EXPECT_EQ(Ask(request).dataList.at(0).agreeCount, report.agreeCount + 1);
}
