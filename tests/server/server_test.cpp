/*
 * Drives a server within the test's own process and checks what it answers, from the first start
 * over sign-ins, names and damaged input to the control page and the database file. A TestClient
 * keeps the token and the account number between its calls, so a test loads first and then speaks
 * for that account. The server's clock moves only when a test moves it, which makes dates
 * comparable as texts. Starting the server again puts a new one over the same folder, so what is
 * checked afterwards comes from the file.
 */
#include "engine/log.h"
#include "net/account_records.h"
#include "net/heartbeat_records.h"
#include "net/shared_requests.h"
#include "server/control.h"
#include "server/handlers.h"
#include "server/json_text.h"
#include "server/pages.h"
#include "tests/server/test_client.h"

#include <fstream>

using enum eServerAPIType;

namespace {

// Calls that take a single text expect it wrapped in this record.
std::string Text(const std::string& text) {
	return Util::Serialize(RequestStringClass{text});
}

int Status(TestClient& client, eServerAPIType api, const std::string& data = "") {
	return client.Call(api, data).status;
}

} // namespace

// Whatever fails here stops the game's start.
TEST(GameServer, AnswersAFirstStart) {
	TestServer server;
	TestClient client(server);
	EXPECT_EQ(client.Directory("GetServerTime"), "2023-11-14 22:13:20");
	EXPECT_EQ(client.Directory("GetMaintanceInfo"), "0@");
	EXPECT_EQ(client.Directory("GetDownloadURL"), "http://127.0.0.1/files");
	EXPECT_EQ(client.Directory("GetServerListV7"), "1,0,0,0,|20,0,0,0,|21,0,0,0,|22,1,0,0,");
	EXPECT_EQ(client.Directory("GetMainServerURL", "22"), "http://127.0.0.1/s22");
	// A number that is not in the list is answered with this text, not with an error status.
	EXPECT_EQ(client.Directory("GetMainServerURL", "2"), "404");

	RequestCheckConnectClass heartbeat;
	heartbeat.clientVersion = Global::CLIENT_VERSION;
	// The whole text is compared, so a member that is missing, added or moved fails here too.
	EXPECT_EQ(client.Call(CheckConnect, Util::Serialize(heartbeat)).text,
	          R"({"0":0,"1":0,"2":"","3":"","4":"","5":"","6":"","7":{"0":3,"1":1,"2":1,"3":0,"4":0},)"
	          R"("8":{"0":3,"1":1,"2":1,"3":0,"4":0},"9":[],"10":"2023-11-14 22:13:20","11":0,"12":0,"13":"",)"
	          R"("14":0,"15":0,"16":0,"17":1,"18":10,"19":0})");
	// Neither the directory nor the heartbeat makes an account; the load below is the first call
	// that does.
	EXPECT_EQ(client.Call(GetServerAccountList).text, R"({"0":[]})");

	const Bundle bundle = client.Load();
	ASSERT_EQ(bundle.size(), 19u);
	const auto record = *Util::Deserialize<UserSaveDataOrgClass>(bundle.at(0));
	EXPECT_EQ(bundle.at(0), Util::Serialize(record)); // with all of its members
	EXPECT_EQ(record.no, 2250001);
	EXPECT_EQ(record.server, 22);
	EXPECT_EQ(record.portraitIndex, 1);
	// The three values not given here are zero.
	EXPECT_EQ(record.asset, (std::array<int64_t, 9>{300, 5000, 0, 0, 4, 3}));
	EXPECT_EQ(record.myPvPInfo.ranking[12], MyPvPInfoClass::notRanked);
	EXPECT_EQ(record.createDate, "2023-11-14 22:13:20");
	EXPECT_EQ(record.saveToken.size(), 32u);
	// Reads as: a text is empty exactly when its part is none of 0, 6 and 18.
	for (const auto& [part, text] : bundle)
		EXPECT_EQ(text.empty(), part != 0 && part != 6 && part != 18) << part;
	EXPECT_EQ(bundle.at(6), "[]");

	EXPECT_EQ(client.Call(GetServerPrefabData).text, "[]");
	// Now that there is an account, the entry of server 22 has 1 instead of 0 in its fourth field,
	// and a date.
	EXPECT_EQ(client.Directory("GetServerListV7"), "1,0,0,0,|20,0,0,0,|21,0,0,0,|22,1,0,1,2023-11-14 22:13:20");
}

