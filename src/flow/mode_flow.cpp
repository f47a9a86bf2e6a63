/*
 * Takes the player from the stages into another battle mode and back, one mode at a time. Enter
 * loads the land, Start stops the stage and sets road, and ShowFight swaps the field once the
 * fade-out is complete; the end of the battle reaches TellResult, and Leave runs ReturnToStages.
 * They share road, which is null outside a mode, and dark, which bars leaving during a swap. Both
 * coroutines live in running, and both clear faded before a fade they wait for, until OnComplete
 * sets it.
 */
#include "flow/mode_flow.h"

#include "battle/battle_state.h"
#include "battle/dps_manager.h"
#include "battle/screens/combat_text.h"
#include "battle/screens/give_up.h"
#include "battle/screens/mode_road.h"
#include "battle/screens/pvp_buffs.h"
#include "battle/screens/timer_ui.h"
#include "battle/unit_manager.h"
#include "data/game_mode.h"
#include "engine/game.h"
#include "engine/log.h"
#include "flow/scenery.h"
#include "foundation/game_state.h"
#include "ui/busy_indicator.h"
#include "ui/default_ui_manager.h"
#include "ui/message_box_manager.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <utility>

static constexpr float fadeOutTime = 0.4f;
static constexpr float fadeInTime = 1;

static void RemoveFight() {
	UnitManager::Instance().DestroyAll();
	CombatTextManager::Instance().DestroyAll();
}

static void Fade(iFadeInOut& caller, eFadeType type) {
	FadeInOut& fade = FadeInOut::Instance();
	// A fade still under way is stopped first: leaving during the fade-in starts a fade-out on the
	// same FadeInOut.
	fade.Stop();
	fade.InitFade(type, eFadeEffectType::Screen);
	if (type == eFadeType::FadeOut)
		fade.DoFadeOut(&caller, false, fadeOutTime);
	else
		fade.DoFadeIn(&caller, false, fadeInTime);
}

void ModeFlow::Join(GameFlow& flow) {
	Instance();
	flow.backKey.Fill("Fight", [] {
		const bool inMode = !GameState::Current().InStages();
		if (inMode)
			Instance().LeaveByKey();
		return inMode;
	});
}

static const bool joins = GameFlow::Add("ModeFlow", &ModeFlow::Join);

void ModeFlow::Made() {
	GameFlow& flow = GameFlow::Current();
	flow.modes = this;
	// The fight may end inside of a blow, so what follows waits until all have moved.
	BattleState::Current().finished.Connect(this, [this](eBattleResult result) {
		if (!road)
			return;
		over = true;
		Call(this, 0, &ModeFlow::TellResult, result);
	});
	// Whoever begins the stages anew ends the mode as well.
	flow.gameTypeChanged.Connect(this, [this](eGameType type) {
		if (!road || type != eGameType::Stage)
			return;
		// The coroutine has to stop before End, because ShowFight still reads road, which End sets
		// to null.
		running.Stop();
		End();
		Scenery::Instance().ResetEnvironment();
		ShowTopMenu();
		GameFlow::Current().control->SetPause(false);
	});
}

void ModeFlow::Destroyed() {
	GameFlow::Current().modes = nullptr;
}

void ModeFlow::OnComplete(eFadeType, eFadeEffectType) {
	faded = true;
}

// -- in

Task<bool> ModeFlow::Enter(eGameType type, int32_t bgType, std::function<bool()> begin) {
	const ModeRoad* const mode = ModeRoad::Find(type);
	StageControl* const control = GameFlow::Current().control;
	if (!mode)
		Log::Error("no ModeRoad leads into " + std::string(EnumName(type)));
	if (!mode || !control || road)
		co_return false;
	if (loading) { // a second tap hears what became of the first
		co_await Until([this] { return !loading; });
		// A tap on another mode than the one that was loading gets false, even if the first tap
		// succeeded.
		co_return road == mode;
	}
	loading = true;
	LoadingIndicatorManager::Instance().SetShow(true);
	const int32_t background = GameMode::Of(type).background;
	// A negative background leaves the land to the caller: with background -1 and bgType 3 the
	// land is 3, with background 2 it is 2.
	const int32_t land = background >= 0 ? background : bgType;
	std::optional<bool> loaded;
	// All modes take theirs from the same lands, and dungeons name any of them.
	control->LoadBG(eGameType::Dungeon, land, [&loaded](bool result) { loaded = result; });
	// The callback writes by reference into this coroutine's frame, so the wait must not end
	// before it has been called.
	co_await Until([&loaded] { return loaded.has_value(); });
	LoadingIndicatorManager::Instance().SetShow(false);
	loading = false;
	if (!*loaded)
		Toast::Instance().Show(eToastType::BottomMessage, eToastMessage::OccurError);
	// Whoever confirmed meanwhile that he quits pays for no fight.
	if (!*loaded || Game::Current().Quitting() || (begin && !begin()))
		co_return false;
	Start(*mode, land);
	co_return true;
}

void ModeFlow::Start(const ModeRoad& mode, int32_t land) {
	GameFlow& flow = GameFlow::Current();
	cameFrom = MainMenu::Instance().GetCurrentMenu();
	MessageBoxManager::Instance().CloseAll();
	Toast::Instance().HideEvent();
	// If the player comes straight back in, the half-second call from ReturnToStages may still be
	// pending and would bring the menu up during the fight.
	Cancel(this, &ModeFlow::ShowTopMenu);
	UIManager::Instance().ShowTopRightMenu(false);
	MainMenu::Instance().SetEnable(false);
	UIManager::Instance().SetPauseByIcon(false, true);
	flow.control->StopStage();
	flow.control->SetPause(true);
	road = &mode;
	over = false;
	flow.SetCurrentGameType(mode.type);
	RemoveFight();
	running = ShowFight(land);
}

