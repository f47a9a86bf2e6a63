/*
 * Plays the server's part for the chat: the fixture is itself the current link, so each request it
 * does not refuse waits in a queue until the test answers or fails it, oldest first. That makes
 * moments reachable which a live link would hurry past, such as a question still open, a reply for
 * a language already left or a message that never got out. Signals from the message bar and the
 * chat manager are collected in strings, and the tests compare these with short texts that stand
 * for lines, alarms and marks.
 */
#include "data/message_bar.h"
#include "engine/preferences.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "guild/user_guild_data.h"
#include "net/link.h"
#include "social/block_list_manager.h"
#include "social/chat_languages.h"
#include "social/chat_manager.h"
#include "social/chat_requests.h"
#include "tests/data/test_player.h"

using enum eChatType;

namespace {

// Keeps the requests until the test answers them.
struct ChatTest : PlayerTest, Object, Link {
	struct Request {
		eServerAPIType api;
		std::string data;
		Reply reply;
	};

	ChatTest() {
		// The link has to be in place before chat.Init, so that whatever the chat asks from then
		// on lands in the queue. Server 3 becomes the player's own here, and later tests count on
		// it.
		Current() = static_cast<Link*>(this);
		Locale::SetLanguage("ko");
		GameOption::Init();
		Preferences::SetInt("MainServer", 3);
		Preferences::SetText("ResetOtherLang2", "1");
		chat.Init();
		MessageBar::Current().chatLine.Connect(
		    this, [this](eChatType type, const std::string& name, const std::string& line) {
			    told += std::string(EnumName(type)) + " " + name + ": " + line + ";";
		    });
		chat.notSent.Connect(this, [this](const std::string& text) { back = text; });
	}
	~ChatTest() override { Leave(); }

	bool Call(eServerAPIType api, std::string data, Reply reply, CallMark) override {
		// A refused call is dropped with its reply, so the caller learns of it only from the
		// returned false.
		if (!refuses)
			waiting.push_back({api, std::move(data), std::move(reply)});
		return !refuses;
	}
	template<class Record>
	void Answer(const Record& record) {
		Take({.result = 0, .data = Util::Serialize(record)});
	}
	void Fail() { Take({.result = 2}); }

	void Read(std::initializer_list<ChatInfo> lines) { Answer(ChatListClass{"", lines}); }
	std::string Lines() const {
		std::string text;
		for (const ChatInfo* line : chat.GetChatList())
			text += line->message + ";";
		return text;
	}

	// Lets the next check say that these numbers are the newest, and that Ann of server 3 wrote "hi".
	void Check(int32_t guild, std::vector<int32_t> normal, std::vector<int32_t> world, const char* nickname = "Ann") {
		// Gives the chat up to six seconds of frames to ask by itself, and stops at the first
		// request. Anything left in the queue from before would be taken for that request, so it
		// must be empty when a check begins.
		for (int i = 0; i < 60 * 6 && waiting.empty(); i++) {
			game.Step(1 / 60.0f);
			chat.BattleUpdate();
		}
		ASSERT_EQ(waiting.at(0).api, eServerAPIType::RequestCheckNewChat);
		// The two numbers in each list belong to KR and EN in that order: normal {6, 8} means 6 in
		// KR and 8 in EN. The writer is user 9 of server 3.
		Answer(ResponseChatInfoClass{guild, 3, 9, nickname, "hi", {{"KR", "EN"}, normal}, {{"KR", "EN"}, world}});
	}
	std::string Told() { return std::exchange(told, {}); }
	// Gives one sign for each of the three channels, then the languages with unread lines. "N-G
	// EN" reads as news in Normal and Guild, none in World, and something new in EN.
	std::string Marks() const {
		std::string marks;
		for (const eChatType type : {Normal, World, Guild})
			marks += chat.IsNew(type) ? EnumName(type).substr(0, 1) : "-";
		for (const ChatLanguage& language : ChatLanguages::Instance().GetList())
			marks += language.showNew ? " " + language.lang : "";
		return marks;
	}

