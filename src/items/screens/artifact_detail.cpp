/*
 * Runs the window of one artifact: buying, placing, levels, promotion and synthesis for another
 * job. Show stores the artifact and draws it, and UpdateInfo redraws all sections from its present
 * state. The buttons pass the player and the artifact to ArtifactBench and give the outcome to
 * Tell, whose result decides whether an effect plays. Most handlers don't redraw by themselves;
 * that comes through the artifactsChanged signal connected in Made.
 */
#include "items/screens/artifact_detail.h"

#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/qualities.h"
#include "data/signals.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "items/artifact_bench.h"
#include "items/item_names.h"
#include "items/item_tooltip.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/items.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"
#include "ui/window_entry.h"

#include <algorithm>

using ExtensionMethods::ToAbbFormat;
using ExtensionMethods::ToNumberFormat;

// The sample takes the second entry, so the list needs at least two artifacts for the Archer.
static const auto detail = WindowOf<ArtifactBookDetailInfo>(Open::ArtifactBookDetailInfo).Sample([] {
	UserArtifactData& artifacts = Mine<UserArtifactData>();
	Open::ArtifactBookDetailInfo(
	    nullptr, artifacts.GetExplorationArtifactList(eArtifactAbilityType::TigerBadge, eUnitJob::Archer).at(1));
});

// What is done with a notice tells it.
static bool Tell(const Outcome& outcome, iMessageBox* caller) {
	// False stops here, and callers then skip their effects. A notice is shown after success only,
	// and it may be empty.
	if (!Util::TellOutcome(outcome, caller))
		return false;
	if (!outcome.notice.empty())
		Toast::Instance().Show(eToastType::CenterMessage, outcome.notice);
	return true;
}

// -- a material

void ArtifactLevelUpMaterialItem::ShowAmounts(int64_t held) {
	// Reads needAmount, so both Init methods set it before they come here. Holding just enough is
	// enough: 5 of 5 takes the second colour, 4 of 5 the first.
	haveAmount = held;
	needAmountLabel->SetText(Format(held < needAmount ? "[FF7A6A]{0}[-] / {1}" : "[8FE070]{0}[-] / {1}",
	                                ToAbbFormat(held), ToNumberFormat(needAmount)));
}

void ArtifactLevelUpMaterialItem::Init(const ItemCost& material) {
	// Each Init sets one of itemInfo and artifactInfo and clears the other. The clicks tell the
	// two cases apart by itemInfo, and the same cell may hold copies for one artifact and a
	// material for the next.
	itemInfo = material.kind;
	artifactInfo = nullptr;
	needAmount = material.count;
	icon->Set(Util::GetAtlas(*itemInfo), Util::GetSprite(*itemInfo));
	frameBorder->SetName(Util::GetItemGround(itemInfo->itemQuality));
	itemName->SetText(Util::GetItemName(*itemInfo));
	plusContainer->SetActive(true);
	ShowAmounts(Mine<InventoryManager>().GetItemCount(*itemInfo));
}

void ArtifactLevelUpMaterialItem::Init(UserArtifactInfo& artifact) {
	itemInfo.reset();
	artifactInfo = &artifact;
	needAmount = artifact.GetArtifactAmountForLevelUp();
	icon->Set(std::string(artifact.row->atlas), std::string(artifact.row->icon));
	frameBorder->SetName(Util::GetItemGround(artifact.row->itemQuality));
	itemName->SetText(artifact.GetName());
	// OnClick_Plus does nothing for copies, so they get no plus.
	plusContainer->SetActive(false);
	ShowAmounts(artifact.GetCount());
}

void ArtifactLevelUpMaterialItem::OnClick_ItemInfo() {
	// The amount goes right behind the name: with 3 needed, a first line "Name" becomes
	// "Name(x3)". If there is no line break, find returns npos, and the min turns that into the
	// end of the text.
	std::string text = itemInfo ? Util::GetItemToolTip(*itemInfo)
	                            : artifactInfo->GetFullName(true) + "\r\n" + artifactInfo->GetFullDescript(false);
	// Both begin with the name.
	text.insert(std::min(text.find("\r\n"), text.size()), Format("(x{0})", ToNumberFormat(needAmount)));
	ToolTip::Instance().Show(icon->GetNode(), text);
}

void ArtifactLevelUpMaterialItem::OnClick_Plus() {
	// Asks the shop for what is still missing: 10 needed and 4 held gives 6, while 15 held gives 0
	// and not -5.
	if (itemInfo)
		Open::ItemShop(this, *itemInfo, std::max<int64_t>(needAmount - haveAmount, 0));
}

// -- the window

