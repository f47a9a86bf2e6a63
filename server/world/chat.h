#pragma once

#include "data/chat_record.h"
#include "social/chat_requests.h"

#include <cstdint>
#include <string>

class Random;
class Population;
struct Person;
struct Request;

// What is written in one language: on a main server, or all over the world. People write as time goes by, and what they
// wrote since somebody last looked is made up when the channel is looked at.
class ChatChannel {
public:
	static bool IsLanguage(const std::string& code); // "KR"

	ChatChannel(const Request& request, eChatType type, const std::string& language);

	int32_t LastNumber() const;
	// The newest ones after a number, the newest last.
	SafeList<ChatInfo> LinesAfter(int32_t number, int32_t count) const;
	// By the player who asks. Somebody answers.
	int32_t Write(const std::string& message);

private:
	void CatchUp();
	int32_t Add(int32_t account, const ChatInfo& line) const;
	void SetNext(int64_t time, const std::string& answerTo) const;

	const Request& request;
	const int32_t type;
	const int32_t server; // 0 for the world
	const std::string language;
};
