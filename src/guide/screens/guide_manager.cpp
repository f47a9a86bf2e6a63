/*
 * Lets the guide speak her steps one after the other over a paused battle. `step` is what she says
 * or waits to say, `next` is what follows it, and the active `main` node means that she is on
 * screen. `Show` just notes a step; `Step` brings her in once the battle runs and nothing else is
 * shown. A tap finishes the letters or goes on, and after the last step `SetHide` clears both. If
 * the battle stops, she leaves but keeps `step`, and so comes back with the same text.
 */
#include "guide/screens/guide_manager.h"

#include "battle/battle_state.h"
#include "data/game_flow.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "engine/tween.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/templates.h"
#include "ui/doors/dialogs.h"
#include "ui/fitting.h"
#include "ui/getting_asset.h"
#include "ui/ui_manager.h"

#include <cmath>

namespace {

constexpr int depthInFront = 890, depthBehind = 400; // of windows

bool IsBattleOn() {
	const GameState& state = GameState::Current();
	return state.allInited && state.InStages() && !state.stopBattle;
}

bool IsAnythingElseShown() {
	return MessageBoxManager::Instance().IsActiveMessageBox() || GettingAsset::Instance().IsShow() ||
	       GameState::Current().systemPopupShown;
}

void SetPause(bool pause) {
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(pause);
}

} // namespace

void GuideManager::Made() {
	main->SetActive(false);
	text->typed.Connect(this, &GuideManager::OnTyped);
}

void GuideManager::Show(eGuideStep newStep) {
	// While she is away, a newer step replaces the waiting one. While she speaks, there is room
	// for one follower: of two further steps the later one stays, and a repeat of the current one
	// is ignored.
	if (!IsShow()) {
		step = newStep;
		next.reset();
	} else if (newStep != step) {
		next = newStep;
	}
}

void GuideManager::SetHide() {
	step.reset();
	next.reset();
	Leave();
}

// -- coming and going

void GuideManager::Step() {
	const bool windows = MessageBoxManager::Instance().IsActiveMessageBox();
	if (!IsShow()) {
		// A stage that is just won goes on to the next one first.
		if (step && IsBattleOn() && !BattleState::Current().finishedBattle && !IsAnythingElseShown())
			Enter();
		return;
	}
	if (!IsBattleOn())
		return Leave();
	StandBehind(windows);
	PulseHand();
}

void GuideManager::Enter() {
	constexpr float belowMission = 224;
	Util::StayBelowNotch(*skip, belowMission);
	main->SetActive(true);
	StandBehind(false);
	Tween::Run(*character, Tween::What::Place, {-500, 0}, {0, 0}, 0.25f, Curve::Out());
	Tween::Run(*frame, Tween::What::Scale, {0.2f, 0.2f, 1}, {1, 1, 1}, 0.3f, Curve::Pop());
	Speak();
}

void GuideManager::Leave() {
	if (!IsShow())
		return;
	main->SetActive(false);
	SetPause(false);
	// Taps were held by her layer; they go back to an open window if there is one, otherwise to
	// the normal interface.
	UIManager::Instance().SetUICameraEventMask(
	    MessageBoxManager::Instance().IsActiveMessageBox() ? eLayerType::MessageBox : eLayerType::UI);
}

// Whatever has let the game go on meanwhile, such as the last window that closed: as long as she is in front, it waits.
void GuideManager::StandBehind(bool windows) {
	const eLayerType layer = windows ? eLayerType::MessageBoxBack : eLayerType::MessageBox;
	// Depth and layer change together, and only when a window has come or gone.
	if (GetNode()->layer != int(layer)) {
		panel->depth = windows ? depthBehind : depthInFront;
		Util::SetLayer(GetNode(), layer);
	}
	// With a window in front of her, taps and pause are left as they are.
	if (windows)
		return;
	if (UIManager& ui = UIManager::Instance(); ui.GetCurrentLayerType() != eLayerType::MessageBox)
		ui.SetUICameraEventMask(eLayerType::MessageBox);
	if (!GameState::Current().pause)
		SetPause(true);
}

// -- speaking

void GuideManager::Speak() {
	hand->SetActive(false);
	time = 0;
	text->SetText(Util::GetGuideText(*step));
	text->Type(Locale::IsMultibyteLanguage() ? 25.0f : 50.0f);
}

void GuideManager::OnTyped() {
	hand->SetActive(true);
	if (step)
		typed(*step);
}

void GuideManager::PulseHand() {
	constexpr float length = 0.4f;
	// Runs from 0 to 0.8 seconds and starts over. The share below climbs to 1 at 0.4 and falls
	// again; at 0.2 it is 1 - |0.5 - 1| = 0.5 before the curve, and the scale stays between 1 and
	// 1.1.
	time = std::fmod(time + FrameTime(), 2 * length);
	hand->SetScale(1 + 0.1f * Curve::Ease().At(1 - std::abs(time / length - 1)));
}

void GuideManager::OnClick_Guide() {
	if (text->Typing())
		return text->FinishTyping();
	// The steps that belong together come first. `next` gets its turn after the last of them and
	// is emptied by that, so it is said once.
	step = step ? Util::GetNextGuideStep(*step) : std::nullopt;
	if (!step)
		step = std::exchange(next, std::nullopt);
	if (step)
		Speak();
	else
		SetHide();
}

void GuideManager::OnClick_Skip() {
	Open::SimpleConfirm(this,
	                    Format("{0}\r\n\r\n{1}{2}", Locale::Text("튜토리얼을 건너띌까요?"),
	                           Util::GetNonBreakSpecialChar("*"),
	                           Locale::Text("차후 설정 메뉴의 도움말을 통해서도 궁금한 내용을 살펴볼 수 있습니다.")),
	                    Locale::Text("건너뛰기"));
}

void GuideManager::OnResult(eMessageBoxType, eMessageBoxResult result, Node*) {
	// She only reports the wish; `MissionManager` listens and passes the missions.
	if (result == eMessageBoxResult::Confirm)
		skipped();
}