	std::vector<Request> waiting;
	bool refuses = false;
	ChatManager& chat = ChatManager::Instance();
	std::string told, back;

private:
	void Take(const WWWResult& result) {
		// The request leaves the queue before its reply runs, because the reply may send the next
		// request and so change the vector.
		const Request request = waiting.at(0);
		waiting.erase(waiting.begin());
		request.reply(result);
	}
};

ChatInfo Line(int32_t number, std::string text, int32_t userNo = 9) {
	return {
	    .chatNo = number, .server = 3, .userNo = userNo, .userNickname = "Ann", .message = std::move(text), .date = {}};
}

} // namespace

TEST_F(ChatTest, LinesComeOnceAndTheNewest200Stay) {
	chat.SetShow(true);
	chat.UpdateChatList();
	ASSERT_EQ(waiting.size(), 1u) << "the first question is still open";
	// The break tag of the wire format becomes a real line break in the list.
	Read({Line(1, "one<br>two"), Line(2, "three")});
	EXPECT_EQ(Lines(), "one\ntwo;three;");

	chat.UpdateChatList();
	EXPECT_EQ(Util::Deserialize<RequestChatListClass>(waiting.at(0).data)->lastChatNo, 2);
	Fail();
	EXPECT_TRUE(chat.HasFailed());
	chat.UpdateChatList();
	Read({Line(2, "three"), Line(3, "four")});
	EXPECT_EQ(Lines(), "one\ntwo;three;four;");

	ChatListClass many;
	for (int32_t i = 4; i < 250; i++)
		many.chatList.push_back(Line(i, "x"));
	chat.UpdateChatList();
	Answer(many);
	EXPECT_EQ(chat.GetChatList().size(), 200u);
	EXPECT_EQ(chat.GetChatList().back()->chatNo, 249);

	refuses = true;
	chat.UpdateChatList();
	refuses = false;
	chat.UpdateChatList();
	EXPECT_EQ(waiting.size(), 1u) << "a question that never left blocks nothing";
}

TEST_F(ChatTest, ALateAnswerStaysInItsLanguage) {
	chat.SetShow(true);
	ChatLanguages::Instance().ChangeLanguage("EN");
	ASSERT_EQ(waiting.size(), 2u);
	// This answers the older question, asked for KR, while EN is open. The line is filed under KR
	// and shows up only after the switch back.
	Read({Line(1, "안녕")});
	EXPECT_EQ(Lines(), "");
	Read({Line(2, "hello")});
	EXPECT_EQ(Lines(), "hello;");
	ChatLanguages::Instance().ChangeLanguage("KR");
	EXPECT_EQ(Lines(), "안녕;");
}

TEST_F(ChatTest, BlockedPlayersAreSilentAlsoAfterARestart) {
	BlockListManager& blocked = BlockListManager::Instance();
	chat.SetShow(true);
	Read({Line(1, "a", 77), Line(2, "b")});
	blocked.AddBlockList({3, 77}, "Bad", 5);
	// Blocking the same player twice adds nothing, so four calls leave three entries.
	blocked.AddBlockList({3, 77}, "Bad", 5);
	blocked.AddBlockList({5, 77}, "Other", 6);
	// Server 0 stands for the player's own, which is why the entry is found as {3, 78} below.
	blocked.AddBlockList({0, 78}, "Own server", 6);
	EXPECT_EQ(Lines(), "b;");
	// Init reads the list back from the preferences, as a new start of the game would.
	blocked.Init();
	ASSERT_EQ(blocked.GetBlockList().size(), 3u);
	EXPECT_EQ(blocked.GetBlockList()[0].nickname, "Bad");
	EXPECT_TRUE(blocked.IsInBlockList({3, 78}));

	// An entry is server and number together: freeing 77 of server 5 leaves 77 of server 3
	// blocked.
	blocked.RemoveBlockList({5, 77});
	EXPECT_TRUE(blocked.IsInBlockList({3, 77}));
	blocked.RemoveBlockList({3, 77});
	// Blocking only hid the line; it is back without a new request.
	EXPECT_EQ(Lines(), "a;b;");

	Preferences::SetText(Util::GetServerKey("BlockList"), "{damaged");
	Log::SetPrinting(false);
	blocked.Init();
	EXPECT_TRUE(blocked.GetBlockList().empty());
}

