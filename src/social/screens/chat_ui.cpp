/*
 * Shows the channels that ChatManager keeps, and sends what the player writes. Made connects the
 * manager's signals to the methods that redraw, and Show and Hide tell the manager whether the
 * chat is visible. ShowChannel starts the list afresh, while ShowLines only adds newer lines and
 * drops old ones, which relies on chat numbers that rise within a channel. A countdown keeps new
 * lines from moving the list while the player scrolls. Line cells come from a pool and go back
 * through RemoveLines.
 */
#include "social/screens/chat_ui.h"

#include "data/game_flow.h"
#include "data/my_player.h"
#include "data/player_key.h"
#include "engine/panel.h"
#include "foundation/game_state.h"
#include "foundation/names.h"
#include "guild/user_guild_data.h"
#include "social/block_list_manager.h"
#include "social/chat_languages.h"
#include "ui/doors/guild.h"
#include "ui/doors/social.h"
#include "ui/one_by_one.h"
#include "ui/outcomes.h"
#include "ui/toast.h"
#include "ui/ui_manager.h"

#include <algorithm>

namespace {

constexpr float holdWhilePressed = 3, holdAfterRelease = 5; // seconds
constexpr ptrdiff_t mostAtOnce = 40;                        // lines of a channel that opens; more would take long
constexpr float timeToWrite = 30;                           // before the game may pause by itself
constexpr float roomAbove = 66, roomBelow = 102;            // px for the currencies and the bottom bar

const bool offered = MainMenu::Offer(eMainManu::ChatUI, []() -> iMenu& { return ChatUI::Instance(); });
const bool joins = GameFlow::Add("ChatUI", &ChatUI::Join);

ChatManager& Chat() {
	return ChatManager::Instance();
}

} // namespace

// -- a channel

void CommunityTopMenuItem::Init(eChatType type) {
	// Indexed by the channel's value, so the order must follow eChatType.
	constexpr const char* titles[] = {"일반", "월드", "길드"};
	chatType = type;
	title->SetLayoutText(titles[size_t(type)]);
}

void CommunityTopMenuItem::Show(bool isOpen, bool isNew) {
	frame->SetName(isOpen ? "tab_on" : "tab_off");
	title->SetStyle(isOpen ? "tabOn" : "tabOff");
	newIcon->SetActive(isNew);
}

void CommunityTopMenuItem::OnClick_Selected() {
	Util::TellOutcome(Chat().Select(chatType), eToastType::BottomMessage);
}

// -- a language

void LanguageItem::Init(const ChatLanguage& language) {
	lang = language.lang;
	key = language.key;
	isActive = ChatLanguages::Instance().IsActive(language);
	activeFrame->SetActive(isActive);
	newIcon->SetActive(language.showNew);
	// Only an active language with a key can be exchanged for another, so only that one shows the
	// sign for it.
	setting->SetActive(isActive && !key.empty());
	icon->SetActive(!lang.empty());
	plusObject->SetActive(lang.empty());
	label->SetText(lang);
	// Chinese is read in several places.
	const std::string& country = MyPlayer().userSaveData.location;
	// A player located in "tw" or "hk" sees that flag for "CN"; with any other location the flag
	// stays that of "CN".
	const bool isHome = lang == "CN" && (country == "tw" || country == "hk");
	icon->SetName(Util::GetFlag(isHome ? country : lang));
}

void LanguageItem::OnClick_ChangeLang() {
	// An empty place, or a second tap on the active language, opens the selection for this key.
	// Otherwise the tap switches to the language. An active one without a key also goes that way,
	// since it cannot be exchanged.
	if (lang.empty() || (isActive && !key.empty()))
		Open::SelectLanguage(this, key);
	else
		ChatLanguages::Instance().ChangeLanguage(lang);
}

// -- the chat

void ChatUI::Join(GameFlow& flow) {
	// Owned by the manager and not by this screen, so the icon lights up even if the chat has not
	// been created yet.
	Chat().newsCame.Connect(&Chat(), [] { UIManager::Instance().SetShowNewMessageIcon(true); });
	flow.backKey.Fill("Chat", [] {
		// Read before closing, because Hide resets it and the handler must still report that the
		// chat was open.
		const bool shown = Chat().IsShow();
		if (shown)
			Instance().OnClick_Close();
		return shown;
	});
}