// A handler is in force as long as its object lives: the constructor enters it, and the end of the
// inner block takes it out again. A second one for the same call is refused at once.
TEST(GameServer, TakesHandlersOfOtherLibraries) {
	TestServer server;
	TestClient client(server);
	client.Load();
	const auto answer = [](Request&) { return "news"; };
	{
		const Handler events(GetEventListEx, answer);
		EXPECT_EQ(client.Call(GetEventListEx).text, "news");
		EXPECT_THROW(Handler(GetEventListEx, answer), std::logic_error) << "one of them would never be asked";
	}
	EXPECT_EQ(Status(client, GetEventListEx), 404);
}

TEST(GameServer, KnowsItsCallersByTokenAndId) {
	TestServer server;
	TestClient client(server), other(server, "other");
	// The token is looked at before the handler. RequestPvPReward has none here, but a caller
	// without a token gets 602 for it, and only a known one gets 404.
	EXPECT_EQ(Status(client, CheckMail), 602);
	EXPECT_EQ(Status(client, RequestPvPReward), 602);
	EXPECT_EQ(Status(client, JustCheckConnect), 200);
	client.Load();
	EXPECT_EQ(Status(client, CheckMail), 200);
	EXPECT_EQ(Status(client, RequestPvPReward), 404);

	// A second load replaces the token everywhere but where it does not matter.
	const std::string oldToken = client.token;
	client.Load();
	EXPECT_NE(client.token, oldToken);
	std::swap(client.token, const_cast<std::string&>(oldToken));
	// This call passed above without any token, yet a token that was replaced is refused.
	EXPECT_EQ(Status(client, JustCheckConnect), 602);
	EXPECT_EQ(Status(client, GetServerAccountList), 200);
	EXPECT_EQ(Status(client, RequestSendError, R"({"0":"Error","1":"3.1.1"})"), 200);

	// Neither a stolen token nor a stolen number opens an account.
	other.token = oldToken;
	// After the swap this is the token in force, but it comes with another id and so opens
	// nothing.
	EXPECT_EQ(Status(other, CheckMail), 602);
	// The number belongs to someone else, so the load ignores it and makes a new account with the
	// next number.
	other.userNo = client.userNo;
	other.Load();
	EXPECT_EQ(other.userNo, 2250002);
}

TEST(GameServer, FindsAnAccountThroughItsSignIn) {
	TestServer server;
	TestClient phone(server, "phone"), tablet(server, "tablet");
	phone.Load();
	// An empty sign-in would be shared by everyone who has none.
	EXPECT_EQ(Status(phone, LinkedThisAccount, Text("")), 400);
	EXPECT_EQ(Status(phone, LinkedThisAccount, Text("sign-in")), 200);
	tablet.userSID = "sign-in";
	tablet.Load();
	EXPECT_EQ(tablet.userNo, phone.userNo);

	// The one that was used last comes first; the other can be chosen by its number.
	tablet.userSID = "";
	// With neither a sign-in nor a number the tablet gets an account of its own.
	tablet.userNo = 0;
	tablet.Load();
	EXPECT_NE(tablet.userNo, phone.userNo);
	// No load follows here, so the account in use stays the tablet's own, while the sign-in adds
	// the phone's to the list.
	tablet.userSID = "sign-in";
	const auto list = *Util::Deserialize<ServerAccountListClass>(tablet.Call(GetServerAccountList).text);
	ASSERT_EQ(list.list.size(), 2u);
	EXPECT_EQ(list.list[0].userNo, tablet.userNo);
	EXPECT_EQ(list.list[0].slot, 1);
	EXPECT_EQ(list.list[0].nickname, "Guest" + std::to_string(tablet.userNo));
	tablet.userNo = phone.userNo;
	tablet.Load();
	EXPECT_EQ(tablet.userNo, phone.userNo);
	// Unlike the list above, this one leaves out the account that is in use.
	const auto others = *Util::Deserialize<AccountListClass>(tablet.Call(GetAccountList).text);
	ASSERT_EQ(others.accountList.size(), 1u);
	EXPECT_NE(others.accountList[0].userNo, phone.userNo);
}

