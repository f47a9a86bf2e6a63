/*
 * Counts down to the closing of the old server and moves the account to its successor. The sign
 * opens the transfer window, whose button asks for a confirmation; OnResult sends the request only
 * after a yes. TakeReply then stores the new server and shows a last box, and the answer to that
 * box quits through the stage control.
 */
#include "flow/server_transfer.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/place_names.h"
#include "engine/game.h"
#include "engine/preferences.h"
#include "flow/server_list.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "foundation/time.h"
#include "ui/busy_indicator.h"
#include "ui/doors/dialogs.h"
#include "ui/motifs.h"
#include "ui/power_saving.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

static const auto transfer = WindowOf<ServerTransfer>(eMessageBoxType::ServerTransfer);
static const bool pictured = Motifs::Add(
    "ServerTransferManager", [](int) { ServerTransferManager::Instance().Show(Util::GetAddTime(90'000)); }, 0,
    [] {
	    if (ServerTransferManager::Exists())
		    ServerTransferManager::Instance().SetActive(false);
    });

// -- the countdown

void ServerTransferManager::Show(std::string closeDate) {
	GetNode()->SetParentAndReset(UIManager::Instance().boostSigns.Get());
	oldServerCloseDate = std::move(closeDate);
	SetActive(true);
	UpdateTime();
}

int64_t ServerTransferManager::GetRemainSec() const {
	return Util::GetDiffSec(oldServerCloseDate, Util::Now());
}

void ServerTransferManager::UpdateTime() {
	remainTime->SetText(Util::GetRemainTimeInfoShortText(GetRemainSec()));
}

void ServerTransferManager::Step() {
	// The text is renewed on every sixtieth frame only, but the end is checked on each one. At 0
	// seconds the countdown still runs; below that it is over.
	if (FrameNumber() % 60 == 0)
		UpdateTime();
	if (GetRemainSec() >= 0)
		return;
	SetActive(false);
	SystemUtil::Instance().DeactivePowerSavingMode();
	Util::SystemPopupNeeded()({eSystemPopupType::NeedToReLogin});
}

void ServerTransferManager::OnClick_ServerTransfer() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::ServerTransfer);
}

// -- the way over

namespace {

struct RequestServerTransfer {
	static constexpr auto api = eServerAPIType::ServerTransfer;
	using Reply = ReplyUnread;
};

} // namespace

void ServerTransfer::Show() {
	// Kept for TakeReply, so that the server stored in the end is the one shown here. For server 7
	// the text names 7 and 1.
	movedServer = Util::GetMovedServer(Util::GetMainServerNo());
	info->SetText(
	    Format("{0} → {1}", Util::GetMainServerName(Util::GetMainServerNo()), Util::GetMainServerName(movedServer)));
	button->SetInteractable(true);
}

void ServerTransfer::OnClick_ServerTransfer() {
	// Stays locked while the question or the request is open, so that no second request can start.
	// A refusal or a failure unlocks it; a success does not.
	button->SetInteractable(false);
	Open::SimpleConfirm(this, Locale::Text("서버 이전") + "?");
}

void ServerTransfer::OnResult(eMessageBoxType type, eMessageBoxResult result, Node*) {
	// This box appears only after a successful transfer, so its result does not matter. The
	// branches below answer the confirmation.
	if (type == eMessageBoxType::SimpleOK) {
		if (StageControl* const control = GameFlow::Current().control)
			control->Quit();
	} else if (result != eMessageBoxResult::Confirm) {
		button->SetInteractable(true);
	} else {
		LoadingIndicatorManager::Instance().SetShow(true);
		// If the request could not be sent, no reply will come. The call with null then hides the
		// indicator and frees the button as for a failed one.
		if (!Requests::Send(this, RequestServerTransfer(), &ServerTransfer::TakeReply))
			TakeReply(nullptr);
	}
}

void ServerTransfer::TakeReply(const ReplyUnread* reply) {
	LoadingIndicatorManager::Instance().SetShow(false);
	if (!reply) {
		button->SetInteractable(true);
		return Toast::Instance().Show(eToastType::NormalMessage, eToastMessage::OccurError);
	}
	// Written only after a reply, so a failed transfer leaves the stored server as it was.
	Preferences::SetInt("LastMainServer", movedServer);
	Preferences::SetInt("MainServer", movedServer);
	Util::SaveAccountNickname(MyPlayer().userSaveData.nickName);
	Open::SimpleOK(this, Locale::Text("이전이 완료되었습니다.\r\n다시 접속해주세요."));
}
