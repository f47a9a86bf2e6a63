/*
 * Checks the chat of the world: that it goes on as the server's clock advances, that its people
 * talk sensibly, and that a player can take part. Read asks for the lines after a given number and
 * Message builds one to send. The longer tests move the clock, read what is new and compare it
 * with the topics in chat.json and with the Population, which knows the stage and country of each
 * writer.
 */
#include "engine/files.h"
#include "engine/folders.h"
#include "foundation/names.h"
#include "guild/guild_requests.h"
#include "server/world/population.h"
#include "social/chat_requests.h"
#include "tests/world/world_test.h"

#include <algorithm>
#include <set>

namespace {

struct ChatAnswer {
	std::string English;
	FIELDS(ChatAnswer, KeysByName(), English)
};

// Holds only what the test needs of a topic. Its text is compared with the lines as they were
// said, while its answers begin with {1} in place of the asker's name.
struct ChatTopic {
	int32_t stage = 0;
	std::string English;
	std::vector<ChatAnswer> answers;
	FIELDS(ChatTopic, KeysByName(), stage, English, answers)
};

struct ChatTopics {
	std::vector<ChatTopic> topics;
	FIELDS(ChatTopics, KeysByName(), topics)
};

struct WorldChat : WorldTest {
	WorldChat() { client.Load(); }

	// Lines numbered up to after are left out, so passing the last number seen gives only what is
	// new, and 0 gives whatever the server still lists.
	SafeList<ChatInfo> Read(const std::string& language, int32_t after = 0, eChatType type = eChatType::Normal) {
		RequestChatListClass request;
		request.chatType = type;
		request.communityLang = language;
		request.lastChatNo = after;
		ChatListClass reply = Ask(request);
		EXPECT_EQ(reply.lang, language);
		return reply.chatList;
	}
	static SendChatMessageInfoClass Message(const std::string& text, eChatType type = eChatType::Normal) {
		SendChatMessageInfoClass message;
		message.chatType = type;
		message.language = "EN";
		message.message = text;
		return message;
	}
};

} // namespace

