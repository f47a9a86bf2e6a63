// The guide at work, for its pictures.

#include "battle/battle_state.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "guide/screens/guide_manager.h"
#include "guide/screens/mission_manager.h"
#include "guide/screens/select_arrow.h"
#include "ui/default_ui_manager.h"
#include "ui/motifs.h"

namespace {

// Zero gives an open mission, any other number a completed one. The mission may be a local here,
// because `MissionManager::Show` reads it during the call and does not keep the pointer.
void ShowMission(int completed) {
	MissionInfo mission(completed ? eMissionID::BeginnerPvP : eMissionID::ReQuestOpen);
	mission.completed = completed;
	MissionManager::Instance().Show(&mission);
}

void HideMission() {
	// Clearing up concerns a manager that is there already, hence the question before `Instance`.
	if (MissionManager::Exists())
		MissionManager::Instance().Show(nullptr);
}

void ShowArrow(int) {
	ShowMission(false);
	GameState::Current().allInited = true;
	iDefaultUIMenu& village = *DefaultUIManager::Instance().defaultUIMenu->GetPage(eDefaultUIMenu::Village);
	SelectArrow::Instance().DoShow(village.GetBuilding(eDefaultUIMenu::Smithy));
}

void HideArrow() {
	if (SelectArrow::Exists())
		SelectArrow::Instance().DoHide();
}

void ShowGuide(int step) {
	ShowMission(false);
	// `GuideManager` brings her in only while the battle counts as on, and that needs this flag.
	GameState::Current().allInited = true;
	BattleState::Current().finishedBattle = false; // she would wait for the next stage
	GuideManager::Instance().Show(eGuideStep(step));
	// Gives `GuideManager::Step` the time to bring her in. The tap after it then finishes the
	// letters instead of going to the next step, so the picture has the whole text.
	Game::Current().Run(0.1f);
	GuideManager::Instance().OnClick_Guide();
}

void HideGuide() {
	GameState::Current().allInited = false;
	if (GuideManager::Exists())
		GuideManager::Instance().SetHide();
}

const bool pictured[] = {
    Motifs::Add("BeginnerMission", &ShowMission, false, &HideMission),
    Motifs::Add("BeginnerMissionDone", &ShowMission, true),
    Motifs::Add("GuideArrow", &ShowArrow, 0, &HideArrow),
    Motifs::Add("Guide", &ShowGuide, int(eGuideStep::QuestOpen1), &HideGuide),
};

} // namespace
