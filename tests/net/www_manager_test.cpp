/*
 * Drives the request queue behind Link with canned answers and checks what leaves, in which order,
 * and what the caller hears. A test puts answers into `replies`, starts requests with Call or
 * Link::Send, lets frames run through `game`, and then reads address, envelope and time from
 * `sent`. The fixture gathers popups and logged errors beside that, so one request can be followed
 * from the call to its last side effect. Requests within one test share the link state and the
 * running request number, so their order matters.
 */
#include "net/www_manager.h"

#include "engine/preferences.h"
#include "foundation/game_state.h"
#include "foundation/preference_keys.h"
#include "foundation/system_popup.h"
#include "tests/net/network.h"

using enum eServerAPIType;

class WWWManagerTest : public NetworkTest {
protected:
	WWWManagerTest() {
		Util::SystemPopupNeeded().Connect(&listener,
		                                  [this](const SystemPopupInfo& info) { popups.push_back(info.popup); });
		Log::SetPrinting(false);
		// Lines of the kind Other are left out, so a test can compare `errors` with an exact count
		// or text.
		log = Log::Listen([this](const Log::Line& line) {
			if (line.kind != Log::Kind::Other)
				errors.push_back(line.text);
		});
	}
	~WWWManagerTest() override {
		// The log callback writes into this fixture, so it has to be gone before the members are.
		Log::Unlisten(log);
		Log::SetPrinting(true);
	}

	// The number travels as decimal text. An empty one makes stoll throw, so it fails the test
	// instead of counting as 0.
	int64_t NumberOf(size_t request) { return std::stoll(sent.at(request).envelope.at("Mode2")); }

	Object listener;
	std::vector<eSystemPopupType> popups;
	std::vector<std::string> errors;
	int log;
};

TEST_F(WWWManagerTest, RequestsWaitForEachOther) {
	std::string order;
	const auto note = [&](const char* name) {
		return [&order, name](const WWWResult& reply) { order += name + reply.data + " "; };
	};
	replies = {Good("1"), Good("2"), Good("3")};
	// The callback sends again while its own reply is being delivered. That request must queue up
	// like any other, hence still one entry in `sent`.
	Link::Send(CheckMail, {}, [&](const WWWResult& reply) {
		note("a")(reply);
		Link::Send(CheckMail, {}, note("c"));
		EXPECT_EQ(sent.size(), 1u);
	});
	// Accepted though "a" has no reply yet: true means queued, not sent.
	EXPECT_TRUE(Link::Send(CheckMail, {}, note("b")));
	EXPECT_EQ(order, "") << "no reply comes inside the call";
	// One frame each: the next one leaves as soon as the last one has ended.
	for (int frame = 0; frame < 3; frame++)
		game.Run(1.0f / 60);
	// The letter is the caller, the digit the reply it got. "b" was queued before the callback of
	// "a" queued "c", so it gets the second reply.
	EXPECT_EQ(order, "a1 b2 c3 ");
}

TEST_F(WWWManagerTest, NewsKeepNobodyWaiting) {
	std::string order;
	// The result tells whether the request was accepted. `api` is captured by value because the
	// callback runs after this lambda has returned.
	const auto send = [&](eServerAPIType api, bool isNews) {
		return Link::Send(api, {}, [&order, api](const WWWResult&) { order.append(EnumName(api)).append(" "); },
		                  {.isNews = isNews});
	};
	EXPECT_TRUE(send(CheckMail, true)); // leaves at once
	for (int i = 0; i < 3; i++) {
		// The first CheckMail is already on its way, so one more may wait. In rounds 1 and 2 a
		// request of the same kind is waiting, and the new one is refused.
		EXPECT_EQ(send(CheckMail, true), i == 0) << "one that waits is enough";
		EXPECT_EQ(send(CheckConnect, true), i == 0);
	}
	// Requests that are no news are not merged: both are kept, and both overtake the CheckMail and
	// CheckConnect that were queued earlier.
	EXPECT_TRUE(send(CreateGuild, false));
	EXPECT_TRUE(send(CreateGuild, false));
	game.Run(1);
	EXPECT_EQ(order, "CheckMail CreateGuild CreateGuild CheckMail CheckConnect ");
}

