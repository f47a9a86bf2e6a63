/*
 * Checks that mail handed out by the server comes back until a save of the game covers it.
 * Http::AnswerWith passes each request straight to the test server, which can be told to lose
 * replies. Load stands for a new start of the game: it fetches the user data and takes over the
 * save token and user number that the later requests rely on.
 */
#include "foundation/preference_keys.h"
#include "net/server_address.h"
#include "net/www_manager.h"
#include "server/goods.h"
#include "tests/server/test_client.h"

using enum eServerAPIType;

namespace {

// The game's own link and the real server, with no network in between.
class LostGoods : public testing::Test {
protected:
	LostGoods() {
		game.clock.MoveByHand(1'700'000'000);
		ServerAddress::Current().SetServerURL(address + "/s22");
		ServerAddress::Current().BASE_SERVER_URL = address;
		Http::AnswerWith([this](const HttpRequest& request) {
			// The server gets only the path after the address. A lost reply becomes a connection
			// error without a status, and a status from 400 on becomes a status error.
			const ServerReply reply = server->Answer(request.address.substr(address.size()), request.body);
			if (reply.lost)
				return HttpReply{HttpOutcome::ConnectionError, 0, {}, "the network connection was lost"};
			return HttpReply{reply.status < 400 ? HttpOutcome::Success : HttpOutcome::StatusError, reply.status,
			                 reply.text};
		});
		WWWManager::Instance();
		Load();
	}

	WWWResult Ask(eServerAPIType apiType, const std::string& data = {}, CallMark mark = {}) {
		// -1 means that no reply has come yet, so the loop ends with the first result of zero or
		// more.
		WWWResult result{.result = -1};
		Link::Send(
		    apiType, data, [&](const WWWResult& reply) { result = reply; }, mark);
		while (result.result < 0)
			game.Run(1.0f / 60);
		return result;
	}

	void Load() {
		const auto bundle = Util::Deserialize<Bundle>(Ask(LoadUserData).data).value();
		const auto record = Util::Deserialize<UserSaveDataOrgClass>(bundle.at(0)).value();
		LinkState::Current().saveToken = record.saveToken;
		Util::SetUserNo(record.no);
	}

	const std::string address = "http://127.0.0.1";
	Game game;
	TestServer server;
};

} // namespace

TEST_F(LostGoods, WaitAgainUntilASaveHoldsThem) {
	Goods(server->GetDatabase(), Util::GetUserNo()).AddMail("1");
	EXPECT_EQ(Ask(CheckMail).data, "[1]");

	// The server hands the mail out, but neither its reply nor that of the second try arrives.
	server->faults.faults = {{.api = int32_t(DeleteMail), .count = 2, .close = true, .after = true}};
	EXPECT_FALSE(Ask(DeleteMail));
	EXPECT_TRUE(Ask(RequestSendError, "{}"));
	// The save carries the number of the check made just before it. The mail is still listed
	// afterwards, because its delivery never reached the game.
	const WWWResult check = Ask(JustCheckConnect);
	EXPECT_TRUE(Ask(SaveUserData, "{}", {.check = check.number}));
	EXPECT_EQ(Ask(CheckMail).data, "[1]");

	EXPECT_TRUE(Ask(DeleteMail));
	EXPECT_EQ(Ask(CheckMail).data, "[]");
	// The delivery arrived this time, but no save followed it, so loading again brings the mail
	// back.
	Load();
	EXPECT_EQ(Ask(CheckMail).data, "[1]") << "the game ended before it could save";

	EXPECT_TRUE(Ask(DeleteMail));
	// Now the delivery arrives and a save with a later check follows, so the mail stays away even
	// after loading.
	const WWWResult lastCheck = Ask(JustCheckConnect);
	EXPECT_TRUE(Ask(SaveUserData, "{}", {.check = lastCheck.number}));
	Load();
	EXPECT_EQ(Ask(CheckMail).data, "[]");
}
