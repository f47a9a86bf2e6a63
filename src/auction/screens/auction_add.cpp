/*
 * Lets the player choose an item, a price and a duration, shows the resulting commission, and
 * offers the item for sale. Show restores the last price and duration and empties the slot.
 * Changes to the price, the duration or the item lead to UpdatePrice, which reads the controls
 * through GetTerms, as OnClick_Add does for the sale itself. The reply arrives in TakeAnswer,
 * which remembers the terms and closes the window on success, and otherwise leaves it open for
 * another try.
 */
#include "auction/auction_market.h"
#include "auction/screens/select_auction_item.h"
#include "auction/screens/trade_answers.h"
#include "data/my_player.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/preference_keys.h"
#include "items/screens/item_light.h"
#include "items/screens/item_samples.h"
#include "items/screens/item_summary.h"
#include "ui/busy_indicator.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/option_button.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

// Puts an item of the bag up for sale: for how much, and how long.
class AuctionAdd : public Window, public iMessageBox {
public:
	void Made() override;
	void Show(bool inGold);
	void SetItem(ItemInfo& chosen);
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_Item();
	void OnClick_Remove();
	void OnClick_Similar();
	void OnClick_Help();
	void OnClick_Add();

private:
	AuctionMarket::Terms GetTerms() const;
	void UpdatePrice();
	void TakeAnswer(const AddAuctionResultClass* answer);

	Ref<ItemLight> light;
	Ref<ItemSummary> summary;
	Ref<Node> removeButton;
	Ref<Button> similarButton;
	Ref<TextField> priceInput;
	std::vector<Ref<Sprite>> assetIcon;
	Ref<Label> priceAbb;
	Ref<OptionButtons> durations;
	Ref<Label> commissionTitle;
	Ref<Label> commission;
	Ref<Label> commissionAbb;
	BIND(AuctionAdd, light, summary, removeButton, similarButton, priceInput, assetIcon, priceAbb, durations,
	     commissionTitle, commission, commissionAbb)
	HANDLERS(AuctionAdd, OnClick_Item, OnClick_Remove, OnClick_Similar, OnClick_Help, OnClick_Add)

	Ref<ItemInfo> item;
	// Chosen by Show and handed on in the terms, as no control in the window changes it.
	eAssetType assetType = eAssetType::Jewel;
};

namespace {

// The first two are stored per server through GetServerUniqueKey. The last is used as it is, so
// the help counts as seen for all servers.
constexpr char lastPrice[] = "AddAuctionPrice", lastDuration[] = "AddAuctionDuration", helped[] = "AuctionAddHelp1";

// Marking the help as seen keeps Show from opening it over the sample.
const auto entry = WindowOf<AuctionAdd>(Open::AuctionAdd).Sample([] {
	Preferences::SetInt(helped, 1);
	Open::AuctionAdd(nullptr, false);
});
// The price must be stored before the window opens, because Show reads it, and the item set
// afterwards, because Show empties the slot.
const bool withItem = Motifs::Add("AuctionAddGem", [](int) {
	Preferences::SetInt(helped, 1);
	Preferences::SetText(Util::GetServerUniqueKey(lastPrice), "2450");
	Open::AuctionAdd(nullptr, false);
	MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<AuctionAdd>()->SetItem(ItemSamples::Gem());
});

} // namespace

void AuctionAdd::Made() {
	priceInput->changed.Connect(this, &AuctionAdd::UpdatePrice);
	durations->changed.Connect(this, &AuctionAdd::UpdatePrice);
	// A click on the slot inside the summary acts like the item button.
	summary->GetSlot().clicked.Connect(this, [this](Item&) { OnClick_Item(); });
}

void AuctionAdd::Show(bool inGold) {
	// Comes first, since the UpdatePrice at the end of OnClick_Remove reads it.
	assetType = inGold ? eAssetType::Gold : eAssetType::Jewel;
	for (const Ref<Sprite>& icon : assetIcon)
		Util::SetAssetIcon(assetType, *icon);
	// The titles keep the order of AuctionMarket::durations, because the selected index is what
	// the terms carry and what looks up the commission rate.
	std::vector<std::string> titles;
	for (const int32_t hours : AuctionMarket::durations)
		titles.push_back(Format("{0}{1}", hours, Locale::Text("시")));
	// A negative stored number would become a huge index as size_t, so it is raised to 0.
	durations->Init(titles, size_t(std::max(Preferences::GetInt(Util::GetServerUniqueKey(lastDuration)), 0)));
	const std::string price = Preferences::GetText(Util::GetServerUniqueKey(lastPrice));
	priceInput->SetText(price.empty() ? "0" : price);
	// Also serves as the reset of a reopened window. It ends with UpdatePrice, so it must follow
	// the restored price and duration for the labels to match them.
	OnClick_Remove();
	if (Preferences::GetInt(helped) == 0) {
		Preferences::SetInt(helped, 1);
		OnClick_Help();
	}
}

// Text that is no integer counts as a price of 0, so the labels have something to show while the
// player types. OnClick_Add must check the text itself, as the terms can't tell "12a" from "0".
AuctionMarket::Terms AuctionAdd::GetTerms() const {
	const std::string& price = priceInput->Text();
	return {Util::IsInteger(price) ? std::stoi(price) : 0, durations->GetSelectedIndex(), assetType};
}

