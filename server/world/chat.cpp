#include "server/world/chat.h"

#include "engine/files.h"
#include "engine/folders.h"
#include "foundation/format.h"
#include "server/json_text.h"
#include "server/request.h"
#include "server/saved_parts.h"
#include "server/world/ladders.h"
#include "server/world/population.h"
#include "server/world/rules_turn.h"

#include <algorithm>

namespace {

constexpr int64_t past = 2 * 3600;
constexpr int32_t shortestPause = 120, longestPause = 600;
constexpr int32_t fastestAnswer = 10, slowestAnswer = 50;

// Patterns get the writer's stage and the name of whom he answers.
struct ChatTextsClass {
	std::vector<std::string> lines;
	std::vector<std::string> questions;
	std::vector<std::string> answers;
	FIELDS(ChatTextsClass, KeysByName(), lines, questions, answers)
};

struct ChatLanguagesClass {
	ChatTextsClass Korean;
	ChatTextsClass English;
	FIELDS(ChatLanguagesClass, KeysByName(), Korean, English)
};

const ChatTextsClass& TextsOf(const std::string& country) {
	static const ChatLanguagesClass texts =
	    Util::Deserialize<ChatLanguagesClass>(Files::Read(Folders::Assets() / "world/chat.json").value()).value();
	return country == "kr" ? texts.Korean : texts.English;
}

int32_t GuildOf(const Request& request) {
	const int64_t guild =
	    request.database.ReadNumber("SELECT guild FROM guild_member WHERE account = ?", request.account.number);
	if (guild == 0)
		throw Refusal{Refusal::forbidden};
	return int32_t(guild);
}

// From 1; 0 for none.
int32_t PlaceOf(const Ladder& ladder, int32_t number) {
	return int32_t(ladder.Find(number).value_or(size_t(-1)) + 1);
}

} // namespace

bool ChatChannel::IsLanguage(const std::string& code) {
	return code.size() == 2 && std::ranges::all_of(code, [](char letter) { return letter >= 'A' && letter <= 'Z'; });
}

ChatChannel::ChatChannel(const Request& request, eChatType type, const std::string& language)
    : request(request), type(int32_t(type)), server(type == eChatType::Guild   ? GuildOf(request)
                                                    : type == eChatType::World ? 0
                                                                               : request.mainServer),
      language(type == eChatType::Guild ? "" : language) {
	if (type != eChatType::Guild && (!IsLanguage(language) || (type != eChatType::Normal && type != eChatType::World)))
		throw Refusal{Refusal::unreadable};
	CatchUp();
}

// Korean is written by people from Korea.
std::optional<Person> ChatChannel::DrawWriter(const Population& population, Random& random) const {
	if (type != int32_t(eChatType::Guild)) {
		Person person = population.Draw(random, request.mainServer);
		while ((person.country == "kr") != (language == "KR"))
			person = population.Draw(random, request.mainServer);
		return person;
	}
	std::vector<int32_t> members;
	Rows rows = request.database.Read("SELECT member FROM guild_member WHERE guild = ? AND account IS NULL", server);
	while (rows.Next())
		members.push_back(int32_t(rows.Number(0)));
	if (members.empty())
		return std::nullopt;
	const int32_t member = members[size_t(random.Range(0, int32_t(members.size())))];
	return population.Find(Population::ServerOf(member), member);
}

void ChatChannel::CatchUp() {
	const int64_t now = request.now.time_since_epoch().count();
	int64_t next = 0;
	std::string answerTo;
	{
		Rows rows = request.database.Read(
		    "SELECT next, answerTo FROM chat_channel WHERE type = ? AND server = ? AND language = ?", type, server,
		    language);
		if (rows.Next()) {
			next = rows.Number(0);
			answerTo = rows.Text(1);
		}
	}
	if (next > now)
		return;
	const RulesTurn turn(request);
	Random& random = Game::Current().random;
	const Population population(request);
	const Ladder ladder(request, {ePvPType::WorldStage});
	// What is older nobody would read.
	for (next = std::max(next, now - past); next <= now;) {
		const std::optional<Person> writer = DrawWriter(population, random);
		if (!writer) {
			next = now + longestPause;
			break;
		}
		const ChatTextsClass& texts = TextsOf(writer->country);
		const bool asks = answerTo.empty() && random.Range(0, 4) == 0;
		const auto& patterns = !answerTo.empty() ? texts.answers : asks ? texts.questions : texts.lines;
		ChatInfo line;
		line.server = writer->server;
		line.userNo = writer->number;
		line.userNickname = writer->nickname;
		line.portraitIndex = writer->portrait;
		line.ranking = PlaceOf(ladder, writer->number);
		line.message =
		    Format(patterns[size_t(random.Range(0, int32_t(patterns.size())))], std::max(writer->stage, 2), answerTo);
		line.date = Util::ToTimeText(DateTime(std::chrono::seconds(next)));
		Add(0, line);
		answerTo = asks ? writer->nickname : "";
		next += asks ? random.Range(fastestAnswer, slowestAnswer + 1) : random.Range(shortestPause, longestPause + 1);
	}
	SetNext(next, answerTo);
}

void ChatChannel::SetNext(int64_t time, const std::string& answerTo) const {
	request.database.Do("INSERT OR REPLACE INTO chat_channel VALUES (?, ?, ?, ?, ?)", type, server, language, time,
	                    answerTo);
}

int32_t ChatChannel::Add(int32_t account, const ChatInfo& line) const {
	request.database.Do("INSERT INTO chat (type, server, language, account, text) VALUES (?, ?, ?, NULLIF(?, 0), ?)",
	                    type, server, language, account, Util::Serialize(line));
	return LastNumber();
}

int32_t ChatChannel::LastNumber() const {
	return int32_t(request.database.ReadNumber(
	    "SELECT MAX(id) FROM chat WHERE type = ? AND server = ? AND language = ?", type, server, language));
}

SafeList<ChatInfo> ChatChannel::LinesAfter(int32_t number, int32_t count) const {
	SafeList<ChatInfo> lines;
	Rows rows = request.database.Read("SELECT id, text FROM chat WHERE type = ? AND server = ? AND language = ? AND "
	                                  "id > ? ORDER BY id DESC LIMIT ?",
	                                  type, server, language, number, count);
	while (rows.Next()) {
		lines.push_back(Util::Deserialize<ChatInfo>(rows.Text(1)).value());
		lines.back().chatNo = int32_t(rows.Number(0));
	}
	std::ranges::reverse(lines);
	return lines;
}

int32_t ChatChannel::Write(const std::string& message) {
	const int32_t account = request.account.number;
	const SavedParts parts(request.database, account);
	ChatInfo line;
	line.server = request.account.server;
	line.userNo = account;
	line.userNickname = parts.Nickname();
	line.portraitIndex = int32_t(JsonText::Number(parts.Member(SavedParts::portrait)));
	line.ranking = PlaceOf(Ladder(request, {ePvPType::WorldStage}), account);
	line.message = message;
	line.date = request.Now();
	const bool isFirst = request.database.ReadNumber("SELECT COUNT(*) FROM chat WHERE account = ?", account) == 0;
	const int32_t number = Add(account, line);
	const RulesTurn turn(request);
	Random& random = Game::Current().random;
	if (isFirst || random.Range(0, 3) == 0)
		SetNext(request.now.time_since_epoch().count() + random.Range(fastestAnswer, slowestAnswer + 1),
		        line.userNickname);
	return number;
}
