/*
 * Runs the windows that compare a price with what the player holds: one asks whether to pay, two
 * say what is short and can lead on to a shop. They share `ShowPrice`, which stores the price that
 * the later steps read for the held amount, the tooltips and the shop, so it has to run before any
 * button is handled. The held amount is never kept but read anew from the player's data, since it
 * can change while a window is open.
 */
#include "ui/price_windows.h"

#include "data/asset_names.h"
#include "data/data_manager.h"
#include "data/guide_state.h"
#include "data/reward_look.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/item_info.h"
#include "items/item_rewards.h"
#include "net/link.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/tool_tip.h"

#include <algorithm>
#include <cmath>

static const auto needAssetQuestion = WindowOf<NeedAssetQuestion>(Open::NeedAssetQuestion).Sample([] {
	Open::NeedAssetQuestion(nullptr, eAssetType::Jewel, 500, Locale::Text("인벤토리 슬롯 확장"),
	                        Locale::Text("인벤토리 슬롯을 확장할까요?"), Locale::Text("취소"),
	                        Locale::Text("슬롯 확장"));
});
static const auto notEnoughAssetConfirm = WindowOf<NotEnoughAssetConfirm>(Open::NotEnoughAssetConfirm).Sample([] {
	Open::NotEnoughAssetConfirm(nullptr, eAssetType::Gold, 250'000'000, true);
});
static const auto notEnoughItemConfirm = WindowOf<NotEnoughItemConfirm>(Open::NotEnoughItemConfirm).Sample([] {
	Open::NotEnoughItemConfirm(nullptr, ItemInfo(eItemID::CrimsonJewel, eItemQuality::S), 500);
});

namespace {

constexpr float untilNext = 0.5f; // seconds from one window to the one that it leads to
constexpr float explained = 10;

// The letter of the light that lets the picture stand out.
char LightOf(const AssetInfoClass& asset) {
	switch (asset.assetType) {
	case eAssetType::Item:
		// The quality is the index into the letters: 0 gives 'c', 2 gives 'g', and anything above
		// 3 is held at 's'.
		return "cbgs"[std::clamp(asset.itemQuility, 0, 3)];
	case eAssetType::Jewel:
		return 's';
	case eAssetType::Gold:
	case eAssetType::HonorPoint:
		return 'g';
	case eAssetType::Silver:
		return 'm';
	default:
		return 'a';
	}
}

std::string Titled(std::string_view korean) {
	return Format("{0}:", Locale::Text(korean));
}

} // namespace

// -- what all of them show

void PriceWindow::ShowPrice(const AssetInfoClass& needed, std::string heading, std::string text) {
	// Stored first, because `ShowHeld` and `GetHaveAmount` below work from the member.
	price = needed;
	const RewardLook look = Util::GetRewardLook(price);
	for (const Ref<Sprite>& icon : assetIcon)
		icon->Set(look.atlas, look.icon);
	const char light = LightOf(price);
	// The letter completes three names: gold, with 'g', asks for "stage_g", "beams_g" and
	// "glow_g". A new letter in `LightOf` needs all three.
	stage->SetName(std::string("stage_") + light);
	rays->SetName(std::string("beams_") + light);
	glow->SetName(std::string("glow_") + light);
	title->SetText(std::move(heading));
	message->SetText(std::move(text));
	needTitle->SetText(Titled("필요량"));
	needAmountLabel->SetText(ExtensionMethods::ToNumberFormat(price.amount));
	haveTitle->SetText(Titled("보유량"));
	ShowHeld();
	popping = PopUp();
	if (GetHaveAmount() < price.amount)
		shaking = Shake();
}

int64_t PriceWindow::GetHaveAmount() const {
	const UserData* const player = DataManager::Instance().userData.get();
	// Without player data nothing counts as held, so any price above 0 is short.
	return player ? Util::GetHeldAmount(*player, price) : 0;
}

void PriceWindow::ShowHeld() {
	const int64_t held = GetHaveAmount();
	haveAmountLabel->SetText(ExtensionMethods::ToNumberFormat(held));
	// Equal is enough: 500 held for a price of 500 takes the second colour, 499 the first.
	haveAmountLabel->SetColor(Color::FromHex(held < price.amount ? "B02A1C" : "4A2C14"));
}

Task<> PriceWindow::PopUp() {
	constexpr float length = 0.2f;
	for (float time = 0; time < length; time += FrameTime()) {
		assetIcon.at(0)->GetNode()->SetScale(Curve::Pop().At(time / length));
		co_await NextFrame();
	}
	// The loop stops at the first frame past the length, so its last scale may fall short of the
	// end; this sets the full size exactly.
	assetIcon.at(0)->GetNode()->SetScale(1);
}

// Once, for a price that cannot be paid.
Task<> PriceWindow::Shake() {
	constexpr float length = 0.4f, turns = 3, width = 12; // px
	for (float time = 0; time < length; time += FrameTime()) {
		const float share = time / length;
		// Three full swings that fade out: a quarter of the way through, the sine is at -1 and the
		// margin at 12 * 0.75 * -1 = -9 px.
		needAmountLabel->layout.margin.left = width * (1 - share) * std::sin(share * turns * 6.2832f);
		needAmountLabel->Invalidate();
		co_await NextFrame();
	}
	needAmountLabel->layout.margin.left = 0;
	needAmountLabel->Invalidate();
}

// The icons all show the same price; `place` only chooses the one at which the tip stands.
void PriceWindow::ExplainAt(size_t place) {
	const bool item = price.assetType == eAssetType::Item;
	ToolTip::Instance().Show(assetIcon.at(place)->GetNode(),
	                         item ? Util::GetRewardLook(price).tooltip : Util::GetAssetString(price.assetType),
	                         explained);
}

