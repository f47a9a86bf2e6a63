/*
 * Runs the game's start, its frames and its end. Made fills the named places of GameFlow with
 * steps; DoStart sets off RunStart, which awaits the orders `start`, `firstStage` and `greetings`
 * one after another. Step then drives the frame, second, battle and screen calls, each behind its
 * own gates. Those gates are flags in GameState that the start raises, so nothing of a frame runs
 * before RunStart has set `allInited`. The orders for stages and backgrounds are passed on to
 * StageFlow, BGLayerManager and Scenery.
 */
#include "flow/game_manager.h"

#include "battle/battle_state.h"
#include "battle/bullet_manager.h"
#include "battle/screens/battle_overlay.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "data/my_player.h"
#include "data/pooling_manager.h"
#include "data/server_prefab_data.h"
#include "engine/preferences.h"
#include "flow/platform_services.h"
#include "flow/scenery.h"
#include "flow/stage_flow.h"
#include "flow/start_manager.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "heroes/user_character_data.h"
#include "items/item_filters.h"
#include "modes/offline_battle_manager.h"
#include "net/link.h"
#include "net/time_manager.h"
#include "social/check_mail_manager.h"
#include "ui/busy_indicator.h"

#include <utility>

namespace {

constexpr float gameSpeed = 1.5f;

void MarkTeamAsEdited() {
	ServerPrefabData::SetInt(Util::GetServerUniqueKey("EditedTeam"), 1);
}

} // namespace

void GameManager::Made() {
	GameFlow::Current().control = this;
	// Pausing comes first, so that the battle does not go on while the save is under way.
	Game::Current().quit.Connect(this, [this] {
		SetPause(true);
		SaveAndEnd();
	});
	iOSManager::Instance().started.Connect(this, &GameManager::DoStart);
	BattleState::Current().userSpeed = gameSpeed;
	TakePlaces();
	// The rarest one is made when it is first needed.
	for (auto effect = int(eEffectType::Bullet) + 1; effect < int(eEffectType::CFX2_SoulsEscape_Orange); effect++)
		PoolingManager::Instance().pooledEffects.emplace_back(EnumName(eEffectType(effect)));
	StartManager::Instance().ShowStartEffect();
}

void GameManager::Destroyed() {
	// Others reach this object through the pointer, which must not outlive it.
	GameFlow::Current().control = nullptr;
}

// -- the start

void GameManager::TakePlaces() {
	GameFlow& flow = GameFlow::Current();
	// Steps that wait return their task, so that RunAll can hold the order until they are through.
	flow.start.Fill("Network", [this] { return WaitForNetwork(); });
	flow.start.Fill("SignIn", [this] { return SignIn(); });
	flow.start.Fill("ServerTime", [this] { return AskForTime(); });
	flow.start.Fill("Player", [this] { return WaitForPlayer(); });
	flow.start.Fill("UnitManager", [] { BattleOverlay::Instance(); });
	flow.start.Fill("StoreReviewManager", [] {
		StoreReviewManager& review = StoreReviewManager::Instance();
		review.Init();
		Mine<OfflineBattleManager>().reviewWanted.Connect(&review, &StoreReviewManager::Open);
	});
	flow.start.Fill("Region", [this] {
		SetCurrentStageMode(MyPlayer().userSaveData.currentStageMode, false);
		SetPause(false);
	});
	flow.start.Fill("Progress", [this] { return ShowLastProgress(); });
	flow.start.Fill("Backgrounds", [this] { return LoadBackgrounds(); });
	flow.start.Fill("Inited", [this] { return FinishInit(); });
	flow.start.Fill("Save", [this] { ForceSave(); });
	flow.start.Fill("CameraSize", [] { Scenery::Instance().ChangeCameraSize(); });
	flow.start.Fill("PrefabOptions", &Util::InitPrefabOption);

	flow.firstStage.Fill("Units", [this] { return PlayFirstStage(); });
	flow.firstStage.Fill("Title", [this] { return LeaveTitle(); });
	flow.firstStage.Fill("CheckMailManager", [] { CheckMailManager::Instance().Init(); });
	flow.firstStage.Fill("Signs", [&flow] { flow.ShowSigns(); });
	flow.firstStage.Fill("BeginnerTeam", &MarkTeamAsEdited);
	flow.firstStage.Fill("ReturnSkillCost", [] { Mine<UserCharacterData>().DoReturnSkillCost(); });

	flow.fieldTouch.Fill("UnitManager", [](Vector2 place) { UnitManager::Instance().PickUnit(place); });
	flow.frame.Fill("DataManager", [] { DataManager::Instance().BattleUpdate(); });
}

