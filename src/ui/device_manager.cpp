/*
 * Turns what the device reports into actions of the game. Each step reads the input: the back key
 * goes from toast to windows to panels until something takes it, a press is offered to the field,
 * and a fast drag becomes one swipe signal. The options set the frame rate, the effects and the
 * FPS display. Waking up asks for the time, which is put off while a system popup is shown.
 */
#include "ui/device_manager.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/camera.h"
#include "engine/controls.h"
#include "engine/effects.h"
#include "engine/input.h"
#include "engine/window.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "net/signals.h"
#include "net/time_manager.h"
#include "ui/battle_view.h"
#include "ui/busy_indicator.h"
#include "ui/device_signals.h"
#include "ui/doors/dialogs.h"
#include "ui/fps_display.h"
#include "ui/getting_asset.h"
#include "ui/select_ui.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/ui_manager.h"

#include <cmath>
#include <utility>

namespace {

constexpr double secondsBetweenBacks = 0.5;
constexpr double secondsBetweenWipes = 1;
// Compared with the squared length of the move: 15 pixels give 225 and are too slow, 16 give 256
// and count.
constexpr float slowestWipe = 250; // the square of the pixels in a frame

template<class... Args>
bool Takes(const Places<bool(Args...)>& places, const Args&... args) {
	bool taken = false;
	// The short circuit leaves the remaining places uncalled once one has said yes, so a touch or
	// key has a single taker.
	places.ForEach([&](const auto& call) { taken = taken || call(args...); });
	return taken;
}

} // namespace

void DeviceManager::Join(GameFlow& flow) {
	flow.start.Fill("FrameRate", [] { Instance().SetFrameRate(); });
	flow.start.Fill("DeviceOptions", [] { Instance().InitOption(); });
	flow.backKeyFirst.Fill("GettingAsset", [] {
		const bool shown = GettingAsset::Exists() && GettingAsset::Instance().IsShow();
		if (shown)
			GettingAsset::Instance().DoHide();
		return shown;
	});
}

static const bool joins = GameFlow::Add("DeviceManager", &DeviceManager::Join);

void DeviceManager::Made() {
	Game::Current().paused.Connect(this, &DeviceManager::OnPaused);
	LinkSignals::Current().popupClosed.Connect(this, [this] {
		// The exchange clears the flag before the request, so one postponed waking leads to one
		// request however many popups close.
		if (std::exchange(needsTime, false))
			Synchronise();
	});
}

void DeviceManager::Step() {
	const Input& input = Game::Current().input;
	if (input.Back())
		CloseActivePopup();
	if (input.Pressed()) {
		lastTouchDownPos = input.Point();
		if (GameState::Current().inited) {
			ToolTip::Instance().DoHide();
			Toast::Instance().TouchAway();
		}
		// What lies over the battle has its own meaning for a finger.
		if (!input.Touched())
			DoTouch(Flat(Camera::Of(int(eLayerType::Unit)).ToWorld(input.Point())));
	}
	FollowFinger(input);
	if (FrameNumber() % 30 == 0)
		SetShowFPS(); // the bag may have come or gone
}

// -- drawing

void DeviceManager::InitOption() {
	SetFrameRate();
	SetGraphicsQuality();
	SetShowFPS();
}

void DeviceManager::SetFrameRate() {
	constexpr int rates[] = {20, 30, 60};
	const int32_t chosen = GameOption::GetOptionValue(eOptionType::GameFPS);
	Game& game = Game::Current();
	// Values other than 1 and 2 fall back to 20 frames. The fixed step follows the rate: 30 frames
	// give 1/30 of a second.
	game.framesPerSecond = rates[chosen == 1 || chosen == 2 ? chosen : 0];
	game.fixedStep = 1.0f / float(game.framesPerSecond);
	FPSDisplay::Instance().ResetFPS();
}

void DeviceManager::SetGraphicsQuality() {
	const int32_t chosen = GameOption::GetOptionValue(eOptionType::GameGraphics);
	// Saving power leaves the density as it is but turns the skill camera off, so this has to be
	// called again when that state ends.
	const bool saving = GameState::Current().powerSaving;
	if (!saving)
		Effects::Current().density = chosen == 2 ? 1 : chosen == 1 ? 0.6f : 0.3f;
	if (const Ref<Camera>& camera = BattleView::Current().skillEffects)
		camera->SetEnabled(!saving && (chosen == 1 || chosen == 2));
}

void DeviceManager::SetShowFPS() {
	const GameState& state = GameState::Current();
	const bool covered = state.inited && UIManager::Exists() && UIManager::Instance().characterInventoryShown;
	const bool show = GameOption::GetOptionValue(eOptionType::ShowFPS) == 1 && !state.powerSaving && !covered;
	if (FPSDisplay& display = FPSDisplay::Instance(); display.IsShow() != show)
		display.SetShow(show);
}

// -- fingers

void DeviceManager::DoTouch(Vector2 place) {
	const GameState& state = GameState::Current();
	if (state.inited && !state.powerSaving && !MessageBoxManager::Instance().IsActiveMessageBox())
		Takes(GameFlow::Current().fieldTouch, place);
}

