/*
 * Leads the beginner from mission to mission: a bar shows the current one, an arrow points to
 * where it is done, and the guide explains it. The state lies in `MissionData` and `GuideState`,
 * whose signals `Init` connects; a change there comes back through `UpdateInfo`, which sets the
 * bar and the arrow anew. A tap on the bar claims a completed mission or opens the menu of an open
 * one, and holding it for three seconds passes it. When the village part ends, the player is asked
 * whether to go on.
 */
#include "guide/screens/mission_manager.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "guide/screens/guide_manager.h"
#include "guide/screens/select_arrow.h"
#include "guide/screens/stage_task_place.h"
#include "heroes/selected_hero.h"
#include "heroes/user_character_data.h"
#include "mining/mining_signals.h"
#include "mining/user_village_data.h"
#include "ui/doors/dialogs.h"
#include "ui/getting_asset.h"
#include "ui/main_menu.h"
#include "ui/outcomes.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <cmath>

using enum eMissionID;

// Nothing also while the chain is out of force.
const MissionInfo* MissionManager::GetMission() {
	return GuideState::Current().completedAllMission ? nullptr : Mine<MissionData>().GetCurrentMission();
}

// The main menu page where a mission is done. Without one, `PointAtMenu` shows no arrow on the
// menu, and a tap on the bar goes to `PointAnew` instead.
std::optional<eMainManu> MissionManager::GetMenu(eMissionID mission) {
	switch (mission) {
	case QuestOpen:
	case ReQuestOpen:
		return eMainManu::Quest;
	case HeroLevelUp:
	case Rebirth:
	case HeroReinforce:
	case SummoningHero:
	case PlacingHero:
	case HeroSkillLevelUp:
	case HeroAutoLevelUp:
		return eMainManu::Hero;
	case AutoEquipItem:
	case RuneEquip:
	case ItemExtract:
	case ItemReinforce:
		return eMainManu::Inventory;
	case DungeonClear:
	case BeginnerPvP:
		return eMainManu::PvP;
	case ArtifactPurchase:
	case ArtifactAllocate:
		return eMainManu::Artifact;
	default:
		return std::nullopt;
	}
}

void MissionManager::Join(GameFlow& flow) {
	flow.firstStage.Fill("GuideManager", [] { Instance().Init(); });
	flow.greetings.Fill("Guide", [] { Instance().Greet(); });
}

static const bool joins = GameFlow::Add("MissionManager", &MissionManager::Join);

void MissionManager::Made() {
	main->SetActive(false);
	place->Add<StageTaskPlace>();
	LocaleManager::Instance().Add(this);
}

void MissionManager::Init() {
	// The result is not needed; the call makes sure that the arrow is there before `UpdateInfo`
	// below asks for it.
	SelectArrow::Instance();
	GuideManager& guide = GuideManager::Instance();
	guide.typed.Connect(this, &MissionManager::OnTyped);
	guide.skipped.Connect(this, &MissionManager::PassAllMission);
	Mine<MissionData>().missionCompleted.Connect(this, &MissionManager::OnCompleted);
	GuideState::Current().changed.Connect(this, &MissionManager::UpdateInfo);
	MiningSignals::Current().refineryChanged.Connect(this, &MissionManager::OnRefinery);
	UIManager::Instance().topRightMenuShown.Connect(this, [this](bool show) { contentContainer->SetActive(show); });
	// Whether the menu needs an arrow depends on the open page, so each change of page asks again.
	MainMenu::Instance().shown.Connect(this, [this](eMainManu) { PointAtMenu(); });
	// What lay below points at its own next step.
	MessageBoxManager::Instance().closed.Connect(
	    this, [this](eMessageBoxType) { Call(this, 0.1f, &MissionManager::PointAnew); });
	TouchArea& touch = *bar->Touch();
	touch.pressed.Connect(this, &MissionManager::OnPress);
	touch.released.Connect(this, &MissionManager::OnRelease);
	// A drag ends the press like a release, so that pulling at the bar does not count as holding
	// it.
	touch.dragStarted.Connect(this, &MissionManager::OnRelease);
	UpdateInfo();
}

