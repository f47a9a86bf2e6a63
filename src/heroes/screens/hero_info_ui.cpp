/*
 * Runs the page of one own hero: the strip of all heroes, the stage, the main stats and three
 * tabs. Show stores the hero, and the refresh methods and click handlers read it from there, so a
 * Show has to come before them. Opening the page closes the other menus, and a later hiding signal
 * of the main menu closes the page in turn. Values are polled every 30 frames and also refreshed
 * after a reinforcement or the result of a window, and the same refresh notices a risen grade and
 * celebrates it.
 */
#include "heroes/screens/hero_info_ui.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/job_names.h"
#include "data/my_player.h"
#include "data/signals.h"
#include "engine/preferences.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "heroes/card_data.h"
#include "heroes/user_character_data.h"
#include "items/stat_names.h"
#include "ui/class_tool_tip.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/heroes.h"
#include "ui/main_menu.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

using namespace ExtensionMethods;

namespace {

// The initialiser of this constant does the registering while the program's static objects are set
// up, so no other code has to call it.
const bool joins = GameFlow::Add("HeroInfoUI", &HeroInfoUI::Join);

constexpr std::string_view hintHidden = "ShowReinforceResetToolTip"; // not 0: the player has read it

constexpr int visibleHeroes = 8; // of the strip

} // namespace

void HeroInfoUI::Join(GameFlow& flow) {
	flow.backKey.Fill("HeroInfo", [] {
		// Read before closing, because the result tells whether the page was open and has used up
		// the key.
		const bool shown = Exists() && Instance().IsShow();
		if (shown)
			Instance().OnClick_Close();
		return shown;
	});
}

void HeroInfoUI::Made() {
	// Clears the mark whenever the page is made, so the hint returns with a new page and, once
	// hidden, stays away until then.
	Preferences::SetInt(hintHidden, 0);
	LocaleManager::Instance().Add(this);
	tabControl->Init(this, 0);
	tabControl->SetActiveTab(0);
	heroItem->reinforced.Connect(this, [this] {
		heroStage->Celebrate();
		UpdateInfo();
	});
	tooltipContainer->SetActive(false);
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &HeroInfoUI::UpdatePanelSize);
	GuideState::Current().changed.Connect(this, &HeroInfoUI::ShowQuestArrow);
	MainMenu::Instance().hiding.Connect(this, [this](eMainManu) { Hide(); });
	PlayerSignals::Current().teamApplied.Connect(this, [this](int32_t) {
		if (IsShow())
			UpdateHeroList();
	});
	Hide();
}

// It ends where the bottom bar begins, which stands higher on some phones.
void HeroInfoUI::UpdatePanelSize() {
	frame->layout.bottom = DefaultUIManager::Instance().commonContentFrame->layout.bottom;
	frame->Invalidate();
}

// -- the strip

void HeroInfoUI::UpdateHeroList() {
	UserCharacterData& heroes = Mine<UserCharacterData>();
	heroList.Show(grid->GetNode(), heroes.GetAllPurchasedCharacterListForCharacterInventory(true, false),
	              [&](HeroInfoItem& item, UserCharacterInfo* owned) {
		              item.Forget();
		              item.Init(*owned);
		              item.SetSelect(owned == hero.Get());
		              // A tap passes false for focus, so the strip is neither rebuilt under the
		              // tapped cell nor scrolled; just the marks move.
		              item.clicked.Connect(this, [this](HeroInfoItem& tapped) { Show(tapped.GetHero(), false); });
	              });
}

// -- the hero

void HeroInfoUI::Show(UserCharacterInfo* shown, bool focus) {
	if (!shown)
		return;
	hero = shown;
	// Taken over together with the hero, or going from a hero of grade 3 to one of grade 5 would
	// look like a promotion in UpdateInfo.
	shownGrade = hero->grade;
	if (!IsShow()) {
		// The hiding signal of the menu is wired to Hide, so the page is switched on only after
		// the menus have been told to hide.
		MainMenu::Instance().HideAllMenu(eMainManu::Hero);
		MainMenu::Instance().GetButton(eMainManu::Hero)->SetOpen(true);
		SetActive(true);
		UpdatePanelSize();
	}
	if (focus)
		UpdateHeroList();
	for (size_t i = 0; i < heroList.size(); i++) {
		const bool selected = heroList[i].GetHero() == hero.Get();
		heroList[i].SetSelect(selected);
		// Scrolls just far enough to bring the hero in as the last visible one: index 10 gives 10
		// + 1 - 8 = 3, so 3 to 10 are in view. Up to index 7 the result is 0, the start of the
		// strip.
		if (selected && focus)
			grid->ToRow(std::max(0, int(i) + 1 - visibleHeroes));
	}
	heroStage->Show(*hero);
	jobIcon->Set("uiIcon", Util::GetJobIcon(hero->GetJob()));
	attackIcon->Set("uiIcon", Util::GetAbilityWeaponIcon(hero->GetJob()));
	const bool hints = Preferences::GetInt(hintHidden, 0) == 0;
	// Tested before the hint is switched on: the delayed call is set when the hint comes up, and
	// going on to another hero meanwhile starts no second one.
	if (hints && !tooltipContainer->ActiveSelf())
		Call(this, 6, &HeroInfoUI::OnClick_HideToolTip);
	tooltipContainer->SetActive(hints);
	// Fills in the values of the hero as well, through UpdateInfo.
	DoUpdateLocale();
	ShowTab(tabControl->GetActivedIndex()); // it stays from hero to hero
}