void DeviceManager::FollowFinger(const Input& input) {
	const double now = Game::Current().Time();
	if (!input.Held() || !GameState::Current().inited || GameState::Current().powerSaving || now < nextWipe)
		return;
	// On the frame of the press the move counts as zero, which falls under the limit below and
	// resets the gesture for the new finger.
	const Vector2 step = input.Pressed() ? Vector2() : input.Delta();
	if (step.x * step.x + step.y * step.y <= slowestWipe) {
		swiping = eventSent = false;
		return;
	}
	// The first fast frame marks the start, the second sends the signal, and later ones are
	// ignored until a slow frame resets both flags.
	if (!std::exchange(swiping, true)) {
		lastPosition = input.Point();
		return;
	}
	if (std::exchange(eventSent, true))
		return;
	// The gesture is used up even when a window turns it down, so closing that window midway does
	// not send it late.
	nextWipe = now + secondsBetweenWipes;
	const MessageBoxManager& windows = MessageBoxManager::Instance();
	if (windows.IsActiveMessageBox() && !WindowEntry::MannersOf(windows.GetCurrentMessageBoxType()).takesSwipes)
		return;
	// A way of (-40, 10) is mostly sideways and to the left, so it asks for Right. Equal lengths
	// count as up or down.
	const Vector2 way = input.Point() - lastPosition;
	const bool across = std::abs(way.x) > std::abs(way.y);
	DeviceSignals::Current().wiped(across      ? way.x < 0 ? eSwipeDirection::Right : eSwipeDirection::Left
	                               : way.y < 0 ? eSwipeDirection::Up
	                                           : eSwipeDirection::Down);
}

// -- the back key

void DeviceManager::CloseActivePopup() {
	const Game& game = Game::Current();
	if (GameState::Current().systemPopupShown || game.SceneName() != "Game" || game.Time() < nextBack)
		return;
	nextBack = game.Time() + secondsBetweenBacks;
	// An indicator on top skips CloseTopmost by the short circuit, so the windows beneath it stay
	// as they are.
	const LoadingIndicatorManager& indicator = LoadingIndicatorManager::Instance();
	if (Toast::Instance().IsShow())
		Toast::Instance().TouchAway();
	else if (indicator.IsOnTop() || !CloseTopmost())
		AskToQuit();
}

// Whoever waits for a reply that does not come can leave as well.
void DeviceManager::AskToQuit() {
	Open::SimpleConfirm(this, Locale::Text("게임을 종료할까요?"));
	LoadingIndicatorManager::Instance().StayBelow(*MessageBoxManager::Instance().GetCurrentMessageBoxObject());
}

// What the player sees on top. Only then comes the fight, and only then the game. Tells whether the key had something
// to close, or has to wait.
bool DeviceManager::CloseTopmost() {
	const bool inited = GameState::Current().inited;
	if (Takes(GameFlow::Current().backKeyFirst))
		return true;
	MessageBoxManager& windows = MessageBoxManager::Instance();
	if (windows.IsActiveMessageBox()) {
		const BackKey meaning = WindowEntry::MannersOf(windows.GetCurrentMessageBoxType()).backKey;
		// A waiting window swallows the key once the game is inited; before that, false lets the
		// caller ask to quit.
		if (meaning == BackKey::Waits)
			return inited;
		if (meaning == BackKey::Leaves) {
			SoundManager::PlayButtonClick();
			windows.OnClick_Close();
			return true;
		}
		if (CloseWindow())
			return true;
	}
	return inited && CloseWhatLiesOverTheScreen();
}

// Windows whose shadow takes no touch cannot be left by the key either.
bool DeviceManager::CloseWindow() {
	const Node* const box = MessageBoxManager::Instance().GetCurrentMessageBoxObject();
	Window* const window = box ? box->Get<Window>() : nullptr;
	const TouchArea* const shadow = window ? window->Shadow()->Get<TouchArea>() : nullptr;
	if (!shadow || !shadow->Enabled())
		return false;
	SoundManager::PlayButtonClick();
	// An open list uses up the press, so the window itself stays until a later one.
	for (SelectUI* const list : window->GetNode()->GetAllInChildren<SelectUI>())
		if (list->Active()) {
			list->Hide();
			return true;
		}
	window->OnClick_Close();
	return true;
}

bool DeviceManager::CloseWhatLiesOverTheScreen() {
	const bool covered = UIManager::Instance().GetCurrentActivePopupType() != eActivePopupType::None;
	for (const auto& place : GameFlow::Current().backKey.All()) {
		// These two are asked even while a popup is active, the others only when there is none.
		const bool overWindows = place.name == "CharacterInventory" || place.name == "ItemDetail";
		if (place.call && (overWindows || !covered) && place.call())
			return true;
	}
	// With a popup still active the key counts as handled, which keeps the quit question away.
	return covered;
}

void DeviceManager::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// The type alone identifies the question, so another SimpleConfirm opened with this object as
	// caller would quit on its yes as well.
	if (type == eMessageBoxType::SimpleConfirm && result == eMessageBoxResult::Confirm)
		Game::Current().Quit();
}

// -- sleep

void DeviceManager::OnPaused(bool paused) {
	const GameState& state = GameState::Current();
	isPaused = paused;
	// The flag above is kept even before everything is inited; the time is dealt with only
	// afterwards.
	if (!state.inited || !state.allInited)
		return;
	// The time asleep is paid as absence, which begins with the last save. Who pays it lets the next one count again.
	DataManager::Instance().canUpdateLastSaveTime = false;
	if (paused)
		TimeManager::Instance().SetCanRequest();
	else if (state.systemPopupShown)
		needsTime = true;
	else
		Synchronise();
}

void DeviceManager::Synchronise() {
	TimeManager::Instance().DoPing(true);
}