TEST(GameServer, GivesANicknameOnce) {
	TestServer server;
	TestClient client(server), other(server, "other");
	// Saves a name and loads again to see what the server made of it. The save succeeds even if
	// the name is refused: the 77 must arrive either way, and the flag comes back true exactly
	// when the account has a name.
	const auto rename = [](TestClient& client, const std::string& nickname) {
		UserSaveDataOrgClass record;
		record.nickName = nickname;
		record.settingNickname = true;
		record.asset[1] = 77;
		EXPECT_EQ(client.Save({{0, Util::Serialize(record)}}), 200);
		const auto saved = *Util::Deserialize<UserSaveDataOrgClass>(client.Load()[0]);
		EXPECT_EQ(saved.asset[1], 77);
		EXPECT_EQ(saved.settingNickname, !saved.nickName.empty());
		return saved.nickName;
	};
	client.Load();
	other.Load();
	// The reply is "0" for a name that can be had and "1" for one that is taken.
	EXPECT_EQ(client.Call(CheckNickName, Text("Émile")).text, "0");
	EXPECT_EQ(rename(client, "Émile"), "Émile");
	// A player's own name does not count as taken, and upper and lower case are the same beyond
	// plain ASCII too.
	EXPECT_EQ(client.Call(CheckNickName, Text("émile")).text, "0");
	EXPECT_EQ(other.Call(CheckNickName, Text("ÉMILE")).text, "1");
	// In turn: taken in another case, a space, a slash, empty, 41 characters long, and two with
	// characters that cannot be seen. The other account has no name yet, so each refusal leaves it
	// empty.
	for (const char* refused :
	     {"émile", "two words", "a/b", "", "12345678901234567890123456789012345678901", "emi\u200Ble", "\u3164"})
		EXPECT_EQ(rename(other, refused), "") << refused;
	EXPECT_EQ(rename(other, "전사-1"), "전사-1");
	// A refusal keeps the earlier name.
	EXPECT_EQ(rename(client, "O'Neill"), "Émile");
	// The accent makes it another name, so the change gives the accented one free for the other
	// player.
	EXPECT_EQ(rename(client, "emile"), "emile");
	EXPECT_EQ(other.Call(CheckNickName, Text("ÉMILE")).text, "0");
}