void GameManager::DoStart() {
	// Both Started and the `started` signal lead here; the exchange lets only the first call
	// through.
	if (std::exchange(calledInit, true))
		return;
	// Whoever switched the saving off meant that run.
	Preferences::SetInt("DNS", 0);
	StartManager::Instance().Init();
	RunStart();
}

Task<> GameManager::RunStart() {
	GameFlow& flow = GameFlow::Current();
	// An order begins when the one before has ended. Its steps cannot count on the calls of
	// `flow.frame` or `flow.battle`, which Step holds back until `allInited` is set below.
	co_await RunAll(flow.start);
	co_await RunAll(flow.firstStage);
	SetPause(false);
	GameState::Current().allInited = true;
	flow.allInited();
	co_await RunAll(flow.greetings);
}

// The steps of an order, each after the one before.
Task<> GameManager::RunAll(Places<Task<>()> order) {
	for (const auto& place : order.All()) {
		// A place that nobody filled is passed over.
		if (!place.call)
			continue;
		Task<> step = place.call();
		// Only a step that is still running is awaited; one that is done leads straight to the
		// next.
		if (!step.Done())
			co_await std::move(step);
	}
}

Task<> GameManager::WaitForNetwork() {
	co_await Until([] { return Util::IsNetworkReachable(false); });
}

Task<> GameManager::SignIn() {
	StartManager::Instance().ShowSignInType();
	co_await Until([] { return StartManager::Instance().isFinishedLoding; });
}

Task<> GameManager::AskForTime() {
	TimeManager& time = TimeManager::Instance();
	time.DoPing(false);
	co_await Until([&time] { return time.result; });
}

Task<> GameManager::WaitForPlayer() {
	// Both the player's data and the server's preferences have to be there. There is no time
	// limit.
	co_await Until([] {
		return DataManager::Instance().initLoadUserDataResult == eLoadingDataResult::Done &&
		       ServerPrefabData::Instance().inited;
	});
}

Task<> GameManager::LoadBackgrounds() {
	BGLayerManager& backgrounds = BGLayerManager::Instance();
	backgrounds.Init();
	co_await Until([&backgrounds] { return backgrounds.finishedLoading; });
}

// The title's bar ends with this step.
Task<> GameManager::ShowLastProgress() {
	// Takes about a second and fills the last tenth of the bar: a share of 0.5 shows 0.95. The cap
	// makes the loop end at exactly 1.
	for (float share = 0; share < 1;) {
		share = std::min(share + FrameTime(), 1.0f);
		StartManager::Instance().SetProgress(0.9f + 0.1f * share);
		co_await NextFrame();
	}
}

Task<> GameManager::FinishInit() {
	co_await Until([] { return !GameState::Current().systemPopupShown; });
	// From here on quitting saves first; before it SaveAndEnd ends without saving.
	GameState::Current().inited = true;
	GameFlow::Current().inited();
}

Task<> GameManager::PlayFirstStage() {
	GameState& state = GameState::Current();
	StageFlow& stages = StageFlow::Instance();
	SetPause(true);
	co_await Seconds(0.4f);
	stages.SetCurrentStage(stages.GetFirstStage());
	// LeaveTitle waits for this flag to fall before it takes the title away.
	state.stopBattle = true;
	stages.StartStage(true, true);
}

// Behind the clouds, once the units stand.
Task<> GameManager::LeaveTitle() {
	co_await Until([] { return !GameState::Current().stopBattle; });
	StartManager::Instance().StopAni();
	StartManager::Instance().Hide();
}

// -- a frame

