/*
 * Fills chat channels with lines of made-up people, who also ask and answer questions. Time is
 * played on demand: constructing a ChatChannel runs the turns that have come due since the last
 * visit and stores the next one in chat_channel. In each turn DrawWriter picks a person, SayingsOf
 * lists what he may say, and Add stores the chosen line. The patterns used go to chat_said, so
 * that they do not return too soon. Write adds a player's line and may replace the stored turn
 * with a quick answer, which shows once a later visit finds it due.
 */
#include "server/world/chat.h"

#include "data/common_definition.h"
#include "foundation/format.h"
#include "foundation/names.h"
#include "server/json_text.h"
#include "server/main_servers.h"
#include "server/request.h"
#include "server/saved_parts.h"
#include "server/world/guild.h"
#include "server/world/ladders.h"
#include "server/world/names.h"
#include "server/world/population.h"
#include "server/world/rules_turn.h"
#include "server/world/texts.h"

#include <algorithm>
#include <set>

namespace {

// In seconds. The first is how long a pattern is barred in all channels, the second how long in
// its own; the second is also how far back a channel is filled.
constexpr int64_t justNow = 1800, past = 2 * hour;
// Seconds between two ordinary lines.
constexpr int32_t shortestPause = 120, longestPause = 600;
// Seconds until a question or a player is answered.
constexpr int32_t fastestAnswer = 10, slowestAnswer = 50;
constexpr int32_t experienced = 100; // from which stage on people answer

// Patterns get the writer's stage, the name of whom he answers, and the stage of the next dragon.
using SayingClass = InBothLanguages<std::string>;

// It is for those who reached the stage, at times only until they know better. One with answers is a question.
struct TopicClass {
	int32_t stage = 0;
	int32_t until = 0;
	bool guild = false; // among its members alone
	std::string Korean;
	std::string English;
	std::vector<SayingClass> answers;
	FIELDS(TopicClass, KeysByName(), stage, until, guild, Korean, English, answers)
};

// What players write nobody understands. To that there are answers which always fit.
struct ChatTextsClass {
	std::vector<TopicClass> topics;
	std::vector<SayingClass> toPlayers;
	std::vector<SayingClass> toQuestions;
	FIELDS(ChatTextsClass, KeysByName(), topics, toPlayers, toQuestions)
};
// FindTopic knows neither value, so SayingsOf falls through to the general answers for them.
constexpr int32_t playersLine = 0, playersQuestion = -1; // instead of a topic's place

const ChatTextsClass& Texts() {
	// SayingsOf hands out pointers into these texts, which hold because the texts stay until the
	// program ends.
	static const auto texts = ReadTexts<ChatTextsClass>("chat.json");
	return texts;
}

// By its place from 1.
const TopicClass* FindTopic(int32_t place) {
	return place >= 1 && size_t(place) <= Texts().topics.size() ? &Texts().topics[size_t(place - 1)] : nullptr;
}

int32_t GuildOf(const Request& request) {
	// A result of 0 stands for no guild, so no guild may have that number.
	const int64_t guild =
	    request.database.ReadNumber("SELECT guild FROM guild_member WHERE account = ?", request.account.number);
	if (guild == 0)
		throw Refusal{Refusal::forbidden};
	return int32_t(guild);
}

// From 1; 0 for none.
int32_t PlaceOf(const Ladder& ladder, int32_t number) {
	// A missing number gives the largest size_t, and adding 1 wraps it to 0. The first index, 0,
	// becomes place 1.
	return int32_t(ladder.Find(number).value_or(size_t(-1)) + 1);
}

} // namespace

bool ChatChannel::IsLanguage(const std::string& code) {
	// Checks only the form: "KR" passes, "kr" and "KOR" do not. Whether such a language exists is
	// not tested.
	return code.size() == 2 && std::ranges::all_of(code, [](char letter) { return letter >= 'A' && letter <= 'Z'; });
}

// The place is found before the body runs, so a player without a guild is refused in GuildOf. For
// guilds the language is emptied, so that each guild has a single channel whatever was passed.
ChatChannel::ChatChannel(const Request& request, eChatType type, const std::string& language)
    : request(request), type(int32_t(type)), place(type == eChatType::Guild   ? GuildOf(request)
                                                   : type == eChatType::World ? 0
                                                                              : request.mainServer),
      language(type == eChatType::Guild ? "" : language) {
	if (type != eChatType::Guild && (!IsLanguage(language) || (type != eChatType::Normal && type != eChatType::World)))
		throw Refusal{Refusal::unreadable};
	// Comes last because it needs type, place and language to identify the channel.
	CatchUp();
}