// A refused body leaves the server as it was.
TEST(GameServer, RefusesDamagedRequests) {
	TestServer server;
	TestClient client(server);
	client.Load();
	const auto send = [&](const std::string& body) { return server->Answer("/s22/Server1.aspx", body).status; };
	// Four bytes with a length stand before the packed text, and the cases below damage one or the
	// other.
	const std::string good = ExtensionMethods::ToZipByte(R"({"Mode":"75","UserID":"device"})");
	EXPECT_EQ(send(good), 200);
	EXPECT_EQ(send(""), 400);
	// Too short even for the length.
	EXPECT_EQ(send(good.substr(0, 3)), 400);
	// The trailer of gzip has eight bytes, so a cut of nine also takes the end of the packed data.
	EXPECT_EQ(send(good.substr(0, good.size() - 9)), 400);
	// The length is changed while the data stays good: its first byte is one too high, then one
	// too low, and then its last byte is set as well.
	std::string lie = good;
	lie[0]++;
	EXPECT_EQ(send(lie), 400);
	lie[0] -= 2;
	EXPECT_EQ(send(lie), 400);
	lie[3] = char(0xFF);
	EXPECT_EQ(send(lie), 400);
	// These 70 MiB of blanks pack into a small body. It is sent once with a length far too small
	// and once with a huge one, and the server must believe neither.
	const std::string endless = Util::Gzip(std::string(70 << 20, ' '));
	EXPECT_EQ(send(std::string("\x10\0\0\0", 4) + endless), 400);
	EXPECT_EQ(send(std::string("\0\0\0\x7F", 4) + endless), 400);
	// Well packed, but the text is no envelope: nothing at all, a list, an unclosed object, an
	// object as the mode, an id of 257 characters, and brackets nested 200 deep.
	for (const std::string& text :
	     {std::string(), std::string("[]"), std::string("{"), R"({"Mode":{"a":1}})" + std::string(),
	      "{\"Mode\":\"75\",\"UserID\":\"" + std::string(257, 'a') + "\"}",
	      "{\"a\":" + std::string(200, '[') + std::string(200, ']') + "}"})
		EXPECT_EQ(send(ExtensionMethods::ToZipByte(text)), 400) << text.substr(0, 20);
	// The body is good in these three, so the path alone is the reason for the refusal.
	EXPECT_EQ(server->Answer("/s2/Server1.aspx", good).status, 404);
	EXPECT_EQ(server->Answer("/s{22/Server1.aspx", good).status, 404);
	EXPECT_EQ(server->Answer("/AccountList.aspx", good).status, 404);

	// Each of these is a number, or nothing.
	const auto with = [&](const std::string& field, const std::string& value) {
		std::map<std::string, std::string> envelope{{"Mode", "5"}, {"UserID", "device"}};
		// MainServer is read by the directory page alone, which needs its own address and mode;
		// the other fields go to the game's page.
		const bool isDirectory = field == "MainServer";
		if (isDirectory)
			envelope["Mode"] = "GetMainServerURL";
		envelope[field] = value;
		return server
		    ->Answer(isDirectory ? "/ExServer.aspx" : "/s22/Server1.aspx",
		             ExtensionMethods::ToZipByte(Util::Serialize(envelope)))
		    .status;
	};
	for (const char* field : {"MainServer", "Mode", "Mode2", "UserNo"}) {
		// Shows first that the field works with a good number, so that the refusals below are due
		// to the value.
		EXPECT_EQ(with(field, field == std::string("Mode") ? "5" : "22"), 200) << field;
		// Even the complete {"o":"22"}, a spelling that saves may use for numbers, is refused in
		// the envelope. The row of nines does not fit into 64 bits.
		for (const char* value : {"{", "{19", "{\"", "{\"o", "{\"o\"", "{\"o\":", "{\"o\":\"22\"}", "{}", "\"", "\"22",
		                          "[", "[22", "\\", "22 ", "22{", "-", "99999999999999999999", "\xFF"})
			EXPECT_EQ(with(field, value), 400) << field << ' ' << value;
	}

	// A part that cannot be read keeps all others out.
	Log::SetPrinting(false);
	const std::string before = client.Load()[7];
	const std::string deep = std::string(101, '[') + std::string(101, ']');
	// Each save also has a good part 7, which must not be kept. Some parts have the wrong kind of
	// value, others lack a key: part 13 needs both "0" and "1". The length given for part 18 keeps
	// the zero byte in the text, which would otherwise end after the first two characters.
	for (const auto& [part, text] : Bundle{{1, "[{\"1\":5}]"},
	                                       {2, "{}"},
	                                       {5, "[1"},
	                                       {8, deep},
	                                       {9, "[]"},
	                                       {10, "7"},
	                                       {13, "[{\"0\":5}]"},
	                                       {15, "[]"},
	                                       {18, std::string("{}\0{", 4)}})
		EXPECT_EQ(client.Save({{7, "[1]"}, {part, text}}), 400) << part;
	EXPECT_EQ(client.Save({{7, "[1]"}, {0, R"({"6":"many"})"}}), 400);
	EXPECT_EQ(client.Save({{7, "[1]"}, {0, R"({"":"many"})"}}), 400);
	Log::SetPrinting(true);
	EXPECT_EQ(client.Load()[7], before);
}