void MissionManager::Greet() {
	if (!GetMission())
		return;
	// The mission may have been met already. Its state has to be current before the guide's text
	// is chosen from it.
	Mine<MissionData>().UpdateInfo();
	PointAnew();
	ShowQuestGuide(false);
}

// -- what it shows

void MissionManager::UpdateInfo() {
	const MissionInfo* const mission = GetMission();
	Show(mission);
	if (!mission)
		GuideManager::Instance().SetHide();
	MainMenu::Instance().UpdateInfo();
	UIManager::Instance().UpdateIconContainer();
	// A completed mission has nothing left to point at, so the arrow is taken back.
	if (!mission || mission->completed)
		GuideState::Current().arrowAsked(nullptr);
	else
		PointAtMenu();
}

void MissionManager::Show(const MissionInfo* mission) {
	main->SetActive(mission);
	if (!mission)
		return;
	const std::string name = mission->GetTitle();
	title->SetText(mission->completed ? Format("[{0}] {1}", Locale::Text("완료"), name) : name);
	waiting->SetActive(mission->completed);
	icon->SetName(mission->completed ? "quest_reward" : "quest");
	iconPlate->frame = mission->completed ? "missionReward" : "missionMark";
	// The rhythm starts over, as `FixedStep` uses another length for a completed mission than for
	// an open one.
	sumTime = 0;
}

// A mark that breathes, and a reward that swells.
void MissionManager::FixedStep() {
	// This also stops the count of a held press: time in a pause does not add to the three
	// seconds.
	if (!main->Active() || !GameState::Current().inited || GameState::Current().IsPause())
		return;
	const float step = Game::Current().fixedStep;
	if (startedPress) {
		totalHoldingTime += step;
		if (totalHoldingTime >= 3)
			return Pass();
	}
	const bool completed = waiting->ActiveSelf();
	const float length = completed ? 0.4f : 0.5f;
	sumTime = std::fmod(sumTime + step, 2 * length);
	// Rises from 0 to 1 and falls back over twice the length. For an open mission, with 0.5, it is
	// 0.5 before the curve at 0.25 seconds, 1 at 0.5 and 0.5 again at 0.75. That fades the icon; a
	// completed one stays opaque and its plate grows up to 1.1.
	const float share = Curve::Ease().At(1 - std::abs(sumTime / length - 1));
	iconPlate->GetNode()->SetScale(completed ? 1 + 0.1f * share : 1);
	icon->color.a = completed ? 1 : share;
}

// -- the arrow

// The page of the mission points by itself; any other one leaves it to the button that leads there.
void MissionManager::PointAtMenu() {
	const eMissionID mission = GuideState::Current().currentMission;
	const std::optional<eMainManu> menu = GetMenu(mission);
	if (menu && *menu != MainMenu::Instance().GetCurrentMenu())
		MainMenu::Instance().ShowArrow(*menu);
}

void MissionManager::PointAnew() {
	// Nothing has changed in truth: the signal is sent so that its listeners, `UpdateInfo` among
	// them, ask for their arrows again.
	if (GuideState::Current().currentMission != None)
		GuideState::Current().changed();
}

void MissionManager::OnTyped(eGuideStep step) {
	// After this text the arrow goes to the bar's own icon, not to a menu.
	if (step == eGuideStep::ProductSoulItem1Complete2)
		GuideState::Current().arrowAsked(iconPlate->GetNode());
}

// -- the course

void MissionManager::OnCompleted(const MissionInfo& mission, bool showToolTip) {
	UserCharacterData& heroes = Mine<UserCharacterData>();
	// Needs at least one hero in the list, as `at(0)` takes the first.
	if (mission.missionID == RefiningOre)
		SelectedHero::Current().Select(heroes.GetAllocatedCharacterList(-1).at(0));
	if (showToolTip)
		Toast::Instance().Show(eToastType::NormalMessage, Locale::Text("미션을 완료했습니다. 보상을 받으세요."));
	Call(this, 0.3f, &MissionManager::GuideOn);
}

