/*
 * Runs a window with a tab for each kind of oblivion: two give back part of what was invested, two
 * hand part of a level cap to another hero. ShowTab sets `kind`, and the texts, amounts and
 * handlers follow it. For a transfer a second window lists the heroes, keeps the one tapped and
 * confirms itself; OnResult then fetches him from it. The amounts and the outcomes come from
 * Oblivion, and both windows only show them.
 */
#include "heroes/screens/hero_reset.h"

#include "data/asset_names.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "data/qualities.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/numbers.h"
#include "heroes/user_character_data.h"
#include "items/item_info.h"
#include "items/item_names.h"
#include "ui/doors/heroes.h"
#include "ui/doors/items.h"
#include "ui/icons.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

using enum eOblivion;

namespace {

const auto resetWindow = WindowOf<HeroReset>(Open::HeroReset).Sample([] {
	UserCharacterInfo* const hero = Mine<UserCharacterData>().GetHero(eUnitID::NewPaladin3);
	hero->reinforceLevel = 100;
	hero->silverMaxLevel = 6;
	Open::HeroReset(nullptr, hero);
});
const auto chooser = WindowOf<SelectTransferTargetHero>(Open::SelectTransferTargetHero).Sample([] {
	UserCharacterData& heroes = Mine<UserCharacterData>();
	for (UserCharacterInfo* const hero : heroes.GetAllCharacterList(eUnitJob::Tank))
		hero->SetPurchased(true);
	Open::SelectTransferTargetHero(nullptr, heroes.GetHero(eUnitID::NewTanker1), MaxSilverLevel);
});

// What the player reads of each.
struct OblivionText {
	const char* name;
	const char* info;
	const char* done;
	const char* tooLow;
};

// The order has to match eOblivion, since TextOf and the tabs use its values as indexes. The two
// resets leave `tooLow` empty because only the help of a transfer reads it.
constexpr OblivionText texts[] = {
    {"강화 레벨", "영웅의 강화 레벨을 초기화 하며 투자된 환생 포인트의 90%를 돌려 받습니다.",
     "강화 레벨이 초기화 되었습니다.", ""},
    {"스킬 레벨", "영웅의 모든 스킬 레벨을 초기화 하며 투자된 골드의 90%를 돌려 받습니다.",
     "스킬 레벨이 초기화 되었습니다.", ""},
    {"최대 실버 레벨", "영웅의 최대 실버 레벨인 {0} 레벨의 {1}%인 {2} 레벨을 대상 영웅으로 이전 할 수 있습니다.",
     "최대 실버 레벨이 이전 되었습니다.", "최대 실버 레벨이 {0} 레벨 이상이여야 이전이 가능 합니다."},
    {"최대 강화 레벨", "영웅의 최대 강화 레벨인 {0} 레벨의 {1}%인 {2} 레벨을 대상 영웅으로 이전 할 수 있습니다.",
     "최대 강화 레벨이 이전 되었습니다.", "최대 강화 레벨이 {0} 레벨 이상이여야 이전이 가능 합니다."},
};

const OblivionText& TextOf(eOblivion kind) {
	return texts[size_t(kind)];
}

void Tell(std::string text) {
	Toast::Instance().Show(eToastType::CenterMessage, std::move(text));
}

} // namespace

void HeroReset::Show(Ref<UserCharacterInfo> shown) {
	hero = shown;
	portrait->Set(hero->GetAtlas(), hero->GetPortrait());
	face->Show(*hero);
	// The layout may hold no more tabs than `texts` has entries, or the index runs past the array.
	for (size_t i = 0; i < tab.size(); i++)
		tab[i]->Init(Locale::Text(texts[i].name));
	ShowTab(ReinforceLevel);
}

void HeroReset::OnClick_Tab(eOblivion tapped) {
	// A tap on the open tab is ignored, as ShowTab would drop the target already chosen.
	if (tapped != kind)
		ShowTab(tapped);
}

void HeroReset::ShowTab(eOblivion shown) {
	kind = shown;
	for (size_t i = 0; i < tab.size(); i++)
		tab[i]->SetSelect(i == size_t(kind));
	const bool transfers = Oblivion::IsTransfer(kind);
	normalResetContainer->SetActive(!transfers);
	resetButton->GetNode()->SetActive(!transfers);
	transferMaxLevelContainer->SetActive(transfers);
	transferButton->GetNode()->SetActive(transfers);
	// A target was accepted for one kind only, so he isn't carried over to another tab.
	SetTransferTargetHero(nullptr);
	UpdateInfo();
}

void HeroReset::UpdateInfo() {
	if (!Oblivion::IsTransfer(kind)) {
		const eAssetType asset = Oblivion::GetReturnAsset(kind);
		const int64_t amount = Oblivion::GetReturnAmount(*hero, kind);
		refundTitle->SetText(Locale::Text(kind == SkillLevel ? "반환 골드" : "반환\r\n환생 포인트"));
		refundAmountLabel->SetText(Util::GetNumberFormat(amount));
		Util::SetAssetIcon(asset, *refundItemIcon);
		resetInfoLabel->SetText(Util::GetNonBreakSpecialChar("*") + Locale::Text(TextOf(kind).info));
		// Without a refund there is no reset: at an amount of 0 the button is off.
		resetButton->SetInteractable(amount > 0);
		return;
	}
	// Caps are counted in steps but shown in levels: 6 steps of 100 levels each would read 600Lv.
	const int32_t steps = Oblivion::GetSteps(*hero, kind), levels = Oblivion::GetLevelsOfStep(kind);
	const bool enough = steps >= Oblivion::leastSteps;
	transferAmountTitle->SetText(Locale::Text(TextOf(kind).name));
	transferAmountInfo->SetText(
	    enough ? Format("{0}Lv ➜ {1}Lv", steps * levels, Oblivion::GetTransferSteps(*hero, kind) * levels)
	           : Locale::Text("이전 불가"));
	transferButton->SetInteractable(enough);
}

