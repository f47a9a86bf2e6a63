#include "data/server_prefab_data.h"

#include "engine/game.h"
#include "engine/log.h"
#include "foundation/system_popup.h"
#include "tests/data/stand_in_server.h"

#include <gtest/gtest.h>

namespace {

using Fate = StandInServer::Fate;

struct ServerPrefabDataTest : testing::Test {
	void Load(const std::string& stored = "[]") {
		server.list = stored;
		ServerPrefabData::Instance().Init();
		server.AnswerAll();
	}

	Game game;
	StandInServer server;
};

TEST_F(ServerPrefabDataTest, OneKeyHoldsANumberAndAText) {
	Load(
	    R"([{"0":"Pos","1":1,"2":"3,4"},{"0":"Pos","1":0,"2":7},{"0":"Pos","1":0,"2":8},{"0":"Empty","1":1,"2":null}])");
	EXPECT_EQ(ServerPrefabData::GetInt("Pos"), 7);
	EXPECT_EQ(ServerPrefabData::GetString("Pos"), "3,4");
	EXPECT_EQ(ServerPrefabData::GetString("Empty", "none"), "none");
	EXPECT_EQ(ServerPrefabData::GetInt("Empty", -1), -1);

	ServerPrefabData::SetInt("Pos", 7);
	EXPECT_TRUE(server.waiting.empty()) << "nothing changed";
	ServerPrefabData::SetString("Pos", "\"5\"", false);
	EXPECT_TRUE(server.waiting.empty());
	ServerPrefabData::SetInt("Pos", -1);
	server.AnswerAll();
	EXPECT_EQ(server.list, R"([{"0":"Pos","1":1,"2":"\"5\""},{"0":"Pos","1":0,"2":-1},{"0":"Empty","1":1,"2":null}])");
}

TEST_F(ServerPrefabDataTest, EveryChangeOfABurstArrives) {
	Load();
	for (int i = 1; i <= 100; i++)
		ServerPrefabData::SetInt("n" + std::to_string(i % 10), i);
	EXPECT_EQ(server.waiting.size(), 1u);
	server.Answer();
	EXPECT_EQ(server.waiting.size(), 1u);
	server.Answer();
	EXPECT_TRUE(server.waiting.empty());
	for (int i = 91; i <= 100; i++)
		EXPECT_NE(server.list.find("\"n" + std::to_string(i % 10) + "\",\"1\":0,\"2\":" + std::to_string(i) + "}"),
		          std::string::npos);
}

TEST_F(ServerPrefabDataTest, AFailedSaveIsRepeatedAPeriodLater) {
	Load();
	ServerPrefabData::SetInt("a", 1);
	server.Answer(Fate::Lost);
	EXPECT_TRUE(server.waiting.empty());
	game.Run(4.5f);
	EXPECT_TRUE(server.waiting.empty());
	game.Run(1);
	ASSERT_EQ(server.waiting.size(), 1u);
	server.Answer();
	EXPECT_NE(server.list, "[]");

	server.refuses = true;
	ServerPrefabData::SetInt("a", 2);
	server.refuses = false;
	game.Run(5.5f);
	ASSERT_EQ(server.waiting.size(), 1u);
	server.Answer();
	EXPECT_TRUE(ServerPrefabData::Instance().IsSaved());
}

TEST_F(ServerPrefabDataTest, NothingReplacesAListThatWasNotLoaded) {
	ServerPrefabData::SetInt("new", 1);
	ServerPrefabData::SetInt("old", 3);
	EXPECT_TRUE(server.waiting.empty());
	Log::SetPrinting(false);
	Load(R"([{"0":"old","1":0,"2":2},{"0":"other","1":0,"2":4},{"0":["odd"]}])");
	EXPECT_EQ(ServerPrefabData::GetInt("old"), 3);
	EXPECT_EQ(server.list,
	          R"([{"0":"new","1":0,"2":1},{"0":"old","1":0,"2":3},{"0":"other","1":0,"2":4},{"0":["odd"]}])");
	Log::SetPrinting(true);
}

TEST_F(ServerPrefabDataTest, AFailedLoadShowsAPopupAndSendsNothing) {
	Log::SetPrinting(false);
	std::vector<eSystemPopupType> popups;
	Util::SystemPopupNeeded().Connect(&server, [&](const SystemPopupInfo& info) { popups.push_back(info.popup); });
	for (const char* text : {"", "{", "{}"}) {
		Load(text);
		ServerPrefabData::SetInt("a", int(popups.size()));
		EXPECT_TRUE(server.waiting.empty()) << text;
	}
	EXPECT_EQ(popups, std::vector(3, eSystemPopupType::CriticalError));
	EXPECT_FALSE(ServerPrefabData::Instance().inited);
	Log::SetPrinting(true);
}

} // namespace
