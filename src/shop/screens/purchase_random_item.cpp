/*
 * Lets the player choose how many boxes of one product to buy, then buys them and opens a window
 * with the contents. Show sets the product and every change of number goes through SetCount, which
 * keeps price and buttons in step. The purchase answers through a callback, which stores the items
 * and leaves ShowResult to run a little later.
 */
#include "shop/screens/purchase_random_item.h"

#include "data/asset_names.h"
#include "data/data_manager.h"
#include "data/outcome.h"
#include "engine/tween.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "shop/random_boxes.h"
#include "ui/doors/items.h"
#include "ui/icons.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

#include <algorithm>

static const auto window = WindowOf<PurchaseRandomItem>(Open::PurchaseRandomItem).Sample([] {
	StoreInfo* const box =
	    DataManager::Instance().userData->Get<StoreData>().GetStoreInfo(eStoreItemID::RandomWeaponAS2);
	box->UpdateInfo();
	Open::PurchaseRandomItem(nullptr, box);
});

void PurchaseRandomItem::Made() {
	for (const Ref<Button>& button : {minus, plus})
		button->GetNode()->Add<ButtonAutoPress>();
}

void PurchaseRandomItem::Show(const Ref<StoreInfo>& product) {
	box = product;
	for (const Ref<Sprite>& chest : icon)
		chest->Set(box->GetAtlasForReturn(), box->GetSpriteForReturn());
	itemName->SetText(box->GetItemTitle());
	std::string odds = box->GetDetail();
	// Cuts line breaks off the end: "A 5%\r\n" keeps its first four characters. If nothing else is
	// in the text, npos + 1 wraps to 0 and all of it goes.
	dropRate->SetText(odds.erase(odds.find_last_not_of("\r\n") + 1));
	Util::SetAssetIcon(box->GetNeedAsset(), *needAsset);
	okButton->SetInteractable(true);
	// From 0, SetCount(1) doesn't count as growth, so the chest keeps still when the window opens.
	count = 0;
	SetCount(1);
}

void PurchaseRandomItem::SetCount(int32_t newCount) {
	const bool grows = newCount > count && count > 0;
	count = std::clamp(newCount, 1, RandomBoxes::maxCount);
	amount->SetText(Format("x{0}", count));
	needAmountLabel->SetText(ExtensionMethods::ToNumberFormat(RandomBoxes::GetPrice(*box, count)));
	// Looks one step ahead: at 4 boxes, plus stays on only if the player can pay for 5.
	const bool canMore =
	    count < RandomBoxes::maxCount &&
	    DataManager::Instance().userData->IsEnoughAsset(box->GetNeedAsset(), RandomBoxes::GetPrice(*box, count + 1));
	minus->SetInteractable(count > 1);
	plus->SetInteractable(canMore);
	// A button held down while it goes dead must be let go, or its automatic presses would carry
	// on.
	if (!minus->IsEnabled())
		minus->Get<ButtonAutoPress>()->SetRelease();
	if (!canMore)
		plus->Get<ButtonAutoPress>()->SetRelease();
	if (!grows)
		return;
	// The chest in the middle is pleased.
	Tween::Run(*icon.back()->GetNode(), Tween::What::Scale, {1.06f, 1.1f, 1}, {1, 1, 1}, 0.12f, Curve::Out());
}

void PurchaseRandomItem::OnClick_AssetIcon() {
	ToolTip::Instance().Show(needAsset->GetNode(), Util::GetAssetString(box->GetNeedAsset()));
}

// Jewels can be had at once, all else has to be earned.
void PurchaseRandomItem::TellOutcome(const Outcome& outcome) {
	if (outcome.missing.assetType == eAssetType::Jewel)
		Util::TellOutcome(outcome, this);
	else
		Util::TellOutcome(outcome, eToastType::CenterMessage);
}

void PurchaseRandomItem::OnClick_Purchase() {
	// The number must not run on under a finger while the purchase is under way.
	for (const Ref<Button>& button : {minus, plus})
		button->Get<ButtonAutoPress>()->SetRelease();
	// The window may be gone by the time the answer comes, hence the check of the reference.
	const auto take = [window = Ref(this)](const Outcome& outcome, const std::vector<ItemInfo>& items) {
		if (!window)
			return;
		window->okButton->SetInteractable(true);
		window->itemList = items;
		if (outcome && window->Active())
			window->OnClick_Confirm();
		if (outcome)
			Call(window.Get(), 0.2f, &PurchaseRandomItem::ShowResult);
		else
			window->TellOutcome(outcome);
	};
	const Outcome asked = RandomBoxes::Buy(*DataManager::Instance().userData, *box, count, take);
	// Once the request is accepted, the button stays off until the callback turns it on again. A
	// refused request leaves it on and is told here.
	okButton->SetInteractable(!asked);
	if (!asked)
		TellOutcome(asked);
}

void PurchaseRandomItem::ShowResult() {
	if (itemList.size() == 1)
		Open::RandomBoxOpen(nullptr, itemList[0], false);
	else
		Open::PurchasedRandomItemList(nullptr, itemList);
}
