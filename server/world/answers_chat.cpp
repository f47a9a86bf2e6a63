/*
 * Answers the requests for chat: the lines of a channel, a new line, and the question whether
 * there is anything new. The handlers reach the lines through a ChatChannel made for the request,
 * and those that write are entered with Handler::Changes. The question for news returns the newest
 * numbers of the channels and at most one line to show, looked for in the guild first, then in the
 * normal and last in the world channel of the player's language.
 */
#include "engine/utf8.h"
#include "guild/guild_requests.h"
#include "server/handlers.h"
#include "server/request.h"
#include "server/world/chat.h"

using enum eServerAPIType;

namespace {

constexpr int32_t linesOfReply = 30;
// Measured by Utf8::Count, so a letter of several bytes counts once.
constexpr int longestMessage = 500;
// NewestOf opens a channel for each language in the request, so the length of that list has to be
// bounded.
constexpr size_t mostLanguages = 20;

LastChatInfoClass NewestOf(const Request& request, eChatType type, const LastChatInfoClass& known) {
	if (known.langs.size() > mostLanguages)
		throw Refusal{Refusal::unreadable};
	// The numbers are added in the order of langs, so that lastChatsNo[i] belongs to langs[i].
	// TellNews reads the same pairing.
	LastChatInfoClass newest{known.langs, {}};
	for (const std::string& language : known.langs)
		newest.lastChatsNo.push_back(ChatChannel(request, type, language).LastNumber());
	return newest;
}

// Puts the newest line by somebody else into the reply, if the player was not told of it.
bool Tell(const Request& request, const ChatChannel& channel, int32_t known, ResponseChatInfoClass& reply) {
	const auto lines = channel.LinesAfter(known, linesOfReply);
	// Goes backwards from the newest line and passes over the player's own. If the lines are by 7,
	// 5 and 5 and the player is 5, he is told the line by 7. With no lines, or only his own, the
	// reply stays untouched.
	for (size_t at = lines.size(); at-- > 0;) {
		const ChatInfo& line = lines[at];
		if (line.userNo == request.account.number)
			continue;
		reply.chatUserServer = line.server;
		reply.chatUserNo = line.userNo;
		reply.chatNickname = line.userNickname;
		reply.chatMessage = line.message;
		return true;
	}
	return false;
}

bool TellNews(const Request& request, eChatType type, const std::string& language, const LastChatInfoClass& known,
              ResponseChatInfoClass& reply) {
	// The two lists come from the client and can differ in length; an entry without its partner is
	// ignored. A language that the client did not list brings no news.
	for (size_t i = 0; i < std::min(known.langs.size(), known.lastChatsNo.size()); i++)
		if (known.langs[i] == language)
			return Tell(request, ChatChannel(request, type, language), known.lastChatsNo[i], reply);
	return false;
}

void CheckMessage(const std::string& message) {
	if (message.empty() || Utf8::Count(message) > longestMessage)
		throw Refusal{Refusal::unreadable};
}

} // namespace

const Handler requestChatList(RequestChatList, [](Request& request) {
	const auto wanted = request.Data<RequestChatListClass>();
	const ChatChannel channel(request, wanted.chatType, wanted.communityLang);
	return Util::Serialize(ChatListClass{wanted.communityLang, channel.LinesAfter(wanted.lastChatNo, linesOfReply)});
});

const Handler sendChatMessage(SendChatMessage, Handler::Changes, [](Request& request) {
	const auto sent = request.Data<SendChatMessageInfoClass>();
	CheckMessage(sent.message);
	return Util::Serialize(
	    SendChatMessageResultInfoClass{ChatChannel(request, sent.chatType, sent.language).Write(sent.message)});
});

const Handler requestCheckNewChat(RequestCheckNewChat, [](Request& request) {
	const auto known = request.Data<RequestNewChatClass>();
	ResponseChatInfoClass reply;
	reply.lastNormalChatInfo = NewestOf(request, eChatType::Normal, known.lastNormalChatInfo);
	reply.lastWorldChatInfo = NewestOf(request, eChatType::World, known.lastWorldChatInfo);
	bool isTold = false;
	// Without a guild its channel is not opened, and lastGuildChatNo keeps its initial value.
	if (request.database.ReadNumber("SELECT COUNT(*) FROM guild_member WHERE account = ?", request.account.number) >
	    0) {
		const ChatChannel guild(request, eChatType::Guild);
		reply.lastGuildChatNo = guild.LastNumber();
		isTold = Tell(request, guild, known.lastGuildChatNo, reply);
	}
	// The reply has room for one line, so a later channel is looked at only if the earlier ones
	// had nothing to tell.
	if (!isTold && !TellNews(request, eChatType::Normal, known.communityLang, known.lastNormalChatInfo, reply))
		TellNews(request, eChatType::World, known.communityLang, known.lastWorldChatInfo, reply);
	return Util::Serialize(reply);
});

const Handler requestGuildChatList(RequestGuildChatList, [](Request& request) {
	const auto wanted = request.Data<RequestGuildChatListClass>();
	// The client names no guild: the channel follows from the request alone.
	return Util::Serialize(
	    ChatListClass{"", ChatChannel(request, eChatType::Guild).LinesAfter(wanted.lastChatNo, linesOfReply)});
});

const Handler requestGuildChatSend(RequestGuildChatSend, Handler::Changes, [](Request& request) {
	const std::string message = request.Data<RequestGuildChatSendClass>().message;
	CheckMessage(message);
	ChatChannel(request, eChatType::Guild).Write(message);
	return "";
});