TEST_F(WorldChat, HasAPastAndGoesOn) {
	for (const eChatType type : {eChatType::Normal, eChatType::World})
		for (const char* language : {"KR", "EN", "DE"}) {
			const auto lines = Read(language, 0, type);
			ASSERT_GE(lines.size(), 10u);
			for (size_t i = 1; i < lines.size(); i++) {
				// Numbers must rise strictly, as readers go on from the last one. Dates may be
				// equal.
				EXPECT_GT(lines[i].chatNo, lines[i - 1].chatNo);
				EXPECT_GE(lines[i].date, lines[i - 1].date);
				// A brace would be a placeholder that nobody filled in.
				EXPECT_EQ(lines[i].message.find('{'), std::string::npos) << lines[i].message;
			}
			EXPECT_TRUE(Read(language, lines.back().chatNo, type).empty());
			server.clock.Advance(601);
			EXPECT_FALSE(Read(language, lines.back().chatNo, type).empty());
		}
	server.clock.Advance(40 * 86'400.0);
	// However long the silence, the list stays short: after forty days it has 30 lines at most.
	EXPECT_LE(Read("KR").size(), 30u);
}

// Two days of people who know what they talk about, answer each other's questions and do not repeat themselves.
TEST_F(WorldChat, HoldsTogether) {
	const auto topics =
	    Util::Deserialize<ChatTopics>(Files::Read(Folders::Assets() / "world/chat.json").value())->topics;
	SaveAs(client, 600);
	RequestCreateGuildClass founding;
	founding.guildName = "MyGuild";
	founding.guildMark = 1;
	ASSERT_EQ(Status(founding), 200);
	for (const eChatType type : {eChatType::Normal, eChatType::World, eChatType::Guild}) {
		SCOPED_TRACE(EnumName(type));
		std::vector<ChatInfo> lines;
		// Two days in steps of an hour, each adding only the lines after the last one collected,
		// so none is counted twice.
		for (int i = 0; i < 48; i++) {
			server.clock.Advance(hour);
			client.Call(eServerAPIType::CheckConnect);
			const int32_t last = lines.empty() ? 0 : lines.back().chatNo;
			const auto news = type == eChatType::Guild ? Ask(RequestGuildChatListClass{"", 0, last}).chatList
			                                           : Read("EN", last, type);
			lines.insert(lines.end(), news.begin(), news.end());
		}
		const Envelope envelope;
		// Built by hand so that the test can ask the Population directly, with the same database,
		// state and time as the server.
		const Request request{server->GetDatabase(), server->state, envelope, server->Now(), 22, {}, 0};
		const Population population(request);
		std::map<std::pair<int32_t, std::string>, std::string> saidBy;
		std::map<std::string, std::string> said;
		std::set<int32_t> servers;
		int32_t answered = 0;
		ASSERT_GE(lines.size(), type == eChatType::Guild ? 50u : 250u);
		for (size_t i = 0; i < lines.size(); i++) {
			const ChatInfo& line = lines[i];
			servers.insert(line.server);
			EXPECT_TRUE(i == 0 || line.userNo != lines[i - 1].userNo) << line.message;
			// An empty date means that this person has not said it yet. The same person may repeat
			// a line only after a day, 86,400 seconds, and anybody else only after half an hour.
			// Dates are compared as strings, which relies on their being written so that they sort
			// by time.
			std::string& last = saidBy[{line.userNo, line.message}];
			EXPECT_TRUE(last.empty() || last <= Util::GetAddTime(line.date, -86'400)) << line.message;
			last = line.date;
			std::string& lastOfAll = said[line.message];
			EXPECT_TRUE(lastOfAll.empty() || lastOfAll < Util::GetAddTime(line.date, -1'800)) << line.message;
			lastOfAll = line.date;

			const auto topic = std::ranges::find(topics, line.message, &ChatTopic::English);
			if (topic == topics.end())
				continue;
			// Nobody speaks of a stage he has not reached, and below, whoever answers must have
			// reached the stage of the question as well.
			EXPECT_LE(topic->stage, population.StageOf(line.userNo)) << line.message;
			if (topic->answers.empty() || i + 1 == lines.size())
				continue;
			// An answer is looked for only in the very next line, so the last line of all is
			// passed over above.
			const ChatInfo& answer = lines[i + 1];
			if (!answer.message.starts_with(line.userNickname + " "))
				continue; // nobody knew
			answered++;
			EXPECT_NE(answer.userNo, line.userNo);
			EXPECT_GE(population.StageOf(answer.userNo), topic->stage);
			// Puts the placeholder back where the name stands: for Bob, "Bob try again" becomes
			// "{1} try again", which must be one of the answers of this topic.
			const std::string text = "{1}" + answer.message.substr(line.userNickname.size());
			EXPECT_NE(std::ranges::find(topic->answers, text, &ChatAnswer::English), topic->answers.end())
			    << line.message << ' ' << answer.message;
		}
		EXPECT_GE(answered, type == eChatType::Guild ? 3 : 20);
		EXPECT_TRUE(type == eChatType::Normal ? servers.size() == 1 : servers.size() >= 3);
	}
}

// English and the world are for everybody.
TEST_F(WorldChat, HasPeopleOfTheCountryInItsRoom) {
	const auto countriesOf = [&](const std::string& language, eChatType type) {
		server.clock.Advance(3 * hour); // what is new in one channel is not said in another
		client.Call(eServerAPIType::CheckConnect);
		std::set<std::string> countries;
		std::set<int32_t> writers;
		const Envelope envelope;
		const Request request{server->GetDatabase(), server->state, envelope, server->Now(), 22, {}, 0};
		for (const ChatInfo& line : Read(language, 0, type)) {
			// Writers are looked up by server and number together. One who is not in the
			// Population makes value() throw and fails the test.
			countries.insert(Population(request).Find(line.server, line.userNo).value().country);
			writers.insert(line.userNo);
		}
		EXPECT_GE(writers.size(), 5u) << language;
		return countries;
	};
	for (const char* room : {"KR", "JP", "CN", "DE", "RU", "BR", "PL", "ES", "FR", "IT", "IN", "TH", "DK", "SE", "NO",
	                         "NL", "VN", "TR", "TW"})
		EXPECT_EQ(countriesOf(room, eChatType::Normal), std::set{Util::GetFlag(room)});
	EXPECT_GE(countriesOf("EN", eChatType::Normal).size(), 4u);
	EXPECT_GE(countriesOf("DE", eChatType::World).size(), 4u);
}

TEST_F(WorldChat, AnswersAPlayer) {
	(void)Read("EN");
	// Tags, braces and quotes must come back exactly as sent, neither filled in, escaped nor cut.
	const std::string text = "<b>hello</b> {0} '); \"there\"";
	const int32_t number = Ask(Message(text)).no;
	EXPECT_EQ(Read("EN", number - 1).front().message, text);

	RequestNewChatClass check;
	check.communityLang = "EN";
	// Starts just before the player's own line, so that line is the only news, and it must not be
	// announced to him. The number for World is set far ahead to keep that channel out of it.
	check.lastNormalChatInfo = {{"EN"}, {number - 1}};
	check.lastWorldChatInfo = {{"EN"}, {1'000'000}};
	EXPECT_EQ(Ask(check).chatNickname, "") << "the player wrote it himself";
	server.clock.Advance(60);
	const ResponseChatInfoClass news = Ask(check);
	EXPECT_GT(news.lastNormalChatInfo.lastChatsNo.at(0), number);
	EXPECT_FALSE(news.chatNickname.empty());
	// A minute later somebody has replied, and names the player by his guest name.
	EXPECT_NE(Read("EN", number).front().message.find("Guest" + std::to_string(client.userNo)), std::string::npos);
}

TEST_F(WorldChat, RefusesWhatCannotBe) {
	// This player has founded no guild, so he is refused with 403. The cases below are malformed
	// and get 400.
	EXPECT_EQ(Status(Message("hello", eChatType::Guild)), 403);
	EXPECT_EQ(Status(Message("")), 400);
	EXPECT_EQ(Status(Message(std::string(501, 'a'))), 400);
	RequestChatListClass list;
	list.communityLang = "EN'";
	EXPECT_EQ(Status(list), 400);
	// Sent as raw text, with 99 where the chat type belongs.
	EXPECT_EQ(client.Call(eServerAPIType::RequestChatList, R"({"0":99,"2":"EN"})").status, 400);
	RequestNewChatClass check;
	check.lastNormalChatInfo.langs.assign(21, "EN");
	EXPECT_EQ(Status(check), 400);
}
