#pragma once

#include "data/chat_record.h"
#include "foundation/record.h"
#include "net/api.h"

#include <cstdint>
#include <string>
#include <vector>

// Asks for what is new in a channel.
struct RequestChatListClass {
	static constexpr auto api = eServerAPIType::RequestChatList;
	using Reply = ChatListClass;

	eChatType chatType = eChatType::Normal;
	std::string userID;
	std::string communityLang;
	int32_t lastChatNo = 0; // the newest one that the player has
	std::vector<std::string> langs;
	FIELDS(RequestChatListClass, chatType, userID, communityLang, lastChatNo, langs)
};

// The newest message of each language.
struct LastChatInfoClass {
	std::vector<std::string> langs;
	std::vector<int32_t> lastChatsNo;
	FIELDS(LastChatInfoClass, langs, lastChatsNo)
};

struct ResponseChatInfoClass {
	int32_t lastGuildChatNo = 0;
	int32_t chatUserServer = 0; // who wrote the message to show; nobody when the nickname is empty
	int32_t chatUserNo = 0;
	std::string chatNickname;
	std::string chatMessage;
	LastChatInfoClass lastNormalChatInfo;
	LastChatInfoClass lastWorldChatInfo;
	FIELDS(ResponseChatInfoClass, lastGuildChatNo, chatUserServer, chatUserNo, chatNickname, chatMessage,
	       lastNormalChatInfo, lastWorldChatInfo)
};

// Asks whether any channel has something newer than the player was told of.
struct RequestNewChatClass {
	static constexpr auto api = eServerAPIType::RequestCheckNewChat;
	using Reply = ResponseChatInfoClass;

	std::string communityLang;
	int32_t lastGuildChatNo = 0;
	LastChatInfoClass lastNormalChatInfo;
	LastChatInfoClass lastWorldChatInfo;
	FIELDS(RequestNewChatClass, communityLang, lastGuildChatNo, lastNormalChatInfo, lastWorldChatInfo)
};

struct SendChatMessageResultInfoClass {
	int32_t no = 0; // of the message
	FIELDS(SendChatMessageResultInfoClass, no)
};

struct SendChatMessageInfoClass {
	static constexpr auto api = eServerAPIType::SendChatMessage;
	using Reply = SendChatMessageResultInfoClass;

	eChatType chatType = eChatType::Normal;
	std::string language;
	std::string message;
	int32_t guildNo = 0;
	int32_t toUserNo = 0;
	FIELDS(SendChatMessageInfoClass, chatType, language, message, guildNo, toUserNo)
};