void HeroReset::SetTransferTargetHero(UserCharacterInfo* target) {
	transferTargetHero = target;
	transferTargetContainer->SetActive(target);
	if (target)
		transferTarget->Show(*target);
}

void HeroReset::OnClick_NormalReset() {
	if (Util::TellOutcome(Oblivion::Reset(*hero, kind), this))
		Tell(Locale::Text(TextOf(kind).done));
	// Runs after a refusal too, so that the amount and the button are up to date either way.
	UpdateInfo();
}

void HeroReset::OnClick_TransferMaxLevel() {
	// The target can be null here, since the button depends on the giver's steps alone.
	if (!Util::TellOutcome(Oblivion::Transfer(*hero, transferTargetHero.Get(), kind), this))
		return;
	// Has to come before the target is cleared, because that hides his container.
	UIEffectManager::Instance().ShowEffect(*transferTarget->Get<Widget>(), "PromoteBurst");
	Tell(Locale::Text(TextOf(kind).done));
	SetTransferTargetHero(nullptr);
	UpdateInfo();
}

void HeroReset::OnClick_SelectTransferTarget() {
	Open::SelectTransferTargetHero(this, hero, kind);
}

void HeroReset::OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) {
	// On a result other than Confirm the target chosen earlier stays.
	if (type == eMessageBoxType::SelectTransferTargetHero && result == eMessageBoxResult::Confirm)
		SetTransferTargetHero(window->Get<SelectTransferTargetHero>()->GetChosen());
}

void HeroReset::OnClick_HelpTransferMaxLevel() {
	const int32_t steps = Oblivion::GetSteps(*hero, kind), levels = Oblivion::GetLevelsOfStep(kind);
	// The first text takes one number, the least cap in levels; the second takes three in this
	// order: the cap, the percentage kept and the levels handed over.
	if (steps < Oblivion::leastSteps)
		Tell(Format(Locale::Text(TextOf(kind).tooLow), Oblivion::leastSteps * levels));
	else
		Tell(Format(Locale::Text(TextOf(kind).info), steps * levels, Oblivion::keptPercent,
		            Oblivion::GetTransferSteps(*hero, kind) * levels));
}

void HeroReset::OnClick_RefundItem() {
	ToolTip::Instance().Show(refundItemIcon->GetNode(), Util::GetAssetString(Oblivion::GetReturnAsset(kind)));
}

void HeroReset::OnClick_NeedItem() {
	ToolTip::Instance().Show(needItemIcon.Get(), Util::GetItemTooltipWithTitle(ItemInfo(eItemID::OblivionBead)));
}

void HeroReset::OnClick_Plus() {
	Open::ItemShop(this, ItemInfo(eItemID::OblivionBead), 1);
}

// -- who takes the cap over

void SelectTransferTargetHeroItem::Init(UserCharacterInfo& shown, eOblivion kind) {
	hero = &shown;
	ground->SetName(Util::GetQualityPicture("row", hero->quality));
	face->Show(*hero);
	stars->SetGrade(hero->grade);
	heroName->SetText(hero->GetHeroName());
	// The same steps times levels as in HeroReset, so the caps in both windows can be compared.
	maxLevel->SetText(Format("MAX {0}Lv", Oblivion::GetSteps(*hero, kind) * Oblivion::GetLevelsOfStep(kind)));
}

void SelectTransferTargetHero::Show(Ref<UserCharacterInfo> giver, eOblivion kind) {
	// Clears the choice of an earlier opening, so that GetChosen can't return it.
	chosen = nullptr;
	const UserCharacterData::HeroList heroes = giver->userData->Get<UserCharacterData>().GetHeroListForTransfer(*giver);
	info->SetActive(heroes.empty());
	itemList.Show(scrollView->GetNode(), heroes, [&](SelectTransferTargetHeroItem& item, UserCharacterInfo* hero) {
		// A row can be used again, and a handler left on it would answer the tap as well, with its
		// old giver and kind.
		item.Forget();
		item.Init(*hero, kind);
		// `giver` and `kind` are captured by value because the tap comes after Show has returned.
		item.clicked.Connect(this, [this, giver, kind](SelectTransferTargetHeroItem& tapped) {
			// A refused hero leaves the window open, so another can be tapped.
			if (!Util::TellOutcome(Oblivion::CanReceive(*giver, *tapped.GetHero(), kind)))
				return;
			// Set before confirming, because HeroReset reads it when the result arrives.
			chosen = tapped.GetHero();
			OnClick_Confirm();
		});
	});
	scrollView->ToStart();
}
