/*
 * Lists what the player himself has put up, and lets him add, cancel or collect. ShowList sets the
 * list and asks for its pages, and ShowOffers fills the rows from each reply. A tap on a running
 * offer leads through AskToCancel and OnResult to Cancel, with the offer kept in chosen meanwhile;
 * in the other lists it leads straight to Claim. After a cancellation the row flies out, and when
 * the last one has gone, FillGap is called.
 */
#include "auction/auction_market.h"
#include "auction/screens/auction_house_item.h"
#include "auction/screens/trade_answers.h"
#include "data/my_player.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/busy_indicator.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"
#include "ui/paged_window.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

// What the player himself sells.
class MyAuction : public PagedWindow, public iMessageBox {
public:
	// Those that ended once waited here for the player. By now they come by mail, and nothing leads to their lists.
	enum class List { Running, Expired, Sold };
	void Made() override { rows.emptied.Connect(this, &MyAuction::FillGap); }
	void Show() { ShowList(List::Running); }
	void ShowList(List wanted);
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Add() { Open::AuctionAdd(this, inGold); }
	void OnClick_Help();

private:
	size_t ShowOffers(const AuctionDataClass& reply);
	void AskToCancel(const TradedItem& offer);
	void Cancel();
	void Claim(const TradedItem& sale);

	Ref<Button> addButton;
	BIND(MyAuction, addButton)
	HANDLERS(MyAuction, OnClick_Add, OnClick_Help)

	AuctionRows rows;
	std::optional<TradedItem> chosen; // to be cancelled
	List list = List::Running;
	// Taken from testMode of the latest reply and handed on to the window that adds an offer.
	bool inGold = false;
};

namespace {

const auto entry = WindowOf<MyAuction>(eMessageBoxType::MyAuction);

void ShowSample(int list) {
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::MyAuction);
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<MyAuction>()->ShowList(MyAuction::List(list));
}

const bool expired = Motifs::Add("MyAuctionExpired", &ShowSample, int(MyAuction::List::Expired));
const bool sold = Motifs::Add("MyAuctionSold", &ShowSample, int(MyAuction::List::Sold));

} // namespace

void MyAuction::ShowList(List wanted) {
	list = wanted;
	emptyText = Locale::Text(list == List::Expired ? "경매 만료된 물품이 없습니다."
	                         : list == List::Sold  ? "판매 완료된 물품이 없습니다."
	                                               : "등록된 경매 물품이 없습니다.");
	// Stays off until a reply says that the market is enabled, so nothing can be added before that
	// is known.
	addButton->SetInteractable(false);
	RequestAuctionDataClass request;
	request.requestMyAuctionData = true;
	ShowPages(request, [this](const AuctionDataClass& reply) { return ShowOffers(reply); });
}

size_t MyAuction::ShowOffers(const AuctionDataClass& reply) {
	addButton->SetInteractable(reply.enabled);
	inGold = reply.testMode;
	// A closed market still shows the offers below; the player gets this notice, and the add
	// button stays off.
	if (!reply.enabled)
		Open::SimpleOK(nullptr, Locale::Text("경매장 버그로 인해 버그 수정전까지는 이용할 수 없습니다."));
	rows.Show(*grid, TradedItem::ReadAll(reply.auctionDataList),
	          list == List::Running ? AuctionHouseItem::Kind::Own : AuctionHouseItem::Kind::Claim, this,
	          [this](const TradedItem& offer) { list == List::Running ? AskToCancel(offer) : Claim(offer); });
	return CountRows(reply.auctionDataList);
}

void MyAuction::AskToCancel(const TradedItem& offer) {
	// The answer brings just a window type and a result, so the offer must be remembered here.
	chosen = offer;
	Open::SimpleConfirm(this, Locale::Text("경매를 취소할까요?"), Locale::Text("경매 취소"), Locale::Text("아니오"));
}

void MyAuction::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (result != eMessageBoxResult::Confirm)
		return;
	if (type == eMessageBoxType::SimpleConfirm)
		Cancel();
	else if (type == eMessageBoxType::AuctionAdd)
		Show();
}

void MyAuction::Cancel() {
	// The number is copied because chosen may name another offer when the answer comes; the
	// reference to the window is there for its rows.
	const auto take = [self = Ref(this), no = chosen->no](const RequestAuctionResultClass* answer) {
		LoadingIndicatorManager::Instance().SetShow(false);
		if (Util::TellTradeAnswer(answer, "경매를 취소 했습니다."))
			self->rows.Remove(no);
	};
	const Outcome asked = AuctionMarket::Cancel(MyPlayer(), *chosen, take);
	// Switched on only if TellTradeOutcome returns true; the callback above switches it off again.
	if (Util::TellTradeOutcome(asked, this))
		LoadingIndicatorManager::Instance().SetShow(true);
}

void MyAuction::Claim(const TradedItem& sale) {
	if (!Util::IsNetworkReachable(true))
		return;
	RequestClaimMySoldAuctionItem request;
	request.requestAuctionState = eRequestAuctionStateType::Cancel;
	request.auctionNo = sale.no;
	// Only the price is copied, as the message needs no more of the sale. A null answer brings the
	// connection message instead of the sum.
	const auto take = [price = sale.price](const RequestAuctionResultClass* answer) {
		LoadingIndicatorManager::Instance().SetShow(false);
		Toast::Instance().Show(eToastType::CenterMessage,
		                       answer ? Format(Locale::Text("판매 수익금 보석 {0}개를 받았습니다."),
		                                       ExtensionMethods::ToNumberFormat(price))
		                              : Toast::GetMessage(eToastMessage::NeedToConnect));
	};
	// The result of Send goes straight to the indicator, so it does not stay on for a request that
	// was not sent.
	LoadingIndicatorManager::Instance().SetShow(Requests::Send<RequestClaimMySoldAuctionItem>(this, request, take));
}

void MyAuction::OnClick_Help() {
	// Fills {0} in the texts for expired and sold offers; the text for running ones has no such
	// place, so the number does not appear there.
	constexpr int32_t daysToClaim = 14;
	const char* const help = list == List::Expired ? "만료된 경매 아이템을 최대 {0}일간 회수하지 않으면 삭제 됩니다."
	                         : list == List::Sold
	                             ? "판매 완료한 경매건의 판매 수익을 최대 {0}일간 회수하지 않으면 삭제됩니다."
	                             : "경매 물품 등록 시 경매장에 노출까지 최대 1시간이 소요됩니다.";
	Open::SimpleOK(nullptr, Format(Locale::Text(help), daysToClaim));
}
