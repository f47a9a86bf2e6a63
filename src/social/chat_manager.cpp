/*
 * Keeps the lines of the chat channels and asks the server for more of them. BattleUpdate runs two
 * timers: one asks for news in the player's languages, the other for the lines of the open channel
 * while the chat is shown. Lines come back through Take, which files them under the channel that
 * was asked for, even when another is open by then; news comes back through TakeNews and TellNews.
 * Both ways meet in the device's preferences, where Raise lets the read and told numbers only
 * grow. Init sets the open channel, so it has to run before the others.
 */
#include "social/chat_manager.h"

#include "data/community_language.h"
#include "data/game_flow.h"
#include "data/message_bar.h"
#include "data/my_player.h"
#include "engine/preferences.h"
#include "engine/utf8.h"
#include "foundation/format.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/plain_text.h"
#include "foundation/preference_keys.h"
#include "guild/guild_requests.h"
#include "guild/user_guild_data.h"
#include "social/block_list_manager.h"
#include "social/chat_languages.h"
#include "social/chat_requests.h"

#include <algorithm>

using enum eChatType;

namespace {

constexpr float secondsBetweenChecks = 5;
constexpr float secondsBetweenUpdates = 3;
// For each channel by itself; Take drops the oldest lines beyond it.
constexpr size_t mostLines = 200;
// The break between two lines counts with its four signs: lines of 250 and 246 signs just fit.
constexpr int longestMessage = 500; // signs, as it is sent
constexpr std::string_view lineBreak = "<br>";

// Nobody reads the value; its initializer is what registers Join when the program starts.
const bool joins = GameFlow::Add("ChatManager", &ChatManager::Join);

std::string SelectedKey() {
	return Format("SelectedChatType{0}{1}", Util::GetMainServerNo(), Util::GetUserNo());
}

// Under these the device remembers the newest line that was read, and the newest of which the player was told. In a
// guild that is the same.
std::string ReadKey(eChatType type, std::string_view language) {
	// The language is left out for a guild, so SetRead with a guild's number and TellNews with an
	// empty text reach the same key.
	const int32_t server = Util::GetMainServerNo();
	return type == Guild ? Format("{0}LastGuildMessageNo", server)
	                     : Format("{0}Last{1}ChatNo{2}", server, EnumName(type), language);
}
std::string ToldKey(eChatType type, std::string_view language) {
	return (type == Guild ? "" : "New") + ReadKey(type, language);
}

// Tells whether the number was news. An equal or older one changes nothing, so the same reply
// taken twice is told once.
bool Raise(const std::string& key, int32_t chatNo) {
	if (Preferences::GetInt(key) >= chatNo)
		return false;
	Preferences::SetInt(key, chatNo);
	return true;
}

// The two lists run in step: the number at place i belongs to the language at place i. TellNews
// reads the reply in the same way.
LastChatInfoClass GetTold(eChatType type, const std::vector<std::string>& languages) {
	LastChatInfoClass told{languages, {}};
	for (const std::string& language : languages)
		told.lastChatsNo.push_back(Preferences::GetInt(ToldKey(type, language)));
	return told;
}

// The table is read by the number of the type, so its order has to follow that of eChatType.
bool HasAlarm(eChatType type) {
	constexpr eOptionType options[] = {eOptionType::NormalChatAlarm, eOptionType::WorldChatAlarm,
	                                   eOptionType::GuildChatAlarm};
	return GameOption::GetOptionValue(options[size_t(type)]) != 0;
}

// What is found is cut off the front together with all before it, so inserted text is never
// searched again. `from` must not be empty, as that would be found at 0 without end.
std::string Replaced(std::string_view text, std::string_view from, std::string_view to) {
	std::string result;
	for (size_t at = text.find(from); at != text.npos; at = text.find(from)) {
		result.append(text.substr(0, at)).append(to);
		text.remove_prefix(at + from.size());
	}
	return result.append(text);
}

// Line by line, or the breaks would go with the markup.
std::string ToMessage(std::string_view text) {
	// Whole lines are kept as long as they fit. The first that would pass the limit is left out
	// with all that follow it.
	std::string message;
	while (!text.empty()) {
		const size_t end = std::min(text.find('\n'), text.size());
		const std::string line = Util::ToPlainText(text.substr(0, end));
		// The last line has no line feed, so its end is the size of the text, and one more would
		// be past what remove_prefix allows.
		text.remove_prefix(std::min(end + 1, text.size()));
		// Empty lines at the start bring no break, as the message is still empty then; those in
		// the middle stay.
		const std::string longer = message + (message.empty() ? "" : std::string(lineBreak)) + line;
		if (Utf8::Count(longer) > longestMessage)
			break;
		message = longer;
	}
	return message;
}

} // namespace

void ChatManager::Join(GameFlow& flow) {
	flow.start.Fill("ChatManager", [] { Instance().Init(); });
	flow.battle.Fill("ChatManager", [] { Instance().BattleUpdate(); });
}

