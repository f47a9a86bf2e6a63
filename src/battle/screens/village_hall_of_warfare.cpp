/*
 * Runs the page below a fight, with one tab each for skills, damage graph and log. `SetShow` reads
 * the stored tab, and `OnChangedTab` stores a new one; both end in `SetShowContent`, which
 * switches everything off and then one part on. `UIUpdate` passes the battle's progress on to
 * skills and graph. The skill page rebuilds its list when the team or a skill's automatic use
 * changes, and otherwise only refreshes the cells it has.
 */
#include "battle/screens/village_hall_of_warfare.h"

#include "battle/dps_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "heroes/selected_hero.h"
#include "heroes/skill_data.h"
#include "ui/default_ui_manager.h"
#include "ui/message_box_manager.h"
#include "ui/motifs.h"

#include <algorithm>

static constexpr std::string_view tabKey = "VillageHallOfWarfareTabIndex";

namespace {

const bool offered = DefaultUIMenu::Offer(eDefaultUIMenu::Warfare, "VillageHallOfWarfare");

// In the middle of a fight.
void ShowTab(int tab) {
	// The page takes its tab from this preference when it is shown, so it has to be set before the
	// menu opens. It is deleted afterwards so that the sample leaves no choice behind.
	Preferences::SetInt(tabKey, tab);
	DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Warfare);
	Game::Current().Run(4);
	Preferences::Delete(tabKey);
}
const bool graph = Motifs::Add("HallOfWarfareGraph", &ShowTab, 1);
const bool log = Motifs::Add("HallOfWarfareLog", &ShowTab, 2);

} // namespace

void VillageHallOfWarfare::Init(DefaultUIMenu& menu) {
	parent = &menu;
	tabControl->Init(this, 0);
	// In the order of `eWarfareContent`, since the position is also the index of the tab.
	const char* const icons[] = {"btn_icon_menu_1", "btn_icon_graph", "btn_icon_list_1"};
	for (size_t i = 0; i < std::size(icons); i++) {
		tabControl->SetLabel(int(i), "");
		tabControl->tabItems.at(i)->SetIcon(icons[i]);
		tabControl->tabItems.at(i)->SetShowIcon(true);
	}
	GuideState::Current().changed.Connect(this, &VillageHallOfWarfare::ShowGuideArrow);
}

void VillageHallOfWarfare::SetShow(bool show) {
	SetActive(show);
	if (!show)
		return;
	// A stored number outside the tabs is brought to the nearest one: 7 becomes `Log`, -1 becomes
	// `AllSkills`.
	const int tab = std::clamp(Preferences::GetInt(tabKey), int(AllSkills), int(Log));
	tabControl->SetActiveTab(tab);
	SetShowContent(tab);
	ShowGuideArrow();
}

void VillageHallOfWarfare::OnChangedTab(int, int tabIndex) {
	Preferences::SetInt(tabKey, tabIndex);
	SetShowContent(tabIndex);
}

// What was open is shown anew: another battle may have begun.
void VillageHallOfWarfare::SetShowContent(int shown) {
	for (Component* const each : std::initializer_list<Component*>{allSkills.Get(), dpsGraph.Get(), dpsLog.Get()})
		each->SetActive(false);
	// The skills have nothing to reset, so the button shows only with the graph and the log.
	dpsReset->SetActive(shown != AllSkills);
	if (shown == AllSkills) {
		allSkills->SetActive(true);
		return;
	}
	// The damage window of the heroes begins with the same.
	Preferences::SetInt(Util::GetServerKey("DPSType"), shown == Graph ? 1 : 0);
	if (shown == Graph) {
		dpsGraph->SetActive(true);
		dpsGraph->UpdateList(GameState::Current().gameType);
	} else {
		dpsLog->SetActive(true);
	}
}

void VillageHallOfWarfare::UIUpdate() {
	allSkills->BattleUpdate();
	dpsGraph->BattleUpdate();
}

void VillageHallOfWarfare::ShowGuideArrow() {
	// Compares missions by their order in the enumeration: the arrow is for those up to and
	// including `ProductSoulItem2`. An open message box holds it back.
	if (Active() && !MessageBoxManager::Instance().IsActiveMessageBox() &&
	    GuideState::Current().currentMission <= eMissionID::ProductSoulItem2)
		GuideState::Current().arrowAsked(exitIcon.Get());
}