// The tasks of most missions are on the hero page behind this one.
void HeroInfoUI::ShowQuestArrow() {
	const eMissionID behind[] = {eMissionID::HeroLevelUp, eMissionID::Rebirth, eMissionID::SummoningHero,
	                             eMissionID::PlacingHero};
	GuideState& guide = GuideState::Current();
	if (IsShow() && std::ranges::count(behind, guide.currentMission) > 0)
		MainMenu::Instance().ShowArrow(eMainManu::Hero);
	// While the list of skills is hidden the arrow goes to its tab, number 0. Once it is open, the
	// call below lets the list point at a skill.
	if (IsShow() && guide.currentMission == eMissionID::HeroSkillLevelUp && !skillList->Active())
		guide.arrowAsked(tabControl->tabItems.at(0)->GetNode());
	skillList->ShowQuestArrow();
}

void HeroInfoUI::DoUpdateLocale() {
	const char* const tabs[] = {"스킬", "강화", "능력치"};
	for (int i = 0; i < int(std::size(tabs)); i++)
		tabControl->SetLabel(i, Locale::Text(tabs[i]));
	// The language can change before a hero was ever shown.
	if (hero)
		UpdateInfo();
}

void HeroInfoUI::UpdateInfo() {
	heroName->SetText(Format("{0}({1})", hero->GetHeroName(), Util::GetJobName(hero->GetJob())));
	level->SetText("Lv." + ToAbbFormat(hero->silverLevel));
	reinforce->SetText(hero->reinforceLevel > 0 ? '+' + ToAbbFormat(hero->reinforceLevel) : "");
	gradeLabel->SetText(Format("{0}({1})", Locale::Text("등급"), Format(Locale::Text("{0} 성"), hero->grade)));
	stars->SetGrade(hero->grade);
	for (size_t i = 0; i < statValue.size(); i++)
		statValue[i]->SetText(ToAbbFormat(hero->GetTotalStatLongValue(eStatType(i))));
	if (ability->Active())
		ability->UpdateInfo();
	// The exchange stores the new grade and returns the old one. A rise from 3 to 4 is celebrated
	// once, as the next call compares 4 with 4.
	if (std::exchange(shownGrade, hero->grade) < hero->grade) {
		stars->PopIn();
		heroStage->Celebrate();
	}
}

// Others change the hero, too: cards are promoted, and levels rise by themselves.
void HeroInfoUI::Step() {
	if (hero && FrameNumber() % 30 == 0)
		UpdateInfo();
}

void HeroInfoUI::ShowTab(int index) {
	skillList->SetActive(index == 0);
	heroItem->SetActive(index == 1);
	ability->SetActive(index == 2);
	if (index == 0)
		skillList->Show(*hero);
	else if (index == 1)
		heroItem->Init(*hero);
	else
		ability->Show(*hero);
	// Comes last, since the target of the arrow depends on which tab is now active.
	ShowQuestArrow();
}

// -- what leads on

void HeroInfoUI::OnResult(eMessageBoxType, eMessageBoxResult, Node*) {
	if (!hero)
		return;
	UpdateInfo();
	ShowTab(tabControl->GetActivedIndex()); // a promotion opens skills, a reset lowers them
}

void HeroInfoUI::OnClick_Promotion() {
	Open::ShowHeroStatInfo(this, Mine<HeroCardData>().GetCard(int32_t(hero->unitID)));
}

void HeroInfoUI::OnClick_MaxStat() {
	Open::HeroMaxStat(this, hero);
}

void HeroInfoUI::OnClick_Reset() {
	OnClick_HideToolTip();
	Open::HeroReset(this, hero);
}

void HeroInfoUI::OnClick_HideToolTip() {
	Preferences::SetInt(hintHidden, 1);
	tooltipContainer->SetActive(false);
}

void HeroInfoUI::OnClick_HeroInfo() {
	Open::ShowHeroInfo(this, hero);
}

void HeroInfoUI::OnClick_JobInfo() {
	Util::ShowClassInfoToolTip(jobIcon->GetNode(), hero->GetJob());
}

void HeroInfoUI::Explain(eStatType stat) {
	ToolTip::Instance().Show(statValue[size_t(stat)]->GetNode(), Util::GetStatName(stat, true));
}

void HeroInfoUI::OnClick_Close() {
	MainMenu::Instance().ShowMenu(eMainManu::Hero, false, false);
}
