/*
 * Checks the player's list of keyed numbers and texts that is kept on the server, with a link that
 * holds each request until the test answers it. The tests put a stored list in place with Load,
 * change values through the static setters and then look at what waits on the link, what was sent,
 * or what the server holds afterwards. Together they pin down when a change may go out: not before
 * a good load, one save at a time, and again after a loss.
 */
#include "data/server_prefab_data.h"

#include "engine/game.h"
#include "engine/log.h"
#include "foundation/system_popup.h"
#include "tests/data/test_link.h"

#include <gtest/gtest.h>

namespace {

using Fate = TestLink::Fate;

struct ServerPrefabDataTest : testing::Test {
	ServerPrefabDataTest() {
		link.client.Load();
		// The link copies this token back into the client before each call it passes on, so the
		// one from loading has to be stored here first.
		LinkState::Current().saveToken = link.client.token;
	}

	void Load(const std::string& stored = "[]") {
		// Just the reading call gets this canned reply; a save still reaches the server behind the
		// link.
		link.replies[eServerAPIType::GetServerPrefabData] = stored;
		ServerPrefabData::Instance().Init();
		link.Answer();
	}

	// The list that is on its way.
	std::string Sent() { return link.waiting.at(0).data; }

	Game game;
	TestLink link;
};

TEST_F(ServerPrefabDataTest, OneKeyHoldsANumberAndAText) {
	Load(
	    R"([{"0":"Pos","1":1,"2":"3,4"},{"0":"Pos","1":0,"2":7},{"0":"Pos","1":0,"2":8},{"0":"Empty","1":1,"2":null}])");
	// A key is told apart by its kind as well, so both entries named Pos live side by side. Of two
	// entries of the same kind the first counts, 7 and not 8, and the second is gone from the list
	// that is sent later.
	EXPECT_EQ(ServerPrefabData::GetInt("Pos"), 7);
	EXPECT_EQ(ServerPrefabData::GetString("Pos"), "3,4");
	EXPECT_EQ(ServerPrefabData::GetString("Empty", "none"), "none");
	EXPECT_EQ(ServerPrefabData::GetInt("Empty", -1), -1);

	ServerPrefabData::SetInt("Pos", 7);
	EXPECT_TRUE(link.waiting.empty()) << "nothing changed";
	// With false the change is kept but starts no save; it travels with the next one, as the text
	// "5" does below.
	ServerPrefabData::SetString("Pos", "\"5\"", false);
	EXPECT_TRUE(link.waiting.empty());
	ServerPrefabData::SetInt("Pos", -1);
	EXPECT_EQ(Sent(), R"([{"0":"Pos","1":1,"2":"\"5\""},{"0":"Pos","1":0,"2":-1},{"0":"Empty","1":1,"2":null}])");
}

TEST_F(ServerPrefabDataTest, EveryChangeOfABurstArrives) {
	Load();
	for (int i = 1; i <= 100; i++)
		ServerPrefabData::SetInt("n" + std::to_string(i % 10), i);
	EXPECT_EQ(link.waiting.size(), 1u);
	link.AnswerAll();
	// The load, the first change, and one save for the 99 changes that came while the first was on
	// its way.
	EXPECT_EQ(std::exchange(link.sent, {}).size(), 3u);
	// The client asks the server directly, past the canned reply, so this is the list that was
	// really saved.
	const std::string stored = link.client.Call(eServerAPIType::GetServerPrefabData).text;
	for (int i = 91; i <= 100; i++)
		EXPECT_NE(stored.find("\"n" + std::to_string(i % 10) + "\",\"1\":0,\"2\":" + std::to_string(i) + "}"),
		          std::string::npos);
}

TEST_F(ServerPrefabDataTest, AFailedSaveIsRepeatedAPeriodLater) {
	Load();
	ServerPrefabData::SetInt("a", 1);
	link.Answer(Fate::Lost);
	EXPECT_TRUE(link.waiting.empty());
	// Nothing at 4.5 s and one request at 5.5 s: the period lies between them.
	game.Run(4.5f);
	EXPECT_TRUE(link.waiting.empty());
	game.Run(1);
	ASSERT_EQ(link.waiting.size(), 1u);
	link.Answer();

	// Now the link does not even take the request. That has to lead to the same repetition as a
	// lost reply.
	link.refuses = true;
	ServerPrefabData::SetInt("a", 2);
	link.refuses = false;
	game.Run(5.5f);
	ASSERT_EQ(link.waiting.size(), 1u);
	link.Answer();
	EXPECT_TRUE(ServerPrefabData::Instance().IsSaved());
}

TEST_F(ServerPrefabDataTest, NothingReplacesAListThatWasNotLoaded) {
	// Values set before the load are kept and win over the stored ones: old stays 3, not 2. An
	// entry that cannot be read is sent back unchanged, so that saving does not delete it.
	ServerPrefabData::SetInt("new", 1);
	ServerPrefabData::SetInt("old", 3);
	EXPECT_TRUE(link.waiting.empty());
	Log::SetPrinting(false);
	Load(R"([{"0":"old","1":0,"2":2},{"0":"other","1":0,"2":4},{"0":["odd"]}])");
	EXPECT_EQ(ServerPrefabData::GetInt("old"), 3);
	EXPECT_EQ(Sent(), R"([{"0":"new","1":0,"2":1},{"0":"old","1":0,"2":3},{"0":"other","1":0,"2":4},{"0":["odd"]}])");
	Log::SetPrinting(true);
}

TEST_F(ServerPrefabDataTest, TheLastActionGoesOutNowAndThen) {
	Load();
	game.clock.MoveByHand(1'800'000'000);
	// A draw of 1 keeps the action on the device, a draw of 0 sends it.
	game.random.Script([](uint64_t) { return 1; });
	Util::SetLastAction("Dungeon");
	EXPECT_TRUE(link.waiting.empty());
	EXPECT_EQ(ServerPrefabData::GetString("LastActionType"), "Dungeon");
	game.random.Script([](uint64_t) { return 0; });
	game.clock.Advance(1);
	Util::SetLastAction("Store");
	EXPECT_NE(Sent().find("Store"), std::string::npos);
}

TEST_F(ServerPrefabDataTest, AFailedLoadShowsAPopupAndSendsNothing) {
	Log::SetPrinting(false);
	std::vector<eSystemPopupType> popups;
	Util::SystemPopupNeeded().Connect(&link, [&](const SystemPopupInfo& info) { popups.push_back(info.popup); });
	// No text, a torn one, and an object in place of the list: each must raise its own popup and
	// keep later changes from being sent.
	for (const char* text : {"", "{", "{}"}) {
		Load(text);
		ServerPrefabData::SetInt("a", int(popups.size()));
		EXPECT_TRUE(link.waiting.empty()) << text;
	}
	EXPECT_EQ(popups, std::vector(3, eSystemPopupType::CriticalError));
	EXPECT_FALSE(ServerPrefabData::Instance().inited);
	Log::SetPrinting(true);
}

} // namespace
