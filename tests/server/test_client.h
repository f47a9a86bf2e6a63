/*
 * Lets a test play both ends of the connection: a game server on a folder of its own, and a client
 * that packs requests as the game does. A request goes from Call through Send to the network
 * function, which may lead straight into a TestServer or be one that loses replies. Between
 * requests the client keeps its number, token and player number. Load fetches the last two, so it
 * comes before a Save that needs them.
 */
#pragma once

#include "data/user_save_record.h"
#include "engine/clock.h"
#include "foundation/packed_text.h"
#include "foundation/record.h"
#include "net/envelope.h"
#include "server/game_server.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <string>

// A folder of its own for a test, in memory where the machine has such a place.
class TestFolder {
public:
	TestFolder() {
		const std::filesystem::path memory = "/dev/shm";
		const auto place = exists(memory) ? memory : std::filesystem::temp_directory_path();
		// mkdtemp writes over the six X's in place, so the name has to be a string that can be
		// changed.
		std::string name = (place / "tamberlo-XXXXXX").string();
		path = mkdtemp(name.data());
	}
	~TestFolder() { std::filesystem::remove_all(path); }

	std::filesystem::path path;
};

// A server in the test's own process, whose time the test moves.
class TestServer {
public:
	TestServer() {
		clock.MoveByHand(1'700'000'000);
		Start();
	}
	// The old server is gone before the new one opens the folder. Calling this again is a restart
	// that keeps the files, the clock and the run of random numbers.
	void Start() {
		server.reset();
		server.emplace(folder.path, clock, [this] { return uint32_t(chance()); });
	}
	GameServer* operator->() { return &*server; }

	// Members go in reverse order: the server ends before the random numbers it draws from, and
	// the folder is removed last.
	TestFolder folder;
	Clock clock;
	std::mt19937 chance{7};
	std::optional<GameServer> server;
};

using Bundle = std::map<int32_t, std::string>;

// What the game does below its transport: it packs the envelope and counts its requests.
class TestClient {
public:
	using Network = std::function<ServerReply(const std::string& path, const std::string& body)>;

	explicit TestClient(Network network, std::string userID = "device") : network(network), userID(userID) {}
	// The server is looked up at each request, so the client stays usable after a Start. The
	// TestServer must outlive it.
	explicit TestClient(TestServer& server, std::string userID = "device")
	    : TestClient([&server](const std::string& path, const std::string& body) { return server->Answer(path, body); },
	                 userID) {}

	// The next number depends on how the request ended. A reply that came only at the second
	// sending counts as answered.
	ServerReply Call(eServerAPIType api, const std::string& data = "") {
		const ServerReply reply = Send(api, data, number);
		number += reply.status == 200 && !reply.lost ? Util::stepAfterAnswer : Util::stepAfterLoss;
		return reply;
	}

	ServerReply Send(eServerAPIType api, const std::string& data, int64_t mode2) {
		std::map<std::string, std::string> envelope{{"Mode", std::to_string(int(api))},
		                                            {"UserID", userID},
		                                            {"UserSID", userSID},
		                                            {"Server", "0"},
		                                            {"UserNo", std::to_string(userNo)},
		                                            {"Mode2", std::to_string(mode2)},
		                                            {"Data", data}};
		if (!token.empty())
			envelope["SaveToken"] = token;
		const std::string path = "/s" + std::to_string(mainServer) + "/Server1.aspx";
		const std::string body = ExtensionMethods::ToZipByte(Util::Serialize(envelope));
		ServerReply reply = network(path, body);
		// The very same bytes go out again, with the same Mode2, and so the same request number.
		if (reply.lost && sendsAgain)
			reply = network(path, body);
		// Stays set once a reply is lost for good, whatever succeeds later.
		missedReply |= reply.lost;
		return reply;
	}

	std::string Directory(const std::string& mode, const std::string& chosenServer = "") {
		const std::map<std::string, std::string> envelope{
		    {"Mode", mode}, {"MainServer", chosenServer}, {"UserID", userID}, {"UserSID", userSID}};
		const ServerReply reply = network("/ExServer.aspx", ExtensionMethods::ToZipByte(Util::Serialize(envelope)));
		return reply.status == 200 ? reply.text : std::to_string(reply.status);
	}

	Bundle Load() {
		// The request for a load goes out without a SaveToken.
		token.clear();
		const ServerReply reply = Call(eServerAPIType::LoadUserData);
		EXPECT_EQ(reply.status, 200);
		Bundle bundle = Util::Deserialize<Bundle>(reply.text).value_or(Bundle());
		const auto record = Util::Deserialize<UserSaveDataOrgClass>(bundle[0]).value_or(UserSaveDataOrgClass());
		token = record.saveToken;
		userNo = record.no;
		return bundle;
	}

	// The connection is checked, then the bundle is built. It may wait behind other requests before it goes out.
	int Save(const Bundle& bundle, const std::function<void()>& others = {}) {
		// Kept before Call moves the number on. The save goes out as check + 1, for example ...001
		// after a check with ...000, even if others has sent requests in between.
		const int64_t check = number;
		if (const ServerReply reply = Call(eServerAPIType::JustCheckConnect); reply.status != 200 || reply.lost)
			return reply.status;
		// Packed before others runs, so what that does to the bundle no longer gets into this
		// save.
		const std::string text = Util::Serialize(bundle);
		if (others)
			others();
		return Send(eServerAPIType::SaveUserData, text, check + 1).status;
	}

	Network network;
	bool sendsAgain = true; // a request whose reply was lost
	bool missedReply = false;
	std::string userID;
	std::string userSID;
	std::string token;
	int32_t mainServer = 22;
	int32_t userNo = 0;
	// A million times the second at which the clock of TestServer begins.
	int64_t number = 1'700'000'000'000'000;
};
