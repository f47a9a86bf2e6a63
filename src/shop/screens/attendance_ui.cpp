/*
 * Brings the gift of the day to the player, first as a window in the greetings of the game and
 * later as a blinking banner. Greet waits until that window is closed and only then connects the
 * manager's signals, which show and hide the banner. SetShow does the showing and hiding for all
 * callers, and Step fades the icon or takes the banner away when something else goes first.
 */
#include "shop/screens/attendance_ui.h"

#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/my_player.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "shop/attendance_manager.h"
#include "ui/busy_indicator.h"
#include "ui/motifs.h"
#include "ui/ui_manager.h"

#include <cmath>

namespace {

const bool joins = GameFlow::Add("AttendanceUI", &AttendanceUI::Join);
const bool pictured = Motifs::Add("AttendanceBanner", [](int) { AttendanceUI::Instance().Show(); });

} // namespace

void AttendanceUI::Join(GameFlow& flow) {
	flow.greetings.Fill("AttendanceReward", [] { return Instance().Greet(); });
}

Task<> AttendanceUI::Greet() {
	if (Mine<AttendanceManager>().IsGiftDue()) {
		MessageBoxManager& windows = MessageBoxManager::Instance();
		windows.Show(this, eMessageBoxType::AttendanceReward);
		co_await Until([&windows] { return !windows.IsShowInAllMessageBox(eMessageBoxType::AttendanceReward); });
	}
	// Connected after the wait, so a signal during the greeting does not raise the banner behind
	// the open window.
	Mine<AttendanceManager>().giftDue.Connect(this, &AttendanceUI::Show);
	Mine<AttendanceManager>().claimed.Connect(this, &AttendanceUI::Hide);
}

// -- the banner

void AttendanceUI::Made() {
	main->SetActive(false);
	// Registered with MessageManager while hidden; SetShow asks it to place the banners anew at
	// each change.
	MessageManager::Instance().Add(eBanner::Attendance, *main);
	UIManager::Instance().topRightMenuShown.Connect(this, [this](bool shown) { contentContainer->SetActive(shown); });
}

void AttendanceUI::SetShow(bool show) {
	// Without this, a repeated Show would start the fade again and move the banners for nothing.
	if (main->ActiveSelf() == show)
		return;
	sumTime = 0;
	main->SetActive(show);
	MessageManager::Instance().UpdatePos();
}

// Its icon fades and comes back, half a second each. Beginners and the system's messages come first.
void AttendanceUI::Step() {
	const GameState& game = GameState::Current();
	if (!main->Active() || game.IsPause() || game.powerSaving)
		return;
	const MessageManager& banners = MessageManager::Instance();
	// Checked once in sixty frames, so a banner raised too early can be seen for a moment before
	// it goes.
	if (FrameNumber() % 60 == 0 && (MessageBoxManager::Instance().IsShowMessageBox(eMessageBoxType::AttendanceReward) ||
	                                !GuideState::Current().completedAllMission || banners.IsShow(eBanner::System)))
		return Hide();
	// The banner stays while the research banner is shown, but its icon stands still.
	if (banners.IsShow(eBanner::Research))
		return;
	sumTime = std::fmod(sumTime + FrameTime(), 1.0f);
	// The value before the curve is 1 at 0 seconds, 0.5 at 0.25, 0 at 0.5 and 1 again at the full
	// second.
	icon->color.a = Curve::Ease().At(std::abs(1 - 2 * sumTime));
}

void AttendanceUI::OnClick_Item() {
	Hide();
	MessageBoxManager::Instance().Show(this, eMessageBoxType::AttendanceReward);
}