void ChatUI::Made() {
	// The position of a tab in the layout decides its channel.
	for (size_t i = 0; i < communityChatItem.size(); i++)
		communityChatItem[i]->Init(eChatType(i));
	SetActive(false);
	UIManager::Instance().ScreenSizeChangeEvent.Connect(this, &ChatUI::FitScreen);
	// The countdown also runs during a press, so holding for more than 3 s lets new lines scroll
	// again. Letting go starts a new wait of 5 s.
	scrollView->pressed.Connect(this, [this] { reaminTimeForResetToTop = holdWhilePressed; });
	scrollView->released.Connect(this, [this] { reaminTimeForResetToTop = holdAfterRelease; });
	// Wraps a redraw so that it is skipped while the chat is hidden; Show catches up on
	// everything. The notSent signal is connected without it, so a text that failed comes back
	// even after closing.
	const auto whileShown = [this](void (ChatUI::*show)()) {
		return [this, show] {
			if (Active())
				(this->*show)();
		};
	};
	Chat().changed.Connect(this, whileShown(&ChatUI::ShowChannel));
	Chat().refreshed.Connect(this, whileShown(&ChatUI::ShowLines));
	Chat().newsCame.Connect(this, whileShown(&ChatUI::ShowNews));
	Chat().notSent.Connect(this, &ChatUI::TakeBack);
	ChatLanguages::Instance().changed.Connect(this, whileShown(&ChatUI::ShowLanguages));
}

void ChatUI::Step() {
	// Stops at exactly 0, which ShowLines takes as leave to scroll.
	reaminTimeForResetToTop = std::max(reaminTimeForResetToTop - FrameTime(), 0.0f);
}

void ChatUI::FitScreen() {
	const UIManager& screen = UIManager::Instance();
	Widget& page = *main->Get<Widget>();
	// With a topMenuOffset of 20 the top becomes 66 - 20 = 46; with a bottomUIOffsetY of 10 the
	// bottom becomes 102 + 10 = 112.
	page.layout.top = roomAbove - screen.topMenuOffset;
	page.layout.bottom = roomBelow + screen.bottomUIOffsetY;
	page.Invalidate();
}

void ChatUI::Show(bool) {
	SetActive(true);
	UIManager::Instance().ShowTopRightMenu(false); // it would lie below
	FitScreen();
	UIManager::Instance().SetShowNewMessageIcon(false);
	Chat().SetShow(true);
	ShowLanguages();
	ShowChannel();
}

void ChatUI::Hide() {
	// Without this, hiding a closed chat would still switch the top right menu.
	if (!Active())
		return;
	SetActive(false);
	UIManager::Instance().ShowTopRightMenu(GameState::Current().InStages());
	Chat().SetShow(false);
}

void ChatUI::ShowChannel() {
	const bool isGuild = Chat().GetChatType() == eChatType::Guild;
	rightContent[0]->SetActive(!isGuild);
	rightContent[1]->SetActive(isGuild);
	if (isGuild) {
		guildMark->SetName(Util::GetGuildIcon(Mine<UserGuildData>().guildInfo.guildMark));
		guildName->SetText(Mine<UserGuildData>().guildInfo.guildName);
	}
	// Lets ShowLines jump to the newest line of the channel.
	reaminTimeForResetToTop = 0;
	// Must come before ShowLines: numbers left from another channel would spoil its comparison,
	// and only an empty list gets the limit of mostAtOnce.
	RemoveLines(lines.size());
	ShowNews();
	ShowLines();
}

void ChatUI::ShowLanguages() {
	langList.Show(languageGrid.Get(), ChatLanguages::Instance().GetList(),
	              [](LanguageItem& item, const ChatLanguage& language) { item.Init(language); });
}

