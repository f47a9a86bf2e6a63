/*
 * Lets a player report one auction trade: it loads the trade, takes a reason and a comment, and
 * sends them to the server. Show stores the auction number, resets the form and asks for the sale,
 * which TakeTrade displays before it frees the report button. OnClick_Report sends the form and
 * locks the button, Tell turns the answer into a message, and OnResult closes the window once that
 * message is dismissed. Made has to run first, since it fills the reasons that Show selects from.
 */
#include "auction/auction_texts.h"
#include "auction/screens/trade_answers.h"
#include "auction/screens/trade_view.h"
#include "auction/trade_reports.h"
#include "data/my_player.h"
#include "engine/task.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/busy_indicator.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/social.h"
#include "ui/message_box_manager.h"
#include "ui/select_ui.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <utility>

// A trade that looks wrong is reported, with a reason and what the player has to say.
class ReportAuctionItem : public Window, public iMessageBox {
public:
	void Made() override {
		reasons->Init(640);
		// JustTest and whatever follows it are not offered. Reasons are added from 0 up without
		// gaps, so an index in the list equals the enum value, and OnClick_Report casts the index
		// back on that ground.
		for (int32_t reason = 0; reason < int32_t(eReportAuctionReasonType::JustTest); reason++)
			reasons->AddItem(reason, Util::GetAuctionReportReason(eReportAuctionReasonType(reason)));
		reasons->chosen.Connect(this, [this](const SelectUIItem& item) { reason->SetText(item.GetText()); });
		trade->traderTapped.Connect(this, [this](const PlayerKey& trader) {
			Open::ShowUserInfo(this, trader.no, trader.server, eUserInfoType::Normal);
		});
	}

	void Show(int64_t newAuctionNo) {
		auctionNo = newAuctionNo;
		trade->Clear();
		reasons->SetSelect(0);
		reason->SetText(reasons->GetSelectedText());
		commentInput->SetText({});
		// Stays locked until TakeTrade has a readable trade, so nothing can be reported that the
		// player has not seen.
		reportButton->SetInteractable(false);
		if (!Requests::Send<RequestAuctionItemInfoClass>(
		        this, {auctionNo}, [this, newAuctionNo](const AuctionReviewSoldItemInfoClass* sale) {
			        // The window can be shown for another auction before the answer comes. If it
			        // was opened for 5 and then for 8, the answer for 5 finds auctionNo at 8 and
			        // is dropped.
			        if (newAuctionNo == auctionNo)
				        TakeTrade(sale);
		        }))
			TakeTrade(nullptr);
	}

	void OnResult(eMessageBoxType type, eMessageBoxResult, Node*) override {
		// The help text is a SimpleOK message too, so the type alone does not tell which one was
		// closed. The flag marks the message from Tell, and the exchange clears it so that it
		// closes the window once.
		if (type == eMessageBoxType::SimpleOK && std::exchange(isReported, false))
			OnClick_Confirm();
	}

	void OnClick_SelectReason() { reasons->Show(); }

	void OnClick_Help() {
		Open::SimpleOK(
		    this,
		    Format("{0}\r\n\r\n{1}\r\n\r\n{2}",
		           Locale::Text("경매장에서 의심스러운 경매 건을 발견하신 경우 신고해주시면, 해당 건은 초기 신고 "
		                        "목록에 추가됩니다."),
		           Locale::Text("이후, 다른 유저들이 해당 신고에 대해 동의하거나 비동의를 표할 수 있으며, 동의 수가 "
		                        "많은 신고는 관리자에 의해 검토 됩니다."),
		           Locale::Text("관리자가 검토 후 신고가 사실로 판명될 경우 해당 계정에는 차단 등의 조치가 취해지며, "
		                        "이러한 조치의 결과는 모든 유저에게 공개됩니다.")));
	}

	void OnClick_Report() {
		const ReportAuctionItemInfoClass report{auctionNo, eReportAuctionReasonType(reasons->GetSelectedIndex()),
		                                        commentInput->Text()};
		const Outcome asked = TradeReports::Report(
		    MyPlayer(), report, [self = Ref(this)](const ReportAuctionItemResultClass* answer) { self->Tell(answer); });
		// When nothing was sent, no answer will come to undo the two steps below, so the form
		// stays usable for another try.
		if (!Util::TellTradeOutcome(asked, this))
			return;
		reportButton->SetInteractable(false);
		LoadingIndicatorManager::Instance().SetShow(true);
	}

private:
	void TakeTrade(const AuctionReviewSoldItemInfoClass* sale) {
		// A missing sale gives an empty span, and ReadAll leaves out a record that cannot be read.
		// Both cases end as an empty list and share one error path.
		const std::vector<TradedItem> read = TradedItem::ReadAll(std::span(sale, sale ? 1 : 0));
		if (read.empty()) {
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
			return;
		}
		trade->Show(read[0]);
		reportButton->SetInteractable(true);
	}

	void Tell(const ReportAuctionItemResultClass* answer) {
		static constexpr const char* results[] = {
		    "해당 경매건에 대한 신고가 정상 등록 되었으며, 등록된 신고건은 경매 신고 목록에서 확인 할 수 있습니다.",
		    "이미 내가 신고한 경매 아이템 입니다.", "다른 유저에 의해 이미 신고된 경매 아이템 입니다.",
		    "관리자가 신고된 내용을 처리 완료한 경매 아이템 입니다."};
		LoadingIndicatorManager::Instance().SetShow(false);
		// No answer counts as index 4, one past the last text, and so takes the same path as a
		// result the table does not know. The texts must stay in the order of the result values.
		const size_t result = answer ? size_t(answer->result) : std::size(results);
		if (result >= std::size(results)) {
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
			reportButton->SetInteractable(true);
			return;
		}
		// Set for the refusals in the table as well: a trade that was already reported also closes
		// the window.
		isReported = true;
		Open::SimpleOK(this, Locale::Text(results[result]));
	}

	Ref<TradeView> trade;
	Ref<SelectUI> reasons;
	Ref<Label> reason;
	Ref<TextField> commentInput;
	Ref<Button> reportButton;
	BIND(ReportAuctionItem, trade, reasons, reason, commentInput, reportButton)
	HANDLERS(ReportAuctionItem, OnClick_SelectReason, OnClick_Help, OnClick_Report)

	int64_t auctionNo = 0;
	bool isReported = false; // and the window goes with the message that says so
};

static const auto entry = WindowOf<ReportAuctionItem>(Open::ReportAuctionItem).Sample([] {
	Open::ReportAuctionItem(nullptr, 9'000'000'000);
});
