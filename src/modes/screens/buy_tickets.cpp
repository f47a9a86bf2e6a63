/*
 * Fills and runs the window that sells tickets for jewels. Each Show gathers an Offer (texts,
 * counts, unit price, the most for one purchase and a callback that buys), and ShowOffer copies it
 * into the widgets. From then on SetAmount alone changes the chosen amount, along with the buttons
 * and total that depend on it. OnClick_Purchase hands that amount to the callback, so the shared
 * code need not know which ticket is sold.
 */
#include "modes/screens/buy_tickets.h"

#include "data/asset_names.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/ticket_manager.h"
#include "ui/doors/modes.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

static const auto purchaseTicket = WindowOf<PurchaseTicket>(Open::PurchaseTicket).Sample([] {
	Open::PurchaseTicket(nullptr, eTicketType::Expolration);
});
static const auto purchaseDungeonTicket = WindowOf<PurchaseDungeonTicket>(eMessageBoxType::PurchaseDungeonTicket);

void BuyTickets::ShowOffer(Offer newOffer) {
	// Stored first, because SetAmount below and the later clicks read the member; newOffer is
	// moved from and must not be read after this.
	offer = std::move(newOffer);
	stage->SetName("stage_a");
	rays->SetName("beams_a");
	glow->SetName("glow_a");
	for (const Ref<Sprite>& sprite : icon)
		sprite->SetName(offer.icon);
	ticketName->SetText(offer.name);
	question->SetText(offer.question);
	held->SetText(Format("{0}: {1}/{2}", Locale::Text("보유량"), offer.held, offer.cap));
	priceTitle->SetText(Format("{0}:", Locale::Text("필요량")));
	SetAmount(1);
}

void BuyTickets::SetAmount(int32_t newAmount) {
	// The upper bound is raised to at least 1, as std::clamp needs low <= high. With most at 0 the
	// amount stays 1, and plus (1 < 0) and OK are both disabled.
	purchaseAmount = std::clamp(newAmount, 1, std::max(offer.most, 1));
	minus->SetInteractable(purchaseAmount > 1);
	plus->SetInteractable(purchaseAmount < offer.most);
	buttonOK->SetInteractable(offer.most > 0);
	amount->SetText(Format("x{0}", purchaseAmount));
	const int64_t jewels = offer.price * purchaseAmount;
	price->SetText(ExtensionMethods::ToNumberFormat(jewels) + Util::GetAbbString(jewels));
}

void BuyTickets::OnClick_AssetIcon() {
	ToolTip::Instance().Show(priceIcon->GetNode(), Util::GetAssetToolTipString(eAssetType::Jewel));
}

void BuyTickets::OnClick_Purchase() {
	if (!Util::TellOutcome(offer.purchase(purchaseAmount)))
		return;
	OnClick_Confirm();
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("구입을 완료 했습니다."));
}

void PurchaseTicket::Show(eTicketType type) {
	TicketManager& tickets = Mine<TicketManager>();
	const std::string name = TicketManager::GetTicketName(type);
	// The callback outlives this call, so it holds type by value and refers to the manager itself,
	// which has to outlive the offer. The limit for one purchase is a constant and ignores what is
	// held.
	ShowOffer({.icon = TicketManager::GetIcon(type),
	           .name = name,
	           .question = Format(Locale::Text("{0}을 구입할까요?"), name),
	           .held = tickets.GetTicketCount(type),
	           .cap = tickets.GetMaxTicketCount(type),
	           .most = TicketManager::mostAtOnce,
	           .price = TicketManager::GetTicketPrice(type),
	           .purchase = [&tickets, type](int32_t amount) { return tickets.Purchase(type, amount); }});
}

void PurchaseDungeonTicket::Show() {
	TicketManager& tickets = Mine<TicketManager>();
	// Here the limit is the room that is left, so with no room SetAmount disables OK.
	ShowOffer({.icon = Util::GetAssetSprite(eAssetType::DungeonTicket),
	           .name = Util::GetAssetString(eAssetType::DungeonTicket),
	           .question = Locale::Text("던전 티켓을 구입할까요?"),
	           .held = MyPlayer().GetAssetAmount(eAssetType::DungeonTicket),
	           .cap = MyPlayer().userSaveData.GetMaxTicketCount(eAssetType::DungeonTicket),
	           .most = tickets.GetRoomForDungeonTicket(),
	           .price = TicketManager::dungeonTicketPrice,
	           .purchase = [&tickets](int32_t amount) { return tickets.PurchaseDungeonTicket(amount); }});
}