void ArtifactBookDetailInfo::Made() {
	// A change in one material redraws the materials and their prices, not the whole window.
	for (const Ref<ArtifactLevelUpMaterialItem>& material : levelUpMaterialItems)
		material->changed.Connect(this, &ArtifactBookDetailInfo::UpdateMaterials);
	// The signal can come while the window is closed or before its first Show, when artifactInfo
	// is still null. Nothing is lost by skipping it, since Show draws everything anew.
	PlayerSignals::Current().artifactsChanged.Connect(this, [this] {
		if (Active() && artifactInfo)
			UpdateInfo();
	});
	flying->SetActive(false);
}

void ArtifactBookDetailInfo::Show(Ref<UserArtifactInfo> artifact) {
	// Set before all else, as ShowStoredTarget and UpdateInfo read it.
	artifactInfo = artifact;
	const ArtifactRow& row = *artifact->row;
	// A flight may still be running for the artifact shown before. Fly hides its sprite only when
	// it gets to its end, so a stopped one has to be hidden here.
	flight.Stop();
	flying->SetActive(false);
	item->Set(std::string(row.atlas), std::string(row.icon));
	stars->SetArtifact(row.GetStarCount());
	currentItem->SetArtifact(*artifact);
	// At the last grade there is no next artifact, and the place shows this one again.
	nextItem->SetArtifact(artifact->nextArtifactForPromote ? *artifact->nextArtifactForPromote : *artifact);
	synsisSourceItem->SetArtifact(*artifact);
	// Has to come before UpdateInfo, which draws the target through UpdateSynthesis.
	ShowStoredTarget();
	UpdateInfo();
	// The call is delayed and the window may be closed by then, which ShowQuestArrow tests.
	Call(this, 0.5f, &ArtifactBookDetailInfo::ShowQuestArrow);
}

void ArtifactBookDetailInfo::UpdateInfo() {
	const bool owned = artifactInfo->IsPurchased(), explored = artifactInfo->row->IsExploration();
	title->SetText(owned ? Format("{0}({1})", artifactInfo->GetFullName(true),
	                              Format(Locale::Text("{0} 레벨"), artifactInfo->GetLevel()))
	                     : artifactInfo->GetName());
	desc->SetText(artifactInfo->GetFullDescript(true));
	item->color = Color::FromHex(owned ? "FFFFFF" : "606060");
	// An exploration artifact has no purchase button; its equip button is always there but stays
	// disabled until it is owned. Any other artifact shows one of the two buttons, depending on
	// whether it is owned.
	purchaseButton->SetActive(!owned && !explored);
	purchaseAmountLabel->SetText(ToNumberFormat(ArtifactBench::GetPrice(MyPlayer(), *artifactInfo)));
	equipButton->SetActive(owned || explored);
	equipButton->SetInteractable(owned);
	equipLabel->SetText(Locale::Text(artifactInfo->IsAllocated() ? "장착 해제" : "장착"));
	// Level 1 is where a reset leads, so there is nothing to undo there.
	resetButton->SetInteractable(artifactInfo->GetLevel() > 1);
	lockContainers[0]->SetActive(!owned || !artifactInfo->CanLevelUp());
	UpdateMaterials();
	UpdatePromotion();
	UpdateSynthesis();
}

void ArtifactBookDetailInfo::UpdateMaterials() {
	const std::vector<ItemCost> materials = ArtifactBench::GetMaterials(*artifactInfo);
	// The bool becomes 0 or 1. An exploration artifact puts its own copies into cell 0 and moves
	// the materials up by one: with two materials, cells 1 and 2 get materials[0] and
	// materials[1], and the cells after them are hidden.
	const size_t copies = artifactInfo->row->IsExploration();
	for (size_t i = 0; i < levelUpMaterialItems.size(); i++) {
		levelUpMaterialItems[i]->GetNode()->SetActive(i < copies + materials.size());
		if (i < copies)
			levelUpMaterialItems[i]->Init(*artifactInfo);
		else if (i < copies + materials.size())
			levelUpMaterialItems[i]->Init(materials[i - copies]);
	}
	levelUpButton->SetInteractable(artifactInfo->IsPurchased() && artifactInfo->CanLevelUp());
	// The sum mixes gold and jewels, so it is no price; it only tells whether there is anything to
	// buy.
	int64_t total = 0;
	for (size_t i = 0; i < assets.size(); i++) {
		const int64_t price = ArtifactBench::GetPriceOfMaterials(MyPlayer(), *artifactInfo,
		                                                         i == 0 ? eAssetType::Gold : eAssetType::Jewel);
		assets[i]->SetActive(price > 0);
		assetAmounts[i]->SetText(ToAbbFormat(price));
		total += price;
	}
	purchaseMaterialsButton->SetInteractable(total > 0);
}