// Whatever a client sends as data, the request is answered or refused, and never a fault of the server.
TEST(GameServer, AnswersOrRefusesAnyData) {
	TestServer server;
	TestClient client(server);
	std::string faults;
	const int log = Log::Listen([&](const Log::Line& line) { faults += line.text; });
	Log::SetPrinting(false);
	// The first number is too large for a 64-bit integer, the second one for a double.
	const std::string number = R"({"0":123456789012345678901234567890,"1":-1e999,"2":1.5})";
	// Also goes through numbers that have no handler, for which 404 is a proper answer.
	for (int api = 0; api <= int(Max); api++) {
		for (const std::string& data :
		     {std::string(), std::string("{"), std::string("null"), std::string("7"), std::string("\"\\ud800\""),
		      std::string("[]"), std::string("{}"), std::string("[null,7,\"a\",[],{}]"), number, '[' + number + ']',
		      std::string(R"({"0":null,"1":null,"2":null,"3":null})"),
		      std::string(R"({"0":[],"1":{},"2":"a","3":[{}]})"),
		      std::string(R"({"0":"a","1":"1","2":{"0":["a",{}]},"3":{"0":7}})"),
		      std::string(R"([{"0":"a","1":99999999999,"2":{}},{"0":{}},{"0":"\u0000"}])")}) {
			// A deletion takes the account along, so each text for DeleteAccount needs a new one.
			// Without these loads the calls would end at the token with 602, which the check below
			// does not allow.
			if (client.token.empty() || api == int(DeleteAccount))
				client.Load();
			const int status = client.Call(eServerAPIType(api), data).status;
			EXPECT_TRUE(status == 200 || status == 400 || status == 404) << api << ' ' << data << ' ' << status;
			if (api == int(DeleteAccount) || api == int(LoadUserData))
				client.token.clear(); // it has another one now
		}
	}
	Log::Unlisten(log);
	Log::SetPrinting(true);
	// After all of this the server still has to give a complete bundle.
	EXPECT_EQ(client.Load().size(), 19u);
}

TEST(GameServer, KeepsTheClientsKeyValueList) {
	TestServer server;
	TestClient client(server);
	client.Load();
	// An entry is known by "0" and "1" together. If a request has the same pair twice, the first
	// one counts: A with 0 stays at 1, not 9. A later request replaces the value, as it does for
	// B, and leaves the other entries alone.
	EXPECT_EQ(
	    Status(client, SetServerPrefabDataOrg,
	           R"([{"0":"A","1":0,"2":1},{"0":"A","1":1,"2":"\uc77c"},{"0":"B","1":0,"2":2},{"0":"A","1":0,"2":9}])"),
	    200);
	EXPECT_EQ(Status(client, SetServerPrefabDataOrg, R"([{"0":"B","1":0,"2":3}])"), 200);
	const std::string list = R"([{"0":"A","1":0,"2":1},{"0":"A","1":1,"2":"\uc77c"},{"0":"B","1":0,"2":3}])";
	EXPECT_EQ(client.Call(GetServerPrefabData).text, list);
	std::string tooMany = "[", comma;
	// Makes 1001 entries; the comma is empty for the first one.
	for (int i = 0; i < 1001; i++, comma = ",")
		tooMany += comma + "{\"0\":\"" + std::to_string(i) + "\",\"1\":0,\"2\":0}";
	EXPECT_EQ(Status(client, SetServerPrefabDataOrg, tooMany + "]"), 400);
	EXPECT_EQ(Status(client, SetServerPrefabDataOrg, R"([{"0":")" + std::string(101, 'a') + R"(","1":0,"2":0}])"), 400);
	EXPECT_EQ(Status(client, SetServerPrefabDataOrg, R"({"0":"A"})"), 400);
	EXPECT_EQ(client.Call(GetServerPrefabData).text, list);
	// Part 12 of a save goes into the same list. There 1001 entries are no reason to refuse the
	// save, but only 1000 are kept.
	EXPECT_EQ(client.Save({{12, tooMany + "]"}}), 200);
	EXPECT_EQ(JsonText::Elements(client.Call(GetServerPrefabData).text).size(), 1000u);
	EXPECT_EQ(Status(client, SetServerPrefabDataOrg, R"([{"0":"B","1":0,"2":4}])"), 200) << "there is room for this";
}