// Korean is written by people from Korea, and in the room of a country people from there write. English, the world and
// the rooms of countries where nobody lives are for all others. Nobody writes twice in a row, and who answers knows the
// game. Members of a guild write when they play, but somebody always looks in for an answer.
std::optional<Person> ChatChannel::DrawWriter(const Population& population, Random& random, const Turn& turn) const {
	const bool answers = !turn.askerName.empty();
	const TopicClass* const question = FindTopic(turn.about);
	// A question for stage 250 is answered from stage 250 on, one for stage 40 only from 100 on.
	// Without a question anybody may write.
	const int32_t stage = answers ? std::max(question ? question->stage : 0, experienced) : 0;
	const auto anyOf = [&](const auto& list) { return list[size_t(random.Range(0, int32_t(list.size())))]; };
	const std::string country = Util::GetFlag(language);
	const bool isHome =
	    type == int32_t(eChatType::Normal) && std::ranges::find(Countries(), country) != Countries().end();
	// Draws until somebody fits, so the population must hold a fitting person besides the last
	// writer. For the world a main server is drawn anew at each try.
	while (type != int32_t(eChatType::Guild)) {
		Person person = population.Draw(random, place != 0 ? place : anyOf(MainServers()));
		if ((isHome ? person.country == country : (person.country == "kr") == (language == "KR")) &&
		    person.number != turn.last && person.stage >= stage)
			return person;
	}
	std::vector<int32_t> members, playing;
	// Members with an account are players, and nothing is written in their name.
	Rows rows = request.database.Read(
	    "SELECT member FROM guild_member WHERE guild = ? AND account IS NULL AND member <> ?", place, turn.last);
	while (rows.Next()) {
		const auto member = int32_t(rows.Number(0));
		if (population.StageOf(member) < stage)
			continue;
		members.push_back(member);
		if (population.LastPlayed(member) == request.now)
			playing.push_back(member);
	}
	if (members.empty())
		return std::nullopt;
	// An answer prefers those who are playing but takes any member if none is. An ordinary line is
	// drawn from all and dropped if the member is not playing, so activity follows attendance:
	// with 5 of 20 playing, about a quarter of the turns bring a line.
	const int32_t member = anyOf(answers && !playing.empty() ? playing : members);
	if (!answers && std::ranges::find(playing, member) == playing.end())
		return std::nullopt;
	return population.Find(Population::ServerOf(member), member);
}

// Members of a guild come from everywhere and write in its language.
bool ChatChannel::IsKorean() const {
	if (type != int32_t(eChatType::Guild))
		return language == "KR";
	const auto guild = request.database.ReadText("SELECT text FROM guild WHERE number = ?", place);
	// The guild must exist, as value() throws without its text.
	return Util::Deserialize<Guild>(guild.value())->language == eSupportLanguage::Korean;
}

// Nobody repeats himself within a day, or what others wrote shortly before, here or in another channel.
std::vector<ChatChannel::Saying> ChatChannel::SayingsOf(const Person& writer, const Turn& turn) const {
	std::set<std::string> said;
	// The first condition has no time limit of its own; how long a person's patterns stay barred
	// depends on the clearing in CatchUp.
	Rows rows = request.database.Read("SELECT text FROM chat_said WHERE person = ? OR time > ? OR (type = ? AND "
	                                  "server = ? AND language = ? AND time > ?)",
	                                  writer.number, turn.time - justNow, type, place, language, turn.time - past);
	while (rows.Next())
		said.insert(rows.Text(0));
	std::vector<Saying> sayings;
	const bool isKorean = IsKorean();
	// Works for topics and answers alike, as both have a text in each language. The question is
	// the topic's place from 1, or 0 if no answer is expected.
	const auto add = [&](const auto& text, int32_t question = 0) {
		const std::string& pattern = isKorean ? text.Korean : text.English;
		if (!said.contains(pattern))
			sayings.push_back({&pattern, question});
	};
	const ChatTextsClass& texts = Texts();
	if (turn.askerName.empty()) {
		// The upper stage is exclusive: with stage 10 and until 50, writers from 10 to 49 use the
		// topic.
		for (size_t i = 0; i < texts.topics.size(); i++)
			if (const TopicClass& topic = texts.topics[i]; topic.stage <= writer.stage &&
			                                               (topic.until == 0 || writer.stage < topic.until) &&
			                                               (!topic.guild || type == int32_t(eChatType::Guild)))
				add(topic, topic.answers.empty() ? 0 : int32_t(i) + 1);
	} else if (const TopicClass* const question = FindTopic(turn.about))
		for (const SayingClass& answer : question->answers)
			add(answer);
	else
		for (const SayingClass& answer : turn.about == playersQuestion ? texts.toQuestions : texts.toPlayers)
			add(answer);
	return sayings;
}