void GameManager::Step() {
	const GameState& state = GameState::Current();
	// Stands before the gates, so that a popup or pause set elsewhere reaches units and shots even
	// in frames that end early.
	HoldUnits();
	// What the player earned after the last save would be gone.
	if (state.systemPopupShown || !state.inited || !state.allInited || Game::Current().Quitting())
		return;
	const GameFlow& flow = GameFlow::Current();
	const auto step = [](const auto& call) { call(); };
	// These calls go on during a pause; everything below does not.
	flow.frame.ForEach(step);
	if (state.IsPause())
		return;
	// Counts frames, not time: one second at 60 frames a second, two at 30.
	if (FrameNumber() % 60 == 0)
		flow.second.ForEach(step);
	BattleState& battle = BattleState::Current();
	if (!PassesFrameLimit()) {
		// A skipped frame still moves the battle's clock on: at speed 1.5 a frame of 0.02 seconds
		// adds 0.03. The battle and screen calls are left out.
		battle.battleTime += battle.GetGameSpeed() * FrameTime();
		return;
	}
	battle.BattleUpdate();
	// A stopped battle holds back only these calls; the screen still gets its own.
	if (!state.stopBattle)
		flow.battle.ForEach(step);
	flow.screen.ForEach(step);
}

// With a limited rate the battle skips frames, and takes over at most one step of their time.
bool GameManager::PassesFrameLimit() {
	const float step = BattleState::Current().limitedFrame;
	// Zero or less means no limit.
	if (step <= 0)
		return true;
	restOfFrames += FrameTime();
	if (restOfFrames < step)
		return false;
	// With a step of 0.04 and frames of 0.016 the third frame passes at 0.048 and leaves 0.008.
	// After a frame of 0.5 the rest is cut from 0.46 to 0.04, so a long halt is not made up for by
	// a run of battle steps.
	restOfFrames = std::min(restOfFrames - step, step);
	return true;
}

void GameManager::SetPause(bool pause) {
	GameState::Current().pause = pause || Game::Current().Quitting(); // nothing goes on behind the last save
	// Applied at once rather than in the next Step.
	HoldUnits();
}

// Several hold the game, each with a flag of its own.
void GameManager::HoldUnits() {
	const GameState& state = GameState::Current();
	// Lifting the pause does not free the units while a popup is up.
	const bool hold = state.IsPause() || state.systemPopupShown;
	// Only a change is passed on. `unitsHeld` begins as true, so the first call that finds nothing
	// holding the game releases the units.
	if (std::exchange(unitsHeld, hold) == hold)
		return;
	BulletManager::Instance().SetPause(hold);
	UnitManager::Instance().SetPauseAni(hold);
}

// -- orders

void GameManager::RestartStage(bool changeTheme) {
	StageFlow::Instance().RestartStage(changeTheme);
}

void GameManager::StopStartCoroutine() {
	StageFlow::Instance().StopStartCoroutine();
}

void GameManager::StopStage() {
	StageFlow::Instance().StopStage();
}

void GameManager::SetCurrentStageMode(eStageMode region, bool changeBackground) {
	StageFlow::Instance().SetCurrentStageMode(region, changeBackground);
}

Task<> GameManager::LoadBG() {
	return BGLayerManager::Instance().LoadRegion();
}

void GameManager::LoadBG(eGameType gameType, int32_t bgType, std::function<void(bool)> onComplete) {
	BGLayerManager::Instance().LoadBG(gameType, bgType, std::move(onComplete));
}

void GameManager::SetBg(eBGMode bgMode, int32_t index) {
	BGLayerManager::Instance().SetBg(bgMode, index);
}

void GameManager::ActiveRandomEnv() {
	Scenery::Instance().ActiveRandomEnv();
}

void GameManager::ForceSave() {
	// The last step of a start order too, filled in as "Save".
	DataManager::Instance().ForceSaveData(true, false, true);
}

// -- the end

void GameManager::Quit() {
	Game::Current().Quit();
}

Task<> GameManager::SaveAndEnd() {
	// Before `inited` there is no loaded game to keep, so the end comes at once.
	if (GameState::Current().inited) {
		LoadingIndicatorManager& indicator = LoadingIndicatorManager::Instance();
		indicator.SetShowMessage(true, Locale::Text("저장 중.."));
		// End must wait for this, or the game could close in the middle of the save.
		co_await DataManager::Instance().SaveForQuitting();
		indicator.SetShowMessage(true, Locale::Text("종료 중.."));
		co_await Seconds(0.5f);
	}
	Game::Current().End();
}
