/*
 * Covers the running game with a dark screen, switches cameras off and lowers the frame rate, and
 * brings the game back on leaving. `FixedStep` drives it once `Init` has run: it counts idle time
 * towards the start, forgets slow touches of the stop button and ends the mode when a window is
 * open. The flag in `GameState` says whether the mode is on; starting and stopping both check it
 * first, so a repeated call does nothing.
 */
#include "ui/power_saving.h"

#include "data/game_flow.h"
#include "engine/input.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/templates.h"
#include "net/signals.h"
#include "ui/battle_view.h"
#include "ui/default_ui_manager.h"
#include "ui/device_manager.h"
#include "ui/main_menu.h"
#include "ui/sound_manager.h"
#include "ui/ui_manager.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int framesPerSecond = 18;
constexpr int32_t touchesToStop = 3;
constexpr float limitTime = 2;   // seconds between two of them
constexpr float darkest = 0.9f;  // the screen is never fully black
constexpr int32_t rareSaves = 2; // of `AutoSaveDelay`

} // namespace

void SystemUtil::Join(GameFlow& flow) {
	flow.start.Fill("PowerSaving", [] { Instance().Init(); });
	flow.backKeyFirst.Fill("PowerSaving", [] {
		// Read before the mode ends, because the flag is already false afterwards and the result
		// has to tell that it was on.
		const bool on = IsPowerSavingMode();
		if (on) {
			SoundManager::PlayButtonClick();
			Instance().DeactivePowerSavingMode();
		}
		return on;
	});
}

static const bool joins = GameFlow::Add("SystemUtil", &SystemUtil::Join);

void SystemUtil::Made() {
	powerSavingContainer->SetActive(false);
	slider->changed.Connect(this, &SystemUtil::OnSlider);
	UIManager::Instance().powerSavingAsked.Connect(this, &SystemUtil::ActivePowerSavingMode);
	LinkSignals::Current().popupShown.Connect(this, [this](const SystemPopupInfo&) { DeactivePowerSavingMode(); });

	Camera* const interface = Game::Current().Root()->AddChild("Interface Camera")->Add<Camera>();
	// The mask has the bit of the UI layer alone. As the camera joins `toHideCameras`, `ShowGame`
	// switches it off with the others.
	interface->layers = 1u << int(eLayerType::UI);
	BattleView::Current().toHideCameras.emplace_back(interface);
}

void SystemUtil::Init() {
	sumTime = 0;
	started = true;
	SetShowPowerSavingProgress();
}

void SystemUtil::SetShowPowerSavingProgress() {
	UIManager::Instance().SetShowPowerSavingProgress(GameOption::GetOptionValue(eOptionType::HibernationEnable) == 1);
}

bool SystemUtil::IsPowerSavingMode() {
	return GameState::Current().powerSaving;
}

// -- on and off

void SystemUtil::ActivePowerSavingMode() {
	GameState& state = GameState::Current();
	if (state.systemPopupShown || state.powerSaving)
		return;
	// The main screen places the battle by its cameras, so it goes first.
	DefaultUIManager::Instance().SetShowDefaultUI(false, false);
	state.powerSaving = true;
	sumTime = 0;
	title->SetText(Locale::Text("최대 절전 모드 실행 중"));
	info->SetText(Locale::Text("최대 절전 모드 중지 버튼을 3번 연속 터치하면 최대 절전 모드가 중지됩니다."));
	optionLabel->SetText(Locale::Text("화면 밝기"));
	ForgetTouches();
	UpdateTitle();
	const float brightness = GameOption::GetOptionSliderValue(eOptionType::HibernationScreenBright);
	slider->SetValue(brightness);
	SetBrightness(brightness);
	powerSavingContainer->SetActive(true);
	ShowGame(false);

	Game& game = Game::Current();
	game.framesPerSecond = framesPerSecond;
	// As long as one frame at this rate, about 0.056 s.
	game.fixedStep = 1.0f / framesPerSecond;
	GameOption::SetOptionValue(eOptionType::AutoSaveDelay, rareSaves);
	DeviceManager::Instance().SetShowFPS();
	DeviceManager::Instance().SetGraphicsQuality();
}

