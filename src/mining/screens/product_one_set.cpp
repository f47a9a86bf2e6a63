/*
 * Lets the player forge a whole set of soul items and buy with gold what is missing for it. The
 * gold price of the missing materials steers the window: above zero the player can buy, at zero he
 * can forge. Buying goes through Buy, whether it comes from the button, the daily question or the
 * automatic purchase, and a forged set comes back through OnResult once its result window closes.
 * The choice to buy automatically lives in the toggle and in the preferences, and SetAutoBuy keeps
 * the two together.
 */
#include "mining/screens/product_one_set.h"

#include "data/my_player.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"
#include "heroes/selected_hero.h"
#include "items/soul_slots.h"
#include "mining/mining_signals.h"
#include "mining/screens/smithy_look.h"
#include "mining/user_village_data.h"
#include "ui/doors/dialogs.h"
#include "ui/doors/mining.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

static const auto set = WindowOf<ProductOneSet>(eMessageBoxType::ProductOneSet);
static const auto purchase =
    WindowOf<PurchaseSoulItemMaterialsConfirmToday>(Open::PurchaseSoulItemMaterialsConfirmToday).Sample([] {
	    Open::PurchaseSoulItemMaterialsConfirmToday(
	        nullptr, std::vector<PurchaseSoulItemMaterialInfo>{
	                     {std::nullopt, 320}, {eMineOreID::RefinedOre1, 18}, {eMineOreID::RefinedOre3, 7}});
    });

namespace {

constexpr const char* buysByItself = "ProductOneSetAutoBuyMaterials";
constexpr int32_t setSize = int32_t(ForgedItems::itemsOfASet);

} // namespace

// -- what to buy

void PurchaseSoulItemMaterialsItem::Init(const PurchaseSoulItemMaterialInfo& newInfo) {
	info = newInfo;
	// An ingot has to be there for anything but soul, because it is read without a further check.
	// Soul is measured in litres, ingots are counted.
	if (info.IsSoul())
		itemIcon->Set(Util::GetSoulAtlas(), Util::GetSoulIcon());
	else
		itemIcon->Set(MineItemInfo{*info.ingot}.GetAtlas(), MineItemInfo{*info.ingot}.GetIcon());
	needCount->SetText(info.IsSoul() ? Util::GetLitres(info.needPurchaseAmount)
	                                 : "x" + ExtensionMethods::ToNumberFormat(info.needPurchaseAmount));
	assetAmount->SetText(ExtensionMethods::ToAbbFormat(info.GetGoldAmount()));
}

void PurchaseSoulItemMaterialsItem::OnClick_Item() {
	const std::string name = info.IsSoul() ? UserVillageData::GetSoulName() : MineItemInfo{*info.ingot}.GetName();
	Toast::Instance().Show(eToastType::BottomMessage, name + " " + needCount->Text());
}

void PurchaseSoulItemMaterialsConfirmToday::Show(const std::vector<PurchaseSoulItemMaterialInfo>& missing) {
	// The total is summed up while the rows are filled, so it starts at zero for each showing and
	// is written after them.
	gold = 0;
	rows.Show(grid.Get(), missing,
	          [this](PurchaseSoulItemMaterialsItem& row, const PurchaseSoulItemMaterialInfo& info) {
		          row.Init(info);
		          gold += info.GetGoldAmount();
	          });
	scrollView->ToStart();
	toggle->Set(false);
	totalAmount->SetText(ExtensionMethods::ToAbbFormat(gold));
}

void PurchaseSoulItemMaterialsConfirmToday::OnClick_OK() {
	// The day is noted before the gold is looked at, so the question stays silenced even if the
	// gold falls short.
	if (toggle->IsOn())
		Preferences::SetText(Util::GetTodayID(question), Util::Now());
	if (MyPlayer().IsEnoughAsset(eAssetType::Gold, gold))
		OnClick_Confirm();
	else
		Util::TellOutcome(NotEnough(eAssetType::Gold, gold));
}

// -- the set

void ProductOneSet::Made() {
	// Connected once for the life of the window, hence the check: a closed window needs no
	// refresh, as Show does it anyway.
	MiningSignals::Current().forgedDecided.Connect(this, [this] {
		if (Active())
			Update();
	});
}

void ProductOneSet::Show() {
	autoToggle->Set(Preferences::GetInt(buysByItself) == 1);
	Update();
	scrollView->ToStart();
	// With the toggle on, opening the window already spends gold if something is missing.
	if (autoToggle->IsOn())
		Buy(true);
}

