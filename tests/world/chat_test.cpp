#include "social/chat_requests.h"
#include "tests/world/world_test.h"

#include <algorithm>

namespace {

struct WorldChat : WorldTest {
	WorldChat() { client.Load(); }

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
				EXPECT_GT(lines[i].chatNo, lines[i - 1].chatNo);
				EXPECT_GE(lines[i].date, lines[i - 1].date);
				EXPECT_EQ(lines[i].message.find('{'), std::string::npos) << lines[i].message;
			}
			EXPECT_TRUE(Read(language, lines.back().chatNo, type).empty());
			server.clock.Advance(601);
			EXPECT_FALSE(Read(language, lines.back().chatNo, type).empty());
		}
	server.clock.Advance(40 * 86'400.0);
	EXPECT_LE(Read("KR").size(), 30u);
}

TEST_F(WorldChat, AnswersAPlayer) {
	(void)Read("EN");
	const std::string text = "<b>hello</b> {0} '); \"there\"";
	const int32_t number = Ask(Message(text)).no;
	EXPECT_EQ(Read("EN", number - 1).front().message, text);

	RequestNewChatClass check;
	check.communityLang = "EN";
	check.lastNormalChatInfo = {{"EN"}, {number - 1}};
	check.lastWorldChatInfo = {{"EN"}, {1'000'000}};
	EXPECT_EQ(Ask(check).chatNickname, "") << "the player wrote it himself";
	server.clock.Advance(60);
	const ResponseChatInfoClass news = Ask(check);
	EXPECT_GT(news.lastNormalChatInfo.lastChatsNo.at(0), number);
	EXPECT_FALSE(news.chatNickname.empty());
	EXPECT_NE(Read("EN", number).front().message.find("Guest" + std::to_string(client.userNo)), std::string::npos);
}

TEST_F(WorldChat, RefusesWhatCannotBe) {
	EXPECT_EQ(Status(Message("hello", eChatType::Guild)), 403);
	EXPECT_EQ(Status(Message("")), 400);
	EXPECT_EQ(Status(Message(std::string(501, 'a'))), 400);
	RequestChatListClass list;
	list.communityLang = "EN'";
	EXPECT_EQ(Status(list), 400);
	EXPECT_EQ(client.Call(eServerAPIType::RequestChatList, R"({"0":99,"2":"EN"})").status, 400);
	RequestNewChatClass check;
	check.lastNormalChatInfo.langs.assign(21, "EN");
	EXPECT_EQ(Status(check), 400);
}