void VillageHallOfWarfare::OnClick_Exit() {
	// In the stages the fight goes on and only the menu below changes. In another mode, leaving
	// the page means leaving the fight, so the mode is asked.
	if (GameState::Current().InStages())
		parent->ShowMenu(eDefaultUIMenu::Village);
	else
		GameFlow::Current().modes->AskToLeave();
}

void VillageHallOfWarfare::OnClick_DPSClear() {
	// One button serves two pages: it empties the log if that is open, otherwise the damage
	// figures behind the graph.
	if (dpsLog->Active())
		dpsLog->Clear();
	else
		DPSManager::Instance().DoClear();
}

// -- the skills

void VillageHallOfWarfareAllSkills::Made() {
	PlayerSignals::Current().teamApplied.Connect(this, [this](int32_t) { UpdateSkillList(); });
	SelectedHero::Current().changed.Connect(this, &VillageHallOfWarfareAllSkills::UpdateSelectedSkills);
}

void VillageHallOfWarfareAllSkills::Shown() {
	UpdateSkillList();
	info->SetActive(false);
	// `exchange` gives back the old flag and sets it in the same step, so the hint starts the
	// first time this page is shown and not again.
	if (!std::exchange(appearedInfo, true))
		appearing = ShowInfo();
}

void VillageHallOfWarfareAllSkills::UpdateSkillList() {
	// A hidden page skips the work, because `Shown` builds the list anew anyway.
	if (!Active())
		return;
	struct Place {
		SkillData* skill;
		UserCharacterInfo* hero;
	};
	std::vector<Place> places;
	for (UserCharacterInfo* const hero : DPSManager::GetHeroes(GameState::Current().gameType))
		for (const std::unique_ptr<SkillData>& skill : hero->GetSkillList())
			places.push_back({skill.get(), hero});
	// Skills cast by hand go to the front, and within both groups the order of heroes and skills
	// stays. Auto A1, manual A2 and manual B1 become A2, B1, A1.
	std::ranges::stable_partition(places, [](const Place& place) { return !place.skill->IsAuto(); });
	skillList.Show(grid.Get(), places, [this](HeroWarfareSkillItem& cell, const Place& place) {
		cell.Init(*place.skill, *place.hero);
		// A changed setting moves the skill to the other group, so the whole list is built again.
		cell.autoChanged.Connect(this, &VillageHallOfWarfareAllSkills::UpdateSkillList);
	});
	scrollView->ToStart();
}

void VillageHallOfWarfareAllSkills::UpdateSelectedSkills() {
	// The selection changes no order, so the cells stay and only their marks are refreshed.
	for (size_t i = 0; i < skillList.size(); i++)
		skillList[i].UpdateSelected();
}

void VillageHallOfWarfareAllSkills::BattleUpdate() {
	if (Active())
		for (size_t i = 0; i < skillList.size(); i++)
			skillList[i].BattleUpdate();
}

// Once in a game: what all this is, or how to keep a skill for oneself.
Task<> VillageHallOfWarfareAllSkills::ShowInfo() {
	infoLabel->SetLayoutText(Game::Current().random.Range(0, 2) == 1
	                             ? "스킬 아이콘을 길게 터치하면 스킬의 자동 사용 On/Off를 설정할 수 있습니다."
	                             : "전쟁의 전당에서는 배치 중인 모든 영웅들의 스킬이 표시 됩니다.");
	info->color.a = 0;
	info->SetActive(true);
	// Opacity follows the time passed: after 0.75 of the 1.5 seconds it is 0.5.
	for (float time = 0; time < 1.5f; time += FrameTime()) {
		info->color.a = time / 1.5f;
		co_await NextFrame();
	}
	// The loop ends with the last frame below 1.5 seconds, short of full opacity, so the rest is
	// set here.
	info->color.a = 1;
	co_await Seconds(2);
	for (float time = 0; time < 1; time += FrameTime()) {
		info->color.a = 1 - time;
		co_await NextFrame();
	}
	info->SetActive(false);
}
