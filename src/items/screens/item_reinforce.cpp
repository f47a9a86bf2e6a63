/*
 * Raises an item, or the gem in its socket, by one level for each tap and then shows what the next
 * level takes. GetReinforceItem settles which of the two is meant, and the preview, the costs and
 * the purchase all go through it, so Show must set the item and the flag before it draws.
 * SetMaterial puts the kinds into the cells and ends in UpdateCount, which fills in the numbers
 * and also runs alone when amounts change. Both buttons lead to Reinforce, which refreshes the
 * counts, prepares the next level or finishes.
 */
#include "items/screens/item_reinforce.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "heroes/workbench.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "items/item_upgrades.h"
#include "items/screens/item_samples.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/outcomes.h"
#include "ui/text_effect.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"

using Workbench::Way;

namespace {

constexpr const char* question = "ItemReinforce"; // new players can silence it for a day

int64_t GetHeld(const ItemInfo& kind) {
	return Mine<InventoryManager>().GetItemCount(kind);
}

const auto entry = WindowOf<ItemReinforce>(Open::ItemReinforce).Sample([] {
	// Puts half as much again as the cost, in whole numbers: for a cost of 5 that is 5 * 3 / 2 =
	// 7.
	for (const auto& [kind, count] : Workbench::GetReinforceCost(ItemSamples::Weapon(), Way::StageJewels))
		ItemSamples::PutMaterial(kind, count * 3 / 2);
	Open::ItemReinforce(nullptr, &ItemSamples::Weapon());
});

// The second way is closed, and nothing is there for the first.
const bool plain = Motifs::Add("ItemReinforcePlain", [](int) {
	Open::ItemReinforce(nullptr, &ItemSamples::Put(ItemInfo(eItemID::RingMage, eItemQuality::B), 4));
});

} // namespace

// -- a jewel

void ItemReinforceMaterialItem::SetItem(const ItemCost& cost) {
	// Kept for the tooltip, which opens on a later tap, when the cost is no longer at hand.
	item = cost.kind;
	icon->Set(Util::GetAtlas(*item), Util::GetSprite(*item));
	const int64_t held = GetHeld(*item);
	countLabel->SetText(Util::GetCountText(held));
	countLabel->SetColor(Color::FromHex(held < cost.count ? "FF8A70" : "F3E6CC"));
	needAmountLabel->SetText(Format("x{0}", cost.count));
}

void ItemReinforceMaterialItem::OnClick_Item() {
	ToolTip::Instance().Show(icon->GetNode(), Util::GetItemToolTip(*item));
}

// -- the window

void ItemReinforce::Made() {
	PlayerSignals::Current().itemAmountChanged.Connect(this, [this](const ItemAmountChange&) {
		if (Active() && item)
			UpdateCount();
	});
	GuideState::Current().changed.Connect(this, &ItemReinforce::ShowQuestArrow);
}

// With reinforceSocket set, the item must hold a gem, because the pointer to it is followed here.
// The result refers to the item or gem itself and not to a copy, so a new level shows through it.
ItemInfo& ItemReinforce::GetReinforceItem() const {
	return reinforceSocket ? *item->GetSocketItem() : *item;
}

ItemInfo ItemReinforce::GetNext() const {
	// The level is raised on a copy, so that a preview does not change the item.
	ItemInfo next = GetReinforceItem();
	next.reinforceLevel++;
	next.SetData();
	return next;
}

void ItemReinforce::Show(Ref<ItemInfo> shown, bool gem) {
	item = shown;
	reinforceSocket = gem;
	stageContainer->Show(GetReinforceItem(), GetNext());
	SetMaterial();
	ShowQuestArrow();
}

void ItemReinforce::SetMaterial() {
	// The list of costs must have an entry for each cell, in the same order; at() throws if it is
	// shorter.
	const std::vector<ItemCost> costs = Workbench::GetReinforceCost(GetReinforceItem(), Way::Essences);
	for (size_t i = 0; i < materials.size(); i++)
		materials[i]->SetItem(ItemInfo(costs.at(i).kind));
	UpdateCount();
}

