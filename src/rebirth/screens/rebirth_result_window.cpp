/*
 * Shows the points of a rebirth and lets the player spend them on the heroes of the team, one row
 * for each. `Show` fills the rows and starts the opening animation, which `coming` holds so that
 * it can be stopped. A purchase in a row updates that row and then signals the window, which
 * refreshes the balance and the buttons of all rows, because they draw on the same points.
 */
#include "rebirth/screens/rebirth_result_window.h"

#include "data/job_names.h"
#include "data/my_player.h"
#include "data/qualities.h"
#include "engine/curve.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/user_character_data.h"
#include "ui/doors/heroes.h"
#include "ui/doors/rebirth.h"
#include "ui/fitting.h"
#include "ui/held_buttons.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/ui_effects.h"
#include "ui/ui_manager.h"

using ExtensionMethods::ToAbbFormat;

static const auto entry = WindowOf<RebirthResultWindow>(Open::RebirthResultWindow)
                              .Manners({.fadesIn = true, .hidesAssets = true, .hidesNews = true})
                              .Sample([] { Open::RebirthResultWindow(nullptr, 1840); });

// -- a hero

void RebirthHeroItem::Made() {
	HoldButton& hold = *button->Get<HoldButton>();
	hold.firstDelay = 0.45f; // a calm tap rests nearly as long
	hold.repeatRate = 0.07f;
	hold.onHold = [this] { OnHoldLevelUp(); };
}

void RebirthHeroItem::Init(UserCharacterInfo& shown, ScrollView& list) {
	hero = &shown;
	ground->SetName(Util::GetQualityPicture("row", hero->quality));
	face->Show(*hero);
	attackIcon->Set("uiIcon", Util::GetAbilityWeaponIcon(hero->GetJob()));
	button->Get<HoldButton>()->SetScrollRect(&list);
	UpdateInfo();
}

void RebirthHeroItem::UpdateInfo() {
	constexpr eStatType shown[] = {eStatType::Attack, eStatType::Defence, eStatType::MagicDefence, eStatType::Stamina};
	reinforceLevel->SetText("+" + ToAbbFormat(hero->reinforceLevel));
	// `stats` must not be longer than the four kinds in `shown`.
	for (size_t i = 0; i < stats.size(); i++)
		stats[i]->SetText(ToAbbFormat(hero->GetTotalStatLongValue(shown[i])));
	UpdateButton();
}

// One level earlier than on the hero page.
bool RebirthHeroItem::IsAtLimit() const {
	// With a limit of 100, a hero at 98 can still buy a level here, while one at 99 counts as
	// being at the limit.
	return hero->reinforceLevel + 1 >= hero->GetLimitReinforceMaxLevel();
}

void RebirthHeroItem::UpdateButton() {
	const bool atLimit = IsAtLimit();
	const int64_t price = hero->GetAmountHonorForReinforce(1);
	if (atLimit)
		buttonLabel->SetText(hero->IsLastReinforceMaxLevel() ? "MAX" : Locale::Text("최대 레벨 업그레이드 필요"));
	else
		buttonLabel->SetText(Format(Locale::Text("+{0} 강화"), 1));
	priceContainer->SetActive(!atLimit);
	amount->SetText(ToAbbFormat(price));
	// At the limit the button stays usable whatever the points, since a press then opens the
	// window for raising the limit and buys nothing.
	button->SetInteractable(atLimit || hero->userData->IsEnoughAsset(eAssetType::RebirthPoint, price));
}

void RebirthHeroItem::OnHoldLevelUp() {
	// During a hold this runs again and again. Once a purchase has left too few points the button
	// is off, and the hold must end here.
	if (!button->IsEnabled())
		return button->Get<HoldButton>()->StopHold();
	SoundManager::PlayButtonClick();
	if (IsAtLimit()) {
		// Stopped before the window opens, or the hold would go on and open it again.
		button->Get<HoldButton>()->StopHold();
		Open::MaxReinforceLevelUp(this, hero);
		return;
	}
	// After a refusal level and stats are unchanged, so the button alone is refreshed.
	if (!Util::TellOutcome(hero->BuyReinforceLevels(1)))
		return UpdateButton();
	OneByOne::Play(*GetNode(), {reinforceLevel->GetNode()});
	UpdateInfo();
	// Comes last, when this row already shows its new level.
	bought();
}

// -- the window

void RebirthResultWindow::Show(int64_t points) {
	room->layout.bottom = UIManager::Instance().bottomUIOffsetY;
	Util::StayBelowNotch(*room, 0);
	plusPoint->SetText("+" + ToAbbFormat(points));
	rebirthHeroItems.Show(scrollRect->GetNode(), Mine<UserCharacterData>().GetAllocatedCharacterList(-1),
	                      [this](RebirthHeroItem& row, UserCharacterInfo* hero) {
		                      row.Forget();
		                      row.Init(*hero, *scrollRect);
		                      row.bought.Connect(this, &RebirthResultWindow::UpdateInfo);
	                      });
	scrollRect->ToStart();
	UpdateInfo();
	// An animation from an earlier showing must not scale the same number alongside the new one.
	coming.Stop();
	coming = Open();
}

void RebirthResultWindow::Hidden() {
	coming.Stop();
	// A stopped animation may leave the number enlarged.
	plusPoint->GetNode()->SetScale(1);
}

void RebirthResultWindow::UpdateInfo() {
	const UserData& player = MyPlayer();
	ownPoint->SetText(Format("({0})", ToAbbFormat(player.GetAssetAmount(eAssetType::RebirthPoint))));
	// Buttons are enough here: a purchase for one hero changes what the others can afford, and the
	// buying row has refreshed its own stats.
	for (size_t i = 0; i < rebirthHeroItems.size(); i++)
		rebirthHeroItems[i].UpdateButton();
}

// The number falls in, then the heroes come to their places.
Task<> RebirthResultWindow::Open() {
	constexpr float fall = 0.3f, height = 0.6f;
	std::vector<Ref<Node>> rows;
	for (size_t i = 0; i < rebirthHeroItems.size(); i++)
		rows.emplace_back(rebirthHeroItems[i].GetNode());
	OneByOne::Play(*scrollRect->GetNode(), rows, 0.06f);
	co_await NextFrame(); // it has its place by then
	UIEffectManager::Instance().ShowEffect(*opening->Get<Widget>(), "RebirthOpening", 1.2f);
	SoundManager::Play("Fantasy_Game_UI_Lightning_Confirm");
	for (float time = 0; time < fall; time += FrameTime()) {
		// While the curve is at 0 the scale is 1 + 0.6 = 1.6; as the curve nears 1 it sinks to 1.
		plusPoint->GetNode()->SetScale(1 + height * (1 - Curve::Out().At(time / fall)));
		co_await NextFrame();
	}
	// The loop ends once 0.3 has passed, usually between two frames, so the last scale it set can
	// lie beside 1.
	plusPoint->GetNode()->SetScale(1);
}
