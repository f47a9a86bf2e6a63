#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"

#include <cstdint>
#include <string>

ENUM(eChatType, Normal, World, Guild)

// One message, as a player wrote it.
struct ChatInfo {
	int32_t chatNo = 0; // rises within a channel
	int32_t server = 0; // of the writer
	int32_t userNo = 0;
	std::string userNickname;
	int32_t portraitIndex = 0;
	int32_t ranking = 0; // 0 for none
	std::string message;
	std::string date;
	FIELDS(ChatInfo, chatNo, server, userNo, userNickname, portraitIndex, ranking, message, date)
};

// What is new in a channel, the newest message last.
struct ChatListClass {
	std::string lang;
	SafeList<ChatInfo> chatList;
	FIELDS(ChatListClass, lang, chatList)
};
