/*
 * Sends guild requests through a link that answers at once and checks both directions: the number
 * and JSON that go out, and the reply that comes back, serialised again. Ask() makes the round
 * trip, and the tests then read the last request from the server's record.
 */
#include "guild/guild_requests.h"

#include "engine/game.h"

#include <gtest/gtest.h>

namespace {

// A server with one answer.
struct Server : Object, Link {
	Server() { Current() = static_cast<Link*>(this); }

	bool Call(eServerAPIType api, std::string data, Reply reply, CallMark) override {
		sent = std::to_string(int(api)) + ' ' + data;
		// An answer carries result 0 and the text as data. A default reply stands for a request
		// that got no answer, and the sender's callback then gets a null pointer.
		if (works)
			reply({.result = 0, .data = answer});
		else
			reply({});
		return true;
	}

	std::string sent;
	std::string answer;
	bool works = true;
};

struct GuildRequestsTest : testing::Test {
	template<class Request>
	std::string Ask(const Request& request, std::string answer = {}) {
		server.answer = std::move(answer);
		// Survives only if the callback doesn't run. The lambda writes to this local by reference,
		// which works because Call() replies before Send() returns.
		std::string heard = "nothing";
		Requests::Send<Request>(&server, request, [&](const typename Request::Reply* reply) {
			if constexpr (std::is_same_v<typename Request::Reply, ReplyUnread>)
				heard = reply ? "done" : "failed";
			else
				heard = reply ? Util::Serialize(*reply) : "failed";
		});
		return heard;
	}

	Game game;
	Server server;
};

TEST_F(GuildRequestsTest, TravelUnderTheirKeys) {
	EXPECT_EQ(Ask(RequestGuildJoinClass{"id", 7}, R"({"1":1})"), R"({"1":1})");
	EXPECT_EQ(server.sent, R"(50 {"0":"id","1":7})");
	EXPECT_EQ(Ask(RequestGuildRequestJoinListClass{7}, R"({"0":[]})"), R"({"0":[]})");
	EXPECT_EQ(server.sent, R"(57 {"1":7})");
	EXPECT_EQ(Ask(RequestGuildRequestJoinDecisionClass{7, 22, 5, true}, R"({"1":2})"), R"({"1":2})");
	EXPECT_EQ(server.sent, R"(51 {"0":7,"1":22,"2":5,"3":1})");
	EXPECT_EQ(Ask(RequestLeaveGuild{7, eLeaveGuildType::Banishment, "id", std::nullopt, 22, 5}), "done");
	EXPECT_EQ(server.sent, R"(55 {"0":7,"1":1,"2":"id","3":null,"4":22,"5":5})");
	// The answer lacks key 1, so its list comes back empty, while the null under 0 stays null.
	EXPECT_EQ(Ask(RequestGuildRankingClass{0, eGuildBattleType::GuildExperience, 2, 9}, R"({"0":null,"2":20})"),
	          R"({"0":null,"1":[],"2":20})");
	EXPECT_EQ(server.sent, R"(13 {"0":0,"1":2,"2":2,"3":9})");
}

TEST_F(GuildRequestsTest, TellWhenNoAnswerCame) {
	// A JSON null parses but holds no object, so the callback hears a failure. Text that isn't
	// JSON throws out of Send() instead.
	EXPECT_EQ(Ask(RequestGuildListClass{"wolf"}, "null"), "failed");
	EXPECT_ANY_THROW(Ask(RequestGuildListClass{"wolf"}, "<html>")) << "the link then tells a failure";
	EXPECT_EQ(Ask(RequestCheckGuildName{{"wolf"}}, "1"), "1");
	EXPECT_EQ(server.sent, R"(145 {"0":"wolf"})");
	server.works = false;
	EXPECT_EQ(Ask(RequestCheckGuildName{{"wolf"}}), "failed");
	EXPECT_EQ(Ask(RequestGuildListClass{"wolf"}), "failed");
	EXPECT_EQ(Ask(RequestSetGuildMaster{7, 22, 5}), "failed");
}

} // namespace