TEST_F(WWWManagerTest, EachKindOfRequestHasItsAddressAndEnvelope) {
	LinkState& state = LinkState::Current();
	state.saveToken = "token";
	// Guild 77 differs from user 150001, and server 1 from main server 20, so the expected texts
	// show which number each request takes.
	state.guildNo = 77;
	state.userSID = "sid";
	state.eMail = "a@b";
	state.server = 1;
	Util::SetUserNo(150001);
	Preferences::SetInt("MainServer", 20);
	const std::string id = Util::GetUserID();
	const auto full = [&](const std::string& mode, const std::string& userNo) {
		return R"({"Mode":")" + mode + R"(","UserID":")" + id +
		       R"(","UserSID":"sid","Server":"1","Version":"3.1.1","SaveToken":"token","UserNo":")" + userNo +
		       R"(","Request":"","Mode2":"","UserEMail":"a@b","Data":"\ud55c"})";
	};
	const std::string user = R"(,"UserID":")" + id + '"';
	const std::string client = R"(,"ClientVersion":"3.1.1","OS":"Android"})";
	const std::string time = R"({"Mode":"GetServerTime"})";
	const std::string gameURL = "https://game/s1/Server1.aspx", directory = "https://game/ExServer.aspx",
	                  accounts = "https://game/AccountList.aspx";
	// Two of the guild requests carry the guild number in UserNo, and the error report goes to s20
	// instead of s1.
	const struct {
		eServerAPIType apiType;
		std::string address, envelope;
	} cases[] = {
	    {GetServerTime, directory, time},
	    {GetMainServerURL, directory, R"({"Mode":"GetMainServerURL","MainServer":"20")" + user + client},
	    {GetServerList, directory, R"({"Mode":"GetServerListV7")" + user + R"(,"UserSID":"sid")" + client},
	    {GetMaintanceInfo, directory, R"({"Mode":"GetMaintanceInfo")" + user + client},
	    {GetDownloadURL, directory, R"({"Mode":"GetDownloadURL")" + client},
	    {AccountTransfer, accounts, R"({"Mode":"AccountTransfer")" + user + R"(,"Data":"\ud55c"})"},
	    {DeleteAccountEx, accounts, R"({"Mode":"DeleteAccount")" + user + R"(,"Data":"\ud55c"})"},
	    {LoadUserData, gameURL, full("5", "150001")},
	    {SaveGuildDefaultBattlePosition, gameURL, full("65", "77")},
	    {RequestGuildAttendanceInfo, gameURL, full("73", "77")},
	    {RequestSendError, "https://game/s20/Server1.aspx", full("82", "150001")},
	};
	for (const auto& one : cases) {
		Call(one.apiType, "한");
		std::string text = sent.back().text;
		// The number changes with each request, so it is removed before comparing. The searched
		// text has 9 characters, so the erased part starts right behind the opening quote and ends
		// before the closing one.
		if (const size_t number = text.find(R"("Mode2":")"); number != text.npos)
			text.erase(number + 9, text.find('"', number + 9) - number - 9);
		EXPECT_EQ(sent.back().address, one.address);
		EXPECT_EQ(text, one.envelope);
	}

	// What counts is the moment of sending.
	state.saveToken.clear();
	// Without a user number in memory the envelope falls back to the stored one, 150002.
	Util::SetUserNo(0);
	Preferences::SetInt(Util::GetUserNoKey(), 150002);
	// GetServerTime is queued while the game is not yet inited, but leaves after this callback has
	// set the flag. So it takes the game address and the long envelope, not the directory and the
	// short one as above.
	Link::Send(CheckMail, {}, [](const WWWResult&) { GameState::Current().inited = true; });
	Call(GetServerTime);
	EXPECT_EQ(sent.back().address, gameURL);
	EXPECT_EQ(sent.back().envelope["UserNo"], "150002");
	EXPECT_FALSE(sent.back().envelope.contains("SaveToken"));
}

