/*
 * Shows the board of reported trades in two tabs, those still open to votes and those already
 * decided. Load builds the request from the tab, the duration and the sort bar, and each reply
 * passes through ReadAll into the rows. A tap on a row opens the detail window that fits the state
 * of its report, and a confirmed result from the voting window comes back through OnResult, which
 * shows the tab anew.
 */
#include "auction/auction_texts.h"
#include "auction/screens/review_window.h"
#include "auction/traded_item.h"
#include "data/qualities.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "items/screens/item_summary.h"
#include "ui/cell_list.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"
#include "ui/motifs.h"
#include "ui/one_by_one.h"
#include "ui/window_entry.h"

#include <stdexcept>

using enum eAuctionOrderType;

namespace {

constexpr const char* helpShown = "ShowAuctionReportHelp";

// The row needs both halves: the item for its ground and summary, the report for its time, votes
// and verdict.
struct ReportedItem {
	AuctionReportItemInfoClass report;
	ItemInfo item;
};

// Each report is read under a guard of its own, so that one bad entry costs just its own row. If
// the second of three has an unreadable time, the list holds the first and the third.
std::vector<ReportedItem> ReadAll(const SafeList<AuctionReportItemInfoClass>& reports) {
	std::vector<ReportedItem> list;
	for (const AuctionReportItemInfoClass& report : reports)
		Log::Guard(
		    [&] {
			    // The row later hands this time to GetRecentlyTime, so it is tested before the
			    // report gets into the list.
			    if (!Util::TryDateTimeParse(report.time))
				    throw std::invalid_argument("its time makes no sense");
			    list.push_back({report, TradedItem::ReadItem(report.itemData)});
		    },
		    [] { return "a reported item"; });
	return list;
}

} // namespace

// A reported item, and what others think of the report. The vote of this player stands out.
class AuctionReportItem : public Component {
public:
	void Init(const ReportedItem& shown) {
		const AuctionReportItemInfoClass& report = shown.report;
		ground->SetName(Util::GetQualityPicture("row", shown.item.itemQuality));
		summary->Show(ItemInfo(shown.item));
		time->SetText(Util::GetRecentlyTime(report.time));
		ShowCount(*agree, report.agreeCount, report.myVoteState == eMyVoteState::SetAgreed);
		ShowCount(*disagree, report.disagreeCount, report.myVoteState == eMyVoteState::SetDisgreed);
		// An open report shows no verdict; a processed one gets a green check if sanctions
		// followed and a grey minus if not.
		sanctions->SetActive(report.processed);
		sanctions->SetName(report.sanctions ? "btn_icon_check" : "btn_icon_minus");
		sanctions->color = report.sanctions ? Color{0, 1, 32 / 255.0f, 1} : Color{0.56f, 0.56f, 0.56f, 1};
	}
	void Forget() { clicked.DisconnectAll(); }

	void OnClick_Detail() { clicked(); }
	Signal<> clicked;

private:
	static void ShowCount(Label& label, int32_t count, bool isOwn) {
		// Channels are fractions of 255, so the player's own vote is the orange 255, 165, 0.
		constexpr Color own{1, 165 / 255.0f, 0, 1}, usual{1, 207 / 255.0f, 144 / 255.0f, 1};
		label.SetText(Util::GetTimesText(count));
		label.SetColor(isOwn ? own : usual);
	}

	Ref<Sprite> ground;
	Ref<ItemSummary> summary;
	Ref<Label> time;
	Ref<Label> agree;
	Ref<Label> disagree;
	Ref<Sprite> sanctions;
	BIND(AuctionReportItem, ground, summary, time, agree, disagree, sanctions)
	HANDLERS(AuctionReportItem, OnClick_Detail)
};

