/*
 * Frames a guild request from press to answer: the loading indicator appears once the request has
 * begun, and the answer made by WaitForGuild hides it, tells the outcome and runs the follow-up
 * only on success.
 */
#include "guild/screens/guild_press.h"

#include "data/my_player.h"
#include "foundation/locale.h"
#include "ui/busy_indicator.h"
#include "ui/message_box_manager.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

GuildMembership::Answer Util::WaitForGuild(Window& window, std::function<void()> then) {
	// The answer may come after the window has gone. The outcome is told even then, and only the
	// follow-up is left out.
	return [window = Ref(&window), then = std::move(then)](const Outcome& outcome) {
		LoadingIndicatorManager::Instance().SetShow(false);
		if (!TellOutcome(outcome, nullptr))
			return;
		if (!outcome.notice.empty())
			Toast::Instance().Show(eToastType::CenterMessage, outcome.notice);
		if (window && then)
			then();
	};
}

void Util::BeginGuildPress(const Outcome& begun, iMessageBox* caller) {
	if (TellOutcome(begun, caller))
		LoadingIndicatorManager::Instance().SetShow(true);
}

// Others have to know whom they take in. Without the window for it, nobody could have a name.
bool Util::HasNickname() {
	if (MyPlayer().userSaveData.settingNickname || !WindowEntry::Find(eMessageBoxType::SettingUserInfo))
		return true;
	Toast::Instance().Show(eToastType::CenterMessage, Locale::Text("먼저 닉네임을 설정해야 합니다."));
	MessageBoxManager::Instance().Show(nullptr, eMessageBoxType::SettingUserInfo);
	return false;
}