TEST(GameServer, AnswersARepeatWithItsFirstReply) {
	TestServer server;
	TestClient client(server);
	client.Load();
	// The last argument is the number of the request, by which the server knows a repeat.
	const std::string first = client.Send(UpdateADLastRequestDate, "", 5'000'000).text;
	// The reply depends on the clock, so the same text after a jump, forwards or backwards, was
	// remembered and not made anew.
	for (const double jump : {60, 900, -3600}) {
		server.clock.Advance(jump);
		EXPECT_EQ(client.Send(UpdateADLastRequestDate, "", 5'000'000).text, first);
	}
	// With these 999 there are 1000 replies, and that of 5,000,000 is the oldest. Number 1000 then
	// pushes it out: what counts is when a number first came, not how large it is, and a repeat
	// does not make it younger.
	for (int64_t number = 1; number < 1000; number++)
		client.Send(UpdateADLastRequestDate, "", number);
	EXPECT_EQ(client.Send(UpdateADLastRequestDate, "", 5'000'000).text, first) << "it is among the last thousand";
	client.Send(UpdateADLastRequestDate, "", 1000);
	EXPECT_NE(client.Send(UpdateADLastRequestDate, "", 5'000'000).text, first);

	// After a sign-in the client counts anew.
	const std::string second = client.Send(UpdateADLastRequestDate, "", 7'000'000).text;
	// Without this minute a new reply could have the same text as the remembered one.
	server.clock.Advance(60);
	client.Load();
	EXPECT_NE(client.Send(UpdateADLastRequestDate, "", 7'000'000).text, second);

	// Also where the work has taken the account away.
	EXPECT_EQ(client.Send(DeleteAccount, "", 6'000'000).status, 200);
	EXPECT_EQ(client.Send(DeleteAccount, "", 6'000'000).status, 200);
	// A new number is new work, and the token went with the account.
	EXPECT_EQ(client.Send(DeleteAccount, "", 6'000'001).status, 602);
	EXPECT_EQ(client.Call(GetServerAccountList).text, R"({"0":[]})");
	const int32_t deleted = client.userNo;
	client.Load();
	// The number of a deleted account is not given out again.
	EXPECT_EQ(client.userNo, deleted + 1);
}