void ChatUI::ShowNews() {
	for (size_t i = 0; i < communityChatItem.size(); i++)
		communityChatItem[i]->Show(eChatType(i) == Chat().GetChatType(), Chat().IsNew(eChatType(i)));
}

void ChatUI::ShowLines() {
	std::vector<const ChatInfo*> list = Chat().GetChatList();
	const bool wasEmpty = lines.empty();
	// Of 100 lines the first 60 go and the last 40 stay. The size test also keeps the iterator
	// from pointing before the beginning.
	if (wasEmpty && std::ssize(list) > mostAtOnce)
		list.erase(list.begin(), list.end() - mostAtOnce);
	// The newest number on show; 0 lets every line numbered from 1 pass.
	const int32_t last = wasEmpty ? 0 : lines.back().cell->GetChatNo();
	std::vector<Ref<Node>> fresh;
	for (const ChatInfo* line : list)
		if (line->chatNo > last) {
			AddLine(*line);
			fresh.emplace_back(lines.back().cell->GetBalloon());
		}
	// The oldest ones go.
	RemoveLines(size_t(std::ranges::count_if(
	    lines, [&](const Line& line) { return list.empty() || line.cell->GetChatNo() < list.front()->chatNo; })));
	// The waiting sign needs an empty list that is not yet known. A channel known to be empty
	// shows neither sign nor error.
	waiting->SetActive(list.empty() && !Chat().IsKnown());
	info->SetText(list.empty() && Chat().HasFailed() ? Toast::GetMessage(eToastMessage::NeedToConnect) : "");
	if (fresh.empty())
		return;
	// Only lines that join a filled list are animated; a channel that has just opened appears at
	// once.
	if (!wasEmpty)
		OneByOne::Play(*grid, fresh);
	if (reaminTimeForResetToTop <= 0)
		scrollView->ToEnd();
}

void ChatUI::AddLine(const ChatInfo& line) {
	const bool isMine = Util::IsMe({line.server, line.userNo});
	PoolingObjectInfo* const pooled =
	    PoolingManager::Instance().GetPoolingObject(eGamePrefabType::UI, isMine ? "MyChatItem" : "ChatItem");
	pooled->Init(grid.Get());
	// The pooled object takes over the layer of the grid it now belongs to.
	Util::SetLayer(pooled->go.Get(), eLayerType(Layers::Of(*grid)));
	lines.push_back({pooled, pooled->go->Get<ChatItem>()});
	lines.back().cell->Init(line);
}

// Takes from the front, where the oldest lines are. If cells 5 to 44 are shown and the manager's
// list now begins at 8, ShowLines counts three and 5, 6 and 7 go. An empty list removes them all.
void ChatUI::RemoveLines(size_t count) {
	for (size_t i = 0; i < count; i++)
		lines[i].pooled->DoReturn();
	lines.erase(lines.begin(), lines.begin() + ptrdiff_t(count));
}

void ChatUI::OnWriting() {
	UIManager::Instance().SetDontPause(timeToWrite);
}

void ChatUI::OnClick_Send() {
	const std::string text = chatText->Text();
	if (text.empty())
		return;
	Toast::Instance().DoHide();
	OnWriting();
	// Cleared before Send, so that TakeBack finds an empty field even if the failure is reported
	// at once.
	chatText->SetText({});
	// The player's own line shall come into view even if he has just been scrolling.
	reaminTimeForResetToTop = 0;
	Chat().Send(text);
}

void ChatUI::TakeBack(const std::string& text) {
	// A text begun in the meantime wins over the one that failed.
	if (chatText->Text().empty())
		chatText->SetText(text);
}

void ChatUI::OnClick_Close() {
	MainMenu::Instance().ShowPrevMenu();
}

void ChatUI::OnClick_GuildInfo() {
	// Number 0 means no guild, and then the tap does nothing.
	if (const int32_t guild = Mine<UserGuildData>().guildInfo.guildNo; guild != 0)
		Open::GuildDetailInfo(this, guild);
}

void ChatUI::OnClick_ChatBlockList() {
	MessageBoxManager::Instance().Show(this, eMessageBoxType::ChatSetting);
}