Task<> ModeFlow::ShowFight(int32_t land) {
	StageControl& control = *GameFlow::Current().control;
	const GameMode& mode = GameMode::Current();
	BattleState& battle = BattleState::Current();
	// From here Leave and CanLeave refuse, so the player cannot break off with the field half
	// built.
	dark = true;
	faded = false;
	Fade(*this, eFadeType::FadeOut);
	co_await Until([this] { return faded; });

	SoundManager::Instance().PlayBGM(std::string(mode.music));
	Scenery::Instance().ResetEnvironment();
	MainMenu::Instance().ShowMenu(eMainManu::DefaultUI, false, false);
	control.SetBg(eBGMode::OtherBattle, land);
	if (road->prepare)
		road->prepare();
	if (mode.wideField)
		Scenery::Instance().AllEnvDeactive();
	else
		control.ActiveRandomEnv();
	co_await NextFrame();

	if (mode.damageMeter != eDamageMeter::Guild)
		DPSManager::Instance().DoClear(mode.type);
	if (road->createTeams)
		road->createTeams();
	else
		UnitManager::Instance().CreateTeams();
	if (mode.opponents == eOpponents::Heroes)
		PvPBuffs::Instance().HideAllBuffInfo();
	battle.battleTime = 0;
	TimerUI::Instance().SetShow(mode.timeLimit > 0);
	faded = false;
	Fade(*this, eFadeType::FadeIn);
	co_await NextFrame();

	control.SetPause(false);
	dark = false;
	if (road->begun)
		road->begun();
	co_await Until([this] { return faded; });
	GameState::Current().stopBattle = false;
	battle.finishedBattle = false;
}

// -- the result

void ModeFlow::TellResult(eBattleResult result) {
	// A mode without finished tells nothing here; for it CanLeave stays true after the last blow,
	// so the player goes out by the usual way.
	if (!road || !road->finished)
		return;
	GameState::Current().stopBattle = true;
	// Two teams of heroes stay on the field behind the result.
	if (GameMode::Current().opponents == eOpponents::Heroes)
		GameFlow::Current().control->SetPause(true);
	else
		RemoveFight();
	road->finished(result);
}

// -- out

bool ModeFlow::CanLeave() const {
	return road && !dark && !(over && road->finished);
}

void ModeFlow::AskToLeave() {
	if (CanLeave())
		GiveUp::Ask();
}

void ModeFlow::LeaveByKey() {
	if (!CanLeave())
		return;
	if (road->leaveAsked)
		road->leaveAsked();
	else
		Leave();
}

void ModeFlow::Leave() {
	// Looser than CanLeave: once the result has been told, over no longer matters and Leave goes
	// through. Of a finished fight, only the gap between the last blow and the pending TellResult
	// is closed.
	if (!road || dark || IsCalling(this, &ModeFlow::TellResult))
		return;
	BattleState::Current().finishedBattle = true;
	GameState::Current().stopBattle = true;
	MessageBoxManager::Instance().CloseAll();
	// ShowFight may still be waiting for its fade-in and would set both flags back to false.
	running.Stop();
	running = ReturnToStages();
}

Task<> ModeFlow::ReturnToStages() {
	GameFlow& flow = GameFlow::Current();
	// Kept because End sets road to null while returnsTo, propsReturn and returned are still
	// needed.
	const ModeRoad& left = *road;
	dark = true;
	faded = false;
	SoundManager::Instance().PlayBGM();
	Fade(*this, eFadeType::FadeOut);
	co_await Until([this] { return faded; });

	flow.control->SetPause(true);
	RemoveFight();
	// Comes before the change of game type: the handler in Made would otherwise find road set and
	// stop this very coroutine.
	End();
	flow.SetCurrentGameType(eGameType::Stage);
	Scenery::Instance().ResetEnvironment();
	if (left.propsReturn)
		flow.control->ActiveRandomEnv();
	flow.control->RestartStage(true);
	// Max stands for the menu that was open when the mode began, as noted in Start.
	const eMainManu menu = left.returnsTo == eMainManu::Max ? cameFrom : left.returnsTo;
	if (MainMenu::GetOffer(menu))
		MainMenu::Instance().ShowMenu(menu, true, false);
	else
		DefaultUIManager::Instance().SetShowDefaultUI(true, true);
	if (left.returned)
		left.returned();
	// Has to follow End, whose CancelAll would drop the call.
	Call(this, 0.5f, &ModeFlow::ShowTopMenu);
	flow.control->SetPause(false);
	// In the same frame as the restart, which has cleared the cover.
	Fade(*this, eFadeType::FadeIn);
}

// What belongs to the mode hides.
void ModeFlow::End() {
	// road is null before the left hook runs, so whatever the hook calls finds no mode running.
	const ModeRoad& ended = *std::exchange(road, nullptr);
	dark = false;
	CancelAll(this);
	if (ended.left)
		ended.left();
	if (PvPBuffs::Exists())
		PvPBuffs::Instance().HideAllBuffInfo();
	TimerUI::Instance().SetShow(false);
	MainMenu::Instance().SetEnable(true);
}

void ModeFlow::ShowTopMenu() {
	UIManager::Instance().ShowTopRightMenu(true);
}
