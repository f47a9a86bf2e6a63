/*
 * Shows the attendance gifts as a row of chests and plays the claim of today's. Show sets up the
 * chests from the day in AttendanceManager and listens for its claimed signal. OnClick_Get asks
 * the manager for the claim; the signal then leads to OnClaimed, which plays the seal and confirms
 * the window a second later.
 */
#include "shop/screens/attendance_reward.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/reward_look.h"
#include "data/sample_player.h"
#include "data/server_prefab_data.h"
#include "engine/curve.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "shop/attendance_manager.h"
#include "ui/sound_manager.h"
#include "ui/toast.h"
#include "ui/tool_tip.h"
#include "ui/window_entry.h"

#include <algorithm>
#include <cmath>
#include <numbers>

// The game goes on only with the gift.
static const auto entry =
    WindowOf<AttendanceReward>(eMessageBoxType::AttendanceReward).Manners({.backKey = BackKey::Waits});

// The player of the pictures has taken nine.
static const bool known = SamplePlayer::Add("Attendance", [](UserData& player) {
	ServerPrefabData::SetString("AttendanceInfo", Util::Serialize(AttendanceInfo{10, Util::NowOnTime(-1)}), false);
	player.Get<AttendanceManager>().Init();
});

// -- a day

void AttendanceRewardItem::Init(int32_t day, bool claimed, bool selected) {
	asset = AttendanceManager::GetReward(day);
	title->SetText(Format(Locale::Text("500011"), day));
	assetAmount->SetText("x" + ExtensionMethods::ToNumberFormat(asset.amount));
	// Days 5, 10 and 15 get the golden chest. Claimed days and today's stand open, and the claimed
	// ones are darkened as well.
	const bool golden = day % 5 == 0, open = claimed || selected;
	chest->SetName(golden ? (open ? "heap_chest" : "heap_closed") : open ? "heap_empty" : "heap_plain");
	chest->color = claimed ? Color{0.6f, 0.6f, 0.6f, 1} : Color();
	claimedContainer->SetActive(claimed);
	selectedFrame->SetActive(selected);
	jewels->SetActive(false);
	GetNode()->SetScale(selected ? 1.28f : day == AttendanceManager::days ? 1.2f : 1);
}

Task<> AttendanceRewardItem::SetClaimed() {
	constexpr float fall = 0.15f, wobble = 0.15f, swing = 0.15f;
	claimedContainer->SetActive(true);
	for (float time = 0; time < fall; time += FrameTime()) {
		// The seal starts at twice its size and shrinks onto the chest.
		claimedIcon->SetScale(2 - Curve::Ease().At(time / fall));
		co_await NextFrame();
	}
	// The loop ends before the curve does, so the exact size is set here.
	claimedIcon->SetScale(1);
	SoundManager::Play("Fantasy_Game_UI_Magic_Confirm_A");
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("출석 선물을 우편함으로 받았습니다."));
	// Not awaited: the jewels rise while the seal wobbles.
	Rise();
	co_await Seconds(0.05f);
	for (float time = 0; time < wobble; time += FrameTime()) {
		const float share = time / wobble;
		// Five half swings that die away: at a share of 0.1 the scale is 1 + 0.15 * 0.9 = 1.135,
		// and at the end it is back to 1.
		claimedIcon->SetScale(1 + std::sin(share * std::numbers::pi_v<float> * 5) * swing * (1 - share));
		co_await NextFrame();
	}
	claimedIcon->SetScale(1);
}

Task<> AttendanceRewardItem::Rise() {
	constexpr float length = 0.8f, height = 130;
	jewels->SetActive(true);
	for (float time = 0; time < length; time += FrameTime()) {
		const float share = time / length;
		jewels->GetNode()->SetPosition({0, height * Curve::Out().At(share), 0});
		// Stays solid for the first half and then fades: a share of 0.75 gives 0.5.
		jewels->color.a = std::min(2 - 2 * share, 1.0f);
		co_await NextFrame();
	}
	jewels->SetActive(false);
}

void AttendanceRewardItem::OnClick_Item() {
	ToolTip::Instance().Show(assetIcon->GetNode(), Util::GetRewardLook(asset).tooltip);
}

// -- the road

void AttendanceReward::Show() {
	// Outside a stage there is no control, and nothing to pause.
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(true);
	const int32_t today = Mine<AttendanceManager>().GetAttendanceInfo().day;
	// Days count from 1 and cells from 0. The list needs a cell for each day, or at() throws.
	for (int32_t day = 1; day <= AttendanceManager::days; day++)
		attendanceRewardItems.at(size_t(day) - 1)->Init(day, day < today, day == today);
	todayItem = attendanceRewardItems[size_t(today) - 1];
	buttonFrame->SetInteractable(true);
	// The window can be shown again, so the old connection goes first; otherwise one claim would
	// call OnClaimed twice.
	Mine<AttendanceManager>().claimed.Disconnect(this);
	Mine<AttendanceManager>().claimed.Connect(this, &AttendanceReward::OnClaimed);
}

void AttendanceReward::OnClick_Get() {
	// When the claim is refused, the window closes at once. Otherwise it stays open for OnClaimed
	// to play the seal.
	if (!Mine<AttendanceManager>().SetCliamed())
		OnClick_Close();
}

void AttendanceReward::OnClaimed() {
	// The connection outlives the closing of the window, so a claim may be signalled while it is
	// hidden. The button, switched off below, also keeps a second signal from playing the seal
	// again.
	if (!GetNode()->Active() || !buttonFrame->IsEnabled())
		return;
	buttonFrame->SetInteractable(false);
	todayItem->SetClaimed();
	// The jewels are gone about 0.95 seconds after the start: 0.15 for the fall and 0.8 for the
	// rise. One second lets them finish.
	Call(this, 1, &AttendanceReward::OnClick_Confirm);
}

void AttendanceReward::OnClick_Help() {
	const std::string text = Format(
	    Locale::Text("{0}일간 모두 출석하면 출석 기록이 초기화 되며 첫 날 부터 출석 선물을 다시 받을 수 있습니다."),
	    AttendanceManager::days);
	Toast::Instance().Show(eToastType::CenterMessage, "*\u00A0" + text);
}