void AuctionAdd::UpdatePrice() {
	const AuctionMarket::Terms terms = GetTerms();
	const int64_t fee = AuctionMarket::GetCommission(terms);
	priceAbb->SetText(Util::GetAbbString(terms.price));
	commission->SetText(ExtensionMethods::ToNumberFormat(fee));
	commissionAbb->SetText(Util::GetAbbString(fee));
	// A rate of 5 would make the title "등록 수수료(판매가의 5%)". The lookup throws if the index has no
	// rate.
	const std::string rate = Format(Locale::Text("판매가의 {0}%"), AuctionMarket::commissionRates.at(terms.duration));
	commissionTitle->SetText(Format("{0}({1})", Locale::Text("등록 수수료"), rate));
}

// -- the item

void AuctionAdd::SetItem(ItemInfo& chosen) {
	// Refers to the caller's item; nothing is copied.
	item = &chosen;
	light->Show(item->itemQuality);
	summary->Show(*item);
	summary->GetSlot().PopIn();
	removeButton->SetActive(true);
	similarButton->SetInteractable(true);
	UpdatePrice();
}

void AuctionAdd::OnClick_Remove() {
	item = nullptr;
	light->Show(eItemQuality::C);
	summary->Clear("plus");
	removeButton->SetActive(false);
	similarButton->SetInteractable(false);
	UpdatePrice();
}

void AuctionAdd::OnClick_Item() {
	if (item)
		summary->GetSlot().Explain();
	else
		MessageBoxManager::Instance().Show(this, eMessageBoxType::SelectAuctionItem);
}

// Other windows opened with this one as caller, such as the similar sales, may report here too, so
// both type and result are checked. Confirming without a selection keeps the present item.
void AuctionAdd::OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) {
	if (type != eMessageBoxType::SelectAuctionItem || result != eMessageBoxResult::Confirm)
		return;
	if (ItemInfo* const chosen = window->Get<SelectAuctionItem>()->GetSelectedItem())
		SetItem(*chosen);
}

void AuctionAdd::OnClick_Similar() {
	if (item)
		Open::RecentlyAuctionHouse(this, *item);
}

void AuctionAdd::OnClick_Help() {
	Open::SimpleOK(nullptr, Locale::Text("등록한 경매 물품은 일정 시간이 지나야 경매장에 정상 등록 됩니다."));
}

// -- the sale

void AuctionAdd::OnClick_Add() {
	UserData& player = MyPlayer();
	const AuctionMarket::Terms terms = GetTerms();
	// This complaint is for a player who has an item and may trade. Otherwise the checks further
	// down give the more basic reason first.
	if (item && AuctionMarket::CanTrade(player) && !Util::IsInteger(priceInput->Text())) {
		priceInput->SetText("0");
		Toast::Instance().Show(eToastType::CenterMessage,
		                       Locale::Text("즉시 구매가를 숫자 형식에 맞춰 입력해 주세요."));
		return;
	}
	// Sell needs a real item, so without one CanSell is asked with null, just to get the outcome
	// to tell.
	if (!item) {
		Util::TellTradeOutcome(AuctionMarket::CanSell(player, nullptr, terms), this);
		return;
	}
	const Outcome asked = AuctionMarket::Sell(
	    player, *item, terms, [self = Ref(this)](const AddAuctionResultClass* answer) { self->TakeAnswer(answer); });
	// The indicator goes on only when the outcome lets the sale proceed; TakeAnswer turns it off
	// again.
	if (Util::TellTradeOutcome(asked, this))
		LoadingIndicatorManager::Instance().SetShow(true);
}

// Empty for an unknown result; TakeAnswer then shows no toast and leaves the window open.
static std::string GetAnswer(eAddAuctionResultType result) {
	using enum eAddAuctionResultType;
	switch (result) {
	case AddSuccess:
		return Locale::Text("경매 물품이 등록 되었습니다.");
	case AddFailed:
		return Locale::Text("경매 물품이 등록이 실패했습니다.\r\n잠시 후 다시 시도 바랍니다.");
	case UnknowError:
		return Toast::GetMessage(eToastMessage::OccurError);
	case LimitAddCount:
		return Locale::Text(
		    "현재 유저님이 등록 대기 중이거나 진행중인 경매건이 허용 한도를 초과해 등록할 수 없습니다.");
	case LimitTodayCount:
		return Locale::Text(
		    "오늘 등록 유저님이 대기 중이거나 진행중인 경매건이 허용 한도를 초과해 등록할 수 없습니다.");
	default:
		return {};
	}
}

// A null answer means that no reply came, and is told as a connection problem.
void AuctionAdd::TakeAnswer(const AddAuctionResultClass* answer) {
	// Done before any return, or a failed sale would leave the indicator on.
	LoadingIndicatorManager::Instance().SetShow(false);
	const std::string text = answer ? GetAnswer(answer->result) : Toast::GetMessage(eToastMessage::NeedToConnect);
	if (!text.empty())
		Toast::Instance().Show(eToastType::CenterMessage, text);
	// With no item left by now, the slot and its buttons go back to their empty state.
	if (!item)
		OnClick_Remove();
	if (!answer || answer->result != eAddAuctionResultType::AddSuccess)
		return;
	// Only a successful sale changes what the next Show restores.
	Preferences::SetText(Util::GetServerUniqueKey(lastPrice), priceInput->Text());
	// Stores the index, not the hours, so reordering AuctionMarket::durations would change what a
	// saved value selects.
	Preferences::SetInt(Util::GetServerUniqueKey(lastDuration), int32_t(durations->GetSelectedIndex()));
	OnClick_Confirm();
}