// What is there of everything.
void ItemReinforce::UpdateCount() {
	const std::vector<ItemCost> costs = Workbench::GetReinforceCost(GetReinforceItem(), Way::Essences);
	const auto isEnough = [](const ItemCost& cost) { return GetHeld(cost.kind) >= cost.count; };
	for (size_t i = 0; i < materials.size(); i++) {
		// at() has checked the index here, so the lines after it can do with the plain brackets.
		materials[i]->SetItemCount(GetHeld(costs.at(i).kind));
		materials[i]->SetEnable(isEnough(costs[i]));
		materialAmounts[i]->SetText(Format("x{0}", costs[i].count));
	}
	// The two buttons exclude each other: either everything is there and the level can be bought,
	// or something is lacking and the materials can be. The price appears only in the second case.
	const bool canPay = std::ranges::all_of(costs, isEnough);
	reinforceButtons.at(0)->SetInteractable(canPay);
	purchaseMaterialsButton->SetInteractable(!canPay);
	assetAmount->SetText(
	    canPay ? "-" : ExtensionMethods::ToAbbFormat(Workbench::GetPriceOfMaterials(MyPlayer(), GetReinforceItem())));

	std::vector<ItemCost> jewels = Workbench::GetReinforceCost(GetReinforceItem(), Way::StageJewels);
	shadowContainer->SetActive(jewels.empty());
	reinforceButtons.at(1)->SetInteractable(!jewels.empty() && std::ranges::all_of(jewels, isEnough));
	if (jewels.empty()) // one under the lock, to show what belongs there
		jewels.push_back({ItemInfo(eItemID::CrimsonJewel), 1});
	for (size_t i = 0; i < reinforceMaterialItems.size(); i++) {
		// Cells beyond the end of the list are hidden and keep their old jewel.
		reinforceMaterialItems[i]->SetActive(i < jewels.size());
		if (i < jewels.size())
			reinforceMaterialItems[i]->SetItem(jewels[i]);
	}
	// The signs go between jewels, so there is one fewer: three jewels show signs 0 and 1, a
	// single one shows none.
	for (size_t i = 0; i < plusObjects.size(); i++)
		plusObjects[i]->SetActive(i + 1 < jewels.size());
}

void ItemReinforce::ShowQuestArrow() {
	if (Active() && GuideState::Current().currentMission == eMissionID::ItemReinforce)
		GuideState::Current().arrowAsked(reinforceButtons.at(0)->GetNode());
}

void ItemReinforce::OnClick_Reinforce() {
	Reinforce(Way::Essences);
}

void ItemReinforce::OnClick_Reinforce2() {
	Reinforce(Way::StageJewels);
}

void ItemReinforce::Reinforce(Way way) {
	// Workbench gets the outer item and the flag, and finds the gem by itself.
	if (!Util::TellOutcome(Workbench::Reinforce(MyPlayer(), *item, reinforceSocket, way)))
		return UpdateCount();
	// Fetched after the success, so that the effect shows the level just reached.
	const ItemInfo& target = GetReinforceItem();
	ParticleEffectManager::Instance().ShowEffect(eParticleEffectType::ReinforceEffect,
	                                             Format("+{0}", target.reinforceLevel));
	// GetNext is asked for only if there is a further level. The kinds are set again, and not just
	// the counts, because the next level has its own list of costs.
	if (Util::CanReinforce(target)) {
		stageContainer->Celebrate(target, GetNext());
		SetMaterial();
		return;
	}
	std::string text = Locale::Text("[b]최대 강화 레벨[/b]에 도달했습니다.");
	// Grade S gets no hint at promotion.
	if (target.itemQuality != eItemQuality::S)
		text += "\r\n" + Locale::Text("[00FF25]승급[-]을 통해 아이템을 업그레이드해 보세요.");
	Toast::Instance().Show(eToastType::BottomMessage, text);
	OnClick_Confirm();
}

// -- materials

void ItemReinforce::OnClick_PurchaseMaterials() {
	// Only new players who have not silenced the question are asked. Their purchase goes on in
	// OnResult once they confirm; all others buy at once.
	if (MyPlayer().IsNewbie() && Util::GetNeedToShowTodayConfirm(question))
		Open::SimpleConfirmToday(this, Locale::Text("강화에 필요한 재료들을 구입할까요?"), Locale::Text("구입"),
		                         std::string(question));
	else
		DoPurchaseMaterials();
}

void ItemReinforce::DoPurchaseMaterials() {
	if (Util::TellOutcome(Workbench::BuyMaterials(MyPlayer(), GetReinforceItem())))
		Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("재료를 구매 했습니다."));
	// The counts are refreshed after a refusal too.
	UpdateCount();
}

void ItemReinforce::OpenShop(size_t material) {
	// Asks the shop for what is lacking: with a cost of 30 and 12 held that is 18, and with 40
	// held the difference of -10 becomes 0.
	const auto [kind, count] = Workbench::GetReinforceCost(GetReinforceItem(), Way::Essences).at(material);
	Open::ItemShop(this, kind, std::max<int64_t>(count - GetHeld(kind), 0));
}

void ItemReinforce::OnClick_MoreInfo() {
	Open::ItemUpgradeInfo(this, GetReinforceItem());
}

void ItemReinforce::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	if (type == eMessageBoxType::SimpleConfirmToday && result == eMessageBoxResult::Confirm && item)
		DoPurchaseMaterials();
}