void ChatChannel::CatchUp() {
	const int64_t now = request.Seconds();
	Turn turn;
	{
		Rows rows = request.database.Read("SELECT next, answerTo, last, about FROM chat_channel WHERE type = ? AND "
		                                  "server = ? AND language = ?",
		                                  type, place, language);
		if (rows.Next())
			turn = {rows.Number(0), rows.Text(1), int32_t(rows.Number(2)), int32_t(rows.Number(3))};
	}
	// Nothing is due, so the costly objects below are not built.
	if (turn.time > now)
		return;
	// Made before Game::Current() is used and held until the end, as in Write.
	const RulesTurn rulesTurn(request);
	Random& random = Game::Current().random;
	const Population population(request);
	const Ladder ladder(request, {ePvPType::WorldStage});
	// A turn can lie as far back as past, and its writer's sayings of the day before must still be
	// known then, so rows are kept for both spans together.
	request.database.Do("DELETE FROM chat_said WHERE time NOT BETWEEN ? AND ?", now - past - day, now);
	// What is older nobody would read.
	for (turn.time = std::max(turn.time, now - past); turn.time <= now;) {
		// A channel without a stored turn starts at time 0, which the loop raises to now - past,
		// so a new channel opens with two hours of talk.
		const std::optional<Person> writer = DrawWriter(population, random, turn);
		const std::vector<Saying> sayings = writer ? SayingsOf(*writer, turn) : std::vector<Saying>();
		// The next turn is set before the check for sayings, so a silent turn still moves time on
		// and the loop ends. An answer nobody can give is dropped.
		const Turn before =
		    std::exchange(turn, {turn.time + random.Range(shortestPause, longestPause + 1), "", turn.last});
		if (sayings.empty())
			continue;
		const Saying& saying = sayings[size_t(random.Range(0, int32_t(sayings.size())))];
		const int32_t stage = std::max(writer->stage, 2);
		ChatInfo line;
		line.server = writer->server;
		line.userNo = writer->number;
		line.userNickname = writer->nickname;
		line.portraitIndex = writer->portrait;
		line.ranking = PlaceOf(ladder, writer->number);
		// The last value is the next multiple above the stage: with a spacing of 10, stage 37
		// gives 40 and stage 40 gives 50.
		line.message = Format(*saying.pattern, stage, before.askerName,
		                      stage + CommonDefinition::STAGE_DRAGON - stage % CommonDefinition::STAGE_DRAGON);
		line.date = TimeText(before.time);
		Add(0, line);
		// Stores the pattern and not the finished message, since SayingsOf compares patterns.
		request.database.Do("INSERT INTO chat_said VALUES (?, ?, ?, ?, ?, ?)", type, place, language, writer->number,
		                    *saying.pattern, before.time);
		turn.last = writer->number;
		// A question replaces the ordinary pause with a short one. Its answer may still fall
		// within this loop.
		if (saying.question > 0)
			turn = {before.time + random.Range(fastestAnswer, slowestAnswer + 1), writer->nickname, writer->number,
			        saying.question};
	}
	Keep(turn);
}

void ChatChannel::Keep(const Turn& turn) const {
	request.database.Do("INSERT OR REPLACE INTO chat_channel (type, server, language, next, answerTo, last, about) "
	                    "VALUES (?, ?, ?, ?, ?, ?, ?)",
	                    type, place, language, turn.time, turn.askerName, turn.last, turn.about);
}

int32_t ChatChannel::Add(int32_t account, const ChatInfo& line) const {
	// Account 0 is stored as NULL, which keeps these lines out of the count of a player's messages
	// in Write.
	request.database.Do("INSERT INTO chat (type, server, language, account, text) VALUES (?, ?, ?, NULLIF(?, 0), ?)",
	                    type, place, language, account, Util::Serialize(line));
	return LastNumber();
}

int32_t ChatChannel::LastNumber() const {
	return int32_t(request.database.ReadNumber(
	    "SELECT MAX(id) FROM chat WHERE type = ? AND server = ? AND language = ?", type, place, language));
}

SafeList<ChatInfo> ChatChannel::LinesAfter(int32_t number, int32_t count) const {
	SafeList<ChatInfo> lines;
	Rows rows = request.database.Read("SELECT id, text FROM chat WHERE type = ? AND server = ? AND language = ? AND "
	                                  "id > ? ORDER BY id DESC LIMIT ?",
	                                  type, place, language, number, count);
	while (rows.Next()) {
		lines.push_back(Util::Deserialize<ChatInfo>(rows.Text(1)).value());
		// The stored text was written before the row had an id, so the number is filled in here.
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
	line.portraitIndex = int32_t(JsonText::Number(parts.Member(&UserSaveDataOrgClass::portraitIndex)));
	line.ranking = PlaceOf(Ladder(request, {ePvPType::WorldStage}), account);
	line.message = message;
	line.date = request.Now();
	// Must be counted before Add, or it would never be 0. It covers all channels.
	const bool isFirst = request.database.ReadNumber("SELECT COUNT(*) FROM chat WHERE account = ?", account) == 0;
	const int32_t number = Add(account, line);
	const RulesTurn turn(request);
	Random& random = Game::Current().random;
	// A player's first message is sure of an answer, later ones have one chance in three. Keep
	// overwrites the pending turn; otherwise that turn stays as it was.
	if (isFirst || random.Range(0, 3) == 0)
		Keep({request.Seconds() + random.Range(fastestAnswer, slowestAnswer + 1), line.userNickname, account,
		      message.find('?') == std::string::npos ? playersLine : playersQuestion});
	return number;
}
