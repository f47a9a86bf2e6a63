/*
 * Runs the purchase windows of the store, which share one course and differ in how they show the
 * goods and explain a lacking price. Show sets the product and resets the number, and SetCount
 * then derives name, price and buttons from it. OnClick_Purchase hands the order to the store,
 * whose answer comes back through TakeOutcome. On success the window confirms itself and ShowGoods
 * presents what was given.
 */
#include "shop/screens/purchase_window.h"

#include "data/asset_names.h"
#include "data/my_player.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/item_rewards.h"
#include "shop/store.h"
#include "ui/doors/items.h"
#include "ui/doors/shop.h"
#include "ui/getting_asset.h"
#include "ui/held_buttons.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

using ExtensionMethods::ToAbbFormat;
using ExtensionMethods::ToNumberFormat;

namespace {

// The product is brought up to date before a window reads it. The id must exist in the store data.
StoreInfo* GetProduct(eStoreItemID id) {
	StoreInfo* const product = Mine<StoreData>().GetStoreInfo(id);
	product->UpdateInfo();
	return product;
}

const auto purchaseAsset = WindowOf<PurchaseAsset>(Open::PurchaseAsset).Sample([] {
	Open::PurchaseAsset(nullptr, GetProduct(eStoreItemID::JewelToGold2));
});
const bool purchaseBoost =
    Motifs::Add("PurchaseBoost", [](int) { Open::PurchaseAsset(nullptr, GetProduct(eStoreItemID::Speed3x)); });
// With the longest price of all.
const bool purchaseMany = Motifs::Add("PurchaseMany", [](int) {
	Open::PurchaseAsset(nullptr, GetProduct(eStoreItemID::JewelToGold2));
	PurchaseAsset& window = *MessageBoxManager::Instance().GetCurrentMessageBoxObject()->Get<PurchaseAsset>();
	// Starts at 1 because the window opens with one: a limit of 10 takes nine steps. Calling the
	// handler directly also works where the plus button is off for lack of jewels.
	for (int32_t i = 1; i < Store::GetMaxCount(*GetProduct(eStoreItemID::JewelToGold2)); i++)
		window.OnClick_Next();
});
const auto purchaseConfirm = WindowOf<PurchaseConfirm>(Open::PurchaseConfirm).Sample([] {
	Open::PurchaseConfirm(nullptr, GetProduct(eStoreItemID::IncreaseMaxCountForDungeonTicket));
});
const auto purchaseRandomItem = WindowOf<PurchaseRandomItem>(Open::PurchaseRandomItem).Sample([] {
	Open::PurchaseRandomItem(nullptr, GetProduct(eStoreItemID::RandomWeaponAS2));
});

} // namespace

void PurchaseWindow::Show(const Ref<StoreInfo>& shown) {
	product = shown;
	for (const Ref<Sprite>& picture : icon)
		picture->Set(product->GetAtlasForReturn(), product->GetSpriteForReturn());
	// Where the name says all there is to say, it is not said again.
	const bool isMany = Store::GetMaxCount(*product) > 1;
	// Only a product sold in numbers, and not a random box, is named in the question.
	const bool isNamed = isMany && product->GetReturnAsset() != eAssetType::RandomBox;
	confirmTitle->SetText(isNamed ? Format(Locale::Text("{0}을 구입할까요?"), product->GetItemTitle())
	                              : Locale::Text("아이템을 구입할까요?"));
	std::string odds = product->GetDetail();
	// Takes the line breaks off the end. For an empty text npos + 1 wraps to 0, so nothing is left
	// and the details are hidden.
	odds.erase(odds.find_last_not_of("\r\n") + 1);
	details->SetActive(!odds.empty());
	dropRate->SetText(std::move(odds));
	Util::SetAssetIcon(product->GetNeedAsset(), *needAsset);
	okButton->SetInteractable(true);
	amountContainer->SetActive(isMany);
	// Starting from 0 keeps SetCount from taking the first value for growth and playing the
	// animation.
	count = 0;
	SetCount(1);
}

// Gold tells how much it will be, with what the player's artifact adds.
std::string PurchaseWindow::GetName() const {
	if (product->GetReturnAsset() != eAssetType::Gold)
		return product->GetItemTitle();
	const int64_t bonus = Store::GetGoldBonus(MyPlayer(), *product, count);
	// Widened before multiplying, so that a large number doesn't overflow 32 bits. 1000 gold taken
	// 3 times with a bonus of 300 makes 3300, and the 300 is shown again in green.
	const int64_t gold = int64_t(product->GetReturnAmount()) * count + bonus;
	return Format("{0} {1}({2}){3}", Util::GetAssetString(eAssetType::Gold), ToNumberFormat(gold), ToAbbFormat(gold),
	              bonus > 0 ? Format("[00FF00](+{0})[-]", ToAbbFormat(bonus)) : "");
}

