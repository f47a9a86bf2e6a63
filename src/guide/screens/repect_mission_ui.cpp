/*
 * Shows the repeating mission on the main screen and answers taps on it. Init, run once everything
 * is loaded, connects the bar to the player's RepectMissionManager, whose state UpdateInfo draws
 * as waiting, in progress or completed. Step decides a few times a second whether the bar may be
 * seen and keeps the countdown moving. A tap follows the same three states: it explains the break,
 * leads to the place of the task, or claims the reward.
 */
#include "guide/screens/repect_mission_ui.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "data/stages.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "guide/repect_mission_manager.h"
#include "guide/screens/claimed.h"
#include "guide/screens/stage_task_place.h"
#include "heroes/card_data.h"
#include "heroes/screens/hero_ui.h"
#include "ui/default_ui_manager.h"
#include "ui/doors/heroes.h"
#include "ui/main_menu.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_effects.h"
#include "ui/ui_manager.h"

void RepectMissionUI::Join(GameFlow& flow) {
	flow.allInited.Connect(&DataManager::Instance(), [] { Instance().Init(); });
}

namespace {

void ShowSample(int) {
	RepectMissionUI& bar = RepectMissionUI::Instance();
	bar.UpdateInfo();
	bar.SetShow(true);
}

void HideSample() {
	if (RepectMissionUI::Exists())
		RepectMissionUI::Instance().SetShow(false);
}

const bool joins = GameFlow::Add("RepectMissionUI", &RepectMissionUI::Join);
const bool pictured = Motifs::Add("RepeatMission", &ShowSample, 0, &HideSample);

} // namespace

void RepectMissionUI::Made() {
	place->Add<StageTaskPlace>();
	// Stays hidden until Step finds that all its conditions are met.
	SetShow(false);
	LocaleManager::Instance().Add(this);
}

void RepectMissionUI::Init() {
	RepectMissionManager& missions = Mine<RepectMissionManager>();
	missions.changed.Connect(this, &RepectMissionUI::UpdateInfo);
	missions.reached.Connect(this, [this] { ShowBurst("RewardBurst", *frame->GetNode()); });
	UIManager::Instance().topRightMenuShown.Connect(this, [this](bool show) { menuShown = show; });
	// The signals tell only of later changes, so the present state is drawn once here.
	UpdateInfo();
}

// A dragon's time needs the place.
void RepectMissionUI::Step() {
	const GameState& state = GameState::Current();
	// Checking every 20th frame is enough for showing and hiding.
	if (FrameNumber() % 20 != 0 || !state.allInited)
		return;
	SetShow(GuideState::Current().completedAllMission && menuShown && state.InStages() &&
	        !Util::IsDragonBossStage(state.stage));
	// This is reached only on multiples of 20, so the interval has to be one as well. With 50 in
	// place of 60 the countdown would move only every 100 frames.
	if (container->ActiveSelf() && FrameNumber() % 60 == 0)
		UpdateInfo();
}

void RepectMissionUI::UpdateInfo() {
	const RepectMissionManager& missions = Mine<RepectMissionManager>();
	const bool waits = missions.IsWaiting();
	timerContainer->SetActive(waits);
	reward->SetActive(!waits);
	// The glow marks a reward ready to be taken. During a break it stays off, whatever IsCompleted
	// says.
	effectContainer->SetActive(!waits && missions.IsCompleted());
	title->SetText(waits ? Locale::Text("대기중") : missions.GetTitle());
	assetAmount->SetText(Format("x{0}", missions.GetAssetAmount()));
	if (waits)
		timerLabel->SetText(Util::GetRemainTimeInfoShortText2(missions.GetRemainSec(), true));
}

void RepectMissionUI::OnClick_Claim() {
	RepectMissionManager& missions = Mine<RepectMissionManager>();
	// The break is checked before completion, in the same order as in UpdateInfo, so a tap does
	// what the bar shows.
	if (missions.IsWaiting())
		return TellBreak();
	if (!missions.IsCompleted())
		return LeadOn();
	Util::ShowClaimed(missions.Claim());
}

void RepectMissionUI::TellBreak() const {
	Toast::Instance().Show(
	    eToastType::NormalMessage,
	    Format("{0}\r\n{1}: {2}",
	           Locale::Text("미션 클리어 횟수와 클리어한 스테이지에 따라 대기 시간이 결정 되며, 유저에 따라 최대 "
	                        "5시간까지 대기 시간이 설정될 수 있습니다."),
	           Locale::Text("리셋까지 남은 시간"),
	           Util::GetRemainTimeInfoTextType2(Mine<RepectMissionManager>().GetRemainSec())));
}

// To where it is done, with what to do there. The text comes last, since a change of pages ends it.
void RepectMissionUI::LeadOn() {
	// Fetched up front because every branch needs it, either for a toast or for the tip at the
	// end.
	const std::string text = Mine<RepectMissionManager>().GetDesc();
	MainMenu& menu = MainMenu::Instance();
	const auto showHeroes = [&](eHeroUILevelUpType tab) {
		// The page has to be opened before its tab is chosen.
		menu.ShowMenu(eMainManu::Hero, false, false);
		HeroUI::Instance().ShowTab(tab);
	};
	switch (Mine<RepectMissionManager>().GetCurrentMission()) {
	case eRepectMission::SmithySoulItem:
		DefaultUIManager::Instance().SetShowDefaultUIMenu(eDefaultUIMenu::Smithy);
		break;
	case eRepectMission::SilverLevelUp:
		showHeroes(eHeroUILevelUpType::SilverLevelUp);
		break;
	case eRepectMission::HeroReinforce:
		showHeroes(eHeroUILevelUpType::RebirthPointReinforce);
		break;
	case eRepectMission::HeroPromote:
		menu.ShowMenu(eMainManu::Hero, false, false);
		Open::ShowCards(nullptr, eCardType::Hero);
		break;
	// This case and the default leave early: they tell the task in a toast, where the others hang
	// a tip on the bar.
	case eRepectMission::Rebirth:
		UIManager::Instance().ShowRebirthMap();
		Toast::Instance().Show(eToastType::CenterMessage, text);
		return;
	// Any mission without a case of its own leads to the inventory, so a new kind that is done
	// elsewhere needs its own case.
	default:
		menu.ShowMenu(eMainManu::Inventory, false, false);
		Toast::Instance().Show(eToastType::NormalMessage, text);
		return;
	}
	ToolTip::Instance().Show(frame->GetNode(), text);
}
