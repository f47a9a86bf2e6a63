#pragma once

#include "data/chat_record.h"
#include "social/chat_requests.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class Random;
class Population;
struct Person;
struct Request;

// What is written in one language: on a main server, or all over the world; or what members of the player's guild
// write. People write as time goes by, and what they wrote since somebody last looked is made up when the channel is
// looked at.
class ChatChannel {
public:
	static bool IsLanguage(const std::string& code); // "KR"

	// Of a guild without a language. Who is in none is refused.
	ChatChannel(const Request& request, eChatType type, const std::string& language = "");

	int32_t LastNumber() const;
	// The newest ones after a number, the newest last.
	SafeList<ChatInfo> LinesAfter(int32_t number, int32_t count) const;
	// By the player who asks. Somebody answers.
	int32_t Write(const std::string& message);

private:
	// When somebody writes next, and whom he answers, if anybody asked.
	struct Turn {
		int64_t time = 0;
		std::string askerName{};
		int32_t last = 0;  // who wrote before
		int32_t about = 0; // the question, by its place among the topics
	};
	struct Saying {
		const std::string* pattern;
		int32_t question; // the same for one that asks
	};

	void CatchUp();
	bool IsKorean() const;
	// Nobody in a guild of players alone.
	std::optional<Person> DrawWriter(const Population& population, Random& random, const Turn& turn) const;
	std::vector<Saying> SayingsOf(const Person& writer, const Turn& turn) const;
	int32_t Add(int32_t account, const ChatInfo& line) const;
	void Keep(const Turn& turn) const;

	const Request& request;
	const int32_t type;
	const int32_t place; // the main server or the guild; 0 for the whole world
	const std::string language;
};