void ArtifactBookDetailInfo::UpdatePromotion() {
	const bool possible = artifactInfo->nextArtifactForPromote;
	lockContainers[1]->SetActive(!possible);
	const int64_t held = artifactInfo->GetCount(), needed = UserArtifactInfo::GetNeedCountForPromote();
	const int64_t times = artifactInfo->GetTotalPromoteCount();
	// The bar stops at full while the label goes on counting. If 5 are needed, 3 held gives 0.6,
	// and 12 held gives 1 beside the text 12/5. The casts keep the division from being done in
	// integers.
	progressBar->SetValue(possible ? std::min(float(held) / float(needed), 1.0f) : 0);
	progressLabel->SetText(possible ? Format("{0}/{1}", held, needed) : std::string());
	buttonLabels[0]->SetText(Format(Locale::Text("x{0} 합성"), 1));
	buttonLabels[1]->SetText(Locale::Text("모두 합성"));
	// The order is that of the buttons: one promotion, then all of them. There are just two
	// entries, so buttons must not hold more than two.
	const int64_t gold[] = {artifactInfo->GetNeedGoldAmountForPromote(), artifactInfo->GetNeedTotalPromoteGoldAmount()};
	for (size_t i = 0; i < buttons.size(); i++) {
		buttons[i]->SetInteractable(times > 0);
		amountLabels[i]->SetText(times > 0 ? ToAbbFormat(gold[i]) : "-");
	}
}

// -- to own it and to use it

void ArtifactBookDetailInfo::OnClick_Purchase() {
	if (Tell(ArtifactBench::Buy(MyPlayer(), *artifactInfo), this))
		UIEffectManager::Instance().ShowEffect(*item, "RewardBurst", 1.5f);
}

void ArtifactBookDetailInfo::OnClick_Equip() {
	// Taking out needs no question. Placing asks first if FindRival finds an artifact in the way;
	// the answer comes to OnResult, which goes on to DoEquip. Without a rival it is placed at
	// once.
	if (artifactInfo->IsAllocated())
		Tell(ArtifactBench::TakeOut(MyPlayer(), *artifactInfo), this);
	else if (ArtifactBench::FindRival(MyPlayer(), *artifactInfo))
		Open::SimpleConfirm(this,
		                    Format("{0}\r\n\r\n{1}", Locale::Text("동일한 유물이 이미 배치 중 입니다."),
		                           Locale::Text("기존에 장착된 유물을 해제하고 해당 유물로 장착 할까요?")),
		                    Locale::Text("장착"));
	else
		DoEquip();
}

void ArtifactBookDetailInfo::DoEquip() {
	Tell(ArtifactBench::Place(MyPlayer(), *artifactInfo), this);
}

void ArtifactBookDetailInfo::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// Tell hands this window over as the caller too, so the type is tested as well as the answer;
	// only a confirmed SimpleConfirm may place the artifact.
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		DoEquip();
}

// -- levels

void ArtifactBookDetailInfo::OnClick_LevelUp() {
	if (Tell(ArtifactBench::LevelUp(MyPlayer(), *artifactInfo), this))
		UIEffectManager::Instance().ShowEffect(*item, "LevelUpBurst", 1.5f);
}

void ArtifactBookDetailInfo::OnClick_PurchaseMaterials() {
	// The outcome is not looked at, because the amounts and prices are redrawn either way.
	Tell(ArtifactBench::BuyMaterials(MyPlayer(), *artifactInfo), this);
	UpdateMaterials();
}

void ArtifactBookDetailInfo::OnClick_Reset() {
	Open::ArtifactBookDetailInfoReset(this, artifactInfo);
}

// -- the next grade

void ArtifactBookDetailInfo::DoPromote(int64_t times) {
	if (!Tell(ArtifactBench::Promote(MyPlayer(), *artifactInfo, times), this))
		return;
	// The promotion is already done, and the flight only shows it: for 100 promotions 12 copies
	// fly. An earlier flight is stopped first, as both would move the same sprite.
	flight.Stop();
	flight = Fly(int32_t(std::min<int64_t>(times, 12)));
}