TEST_F(WWWManagerTest, EachStatusLeadsWhereItShould) {
	const HttpReply tooLong{HttpOutcome::DataError, 200};
	game.quit.Connect(&listener, [] { FAIL() << "nobody is asked to save first"; });
	const struct {
		HttpReply reply;
		int32_t result, wwwResult; // a result of -1: the caller hears nothing
		size_t errors;
	} cases[] = {
	    {Good("x"), 0, 1, 0},     {Refused(404), 1, 3, 0},  {Refused(400), 2, 3, 1},    {Refused(500), 2, 3, 1},
	    {Refused(403), 2, 3, 0},  {Refused(600), 2, 3, 1},  {Lost("no host"), 2, 2, 0}, {tooLong, 2, 4, 1},
	    {Refused(406), -1, 0, 0}, {Refused(601), -1, 0, 0}, {Refused(602), -1, 0, 0},   {Refused(604), -1, 0, 0},
	};
	// Status 604 ends the game, and each round begins by expecting a running one, so that case has
	// to stay last.
	for (const auto& one : cases) {
		const std::string name = "status " + std::to_string(one.reply.status);
		errors.clear();
		popups.clear();
		sent.clear();
		replies = {one.reply};
		EXPECT_FALSE(game.Ended());
		const std::vector<WWWResult> results = Call(CheckMail);
		// One entry means no second try, not even for the lost connection with the text "no host".
		EXPECT_EQ(sent.size(), 1u) << name;
		EXPECT_EQ(errors.size(), one.errors) << name;
		ASSERT_EQ(results.size(), one.result >= 0 ? 1u : 0u) << name;
		if (!results.empty()) {
			EXPECT_EQ(results[0].result, one.result) << name;
			EXPECT_EQ(results[0].wwwResult, one.wwwResult) << name;
			EXPECT_EQ(results[0].data, one.result == 0 ? "x" : "") << name;
		}
		const bool again = one.result < 0 && one.reply.status != 604;
		// The bool serves as the count of the vector: one popup for 406, 601 and 602, otherwise
		// none.
		EXPECT_EQ(popups, std::vector<eSystemPopupType>(again, eSystemPopupType::NeedToReLogin)) << name;
	}
	EXPECT_TRUE(game.Ended());
}

TEST_F(WWWManagerTest, ALostConnectionIsTriedOnceMore) {
	replies = {Lost("network connection was lost"), Good("mails")};
	EXPECT_EQ(Call(CheckMail).at(0).data, "mails");
	ASSERT_EQ(sent.size(), 2u);
	EXPECT_EQ(sent[0].text, sent[1].text) << "the server knows the second one by its number";
	// The repeat leaves two seconds after the first try.
	EXPECT_EQ(sent[1].second - sent[0].second, 2);

	replies = {Lost(), Lost()};
	EXPECT_EQ(Call(CheckMail).at(0).wwwResult, 2);
	// Two more than before: after the second loss the caller gets its failure, and there is no
	// third try.
	EXPECT_EQ(sent.size(), 4u);
}

