#include "net/www_manager.h"

#include "engine/game.h"
#include "net/server_address.h"

#include <gtest/gtest.h>

TEST(WWWManager, CallsBackInTheOrderOfTheCalls) {
	Game game;
	game.clock.MoveByHand(1'700'000'000);
	ServerAddress::Current().BASE_SERVER_URL = "http://127.0.0.1:1";
	Http::AnswerWith([](const HttpRequest&) { return HttpReply{.outcome = HttpOutcome::Success, .body = "x"}; });
	WWWManager::Instance();
	std::string order;
	Link::Send(eServerAPIType::CheckMail, {}, [&](const WWWResult& reply) {
		order += "1" + reply.data;
		Link::Send(eServerAPIType::CheckMail, {}, [&](const WWWResult&) { order += "3"; });
	});
	Link::Send(eServerAPIType::CheckMail, {}, [&](const WWWResult&) { order += "2"; });
	EXPECT_EQ(order, "");
	game.Run(1);
	EXPECT_EQ(order, "1x23");
}