void ProductOneSet::Update() {
	const bool isFree = Mine<UserVillageData>().CanProductOneSetForFree();
	const int64_t gold = Mine<SoulSmithy>().GetGoldForMissing();
	soulCost->SetText(Util::GetLitres(Mine<UserVillageData>().GetNeedSoulCountForItemProduct(setSize)));
	materials.Show(grid.Get(), Mine<UserVillageData>().GetMaterialsForItemProduct(setSize),
	               [](SmithyMaterialItem& cell, const MineItemInfo& need) { cell.SetItem(need); });
	freeContainer->SetActive(isFree);
	freeInfo->SetText(Format(Locale::Text("{0}번까지 무료로 제작할 수 있습니다."),
	                         Mine<UserVillageData>().GetRemainBeginnerModeProductCount(setSize)));
	purchaseAmount->SetText(gold == 0 ? "-" : ExtensionMethods::ToAbbFormat(gold));
	// The two buttons exclude each other: with 500 gold to pay only buying is possible, with 0
	// only forging.
	purchaseButton->SetInteractable(gold > 0);
	productButton->SetInteractable(gold == 0);
	jewelAmount->SetText(isFree ? "-" : ExtensionMethods::ToNumberFormat(SoulSmithy::GetNeedJewelsForSet()));
}

void ProductOneSet::SetAutoBuy(bool on) {
	autoToggle->Set(on);
	// Stored as 1 or 0; Show takes nothing but 1 for on, so a player who never chose starts with
	// it off.
	Preferences::SetInt(buysByItself, on);
}

void ProductOneSet::Buy(bool tells) {
	if (Mine<SoulSmithy>().GetGoldForMissing() == 0)
		return;
	// A failed purchase also ends the automatic one, or it would be tried again after each set.
	// `tells` governs just the message of success.
	if (!Util::TellOutcome(Mine<SoulSmithy>().BuyMissingForSet()))
		SetAutoBuy(false);
	else if (tells)
		Toast::Instance().Show(eToastType::BottomMessage, Locale::Text("재료를 구매 했습니다."));
	Update();
}

void ProductOneSet::OnClick_SoulInfo() {
	Toast::Instance().Show(eToastType::BottomMessage,
	                       Format("{0}: {1} / {2}: {3}", Locale::Text("필요 영혼량"),
	                              Util::GetLitres(Mine<UserVillageData>().GetNeedSoulCountForItemProduct(setSize)),
	                              Locale::Text("보유"), Util::GetLitres(Mine<UserVillageData>().GetSoulCount())));
}

void ProductOneSet::OnClick_PurchaseMaterials() {
	// Once the question is silenced for today, a press buys without asking.
	if (Util::GetNeedToShowTodayConfirm(PurchaseSoulItemMaterialsConfirmToday::question))
		Open::PurchaseSoulItemMaterialsConfirmToday(this, Mine<SoulSmithy>().GetMissingForSet());
	else
		Buy(true);
}

// The toggle has flipped already.
void ProductOneSet::OnClick_BuyAutoMaterials() {
	// The wish is read first, then the toggle is put back to off. It goes on again in OnResult
	// after the player has confirmed, so a refusal or a lack of gold leaves it off.
	const bool wanted = autoToggle->IsOn();
	SetAutoBuy(false);
	if (!wanted)
		return;
	const int64_t gold = Mine<SoulSmithy>().GetGoldForMissing();
	if (Mine<UserVillageData>().IsBeginnerMode())
		Toast::Instance().Show(eToastType::BottomMessage,
		                       Locale::Text("무료로 제작할 수 있어 재료 구매가 필요 없습니다."));
	else if (!MyPlayer().IsEnoughAsset(eAssetType::Gold, gold))
		Util::TellOutcome(NotEnough(eAssetType::Gold, gold));
	else
		Open::SimpleConfirm(this, Locale::Text("앞으로 필요한 재료를 자동으로 구입할까요?"), Locale::Text("확인"));
}

void ProductOneSet::OnClick_Product() {
	const Ref<UserCharacterInfo>& hero = SelectedHero::Current().hero;
	// Asked before forging, because forging can use up the free sets. Free before and no longer
	// free after means this was the last one; a set that was paid for never counts as such.
	const bool isFree = Mine<UserVillageData>().CanProductOneSetForFree();
	if (!hero || !Util::TellOutcome(Mine<SoulSmithy>().ForgeSet(*hero)))
		return;
	wasLastFree = isFree && !Mine<UserVillageData>().CanProductOneSetForFree();
	// No second set can be started while the result is open. Update in OnResult decides anew
	// whether the button works.
	productButton->SetInteractable(false);
	Open::SelectMultiItemForEquipResult(this, Mine<SoulSmithy>().GetOpenItems().back());
}

void ProductOneSet::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	switch (type) {
	case eMessageBoxType::SelectMultiItemForEquipResult:
		// After the last free set the window closes, with neither a refresh nor an automatic
		// purchase.
		if (wasLastFree) {
			OnClick_Close();
			return;
		}
		Update();
		// Buys for the next set without a message, as the player has not pressed anything for it.
		if (autoToggle->IsOn())
			Buy(false);
		return;
	case eMessageBoxType::PurchaseSoulItemMaterialsConfirmToday:
		if (result == eMessageBoxResult::Confirm)
			Buy(true);
		return;
	case eMessageBoxType::SimpleConfirm:
		if (result == eMessageBoxResult::Confirm) {
			// Switched on before buying, so that a failed purchase can switch it off again.
			SetAutoBuy(true);
			Buy(true);
		}
		return;
	default:
		return;
	}
}
