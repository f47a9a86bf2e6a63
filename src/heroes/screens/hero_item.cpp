/*
 * Draws the row of one hero and sells him levels in steps of 100, 10 or 1: silver levels for
 * silver, or reinforce levels for rebirth points, as SellsSilverLevels decides. UpdateInfo stores
 * the levels and prices it shows, and UpdateButton judges from those prices which buttons work, so
 * it has to run after them. A purchase goes through Buy, which plays the effects, refreshes the
 * row and then sends the bought signal. BattleUpdate counts on being called each frame and
 * compares the stored levels with the hero's to see when a refresh is due.
 */
#include "heroes/screens/hero_item.h"

#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/job_names.h"
#include "data/outcome.h"
#include "data/qualities.h"
#include "data/user_data.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_info.h"
#include "items/stat_names.h"
#include "ui/doors/heroes.h"
#include "ui/held_buttons.h"
#include "ui/icons.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using ExtensionMethods::ToAbbFormat;

namespace {

// Buttons, labels, prices and amounts share this index, so 1 is the button for ten levels and 2
// the one for a single level.
constexpr int32_t levelsOfButton[] = {100, 10, 1};

} // namespace

void HeroItem::Made() {
	// ReleaseAutoPress fetches this component without a test, so it has to be on all the buttons
	// from the start.
	for (const Ref<Button>& one : button)
		one->GetNode()->GetOrAdd<ButtonAutoPress>();
}

void HeroItem::Init(UserCharacterInfo& newHero, eHeroUILevelUpType levelUpType) {
	hero = &newHero;
	type = levelUpType;
	ground->SetName(Util::GetQualityPicture("row", hero->quality));
	face->Show(*hero);
	attackIcon->Set("uiIcon", Util::GetAbilityWeaponIcon(hero->GetJob()));
	for (const Ref<Sprite>& icon : assetIcons)
		Util::SetAssetIcon(SellsSilverLevels() ? eAssetType::Silver : eAssetType::RebirthPoint, *icon);
	ShowOtherButton(false);
	UpdateText();
	ShowHealth();
}

void HeroItem::UpdateText() {
	title->SetText(Format("{0} - {1}", hero->GetHeroName(), Util::GetJobName(hero->GetJob())));
	for (size_t i = 0; i < button.size(); i++)
		buttonLabel[i]->SetText(
		    Format(Locale::Text(SellsSilverLevels() ? "+{0} 레벨업" : "+{0} 강화"), levelsOfButton[i]));
	UpdateInfo();
}

void HeroItem::UpdateInfo() {
	shown = GetLevels();
	stars->SetGrade(hero->grade);
	Util::ShowLevels(*hero, *level, *reinforce);
	for (size_t i = 0; i < statLabel.size(); i++)
		statLabel[i]->SetText(ToAbbFormat(hero->GetTotalStatLongValue(eStatType(i))));
	for (size_t i = 0; i < button.size(); i++) {
		prices[i] = SellsSilverLevels() ? hero->GetAmountForLevelUp(levelsOfButton[i])
		                                : hero->GetAmountHonorForReinforce(levelsOfButton[i]);
		amount[i]->SetText(ToAbbFormat(prices[i]));
	}
	// At the last cap nothing is left to upgrade: the first label says MAX and the second goes
	// away.
	const bool isLastCap = SellsSilverLevels() ? hero->IsLastSilverMaxLevel() : hero->IsLastReinforceMaxLevel();
	maxLevelLabel1->SetText(isLastCap ? "MAX" : Locale::Text("최대 레벨"));
	maxLevelLabel2->SetText(Locale::Text("업그레이드"));
	maxLevelLabel2->SetActive(!isLastCap);
	UpdateButton();
}

std::array<int32_t, 3> HeroItem::GetLevels() const {
	return {hero->silverLevel, hero->reinforceLevel, hero->grade};
}

// Counts up to the present cap, not the last one. At 0 or less the row shows its other container,
// and Buy opens a window instead of buying.
int32_t HeroItem::GetLevelsLeft() const {
	return SellsSilverLevels() ? hero->GetLimitSilverMaxLevel() - hero->silverLevel
	                           : hero->GetLimitReinforceMaxLevel() - hero->reinforceLevel;
}