void PurchaseWindow::SetCount(int32_t newCount) {
	const int32_t most = Store::GetMaxCount(*product);
	const bool grows = newCount > count && count > 0;
	count = std::clamp(newCount, 1, most);
	// Needs the new count, since the gold in the name depends on it.
	itemName->SetText(GetName());
	const bool isBoost =
	    product->GetReturnAsset() == eAssetType::Speed || product->GetReturnAsset() == eAssetType::GoldBuff;
	// The amount of a boost is in seconds: 259,200 is 3 days, and two of them make 6. Dividing
	// first drops any part of a day from each one.
	const int64_t days = int64_t(product->GetReturnAmount()) / 86'400 * count;
	amount->SetText(isBoost ? Format(Locale::Text("{0}일"), days) : Format("x{0}", count));
	needAmountLabel->SetText(ToNumberFormat(Store::GetPrice(*product, count)));
	minus->SetInteractable(count > 1);
	// Asks for the price of one more than chosen, so plus goes off before the player could pick
	// what they can't pay.
	plus->SetInteractable(count < most &&
	                      MyPlayer().IsEnoughAsset(product->GetNeedAsset(), Store::GetPrice(*product, count + 1)));
	// A button that goes dead under the finger must also stop its automatic presses.
	for (const Ref<Button>& button : {minus, plus})
		if (!button->IsEnabled())
			button->Get<ButtonAutoPress>()->SetRelease();
	if (!grows)
		return;
	// The one in the middle is pleased.
	Tween::Run(*icon.back()->GetNode(), Tween::What::Scale, {1.06f, 1.1f, 1}, {1, 1, 1}, 0.12f, Curve::Out());
}

void PurchaseWindow::OnClick_AssetIcon() {
	ToolTip::Instance().Show(needAsset->GetNode(), Util::GetAssetToolTipString(product->GetNeedAsset()));
}

void PurchaseWindow::OnClick_Purchase() {
	for (const Ref<Button>& button : {minus, plus})
		button->Get<ButtonAutoPress>()->SetRelease();
	// Off until TakeOutcome, so that a second tap can't order again meanwhile.
	okButton->SetInteractable(false);
	// The answer may outlive the window, so it is dropped if the reference is empty.
	Store::Buy(MyPlayer(), *product, count, [window = Ref(this)](const Outcome& outcome, const auto& given) {
		if (window)
			window->TakeOutcome(outcome, given);
	});
}

void PurchaseWindow::TakeOutcome(const Outcome& outcome, const std::vector<AssetInfoClass>& given) {
	// Turned on for failure too, so that the player can try again with another number.
	okButton->SetInteractable(true);
	if (!outcome) {
		ExplainsPrice() ? Util::TellOutcome(outcome, this) : Util::TellOutcome(outcome, eToastType::CenterMessage);
		return;
	}
	OnClick_Confirm();
	ShowGoods(given);
}

void PurchaseWindow::ShowGoods(const std::vector<AssetInfoClass>& given) {
	// The first reward decides for all of them, and at() throws if there is none. Items and
	// tickets get a short notice, the rest the reward window.
	switch (given.at(0).assetType) {
	case eAssetType::Item:
		Toast::Instance().Show(eToastType::BottomMessage, Locale::Text("구입을 완료 했습니다."));
		break;
	case eAssetType::DungeonTicket:
	case eAssetType::PvPTicket:
		Toast::Instance().Show(eToastType::BottomMessage,
		                       Format(Locale::Text("{0}를 구입했습니다."), product->GetItemTitle()));
		break;
	default:
		GettingAsset::Instance().Show({}, false, given);
	}
}

// -- boxes

void PurchaseRandomItem::ShowGoods(const std::vector<AssetInfoClass>& given) {
	// Replaces the items of an earlier purchase. Each reward must convert to an item, as value()
	// throws otherwise.
	itemList.clear();
	for (const AssetInfoClass& reward : given)
		itemList.push_back(Util::ToItem(reward).value());
	// The items stay in the field because ShowResult reads them only after the delay.
	Call(this, 0.2f, &PurchaseRandomItem::ShowResult);
}

void PurchaseRandomItem::ShowResult() {
	if (itemList.size() == 1)
		Open::RandomBoxOpen(nullptr, itemList[0], true);
	else
		Open::PurchasedRandomItemList(nullptr, itemList);
}
