/*
 * Shows the special shop's offers, sells them and counts down to their renewal. The window gives
 * each cell an offer; the cell keeps its id and asks the shop manager afresh whenever it needs the
 * offer itself. A purchase goes from the cell to the manager, then through the subclass's
 * celebration to a delayed reward window. When the manager signals new offers, an open window
 * fills its cells again.
 */
#include "shop/screens/jewel_event_window.h"

#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/game.h"
#include "engine/input.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "ui/getting_asset.h"
#include "ui/message_box_manager.h"
#include "ui/outcomes.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

static const auto window = WindowOf<JewelEventWindow>(eMessageBoxType::JewelEventWindow).Sample([] {
	// The account is made new before Init runs, so that the shop is set up for a beginner.
	MyPlayer().userSaveData.createDate = Util::Now();
	Mine<SpecialShopManager>().Init();
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::JewelEventWindow);
});

// -- an offer

const SpecialShopItem& JewelEventWindowItem::GetItem() const {
	return *Mine<SpecialShopManager>().GetItem(itemID);
}

bool JewelEventWindowItem::CanClaim() const {
	return Mine<SpecialShopManager>().CanClaimed(itemID);
}

// Its button comes back with the next offer, or when the window opens anew.
void JewelEventWindowItem::Init(const SpecialShopItem& offer) {
	itemID = offer.itemID;
	const std::string amount = ExtensionMethods::ToNumberFormat(offer.GetTotalAmount());
	const bool isGold = offer.returnAssetType == eAssetType::Gold;
	amountLabel->SetText(isGold ? Format(Locale::Text("{0} 골드"), amount) : Format("x{0}", amount));
	button->SetInteractable(CanClaim());
	UpdateInfo();
}

void JewelEventWindowItem::UpdateInfo() {
	const bool canClaim = CanClaim();
	const bool isFree = itemID == eSpecialShopItemID::DailyFreeJewel;
	// The icon belongs to a price, so it goes when there is none to pay: for the free offer and
	// for one already bought. A claimed free offer then shows the time until the next one, the
	// others a fixed word.
	needAssetIcon->SetActive(canClaim && !isFree);
	if (canClaim)
		buttonLabel->SetText(GetItem().GetPrice());
	else
		buttonLabel->SetText(isFree
		                         ? Util::GetRemainTimeInfoShortText(Mine<SpecialShopManager>().GetDiffSecForFreeJewel())
		                         : Locale::Text("구매함"));
}

void JewelEventWindowItem::Step() {
	// A cell that was given no offer still has the id None and nothing to look up.
	if (itemID != eSpecialShopItemID::None && FrameNumber() % 60 == 0)
		UpdateInfo();
}

void JewelEventWindowItem::OnClick_Item() {
	ToolTip::Instance().Show(amountLabel->GetNode(), GetItem().GetTitle());
}

void JewelEventWindowItem::OnClick_Purchase() {
	if (!Util::TellOutcome(Mine<SpecialShopManager>().Purchase(itemID)))
		return;
	button->SetInteractable(false);
	UpdateInfo();
	Celebrate();
	// Kept in a field because ShowGain runs only after the delay, which gives the celebration time
	// to be seen.
	gain = {.assetType = GetItem().returnAssetType, .amount = GetItem().GetTotalAmount()};
	Call(this, 0.5f, &JewelEventWindowItem::ShowGain);
}

void JewelEventWindowItem::ShowGain() {
	GettingAsset::Instance().Show({}, false, {gain});
	GuardOffers();
}

// Those that lie behind the reward cost jewels, and nobody asks.
Task<> JewelEventWindowItem::GuardOffers() {
	// Waits for the reward to be gone before input is touched, so that a tap meant for the reward
	// does not buy an offer beneath it.
	co_await Until([] { return !GettingAsset::Instance().IsShow(); });
	Game::Current().input.Opens(Input::unread);
}

void JewelEventGold::Init(const SpecialShopItem& offer) {
	JewelEventWindowItem::Init(offer);
	ribonContainer->SetActive(offer.ShowsRibbon());
	// A factor of 3 reads "3배 가치".
	ribonTitle->SetText(Format(Locale::Text("{0}배 가치"), offer.factor));
}

void JewelEventGold::Celebrate() {
	ShowBurst("CoinFountain", *heap);
}

void JewelEventGift::Init(const SpecialShopItem& offer) {
	JewelEventWindowItem::Init(offer);
	const bool isFree = offer.itemID == eSpecialShopItemID::DailyFreeJewel;
	title->SetText(offer.GetJustTitle());
	frameUI->SetName(isFree ? "stage_a" : "stage_s");
	rays->SetName(isFree ? "beams_a" : "beams_s");
	icon->Set(offer.GetAtlas(), offer.GetIcon());
	// CanClaim reads the id that the base Init has set, so that call has to come first. The
	// picture hops only while a free gift can be claimed, and Celebrate stops it.
	icon->Get<Hop>()->hops = isFree && CanClaim();
}

// -- the window

void JewelEventWindow::Made() {
	if (UserData* const player = DataManager::Instance().userData.get())
		player->Get<SpecialShopManager>().renewed.Connect(this, [this] {
			// A hidden window can skip this, since Show fills the cells anyway.
			if (Active())
				UpdateItemList();
		});
}

void JewelEventWindow::Show() {
	UpdateItemList();
	UpdateInfo();
}

void JewelEventWindow::UpdateItemList() {
	using enum eSpecialShopItemID;
	// The position here is the position of the cell in the bound list, so both must change
	// together. An offer the manager doesn't have leaves its cell as it was.
	constexpr eSpecialShopItemID order[] = {BeginnerDailyGold, WeeklyGold, DailyFreeJewel, DailyRaidTicket};
	for (size_t i = 0; i < std::size(order); i++)
		if (const SpecialShopItem* const offer = Mine<SpecialShopManager>().GetItem(order[i]))
			jewelEventWindowItems.at(i)->Init(*offer);
}

void JewelEventWindow::UpdateInfo() {
	const SpecialShopManager& shop = Mine<SpecialShopManager>();
	const auto reset = [](int64_t seconds) {
		return Format("{0}: {1}", Locale::Text("500014"), Util::GetRemainTimeInfoShortText(seconds));
	};
	const int64_t forBeginners = shop.GetDiffSecForBeginner();
	// The beginners' part vanishes once their time is up, at 0 seconds. Its offer renews with the
	// daily ones, so both labels below show the same countdown, while the title shows the time
	// left to beginners.
	beginnerDailyContainer->SetActive(forBeginners > 0);
	beginnerTitle->SetText(
	    Format("{0}({1})", Locale::Text("일일 신규 유저 상점"), Util::GetRemainTimeInfoShortText(forBeginners)));
	beginnerRemainTime->SetText(reset(shop.GetDiffSecForDaily()));
	dailyRemainTime->SetText(reset(shop.GetDiffSecForDaily()));
	weeklyRemainTime->SetText(reset(shop.GetDiffSecForWeekly()));
}

void JewelEventWindow::Step() {
	if (FrameNumber() % 60 == 0)
		UpdateInfo();
}