// The first batch needs a while, and she tells what for.
void MissionManager::OnRefinery() {
	// The signal also comes when the slots are empty, and again for later batches; the flag keeps
	// her from repeating herself.
	if (GuideState::Current().currentMission != RefiningOre || toldOfRefining ||
	    Mine<UserVillageData>().IsAllEmptyRefiningSlots())
		return;
	toldOfRefining = true;
	GuideManager::Instance().Show(eGuideStep::RefiningOre2);
}

void MissionManager::ShowQuestGuide(bool callByTouch) {
	const MissionInfo* const mission = GetMission();
	if (const std::optional<eGuideStep> step = mission ? Util::GetGuideStep(*mission, callByTouch) : std::nullopt)
		GuideManager::Instance().Show(*step);
}

void MissionManager::OnClick_Item() {
	// The release after a long hold arrives as a click too. `passed` swallows that one click and
	// is cleared by it; `OnPress` clears it as well, in case no click came.
	if (std::exchange(passed, false) || UIManager::Instance().characterInventoryShown)
		return;
	SoundManager::PlayButtonClick();
	const MissionInfo* const mission = GetMission();
	if (!mission)
		return;
	if (mission->completed) {
		Claim(true);
		return;
	}
	Mine<MissionData>().UpdateInfo();
	// The update can complete the mission through the same object. Then `OnCompleted` takes over,
	// and the player is not led to a menu for a task already done.
	if (mission->completed)
		return;
	ShowQuestGuide(true);
	if (const std::optional<eMainManu> menu = GetMenu(mission->missionID))
		MainMenu::Instance().ShowMenu(*menu, false, false);
	else
		PointAnew();
}

bool MissionManager::Claim(bool showsRewards) {
	const MissionClaim claim = Mine<MissionData>().Claim();
	if (!Util::TellOutcome(claim.outcome))
		return false;
	if (showsRewards)
		GettingAsset::Instance().Show("MailItem", false, claim.rewards);
	// Read after the claim, so it tells which mission comes now. At `QuestOpen` the question comes
	// before any further guiding.
	if (GuideState::Current().currentMission == QuestOpen)
		asking = AskToGoOn();
	else
		ShowQuestGuide(true);
	return true;
}

void MissionManager::OnClick_List() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::Mission);
}

// -- skipping

void MissionManager::OnPress() {
	startedPress = true;
	passed = false;
	totalHoldingTime = 0;
}

void MissionManager::Pass() {
	// Ends the press first; a finger that stays down would otherwise pass one mission after the
	// other.
	startedPress = false;
	passed = true;
	if (Mine<MissionData>().Pass())
		asking = AskToGoOn();
}

void MissionManager::PassAllMission() {
	Mine<MissionData>().PassAllMission();
}

// The village is done.
Task<> MissionManager::AskToGoOn() {
	// The question is a window itself, so it waits until the rewards and other windows are gone.
	co_await Until(
	    [] { return !GettingAsset::Instance().IsShow() && !MessageBoxManager::Instance().IsActiveMessageBox(); });
	constexpr bool recommendsCancel = true;
	// The buttons are turned round: the confirming one says no and the cancelling one says yes,
	// and the latter is recommended. `OnResult` relies on this order.
	Open::SimpleConfirm(this,
	                    Format("{0}\r\n\r\n{1}",
	                           Locale::Text("축하 합니다. 마을에 대한 기본적인 초보자 퀘스트를 완료했습니다."),
	                           Locale::Text("계속 전반적인 기본 플레이 방법에 대한 가이드를 안내해 드릴까요?")),
	                    Locale::Text("아니오"), Locale::Text("예"), recommendsCancel);
}

void MissionManager::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// The mission list is opened with this object as its owner too, and its result must not count
	// as an answer.
	if (type != eMessageBoxType::SimpleConfirm)
		return;
	// Confirm is the "no" of `AskToGoOn`, so it ends the missions; any other result goes on with
	// the guide.
	if (result == eMessageBoxResult::Confirm)
		PassAllMission();
	else
		ShowQuestGuide(false);
}