TEST_F(WWWManagerTest, NumbersTellWhatTheGameHasReceived) {
	Call(DeleteMail);
	replies = {Lost(), Lost()};
	Call(DeleteMail);
	const WWWResult check = Call(JustCheckConnect).at(0);
	Call(SaveUserData, {}, {.check = check.number});
	Call(RequestSendError); // whose it is, the server does not learn
	Call(CheckMail);
	// Counted from `first`, the requests carry 0, then 10,000 twice for the lost one and its
	// repeat, 10,001 for the check, 10,002 for the save and 20,001 for the last. A received reply
	// moves the number by 10,000, a lost one only by 1.
	const int64_t first = NumberOf(0);
	EXPECT_EQ(first / 1'000'000, startTime);
	EXPECT_EQ(NumberOf(1), first + 10'000);
	EXPECT_EQ(NumberOf(2), first + 10'000);
	EXPECT_EQ(check.number, first + 10'001);
	EXPECT_EQ(NumberOf(4), check.number + 1);
	EXPECT_EQ(NumberOf(5), 0);
	EXPECT_EQ(NumberOf(6), check.number + 10'000);
}

TEST_F(WWWManagerTest, RepliesAreUnpackedAndFaultyOnesFail) {
	const std::string packed = Util::Gzip("{\"0\":1}");
	// In turn: a whole packed text, a single byte that is too short for the gzip mark and passes
	// unchanged, a packed text cut off behind its header, and 65 MiB of blanks that pack small but
	// are refused when unpacked.
	replies = {Good(packed), Good("\x1f"), Good(packed.substr(0, 12)), Good(Util::Gzip(std::string(65 << 20, ' ')))};
	EXPECT_EQ(Call(CheckMail).at(0).data, "{\"0\":1}");
	EXPECT_EQ(Call(CheckMail).at(0).data, "\x1f");
	EXPECT_EQ(Call(CheckMail).at(0).wwwResult, 4);
	EXPECT_EQ(Call(CheckMail).at(0).wwwResult, 4);
	EXPECT_EQ(errors.size(), 2u);

	replies = {Good("something")};
	// A save hands its caller the status as text, not the body.
	EXPECT_EQ(Call(SaveUserData).at(0).data, "200");

	// The caller could not take the reply, so for the server it is lost.
	std::vector<int32_t> results;
	replies = {Good(std::string(101, '['))};
	// Reading 101 nested brackets throws inside the callback, so it is called again with result 2.
	// The second call reads "{", which is incomplete too, and still no third call follows.
	Link::Send(DeleteMail, {}, [&](const WWWResult& reply) {
		results.push_back(reply.result);
		Util::Deserialize<std::vector<std::string>>(reply ? reply.data : "{");
	});
	Call(CheckMail);
	EXPECT_EQ(results, (std::vector<int32_t>{0, 2}));
	// A step of 1 instead of 10,000: the reply counts as not received.
	EXPECT_EQ(NumberOf(sent.size() - 1), NumberOf(sent.size() - 2) + 1);
}

TEST_F(WWWManagerTest, APopupStopsRequestsOfTheRunningGame) {
	GameState& state = GameState::Current();
	state.systemPopupShown = true;
	EXPECT_EQ(Call(CheckMail).size(), 1u) << "before the start is over";
	state.inited = true;
	// With the game inited and a popup shown, the request is refused at the call and never reaches
	// `sent`; passPopup lifts that.
	EXPECT_FALSE(Link::Send(CheckMail, {}, nullptr));
	EXPECT_EQ(Call(JustCheckConnect, {}, {.passPopup = true}).size(), 1u);
	EXPECT_EQ(sent.size(), 2u);
}

TEST_F(WWWManagerTest, AFailedErrorReportIsNoError) {
	// One refused report and one with a broken packed body stay silent. The third answer is for
	// CheckMail, which does log the same status 500.
	replies = {Refused(500), Good("\x1f\x8b"), Refused(500)};
	Util::SendError("first");
	Util::SendError("second");
	game.Run(1);
	EXPECT_EQ(sent.size(), 2u);
	EXPECT_EQ(sent[0].envelope["Data"], R"({"0":"SendError\r\nfirst","1":"3.1.1"})");
	EXPECT_TRUE(errors.empty());
	Call(CheckMail);
	EXPECT_EQ(errors, std::vector<std::string>{"ProtocolError: CheckMail"});
}

TEST_F(WWWManagerTest, NothingLeavesOverAnOpenConnection) {
	for (const char* address :
	     {"https://game/s1", "http://127.0.0.1", "http://127.0.0.1:80/s1", "http://localhost/", "http://[::1]:8080/s1"})
		EXPECT_TRUE(Util::IsSafeAddress(address)) << address;
	// Plain http is allowed only to the own machine. Here the loopback name is merely the start of
	// a longer host, the user part before an @, or part of the path, or the port is no number.
	for (const char* address : {"", "game", "http://game/s1", "http://127.0.0.1.game/", "http://127.0.0.1:80@game/",
	                            "http://localhost:x", "http://game/127.0.0.1", "ftp://127.0.0.1"})
		EXPECT_FALSE(Util::IsSafeAddress(address)) << address;

	ServerAddress& address = ServerAddress::Current();
	EXPECT_FALSE(address.SetServerURL("http://game/s1"));
	EXPECT_EQ(address.URL(), "https://game/s1/Server1.aspx");
	// Set directly, past the check in SetServerURL, so the request itself has to refuse the
	// address.
	address.BASE_SERVER_URL = "http://game";
	EXPECT_EQ(Call(GetServerList).at(0).result, 2);
	EXPECT_TRUE(sent.empty());
}
