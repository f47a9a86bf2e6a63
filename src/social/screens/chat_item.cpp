/*
 * Draws one chat line and answers taps on it. Init keeps a copy of the line, and both click
 * handlers read that copy, so they act on what the cell showed last.
 */
#include "social/screens/chat_item.h"

#include "data/ranks.h"
#include "engine/device.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "net/link.h"
#include "net/server_address.h"
#include "ui/doors/social.h"
#include "ui/toast.h"

void ChatItem::Init(const ChatInfo& shown) {
	line = shown;
	portrait->SetName(Util::GetPortrait(line.portraitIndex));
	// Rank 0 leaves the bare name. Rank 3 adds brackets with the 3 and the ending that
	// GetRankInfoName gives for it.
	nickname->SetText(line.ranking == 0 ? line.userNickname
	                                    : Format("{0} ({1}{2})", line.userNickname, line.ranking,
	                                             Util::GetRankInfoName(line.ranking)));
	chatMessage->SetText(line.message);
}

void ChatItem::OnClick_Portrait() {
	if (Util::IsNetworkReachable(true))
		Open::ShowUserInfo(this, line.userNo, line.server, eUserInfoType::Normal);
}

void ChatItem::OnClick_Text() {
	const std::string text = Format("[{0}] {1}", line.userNickname, line.message);
	const std::string translation = ServerAddress::Current().GetTranslationURL(text);
	// Needs both the option and an address. If either is missing, the tap copies the text instead.
	if (GameOption::GetOptionValue(eOptionType::GoogleTrans) != 0 && !translation.empty()) {
		Device::OpenLink(translation);
		return;
	}
	Device::CopyToClipboard(text);
	Toast::Instance().Show(eToastType::BottomMessage, Locale::Text("텍스트가 복사 되었습니다."));
}