// Ten levels at once are for those who have more than ten before them.
void HeroItem::UpdateButton() {
	const int32_t left = GetLevelsLeft();
	const eAssetType asset = SellsSilverLevels() ? eAssetType::Silver : eAssetType::RebirthPoint;
	normalContainer->SetActive(left > 0);
	maxLevelContainer->SetActive(left <= 0);
	for (size_t i = 0; i < button.size(); i++) {
		const bool single = levelsOfButton[i] == 1;
		// A price of INT64_MAX counts as out of reach, whatever the player owns.
		const bool enough = prices[i] < INT64_MAX && hero->userData->IsEnoughAsset(asset, prices[i]);
		// At the cap the single button stays on, since it leads to the window. Below the cap the
		// step must be affordable, and a larger one needs more levels left than it gives: with 10
		// left the ten is off, with 11 it is on.
		button[i]->SetInteractable(single && left <= 0 ? true : enough && (single || left > levelsOfButton[i]));
	}
	if (!button[1]->IsEnabled())
		ShowOtherButton(false);
}

void HeroItem::SetSelect(bool select) {
	selectBorder->SetActive(select);
	if (!select)
		ShowOtherButton(false);
}

// -- buying

void HeroItem::Buy(size_t which) {
	const int32_t left = GetLevelsLeft();
	if (left <= 0) {
		// A held button has to let go before the window opens, or it would go on pressing behind
		// it.
		ReleaseAutoPress();
		if (SellsSilverLevels())
			Open::MaxSilverLevelUp(this, hero);
		else
			Open::MaxReinforceLevelUp(this, hero);
		return;
	}
	// Never goes past the cap: a step of 100 with 37 levels left buys 37.
	const int32_t levels = std::min(levelsOfButton[which], left);
	if (!(SellsSilverLevels() ? hero->BuyLevels(levels) : hero->BuyReinforceLevels(levels))) {
		ReleaseAutoPress();
		UpdateButton();
		return;
	}
	UIEffectManager::Instance().ShowEffect(*selectFrame);
	// Another purchase may come while the number still jumps; the running jump is then left to
	// finish, not started over.
	if (jumping.Done())
		jumping = Jump((SellsSilverLevels() ? level : reinforce)->GetNode());
	// Opened before the refresh, because UpdateButton puts the extra buttons away again if ten
	// levels are now out of reach.
	ShowOtherButton(true);
	UpdateInfo();
	// This purchase has reached the cap, and the next press of a held button would open the window
	// unasked.
	if (levels == left)
		ReleaseAutoPress();
	bought(*this);
}

void HeroItem::OnClick_HideOtherButton() {
	ReleaseAutoPress();
	ShowOtherButton(false);
}

void HeroItem::ReleaseAutoPress() {
	for (const Ref<Button>& one : button)
		one->Get<ButtonAutoPress>()->SetRelease();
}

// The number that has risen.
Task<> HeroItem::Jump(Ref<Node> number) {
	constexpr float length = 0.2f, larger = 0.2f;
	for (float time = 0; time < length; time += FrameTime()) {
		// Half a sine wave: the scale is 1 at the start, 1.2 at 0.1 s and 1 again at 0.2 s.
		number->SetScale(1 + larger * std::sin(time / length * std::numbers::pi_v<float>));
		co_await NextFrame();
	}
	number->SetScale(1);
}

void HeroItem::OnClick_HeroInfo() {
	Open::ShowHeroInfo(this, hero);
}

void HeroItem::Explain(eStatType stat) {
	ToolTip::Instance().Show(statLabel[size_t(stat)]->GetNode(), Util::GetStatName(stat, true));
}

// -- in battle

void HeroItem::BattleUpdate() {
	// A new level or grade is drawn at once, and other changes to stats and prices within 300
	// frames. What the player can afford is checked every 30 frames, without the cost of a full
	// refresh.
	if (shown != GetLevels() || FrameNumber() % 300 == 0)
		UpdateInfo();
	else if (FrameNumber() % 30 == 0)
		UpdateButton();
	if (FrameNumber() % 15 == 0)
		ShowHealth();
}

void HeroItem::ShowHealth() {
	const Unit* const unit = UnitManager::Instance().GetHero(hero.Get());
	// A hero without a unit is shown as dead, with an empty bar.
	hpBar->SetValue(unit ? unit->GetHPRatio() : 0);
	deadContainer->SetActive(hpBar->Value() <= 0);
}
