/*
 * Shows two notices about connecting too often. While the flag in the player's save data is set,
 * Greet opens RapidAccessAlert and waits until the window is gone; accepting sends a request, and
 * only its reply clears the flag, while declining quits. RapidConnectWarning is a countdown: Show
 * fixes the end time, and Step rewrites the text until UpdateInfoText hides the window.
 */
#include "flow/rapid_access.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "ui/busy_indicator.h"
#include "ui/motifs.h"
#include "ui/toast.h"

static const auto alert =
    WindowOf<RapidAccessAlert>(eMessageBoxType::RapidAccessAlert).Manners({.backKey = BackKey::Waits});
static const bool pictured = Motifs::Add(
    "RapidConnectWarning", [](int) { RapidConnectWarning::Instance().Show(90); }, 0,
    [] {
	    if (RapidConnectWarning::Exists())
		    RapidConnectWarning::Instance().Made();
    });

// -- the warning

namespace {

struct RequestAgreement {
	static constexpr auto api = eServerAPIType::SetRapidAccessAlertAggreed;
	using Reply = ReplyUnread;
};

// The player answers it before he is shown anything else.
class RapidAccess : public Singleton<RapidAccess> {
public:
	Task<> Greet() {
		if (!MyPlayer().userSaveData.rapidAccessAlert)
			co_return;
		MessageBoxManager& windows = MessageBoxManager::Instance();
		windows.Show(nullptr, eMessageBoxType::RapidAccessAlert);
		// Waits for the window to go and not for a reply, so after a failed request the player is
		// still held here and can try again.
		co_await Until([&windows] { return !windows.IsShowInAllMessageBox(eMessageBoxType::RapidAccessAlert); });
	}
};

const bool joins = GameFlow::Add("RapidAccess", [](GameFlow& flow) {
	flow.greetings.Fill("RapidAccessAlert", [] { return RapidAccess::Instance().Greet(); });
});

} // namespace

void RapidAccessAlert::Show() {
	if (StageControl* const control = GameFlow::Current().control)
		control->SetPause(true);
	// An accepted request leaves the button disabled, so a window that is shown again needs it
	// back.
	buttonOK->SetInteractable(true);
	message->SetText(Format(
	    "{0}\r\n\r\n{1}\r\n\r\n{2}",
	    Locale::Text("유저님은 최근 짧은 시간내에 잦은 접속이 발견되어 부정 행위를 위한 접속 시도로 의심됩니다."),
	    Locale::Text(
	        "만약 이러한 접속 시도 행위가 부정 행위를 위한 시도로 판명될 경우 계정은 접속 차단 처리되며, 사안의 "
	        "중대성 여부 또는 지속적으로 동일한 경고를 받을 경우 계정이 영구 정지 될 수 있습니다."),
	    Locale::Text("이러한 내용에 대해 이해했으며 앞으로는 잦은 접속 시도를 자제하고, 공정한 게임 플레이 환경을 "
	                 "만들어가는데에 협조해주실 것에 동의 하십니까?")));
}

void RapidAccessAlert::OnClick_Cancel() {
	if (StageControl* const control = GameFlow::Current().control)
		control->Quit();
}

void RapidAccessAlert::OnClick_OK() {
	buttonOK->SetInteractable(false);
	LoadingIndicatorManager::Instance().SetShow(true);
	// When Send returns false, the failure path is called by hand, or the indicator would stay and
	// the button remain disabled.
	if (!Requests::Send(this, RequestAgreement(), &RapidAccessAlert::TakeReply))
		TakeReply(nullptr);
}

void RapidAccessAlert::TakeReply(const ReplyUnread* reply) {
	LoadingIndicatorManager::Instance().SetShow(false);
	if (reply) {
		MyPlayer().userSaveData.rapidAccessAlert = false;
		return OnClick_Confirm();
	}
	buttonOK->SetInteractable(true);
	Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
}

// -- the queue

void RapidConnectWarning::Show(int32_t delaySecs) {
	// An end time and not a counter, so slow frames do not lengthen the wait.
	finishTime = Util::GetNowDateTime() + std::chrono::seconds(delaySecs);
	window->SetActive(true);
	UpdateInfoText();
}

void RapidConnectWarning::UpdateInfoText() {
	const int64_t left = Util::GetDiffSec(finishTime, Util::GetNowDateTime());
	// With less than one second left the window hides, and Step then stops updating. Show(0)
	// therefore hides it again at once.
	window->SetActive(left >= 1);
	info->SetText(Format(
	    "{0}\r\n\r\n{1}{2}\r\n\r\n{3}:\r\n\r\n[00FF00][b]{4}[/b][-]",
	    Locale::Text("최근 잦은 매크로 방지 기능에 대한 오답으로 인해 후순위 접속 대기열에 배정되었습니다. 이는 공정한 "
	                 "게임 환경을 유지하기 위한 조치이므로, 양해와 협조를 부탁드립니다."),
	    Util::GetNonBreakSpecialChar("*"), Locale::Text("관련 경고가 누적될 경우 게임 접속이 차단될 수 있습니다."),
	    Locale::Text("접속 가능까지 남은 대기 시간"), Util::GetRemainTimeInfoTextType2(left)));
}

void RapidConnectWarning::Step() {
	// Every 60 frames means once a second at 60 frames per second, and every 3 seconds at 20.
	if (IsShow() && FrameNumber() % 60 == 0)
		UpdateInfoText();
}