// Along the bar into the next grade.
Task<> ArtifactBookDetailInfo::Fly(int32_t copies) {
	constexpr float first = 0.5f, quicker = 0.6f;
	const ArtifactRow& row = *artifactInfo->row;
	flying->Set(std::string(row.atlas), std::string(row.icon));
	flying->SetActive(true);
	Node& copy = *flying->GetNode();
	const Node& parent = *copy.Parent();
	for (int32_t i = 0; i < copies; i++) {
		// Later copies are quicker: 0.5 for the first, then 0.3, 0.15, 0.1 and so on. The first
		// has its own case because the formula would divide by zero.
		const float length = i == 0 ? first : first * quicker / float(i);
		// Both ends are looked up again for each copy and brought into the space of the parent,
		// where the sprite is moved.
		const Vector3 from = parent.ToLocal(currentItem->GetNode()->WorldPosition());
		const Vector3 to = parent.ToLocal(nextItem->GetNode()->WorldPosition());
		for (float time = 0; time < length; time += FrameTime()) {
			const float share = Curve::Ease().At(time / length);
			copy.SetPosition(from + (to - from) * share);
			// Grows to one and a half halfway and shrinks again: a share of 0 or 1 gives scale 1,
			// and 0.5 gives 1.5.
			copy.SetScale(1 + 0.5f * (1 - std::abs(2 * share - 1)));
			co_await NextFrame();
		}
	}
	flying->SetActive(false);
	UIEffectManager::Instance().ShowEffect(*nextItem->Get<Widget>(), "PromoteBurst", 1.5f);
}

// -- for another job

std::string ArtifactBookDetailInfo::GetTargetKey() const {
	// Made from the ability alone, so artifacts of one ability share the entry across jobs and
	// qualities.
	return Util::GetServerUniqueKey(EnumName(artifactInfo->row->abilityType));
}

// That there was one is all that counts of it.
void ArtifactBookDetailInfo::ShowStoredTarget() {
	// Cleared first, so that an early return leaves no target from the artifact before. -1 means
	// none, whether SetSynsisTargetItem stored it or the key was never written.
	synsisTarget = nullptr;
	const ArtifactRow& row = *artifactInfo->row;
	if (!Util::IsRandomClassItem(row.abilityType) || Preferences::GetInt(GetTargetKey(), -1) == -1)
		return;
	UserArtifactInfo* const first = Mine<UserArtifactData>().GetArtifactInfo(row.abilityType, row.itemQuality);
	// The target has to be for another job than the artifact itself; with the same job the window
	// starts without one.
	if (first && first->row->needJob != row.needJob)
		synsisTarget = first;
}

void ArtifactBookDetailInfo::SetSynsisTargetItem(UserArtifactInfo* target) {
	// Null takes the choice back. The preference is written at once, so the next Show already
	// finds the new state.
	synsisTarget = target;
	Preferences::SetInt(GetTargetKey(), target ? int32_t(target->row->artifactType) : -1);
	UpdateSynthesis();
}

void ArtifactBookDetailInfo::UpdateSynthesis() {
	lockContainers[2]->SetActive(!Util::IsRandomClassItem(artifactInfo->row->abilityType));
	// Either the selection or the reset is offered, never both. The target's place is filled only
	// when there is a target, as SetArtifact needs a real artifact.
	synsisSelectContainer->SetActive(!synsisTarget);
	synsisResetContainer->SetActive(bool(synsisTarget));
	synsisTargetItem->SetActive(bool(synsisTarget));
	if (synsisTarget)
		synsisTargetItem->SetArtifact(*synsisTarget);
	synsisButton->style = synsisTarget ? "primary" : "plain";
	synsisGoldAmountLabel->SetText(ToAbbFormat(artifactInfo->GetSynsisGoldAmount()));
}

void ArtifactBookDetailInfo::OnClick_SelectSynsisItem() {
	Open::SelectArtifactItem(this, artifactInfo);
}

void ArtifactBookDetailInfo::OnClick_Synsis() {
	if (!synsisTarget)
		return Toast::Instance().Show(eToastType::BottomMessage, Locale::Text("합성할 아이템을 선택해 주세요."));
	// The target stays chosen after a success, so the same synthesis can be repeated with another
	// tap.
	if (Tell(ArtifactBench::Synthesise(MyPlayer(), *artifactInfo, *synsisTarget), this))
		UIEffectManager::Instance().ShowEffect(*synsisTargetItem->Get<Widget>(), "PromoteBurst", 1.5f);
}

void ArtifactBookDetailInfo::ShowQuestArrow() {
	GuideState& guide = GuideState::Current();
	if (!Active())
		return;
	// Only these two missions point at a button here; during others no arrow is asked for.
	if (guide.currentMission == eMissionID::ArtifactPurchase)
		guide.arrowAsked(purchaseButton->GetNode());
	else if (guide.currentMission == eMissionID::ArtifactAllocate)
		guide.arrowAsked(equipButton->GetNode());
}