void SystemUtil::DeactivePowerSavingMode() {
	GameState& state = GameState::Current();
	// Clears the flag and tests its old value in one go. `FixedStep` calls this at every step
	// while a window is open, so the rest must run only the first time.
	if (!std::exchange(state.powerSaving, false))
		return;
	sumTime = 0;
	ForgetTouches();
	UIManager::Instance().SetPowerSavingProgress(0);
	powerSavingContainer->SetActive(false);
	ShowGame(true);
	DeviceManager::Instance().InitOption();
	MainMenu& menu = MainMenu::Instance();
	menu.ShowMenu(menu.GetCurrentMenu(), false, false);
}

// Only cameras that are active now are remembered, so one that was off for another reason stays
// off when the mode ends. A camera may be gone by then, hence the second check.
void SystemUtil::ShowGame(bool show) {
	if (!show)
		for (const Ref<Camera>& camera : BattleView::Current().toHideCameras)
			if (camera && camera->Active())
				disabledCameraList.push_back(camera);
	for (const Ref<Camera>& camera : disabledCameraList)
		if (camera)
			camera->SetEnabled(show);
	if (show)
		disabledCameraList.clear();
}

// -- the screen

void SystemUtil::OnSlider(float brightness) {
	// Outside the mode a move of the slider changes neither the stored option nor the screen.
	if (!GameState::Current().inited || !IsPowerSavingMode())
		return;
	GameOption::SetOptionValue(eOptionType::HibernationScreenBright, brightness);
	SetBrightness(brightness);
}

void SystemUtil::SetBrightness(float brightness) {
	// The alpha of the black cover: brightness 1 gives 0, 0.3 gives 0.7, and 0 gives 0.9 instead
	// of 1.
	black->color = Color{0, 0, 0, std::clamp(1 - brightness, 0.0f, darkest)};
}

void SystemUtil::OnClick_StopButton() {
	stopCount++;
	// Each touch starts the wait anew, so three touches 1.5 s apart still end the mode.
	sumTimeForCheckLimitTime = 0;
	UpdateButton();
	if (stopCount >= touchesToStop)
		DeactivePowerSavingMode();
}

void SystemUtil::ForgetTouches() {
	stopCount = 0;
	UpdateButton();
}

void SystemUtil::UpdateButton() {
	const std::string text = Locale::Text("최대 절전 모드 중지");
	buttonLabel->SetText(stopCount == 0 ? text : Format("{0}({1})", text, stopCount));
}

void SystemUtil::UpdateTitle() {
	stageLabel->SetText(Format("STAGE {0}", GameState::Current().stage));
}

// -- by itself

float SystemUtil::GetSeconds() {
	constexpr float delays[] = {30, 60, 180};
	const int32_t chosen = GameOption::GetOptionValue(eOptionType::HibernationDelay);
	// Any setting other than 0 and 1 takes the longest delay, which also keeps the index inside
	// the array.
	return delays[chosen == 0 || chosen == 1 ? chosen : 2];
}

void SystemUtil::FixedStep() {
	const GameState& state = GameState::Current();
	if (!started || !state.inited || state.systemPopupShown || !state.InStages())
		return;
	// A window comes before everything else. With the mode off the call returns at once, and the
	// idle time neither grows nor resets until the window has closed.
	if (MessageBoxManager::Instance().IsActiveMessageBox()) {
		DeactivePowerSavingMode();
	} else if (state.powerSaving) {
		// The time is added inside the condition, so it runs only while there are touches to
		// forget.
		if (stopCount > 0 && (sumTimeForCheckLimitTime += FrameTime()) > limitTime)
			ForgetTouches();
		// At 18 frames a second this is about every 3.3 seconds.
		if (FrameNumber() % 60 == 0)
			UpdateTitle();
	} else if (GameOption::GetOptionValue(eOptionType::HibernationEnable) == 1) {
		CountIdleTime();
	}
}

// A held touch sets the count back to 0. With a delay of 60 s, 15 idle seconds show as 0.25. The
// step that starts the mode returns before the progress is set, which keeps its last value until
// the mode ends.
void SystemUtil::CountIdleTime() {
	if (Game::Current().input.Held())
		sumTime = 0;
	else if (sumTime >= GetSeconds())
		return ActivePowerSavingMode();
	else
		sumTime += FrameTime();
	UIManager::Instance().SetPowerSavingProgress(sumTime / GetSeconds());
}
