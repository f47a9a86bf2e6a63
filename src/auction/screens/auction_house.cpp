/*
 * Lists the offers of the market and leads to buying them and to the related windows. Show sets up
 * the sorting and the filter, then loads at once or first asks for agreement to the rules. Load
 * requests pages, and ShowOffers turns each into rows. Dialogs opened from here report to
 * OnResult, which removes a bought offer, reloads or closes the window.
 */
#include "auction/screens/auction_house.h"

#include "auction/auction_market.h"
#include "auction/screens/auction_agreement.h"
#include "auction/screens/auction_filter.h"
#include "auction/screens/trade_answers.h"
#include "data/data_manager.h"
#include "foundation/locale.h"
#include "net/system_popup_manager.h"
#include "ui/alarms.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

// Agreeing beforehand keeps the rules from covering the sample.
static const auto entry = WindowOf<AuctionHouse>(eMessageBoxType::AuctionHouse).Sample([] {
	AuctionAgreement::Agree();
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::AuctionHouse);
});

void AuctionHouse::Made() {
	emptyText = Locale::Text("등록된 경매 물품이 없습니다.");
	sortBar->changed.Connect(this, &AuctionHouse::Load);
	// An offer reported as gone loses its row without a reload; once the rows run out, FillGap
	// takes over.
	Util::OfferGone().Connect(this, [this](int64_t no) { rows.Remove(no); });
	rows.emptied.Connect(this, &AuctionHouse::FillGap);
}

void AuctionHouse::Show() {
	sortBar->Init({{eAuctionOrderType::TimeLeft, "마감 시간"},
	               {eAuctionOrderType::Seller, "판매자"},
	               {eAuctionOrderType::Price, "가격"}});
	AuctionFilter::Begin();
	// Nothing is loaded before the player agrees; OnResult then calls Load.
	if (AuctionAgreement::IsNeeded())
		MessageBoxManager::Instance().Show(this, eMessageBoxType::AuctionAgreement);
	else
		Load();
}

void AuctionHouse::Load() {
	AlramManager::Instance().SetShowNew(eAlramType::Auction, false);
	RequestAuctionDataClass request;
	request.itemType = int32_t(AuctionFilter::Get());
	sortBar->Sort(request);
	ShowPages(request, [this](const AuctionDataClass& reply) { return ShowOffers(reply); });
}

size_t AuctionHouse::ShowOffers(const AuctionDataClass& reply) {
	// The window is not closed here but in OnResult, after the player has answered the message.
	if (!reply.enabled)
		Open::SimpleOK(this, Locale::Text("경매장 버그로 인해 버그 수정전까지는 이용할 수 없습니다."));
	const std::vector<TradedItem> offers = TradedItem::ReadAll(reply.auctionDataList);
	for (const TradedItem& offer : offers)
		SystemPopupManager::SeeAuction(offer.no);
	rows.Show(*grid, offers, AuctionHouseItem::Kind::Offer, this, [this](const TradedItem& offer) { Choose(offer); });
	return CountRows(reply.auctionDataList);
}

// The player's own offers end in a toast and never reach the purchase window.
void AuctionHouse::Choose(const TradedItem& offer) {
	if (Util::IsMe(offer.trader)) {
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("내가 등록한 경매 물건입니다."));
		return;
	}
	// OnResult learns only which dialog ended and how, so the number is kept to find the row.
	chosen = offer.no;
	Open::PurchaseConfirmAuctionItem(this, offer);
}

void AuctionHouse::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	const bool isConfirmed = result == eMessageBoxResult::Confirm;
	switch (type) {
	case eMessageBoxType::PurchaseConfirmAuctionItem:
		if (isConfirmed)
			rows.Remove(chosen);
		break;
	case eMessageBoxType::SettingShowAuctionList:
		if (isConfirmed)
			Load();
		break;
	case eMessageBoxType::AuctionAgreement:
		if (isConfirmed)
			Load();
		else
			Call(this, 0.1f, &AuctionHouse::OnClick_Close);
		break;
	// Whatever the answer, the market closes, so no other SimpleOK may be opened with this window
	// as caller unless it should close it too.
	case eMessageBoxType::SimpleOK: // the market is closed
		Call(this, 0.1f, &AuctionHouse::OnClick_Close);
		break;
	default:
		break;
	}
}

static void ShowWindow(iMessageBox* caller, eMessageBoxType type) {
	MessageBoxManager::Instance().Show(caller, type);
}

void AuctionHouse::OnClick_MyAuction() {
	ShowWindow(this, eMessageBoxType::MyAuction);
}

void AuctionHouse::OnClick_Review() {
	ShowWindow(this, eMessageBoxType::AuctionReview);
}

void AuctionHouse::OnClick_Report() {
	ShowWindow(this, eMessageBoxType::AuctionReport);
}

void AuctionHouse::OnClick_Filter() {
	ShowWindow(this, eMessageBoxType::SettingShowAuctionList);
}
