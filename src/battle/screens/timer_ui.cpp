/*
 * Ties the countdown on the screen to the battle's timer: showing starts it, hiding stops it and
 * puts the display back to its usual place. The label and the bar are refreshed from the timer and
 * keep no time of their own.
 */
#include "battle/screens/timer_ui.h"

#include "battle/battle_state.h"
#include "battle/battle_timer.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

static constexpr float usualTop = 160;

void TimerUI::SetShow(bool show) {
	content->SetActive(show);
	if (!show) {
		BattleTimer::Current().Stop();
		SetTop(usualTop);
		return;
	}
	BattleTimer::Current().Start();
	UpdateRemainTime();
}

void TimerUI::SetTop(float top) {
	Widget& widget = *content->Get<Widget>();
	// The menu's offset is taken off when there is a menu: 160 with an offset of 40 gives 120.
	widget.layout.top = top - (UIManager::Exists() ? UIManager::Instance().topMenuOffset : 0);
	widget.Invalidate();
}

void TimerUI::UpdateRemainTime() {
	const BattleTimer& timer = BattleTimer::Current();
	// Parts of a second are cut off: 125.9 becomes 125 and reads "2:05".
	const int32_t seconds = int32_t(timer.GetRemainTime());
	leftTimeLabel->SetText(Format("{0}:{1:D2}", seconds / 60, seconds % 60));
	progress->SetValue(timer.GetUsedShare());
}

void TimerUI::Step() {
	// Every 20th frame is enough for a display in seconds. Once the battle is finished each frame
	// refreshes it, so the last value is not left stale.
	if (content->ActiveSelf() && (FrameNumber() % 20 == 0 || BattleState::Current().finishedBattle))
		UpdateRemainTime();
}

void TimerUI::OnClick_Timer() {
	Toast::Instance().Show(eToastType::NormalMessage,
	                       Locale::Text(Util::IsGoldDungeon()
	                                        ? "시간 내에 황금 고블린에게 피해를 입히면 골드가 누적되며, 전투 종료 후 "
	                                          "누적된 골드가 지급됩니다."
	                                        : "남은 시간 동안 클리어하지 못하면 패배로 처리 됩니다."));
}
