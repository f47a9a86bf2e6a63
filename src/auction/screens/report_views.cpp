/*
 * Shows a filed report together with its trade, in one window for reports still open to votes and
 * another for processed ones. ReportView does the loading: Show empties the view through Fill,
 * requests the report, and Take fills it again from the reply. The derived windows override Fill
 * to set their own controls, so it runs on an empty record first and on the real one later. The
 * record is kept in data, from which voting and translating take their input.
 */
#include "auction/auction_texts.h"
#include "auction/screens/trade_answers.h"
#include "auction/screens/trade_view.h"
#include "auction/trade_reports.h"
#include "data/my_player.h"
#include "engine/device.h"
#include "engine/panel.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "net/server_address.h"
#include "ui/busy_indicator.h"
#include "ui/doors/auction.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <span>

// A report with the trade that it is about.
class ReportView : public Window, public iMessageBox {
public:
	void Made() override {
		// TradeView raises this for the seller and the buyer alike, so one connection serves both
		// names.
		trade->traderTapped.Connect(this, [this](const PlayerKey& trader) { Open::AuctionDetailReview(this, trader); });
	}

	void Show(int64_t newReportNo) {
		reportNo = newReportNo;
		// Goes through the virtual Fill, so that the controls of the derived windows are reset too
		// and nothing of the previous report remains while the new one loads.
		Fill({});
		trade->Clear();
		scrollView->ToStart();
		RequestReportAuctionItemInfo request;
		request.no = reportNo;
		if (!Requests::Send<RequestReportAuctionItemInfo>(
		        this, request, [this, newReportNo](const ReportAuctionItemDetailInfoClass* reply) {
			        // Drops a late reply to an earlier Show, which would otherwise overwrite the
			        // report now on display.
			        if (newReportNo == reportNo)
				        Take(reply);
		        }))
			Take(nullptr);
	}

protected:
	// Empty until the report has come.
	virtual void Fill(const ReportAuctionItemDetailInfoClass& report) {
		data = report;
		// A report number of 0 marks the empty record. Its reason type means nothing then, so no
		// reason is shown.
		reason->SetText(report.reportNo == 0 ? "" : Util::GetAuctionReportReason(report.reasonType));
		comment->SetText(report.comment);
	}

	ReportAuctionItemDetailInfoClass data;

private:
	void Take(const ReportAuctionItemDetailInfoClass* reply) {
		const std::vector<TradedItem> read = TradedItem::ReadAll(std::span(reply, reply ? 1 : 0));
		// The report is filled in even if its trade cannot be read. The reason and comment then
		// appear next to the error message, while the trade stays cleared.
		if (reply)
			Fill(*reply);
		if (read.empty())
			Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
		else
			trade->Show(read[0]);
	}

	Ref<ScrollView> scrollView;
	Ref<TradeView> trade;
	Ref<Label> reason;
	Ref<Label> comment;
	BIND(ReportView, scrollView, trade, reason, comment)

	int64_t reportNo = 0;
};

// Players agree or disagree with a report, once. It confirms when the player has done that.
class OngoingReportAuctionItemDetailView : public ReportView {
public:
	void OnClick_Agree() { SetAgree(true); }
	void OnClick_Disagree() { SetAgree(false); }
	void OnClick_Close() override {
		// A vote changes the report, so closing afterwards counts as a confirmation and the opener
		// can tell it from a plain close.
		if (hasVoted)
			OnClick_Confirm();
		else
			ReportView::OnClick_Close();
	}

private:
	void Fill(const ReportAuctionItemDetailInfoClass& report) override {
		ReportView::Fill(report);
		// Show calls Fill as well, so a vote on an earlier report does not carry over when the
		// window is used again.
		hasVoted = false;
		SetCanVote(report.canVote);
	}
	void SetCanVote(bool can) {
		agreeButton->SetInteractable(can);
		disagreeButton->SetInteractable(can);
	}

	void SetAgree(bool agreed) {
		const Outcome asked = TradeReports::Vote(
		    MyPlayer(), data, agreed,
		    [self = Ref(this)](const VoteReportAuctionItemResultClass* answer) { self->Tell(answer); });
		if (!Util::TellTradeOutcome(asked, this))
			return;
		// Locked while the vote is under way, which keeps a second tap from sending another. Tell
		// decides whether the buttons come back.
		SetCanVote(false);
		LoadingIndicatorManager::Instance().SetShow(true);
	}

	void Tell(const VoteReportAuctionItemResultClass* answer) {
		using enum eVoteReportAuctionItemResultType;
		LoadingIndicatorManager::Instance().SetShow(false);
		// Only a missing answer frees the buttons for another try. Any answer from the server,
		// even Error, leaves them locked.
		SetCanVote(!answer);
		Toast& toast = Toast::Instance();
		if (!answer || answer->result == Error)
			return toast.Show(eToastType::CenterMessage, eToastMessage::OccurError);
		// Results other than Ok and Error are told as a vote given earlier. They leave hasVoted
		// false, so the window then closes without confirming.
		hasVoted = answer->result == Ok;
		toast.Show(eToastType::CenterMessage,
		           Locale::Text(hasVoted ? "해당 신고건에 대한 동의 여부가 정상 등록 되었습니다."
		                                 : "이미 동의 여부를 표시 했습니다."));
	}

	Ref<Button> agreeButton;
	Ref<Button> disagreeButton;
	BIND(OngoingReportAuctionItemDetailView, agreeButton, disagreeButton)
	HANDLERS(OngoingReportAuctionItemDetailView, OnClick_Agree, OnClick_Disagree)

	bool hasVoted = false;
};

// What came of a report.
class ProcessedReportAuctionItemDetailView : public ReportView {
public:
	// Reads the comment from data, which ReportView::Fill has stored, and not from the label.
	void OnClick_Translate() { Device::OpenLink(ServerAddress::Current().GetTranslationURL(data.processedComment)); }

private:
	void Fill(const ReportAuctionItemDetailInfoClass& report) override {
		constexpr int32_t ownLanguage = 1;
		ReportView::Fill(report);
		agreeInfo->SetText(Format("{0}: {1}, {2}: {3}", Locale::Text("동의"), Util::GetTimesText(report.agreedCount),
		                          Locale::Text("비동의"), Util::GetTimesText(report.disagreedCount)));
		processedComment->SetText(report.processedComment);
		// The translate button needs four things at once: a comment to translate, a report
		// language other than 1, a client language other than English, and a configured
		// translation address.
		translation->SetActive(!report.processedComment.empty() && report.lang != ownLanguage &&
		                       Locale::GetCurrentSupportLanguage() != eSupportLanguage::English &&
		                       !ServerAddress::Current().TRANSLATE_URL.empty());
	}

	Ref<Label> agreeInfo;
	Ref<Label> processedComment;
	Ref<Node> translation;
	BIND(ProcessedReportAuctionItemDetailView, agreeInfo, processedComment, translation)
	HANDLERS(ProcessedReportAuctionItemDetailView, OnClick_Translate)
};

static const auto ongoing =
    WindowOf<OngoingReportAuctionItemDetailView>(Open::OngoingReportAuctionItemDetailView).Sample([] {
	    Open::OngoingReportAuctionItemDetailView(nullptr, 3);
    });
static const auto processed =
    WindowOf<ProcessedReportAuctionItemDetailView>(Open::ProcessedReportAuctionItemDetailView).Sample([] {
	    Open::ProcessedReportAuctionItemDetailView(nullptr, 4);
    });