TEST(GameServer, DoesWhatTheControlPageOrders) {
	TestServer server;
	Control control(*server.server);
	TestClient client(server);
	client.Load();
	// Left open on purpose: each order below adds its members and the closing brace.
	const std::string account = "{\"account\":" + std::to_string(client.userNo);

	EXPECT_EQ(control.Do("clock", R"({"time":"2030-01-01 10:00:00"})").status, 200);
	// The time that was set outlives the server. The first control belongs to the server that is
	// gone, so the new one needs its own.
	server.Start();
	Control page(*server.server);
	EXPECT_EQ(client.Call(GetServerTime).text, "2030-01-01 10:00:00");
	// An empty order gives the clock back to the test's own time.
	EXPECT_EQ(page.Do("clock", "").text, "2023-11-14 22:13:20");

	// Before the work nothing is stored, after it everything is.
	page.Do("fault", R"({"api":6,"status":500})");
	EXPECT_EQ(client.Save({{7, "[1]"}}), 500);
	// The fault was used up by the save, so this load goes through.
	EXPECT_EQ(client.Load()[7], "");
	page.Do("fault", R"({"api":6,"status":500,"after":true})");
	EXPECT_EQ(client.Save({{7, "[2]"}}), 500);
	EXPECT_EQ(client.Load()[7], "[2]");
	// A fault stands before the search for a handler: the first call gets 500, the second one the
	// usual 404.
	page.Do("fault", R"({"api":126,"status":500})");
	EXPECT_EQ(Status(client, RequestPvPReward), 500);
	EXPECT_EQ(Status(client, RequestPvPReward), 404);
	EXPECT_EQ(server->lastRequests.front().api, "RequestPvPReward") << "also one that is not built yet";
	const Handler seasons(GetPvPInfo, [](Request&) { return R"({"0":[1,1,1],"1":["","",""],"2":0})"; });
	// Cuts the lists in the reply down to two entries and leaves the plain number alone.
	page.Do("reply", R"({"api":16,"entries":2})");
	EXPECT_EQ(client.Call(GetPvPInfo).text, R"({"0":[1,1],"1":["",""],"2":0})");

	// A damaged text stands until the client saves the part.
	page.Do("store", account + R"(,"part":1,"text":"[{\"0\":1,\"1\":5}, {"})");
	EXPECT_EQ(client.Load()[1], R"([{"0":1,"1":5}, {)");
	EXPECT_EQ(client.Save({{1, R"([{"0":2}])"}}), 200);
	EXPECT_EQ(client.Load()[1], R"([{"0":2}])");
	// A text that can be read is merged with the save, so entry 1 stays; the damaged one above was
	// replaced as a whole.
	page.Do("store", account + R"(,"part":1,"text":"[{\"0\":1},{\"0\":3}]"})");
	EXPECT_EQ(client.Save({{1, R"([{"0":3,"1":4}])"}}), 200);
	EXPECT_EQ(client.Load()[1], R"([{"0":1},{"0":3,"1":4}])");
	// With a key instead of a part, the text goes into the client's key-value list.
	page.Do("store", account + R"(,"key":"ShoesData","text":"{"})");
	EXPECT_EQ(client.Call(GetServerPrefabData).text, R"([{"0":"ShoesData","1":1,"2":"{"}])");

	page.Do("message", R"({"popup":3,"id":9,"content":"Hello","latestVersion":"3.2.0"})");
	const auto heartbeat = [&] { return *Util::Deserialize<CheckConnectClass>(client.Call(CheckConnect).text); };
	EXPECT_EQ(heartbeat().systemPopup, eSystemPopupType::Notice);
	EXPECT_EQ(heartbeat().serverVersion.ToVersion(), "3.2.0");
	page.Do("block", account + R"(,"on":true,"end":"2023-11-15 00:00:00"})");
	// The message from above still stands, but a block goes before it.
	EXPECT_EQ(heartbeat().systemPopup, eSystemPopupType::Block);
	EXPECT_EQ(heartbeat().releaseBlockDate, "2023-11-15 00:00:00");
	EXPECT_EQ(Status(client, CheckMail), 601);
	// Two hours after 22:13:20 it is 00:13:20 on the next day, past the end of the block, which
	// needs no order to be lifted.
	server.clock.Advance(7200);
	EXPECT_EQ(Status(client, CheckMail), 200);
	// Without an end the date is empty and the block stays until an order without "on" lifts it.
	page.Do("block", account + R"(,"on":true})");
	EXPECT_EQ(heartbeat().releaseBlockDate, "");
	EXPECT_EQ(Status(client, SaveUserData, "{}"), 601);
	page.Do("block", account + "}");
	EXPECT_EQ(Status(client, SaveUserData, "{}"), 200);
	// No data at all is refused, while an empty object is a save without parts.
	EXPECT_EQ(Status(client, SaveUserData), 400);
	page.Do("maintenance", R"({"on":true,"end":"2024-01-01 00:00:00"})");
	EXPECT_EQ(client.Directory("GetMaintanceInfo"), "1@2024-01-01 00:00:00");
	// During maintenance the end takes the place of the whole list.
	EXPECT_EQ(client.Directory("GetServerListV7"), "@2024-01-01 00:00:00");

	EXPECT_EQ(page.Do("account", "{\"copy\":" + std::to_string(client.userNo) + "}").text,
	          "2250001 22 Guest2250001\n2250002 22 Guest2250002\n");
	// The copy can be loaded by the same client through its number, and has the parts of the first
	// account.
	client.userNo++;
	EXPECT_EQ(client.Load()[7], "[2]");
	EXPECT_EQ(page.Do("account", R"({"remove":2250001})").text, "2250002 22 Guest2250002\n");
	EXPECT_EQ(page.Do("mail", R"({"account":2250001})").status, 404);
	EXPECT_EQ(page.Do("mail", "{").status, 400);
	// The page still shows the call that the block refused.
	EXPECT_NE(page.Page().find("<td>CheckMail<td>2250001<td>0<td>601"), std::string::npos);
}

TEST(GameServer, HasItsPagesInTheReadersLanguage) {
	// A language without texts of its own falls back to English, while an unknown page gives an
	// empty text.
	const std::pair<const char*, const char*> texts[] = {{"German", "<p>Es gibt nichts Neues."},
	                                                     {"Korean", "<p>새로운 소식이 없습니다."},
	                                                     {"English", "<p>There is nothing new."},
	                                                     {"Klingon", "<p>There is nothing new."}};
	for (const auto& [language, text] : texts)
		EXPECT_NE(InfoPage("/PatchEx/", language).find(text), std::string::npos) << language;
	EXPECT_EQ(InfoPage("/other/", "German"), "");
}

TEST(GameServer, NeverReplacesAccountsThatItCannotRead) {
	TestServer server;
	TestClient client(server);
	client.Load();
	const auto file = server.folder.path / "game.db";
	// The server starts on the 15th, 16th, 17th and 18th. Copies are named after the day, and only
	// the newest three stay.
	for (int day = 0; day < 4; day++) {
		server.clock.Advance(86400);
		server.Start();
	}
	std::vector<std::string> copies;
	for (const auto& entry : std::filesystem::directory_iterator(server.folder.path))
		if (entry.path().filename().string().starts_with("copy"))
			copies.push_back(entry.path().filename());
	// A directory has no fixed order; sorted by name, these dates also run from old to new, so the
	// last one is the newest.
	std::ranges::sort(copies);
	EXPECT_EQ(copies, (std::vector<std::string>{"copy-2023-11-16.db", "copy-2023-11-17.db", "copy-2023-11-18.db"}));

	// The server has to let go of the file before the test changes it.
	server.server.reset();
	// An empty file must not pass for a new database, or the player would begin again without
	// accounts.
	std::filesystem::resize_file(file, 0);
	EXPECT_THROW(server.Start(), std::runtime_error);
	std::ofstream(file) << std::string(5000, 'x');
	EXPECT_THROW(server.Start(), std::runtime_error);
	// The failed start has left the file as it was, so something might still be saved from it.
	EXPECT_EQ(std::filesystem::file_size(file), 5000u);
	// A copy is a whole database: put in the place of the damaged file, it is enough to start
	// from.
	std::filesystem::copy_file(server.folder.path / copies.back(), file,
	                           std::filesystem::copy_options::overwrite_existing);
	server.Start();
	const int32_t number = client.userNo;
	client.Load();
	EXPECT_EQ(client.userNo, number);
}
