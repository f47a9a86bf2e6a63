/*
 * Displays one sale and passes on taps on its seller, its buyer and the button for similar trades.
 * Show keeps a copy of the trade and fills the controls from it, while Clear drops the copy and
 * puts placeholders in place. The taps depend on that copy, so they do nothing while no trade is
 * shown.
 */
#include "auction/screens/trade_view.h"

#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/doors/auction.h"
#include "ui/icons.h"

void TradeView::Clear() {
	trade.reset();
	item->SetActive(false);
	price->SetText("0");
	priceAbb->SetText({});
	ShowNames("-", "-");
}

void TradeView::Show(const TradedItem& shown) {
	trade = shown;
	item->SetActive(true);
	light->Show(trade->item.itemQuality);
	// The summary gets an ItemInfo of its own, and the kept trade is left as it is for later taps.
	summary->Show(ItemInfo(trade->item));
	summary->GetSlot().PopIn();
	Util::SetAssetIcon(trade->assetType, *priceIcon);
	price->SetText(ExtensionMethods::ToNumberFormat(trade->price));
	priceAbb->SetText(Util::GetAbbString(trade->price));
	ShowNames(trade->nickname, trade->buyerNickname);
}

void TradeView::ShowNames(const std::string& sellerName, const std::string& buyerName) {
	seller->SetText(Format("{0}: {1}", Locale::Text("판매자"), sellerName));
	buyer->SetText(Format("{0}: {1}", Locale::Text("구매자"), buyerName));
}

// The side is a pointer to a member, so one method serves both names: OnClick_Seller passes trader
// and OnClick_Buyer passes buyer. In the expression below the optional is dereferenced first, then
// the member is picked.
void TradeView::Tap(PlayerKey TradedItem::*side) {
	if (trade)
		traderTapped(*trade.*side);
}

void TradeView::OnClick_Similar() {
	if (trade)
		Open::RecentlyAuctionHouse(nullptr, *trade, true);
}