TEST_F(ChatTest, WhatIsTypedTravelsAsPlainText) {
	chat.Send("<b>one</b>\ntwo");
	const auto sent = [&] { return *Util::Deserialize<SendChatMessageInfoClass>(waiting.at(0).data); };
	EXPECT_EQ(sent().message, "one<br>two");
	EXPECT_EQ(sent().language, "KR");
	Fail();
	EXPECT_EQ(back, "<b>one</b>\ntwo");

	// With the break as a tag the text has 498 + 4 + 3 = 505 signs. A cut at 500 would leave half
	// a tag, so the whole tag goes and 498 remain.
	std::string longText(498, 'a');
	chat.Send(longText + "\nbcd");
	EXPECT_EQ(sent().message, longText) << "the server takes 500 signs";
	// A message that got through makes the chat fetch the list at once, which is how the player's
	// own line appears.
	Answer(SendChatMessageResultInfoClass{12});
	EXPECT_EQ(waiting.at(0).api, eServerAPIType::RequestChatList);
	waiting.clear();
	chat.Send(" ");
	EXPECT_TRUE(waiting.empty());
}

TEST_F(ChatTest, NewsAreTellingByChannelAndLanguage) {
	Check(0, {5, 0}, {0, 0});
	EXPECT_EQ(Told(), "Normal Ann: hi;");
	EXPECT_EQ(Marks(), "N--");
	// Only the alarm is spent after one telling; the mark stays until the channel is read.
	Check(0, {5, 0}, {0, 0});
	EXPECT_EQ(Told(), "") << "once is enough";

	// The line is that of the first channel with news; the next reply brings that of the other.
	Check(4, {6, 0}, {0, 0});
	EXPECT_EQ(Told(), "Guild Ann: hi;");
	Check(4, {6, 0}, {0, 0});
	EXPECT_EQ(Told(), "Normal Ann: hi;");

	// The 8 is news in EN while KR is open: it earns the language a mark but no alarm.
	Check(4, {6, 8}, {0, 0});
	EXPECT_EQ(Told(), "") << "in a language that is not open";
	EXPECT_EQ(Marks(), "N-G EN");

	Check(4, {6, 8}, {3, 0});
	EXPECT_EQ(Told(), "") << "the world's alarm is off at first";
	EXPECT_EQ(Marks(), "NWG EN");
	player.Get<UserGuildData>().SetLeftGuild();
	EXPECT_EQ(Marks(), "NW- EN") << "what his old guild writes is no news for him";
}

TEST_F(ChatTest, ASilentGuildSilencesNobodyElse) {
	GameOption::SetOptionValue(eOptionType::GuildChatAlarm, 0);
	Check(4, {0, 0}, {0, 0});
	EXPECT_EQ(Told(), "");
	// The guild's 4 is still unread and comes first, yet with its alarm off it must not hold back
	// the normal channel.
	Check(4, {5, 0}, {0, 0});
	EXPECT_EQ(Told(), "Normal Ann: hi;");

	// User 9 of server 3 is the writer that Check names in its replies.
	BlockListManager::Instance().AddBlockList({3, 9}, "Ann", 1);
	chat.SetShow(true);
	// Opening the chat asked for the list. That request is thrown away, as Check expects its own
	// question at the front.
	waiting.clear();
	chat.SetShow(false);
	Check(4, {6, 0}, {0, 0});
	EXPECT_EQ(Told() + Marks(), "--G") << "nor does a blocked player";
}

TEST_F(ChatTest, TheOpenChannelIsRemembered) {
	// Without a guild the channel cannot be chosen, and the earlier choice stays.
	EXPECT_FALSE(chat.Select(Guild));
	EXPECT_TRUE(chat.Select(World));
	EXPECT_EQ(chat.GetChatType(), World);
	player.Get<UserGuildData>().guildInfo.guildNo = 12;
	EXPECT_TRUE(chat.Select(Guild));
	EXPECT_EQ(waiting.back().api, eServerAPIType::RequestGuildChatList);
	chat.SetShow(true);
	player.Get<UserGuildData>().SetLeftGuild();
	EXPECT_EQ(chat.GetChatType(), Normal);
	EXPECT_EQ(waiting.back().api, eServerAPIType::RequestChatList) << "what he reads now";
}
