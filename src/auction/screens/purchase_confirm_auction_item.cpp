/*
 * Shows one offer with its price and tax and carries out the purchase. OnClick_Buy sends the
 * request and locks the button; TakeAnswer then decides whether the offer is over and whether the
 * player still has it before him. If so, the window confirms, after a short celebration when the
 * purchase succeeded. Because Show can put another offer into the same window at any time, answers
 * are matched by number.
 */
#include "auction/auction_market.h"
#include "auction/screens/trade_answers.h"
#include "data/asset_names.h"
#include "data/my_player.h"
#include "engine/task.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/screens/item_light.h"
#include "items/screens/item_samples.h"
#include "items/screens/item_summary.h"
#include "ui/busy_indicator.h"
#include "ui/doors/auction.h"
#include "ui/icons.h"
#include "ui/message_box_manager.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"
#include "ui/window_entry.h"

#include <optional>

// An item of the market before it is bought. The window confirms when the offer is gone, to whomever.
class PurchaseConfirmAuctionItem : public Window, public iMessageBox {
public:
	void Show(const TradedItem& shown);
	void OnClick_Close() override;
	void OnClick_Buy();
	void OnClick_Currency();
	void OnClick_Similar();

private:
	void TakeAnswer(int64_t no, const RequestAuctionResultClass* answer);
	Task<> Celebrate();

	Ref<ItemLight> light;
	Ref<ItemSummary> summary;
	Ref<Sprite> priceIcon;
	Ref<Label> price;
	Ref<Label> priceAbb;
	Ref<Sprite> taxIcon;
	Ref<Label> tax;
	Ref<Button> buttonBuy;
	BIND(PurchaseConfirmAuctionItem, light, summary, priceIcon, price, priceAbb, taxIcon, tax, buttonBuy)
	HANDLERS(PurchaseConfirmAuctionItem, OnClick_Buy, OnClick_Currency, OnClick_Similar)

	std::optional<TradedItem> offer;
	bool isGone = false;
	Task<> celebrating;
};

static const auto entry = WindowOf<PurchaseConfirmAuctionItem>(Open::PurchaseConfirmAuctionItem).Sample([] {
	ItemInfo gem = ItemSamples::Gem();
	gem.reinforceLevel = 0;
	TradedItem offer(gem);
	offer.price = 2'450;
	Open::PurchaseConfirmAuctionItem(nullptr, offer);
});

void PurchaseConfirmAuctionItem::Show(const TradedItem& shown) {
	offer = shown;
	isGone = false;
	// A celebration left over from the previous offer would otherwise confirm this one when its
	// wait ends.
	celebrating.Stop();
	light->Show(offer->item.itemQuality);
	summary->Show(ItemInfo(offer->item));
	summary->GetSlot().PopIn();
	Util::SetAssetIcon(offer->assetType, *priceIcon);
	Util::SetAssetIcon(offer->assetType, *taxIcon);
	price->SetText(ExtensionMethods::ToNumberFormat(offer->price));
	priceAbb->SetText(Util::GetAbbString(offer->price));
	tax->SetText(ExtensionMethods::ToNumberFormat(AuctionMarket::GetTax(offer->price)));
	buttonBuy->SetInteractable(true);
}

void PurchaseConfirmAuctionItem::OnClick_Close() {
	// Closing during the celebration must confirm as well, so that the opener still learns that
	// the offer is gone.
	if (isGone)
		OnClick_Confirm();
	else
		Window::OnClick_Close();
}

void PurchaseConfirmAuctionItem::OnClick_Buy() {
	const auto take = [self = Ref(this), no = offer->no](const RequestAuctionResultClass* answer) {
		self->TakeAnswer(no, answer);
	};
	const Outcome asked = AuctionMarket::Buy(MyPlayer(), *offer, take);
	if (!Util::TellTradeOutcome(asked, this))
		return;
	// Locked until TakeAnswer or another Show, so a second tap sends no second request.
	buttonBuy->SetInteractable(false);
	LoadingIndicatorManager::Instance().SetShow(true);
}

void PurchaseConfirmAuctionItem::TakeAnswer(int64_t no, const RequestAuctionResultClass* answer) {
	LoadingIndicatorManager::Instance().SetShow(false);
	// Who can pay no more reads that, and not that the network failed.
	const bool canPay = answer || Util::TellTradeOutcome(AuctionMarket::CanBuy(MyPlayer(), *offer), this);
	// If the player cannot pay, he has been told so already, and the short circuit spares him a
	// second message.
	const bool isOver = canPay && Util::TellTradeAnswer(answer, "구매를 완료 했습니다.");
	const bool isOpen =
	    MessageBoxManager::Instance().IsShowInAllMessageBox(eMessageBoxType::PurchaseConfirmAuctionItem);
	// The window can confirm only for the offer it shows, and only while open; otherwise the news
	// goes out by number. If the answer for 7 arrives while 9 is shown, 7 is reported here and the
	// state of 9 is left alone.
	if (isOver && (no != offer->no || !isOpen))
		Util::OfferGone()(no);
	if (no != offer->no)
		return; // he looks at another offer by now
	isGone = isOver;
	// An offer that is not over can be tried again, so the button comes back.
	buttonBuy->SetInteractable(!isGone);
	if (!isGone || !isOpen)
		return;
	// An offer that is over without an Ok was not bought here, so it closes without a celebration.
	if (answer->resultAuctionState == eResultAuctionStateType::Ok)
		celebrating = Celebrate();
	else
		OnClick_Confirm();
}

Task<> PurchaseConfirmAuctionItem::Celebrate() {
	UIEffectManager::Instance().ShowEffect(*summary->GetSlot().Get<Widget>(), "RewardBurst", 0.8f);
	summary->GetSlot().PopIn();
	co_await Seconds(0.8f);
	OnClick_Confirm();
}

void PurchaseConfirmAuctionItem::OnClick_Currency() {
	ToolTip::Instance().Show(priceIcon->GetNode(), Util::GetAssetToolTipString(offer->assetType));
}

void PurchaseConfirmAuctionItem::OnClick_Similar() {
	Open::RecentlyAuctionHouse(this, *offer, false);
}