void ChatManager::Init() {
	BlockListManager::Instance().Init();
	BlockListManager::Instance().changed.Connect(this, [this] { changed(); });
	ChatLanguages& languages = ChatLanguages::Instance();
	languages.AddLanguage();
	// Taken before Reopen is connected, so that Reopen has a real channel to compare with.
	open = GetOpenChannel();
	languages.changed.Connect(this, &ChatManager::Reopen);
	// Who leaves his guild while he reads its lines is led away from them, and has no news from there any more.
	Mine<UserGuildData>().changed.Connect(this, [this] {
		if (!Mine<UserGuildData>().IsJoinedGuild())
			news[size_t(Guild)] = false;
		// A hidden chat needs nothing here, as SetShow finds the open channel anew.
		if (shown)
			Reopen();
	});
}

void ChatManager::BattleUpdate() {
	if (!GameState::Current().allInited)
		return;
	// It goes back to 0 and not down by 5, so a very long frame leads to one question and not to
	// several.
	sumTimeForCheckNewChat += FrameTime();
	if (sumTimeForCheckNewChat >= secondsBetweenChecks) {
		sumTimeForCheckNewChat = 0;
		CheckNewChat();
	}
	sumTimeForUpdateChat += FrameTime();
	if (shown && sumTimeForUpdateChat >= secondsBetweenUpdates)
		UpdateChatList();
}

void ChatManager::SetShow(bool show) {
	shown = show;
	if (!show)
		return;
	// Opening the chat counts as reading the selected channel, so its mark goes before the lines
	// are there.
	news[size_t(GetChatType())] = false;
	open = GetOpenChannel();
	UpdateChatList();
}

// -- the open channel

eChatType ChatManager::GetChatType() const {
	// A stored guild channel without a guild reads as Normal, as does any unknown number. The
	// stored choice itself stays, so the guild channel is open again once the player has a guild.
	const int32_t stored = Preferences::GetInt(SelectedKey());
	const bool isThere =
	    stored == int32_t(World) || (stored == int32_t(Guild) && Mine<UserGuildData>().guildInfo.guildNo != 0);
	return isThere ? eChatType(stored) : Normal;
}

Outcome ChatManager::Select(eChatType type) {
	if (type == Guild && Mine<UserGuildData>().guildInfo.guildNo == 0)
		return {eOutcome::NotReached, Locale::Text("길드에 먼저 가입하세요.")};
	// Stored first, since Reopen finds the new channel by reading this very preference.
	Preferences::SetInt(SelectedKey(), int32_t(type));
	news[size_t(type)] = false;
	Reopen();
	return eOutcome::Done;
}

// The languages also change by a mark.
void ChatManager::Reopen() {
	// The comparison covers the language or guild number too, so a new language moves the player
	// within the same type, while the guild channel does not care about it.
	const Channel before = std::exchange(open, GetOpenChannel());
	if (open == before)
		return;
	UpdateChatList();
	changed();
}

ChatManager::Channel ChatManager::GetOpenChannel() const {
	const eChatType type = GetChatType();
	return {type, type == Guild ? std::to_string(Mine<UserGuildData>().guildInfo.guildNo)
	                            : ChatLanguages::Instance().GetActiveLanguage()};
}

// Looks without adding an entry. A channel that was never asked for gives the empty lines, which
// are neither known nor failed.
const ChatManager::Lines& ChatManager::GetLines() const {
	static const Lines none;
	const auto found = channels.find(open);
	return found == channels.end() ? none : found->second;
}

// The pointers lead into the stored list, and the next Take for this channel can move or erase its
// lines, so they must not be kept beyond that. Blocked lines are only skipped here and show again
// when the block ends.
std::vector<const ChatInfo*> ChatManager::GetChatList() const {
	std::vector<const ChatInfo*> heard;
	for (const ChatInfo& line : GetLines().list)
		if (!BlockListManager::Instance().IsInBlockList({line.server, line.userNo}))
			heard.push_back(&line);
	return heard;
}

void ChatManager::UpdateChatList() {
	// Set back even when a question is still on its way, so the next try comes a full interval
	// later.
	sumTimeForUpdateChat = 0;
	Lines& lines = channels[open];
	if (lines.requesting)
		return;
	// The channel is copied, because the player may have opened another one when the reply comes.
	const auto take = [this, channel = open](const ChatListClass* reply) { Take(channel, reply); };
	const auto& [type, place] = open;
	lines.requesting =
	    type == Guild
	        ? Requests::Send<RequestGuildChatListClass>(
	              this, {Util::GetUserID(), Mine<UserGuildData>().guildInfo.guildNo, lines.lastChatNo}, take)
	        : Requests::Send<RequestChatListClass>(
	              this, {type, Util::GetUserID(), place, lines.lastChatNo, ChatLanguages::Instance().GetChatLangs()},
	              take);
	// A question that could not be sent ends like one without an answer: Take clears `requesting`
	// and marks the failure.
	if (!lines.requesting)
		Take(open, nullptr);
}