// The board of reported trades: those that players can still judge, and those that were decided.
class AuctionReport : public ReviewWindow {
public:
	void Show() {
		Begin({"진행 중 신고 내역", "처리 완료 내역"});
		if (Preferences::GetInt(helpShown) != 0)
			return;
		// Stored in the preferences, so the help opens by itself just once; the button still opens
		// it at will.
		Preferences::SetInt(helpShown, 1);
		OnClick_Help();
	}

	void OnClick_Help() {
		Open::SimpleOK(this,
		               Format("{0}\r\n\r\n{1}",
		                      Locale::Text("의심스러운 경매건에 대한 유저들의 신고 목록을 볼 수 있으며, 신고건에 대해 "
		                                   "다른 유저들이 동의 여부를 표현할 수 있습니다."),
		                      Locale::Text("신고 내용에 대한 유저들의 동의가 많은 내용은 관리자에 의해 최종 검토되며 "
		                                   "계정 블럭 등의 제재 적용 내용은 처리 완료 내역에서 확인 할 수 있습니다.")));
	}

	// A vote has changed the board.
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) override {
		// The help names this window as its owner too, so the type is tested before the list is
		// loaded again.
		if (type == eMessageBoxType::OngoingReportAuctionItemDetailView && result == eMessageBoxResult::Confirm)
			ShowTab();
	}

private:
	// Index 1 is the second title given to Begin. The columns, the empty text and the request all
	// follow from it, so the order of the titles matters.
	bool IsProcessed() const { return menuTabIndex == 1; }

	std::vector<AuctionSortBar::Column> GetColumns() const override {
		if (IsProcessed())
			return {{Sanctions, "제재"}, {ReportDate, "처리일"}, {AgreeCount, "동의"}, {DisagreeCount, "비동의"}};
		return {{ReportDate, "신고일"}, {AgreeCount, "동의"}, {DisagreeCount, "비동의"}};
	}

	void Load() override {
		emptyText = Locale::Text(IsProcessed() ? "관리자에 의해 처리 된 경매 신고 내역이 없습니다."
		                                       : "의심스러운 경매 건에 관한 신고 내역이 없습니다.");
		RequestAuctionReportDataClass request;
		request.requestProcessedData = IsProcessed();
		request.duration = GetDuration();
		sortBar->Sort(request);
		ShowPages(request, [this](const AuctionReportItemDataClass& reply) {
			std::vector<Ref<Node>> nodes;
			rows.Show(grid.Get(), ReadAll(reply.dataList), [&](AuctionReportItem& row, const ReportedItem& item) {
				row.Forget();
				row.Init(item);
				// Number and state are copied into the handler, because item refers to the list
				// made by ReadAll, which is gone by the time of a tap.
				row.clicked.Connect(this, [this, no = item.report.no, isOver = item.report.processed] {
					if (isOver)
						Open::ProcessedReportAuctionItemDetailView(this, no);
					else
						Open::OngoingReportAuctionItemDetailView(this, no);
				});
				nodes.emplace_back(row.GetNode());
			});
			OneByOne::Play(*grid, std::move(nodes), 0.04f);
			// Counts the entries of the reply and not the rows, so reports that ReadAll left out
			// are counted too.
			return CountRows(reply.dataList);
		});
	}

	CellList<AuctionReportItem> rows{"AuctionReportItem"};
	BIND(AuctionReport)
	HANDLERS(AuctionReport, OnClick_Help)
};

static void ShowSample(int tab) {
	// Otherwise Show could open the help, and the search for the tabs below might meet that window
	// instead of the board.
	Preferences::SetInt(helpShown, 1);
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::AuctionReport);
	if (tab > 0)
		windows.GetCurrentMessageBoxObject()->GetAllInChildren<TabControlItem>().at(size_t(tab))->OnClick_Tab();
}
static const auto entry = WindowOf<AuctionReport>(eMessageBoxType::AuctionReport).Sample([] { ShowSample(0); });
static const bool processed = Motifs::Add("AuctionReportProcessed", &ShowSample, 1);