void PriceWindow::OnClick_Asset1() {
	ExplainAt(0);
}

void PriceWindow::OnClick_Asset2() {
	ExplainAt(1);
}

// -- to pay

void NeedAssetQuestion::Show(eAssetType asset, int64_t amount, std::string heading, std::string text,
                             std::string cancelText, std::string okText, bool paysLater) {
	isPaidLater = paysLater;
	ShowPrice({.assetType = asset, .amount = amount}, std::move(heading), std::move(text));
	cancelLabel->SetText(std::move(cancelText));
	okLabel->SetText(std::move(okText));
	// Has to follow `ShowPrice`, since it compares against the stored price.
	UpdateButton();
	GuideState& guide = GuideState::Current();
	if (guide.currentMission == eMissionID::SummoningHero)
		guide.arrowAsked(buttonOK->GetNode());
}

void NeedAssetQuestion::UpdateButton() {
	// Only a first check; `OnClick_Purchase` checks again at the press.
	buttonOK->SetInteractable(GetHaveAmount() >= price.amount);
	ShowHeld();
}

// The fight goes on behind the window and may have spent what was there.
void NeedAssetQuestion::OnClick_Purchase() {
	// Without a connection nothing is spent and the window stays open.
	if (!Util::IsNetworkReachable(true))
		return;
	UserData* const player = DataManager::Instance().userData.get();
	// A price that is paid later is only checked here and nothing is taken. Otherwise the amount
	// is taken before the confirmation, so an opener that hears Confirm must not take it again. If
	// the amount is no longer there, the window stays and its button and held amount are brought
	// up to date.
	if (player && (isPaidLater ? player->IsEnoughAsset(price.assetType, price.amount)
	                           : player->ConsumeAsset(price.assetType, price.amount)))
		OnClick_Confirm();
	else
		UpdateButton();
}

void NeedAssetQuestion::OnClick_PurchaseAsset() {
	Open::SimpleOK(this, Util::GetAssetToolTipString(price.assetType));
}

// Comes after the explanation has closed; the held amount may have changed while it was open.
void NeedAssetQuestion::OnResult(eMessageBoxType, eMessageBoxResult, Node*) {
	UpdateButton();
}

// -- what is short

void NotEnoughAssetConfirm::Show(eAssetType asset, int64_t amount, bool offersMore) {
	const char* text = "필요한 재화가 부족합니다.";
	// `offersMore` counts only for assets whose case leaves it alone, such as Silver or an item.
	// Gold shows the plus even when called with false, and Jewel hides it even when called with
	// true.
	switch (asset) {
	case eAssetType::Jewel:
		text = "필요한 보석이 부족합니다.";
		offersMore = false;
		break;
	case eAssetType::Gold:
		offersMore = true;
		break;
	case eAssetType::RebirthPoint:
	case eAssetType::PvPTicket:
		offersMore = false;
		break;
	case eAssetType::DungeonTicket:
		text = "필요한 던전 티켓이 부족합니다.";
		offersMore = false;
		break;
	case eAssetType::HonorPoint:
		text = "필요한 명예 점수가 부족합니다.";
		offersMore = false;
		break;
	case eAssetType::Item:
		text = "필요한 아이템이 부족합니다.";
		break;
	default:
		break;
	}
	ShowPrice({.assetType = asset, .amount = amount}, Locale::Text("알림"), Locale::Text(text));
	okLabel->SetText(Locale::Text("확인"));
	plus->GetNode()->SetActive(offersMore);
}

// Gold leads to its shop, an item does nothing, and any other asset is explained in a window on
// top of this one.
void NotEnoughAssetConfirm::OnClick_PurchaseAsset() {
	if (price.assetType == eAssetType::Gold) {
		OnClick_Close();
		// The call stays bound to this window although it has closed by then, and the window is
		// also the caller of the shop.
		Call(this, untilNext, &NotEnoughAssetConfirm::OpenPurchaseAsset);
	} else if (price.assetType != eAssetType::Item) {
		Open::SimpleOK(this, Util::GetAssetToolTipString(price.assetType));
	}
}

void NotEnoughAssetConfirm::OpenPurchaseAsset() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::GoldShop);
}

void NotEnoughItemConfirm::Show(const ItemInfo& item, int64_t amount) {
	// The item's description with its amount replaced by the needed one. It becomes the stored
	// price, from which `OpenShop` gets the item back.
	AssetInfoClass needed = Util::ToReward(item);
	needed.amount = amount;
	ShowPrice(needed, Locale::Text("아이템 부족"), Locale::Text("필요한 아이템이 부족합니다."));
	okLabel->SetText(Locale::Text("확인"));
	plusObject->GetNode()->SetActive(true);
}

void NotEnoughItemConfirm::OnClick_PurchaseItem() {
	OnClick_Confirm();
	Call(this, untilNext, &NotEnoughItemConfirm::OpenShop);
}

void NotEnoughItemConfirm::OpenShop() {
	// Asks the shop for what is still lacking: 500 needed and 120 held gives 380. The amount is
	// counted when the shop opens, and if enough has come in by then it is 0, not negative. A
	// price that gives no item opens nothing.
	if (const std::optional<ItemInfo> item = Util::ToItem(price))
		Open::ItemShop(this, *item, std::max<int64_t>(0, price.amount - GetHaveAmount()));
}

void NotEnoughItemConfirm::OnResult(eMessageBoxType type, eMessageBoxResult, Node*) {
	// The shop has this window as its caller, so its result arrives here and a purchase shows in
	// the held amount.
	if (type == eMessageBoxType::ItemShop)
		ShowHeld();
}