void ChatManager::Take(const Channel& channel, const ChatListClass* reply) {
	Lines& lines = channels[channel];
	lines.requesting = false;
	// Once known, a channel stays known through later failures; `failed` speaks of the last
	// question alone.
	lines.known |= reply != nullptr;
	lines.failed = !reply;
	if (reply)
		for (ChatInfo line : reply->chatList) {
			if (line.chatNo <= lines.lastChatNo)
				continue;
			lines.lastChatNo = line.chatNo;
			line.message = Replaced(line.message, lineBreak, "\n");
			lines.list.push_back(std::move(line));
		}
	// With 205 lines the first 5 go. `lastChatNo` is untouched, so they are not asked for again.
	if (lines.list.size() > mostLines)
		lines.list.erase(lines.list.begin(), lines.list.end() - mostLines);
	// Lines for a channel that was left in the meantime are kept, but do not count as read, and no
	// one is told.
	if (channel != open)
		return;
	if (shown)
		SetRead(channel, lines.lastChatNo);
	refreshed();
}

// Goes the way of a real reply, so the numbers of the samples have to rise above those already
// there.
void ChatManager::ShowSample(SafeList<ChatInfo> list) {
	const ChatListClass reply{{}, std::move(list)};
	Take(open, &reply);
}

void ChatManager::SetRead(const Channel& channel, int32_t chatNo) {
	// What is read needs no telling, so both numbers rise. For a guild they share one key, and the
	// second call does nothing.
	Raise(ReadKey(channel.first, channel.second), chatNo);
	Raise(ToldKey(channel.first, channel.second), chatNo);
}

void ChatManager::Send(const std::string& text) {
	const std::string message = ToMessage(text);
	if (message.find_first_not_of(' ') == message.npos)
		return;
	const bool toGuild = open.first == Guild;
	const SendChatMessageInfoClass sent{open.first, toGuild ? "" : open.second, message,
	                                    toGuild ? Mine<UserGuildData>().guildInfo.guildNo : 0};
	// Keeps the text as it was typed, not the converted message, so that `notSent` can hand it
	// back unchanged.
	const auto take = [this, channel = open, text](const SendChatMessageResultInfoClass* reply) {
		if (!reply)
			return notSent(text);
		// Without this the player's own line would come back as news. The line itself is not added
		// here; it arrives with the list that is asked for next.
		SetRead(channel, reply->no);
		UpdateChatList();
	};
	if (!Requests::Send(this, sent, take))
		notSent(text);
}

// -- news

void ChatManager::CheckNewChat() {
	const std::vector<std::string> languages = ChatLanguages::Instance().GetChatLangs();
	if (languages.empty())
		return;
	const RequestNewChatClass known{Util::GetSavedActiveLanguage(), Preferences::GetInt(ToldKey(Guild, "")),
	                                GetTold(Normal, languages), GetTold(World, languages)};
	Requests::Send(this, known, &ChatManager::TakeNews, {.isNews = true});
}

// It brings one line, that of the first channel with news. The others are told with the next reply.
void ChatManager::TakeNews(const ResponseChatInfoClass* reply) {
	// The reply does not say to which channel its line belongs; TellNews finds out and returns
	// true for it. Stopping there leaves the told numbers of the later channels as they are, so
	// the next question still reports them.
	for (const eChatType type : {Guild, Normal, World})
		if (reply && TellNews(type, *reply))
			return;
}

bool ChatManager::TellNews(eChatType type, const ResponseChatInfoClass& reply) {
	const std::string read = type == Guild ? "" : ChatLanguages::Instance().GetActiveLanguage();
	// The guild's single number is put into a list with one empty language, which equals `read`,
	// so one loop serves all three types.
	const LastChatInfoClass newest = type == Normal  ? reply.lastNormalChatInfo
	                                 : type == World ? reply.lastWorldChatInfo
	                                                 : LastChatInfoClass{{""}, {reply.lastGuildChatNo}};
	bool spoken = false, marked = false;
	// The reply brings the two lists separately, so only places that both have are read.
	for (size_t i = 0; i < std::min(newest.langs.size(), newest.lastChatsNo.size()); i++) {
		const std::string& language = newest.langs[i];
		if (!Raise(ToldKey(type, language), newest.lastChatsNo[i]))
			continue;
		const bool isLine = language == read && !reply.chatNickname.empty();
		// Set before the block list is asked. A blocked player's line still uses up the reply, or
		// it would be taken for a line of the next channel.
		spoken |= isLine;
		// The told number has already risen, so this line stays silent in later replies too, and
		// it sets no mark.
		if (isLine && BlockListManager::Instance().IsInBlockList({reply.chatUserServer, reply.chatUserNo}))
			continue;
		marked = true;
		if (language != read)
			ChatLanguages::Instance().SetShowNewIcon(language);
		else if (isLine && !shown && HasAlarm(type))
			MessageBar::Current().chatLine(type, reply.chatNickname, Replaced(reply.chatMessage, lineBreak, " "));
	}
	// No mark for the type that the player is reading at this moment.
	if (marked && !(shown && type == open.first)) {
		news[size_t(type)] = true;
		newsCame();
	}
	return spoken;
}
