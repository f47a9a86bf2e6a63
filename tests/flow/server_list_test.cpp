/*
 * Reads server lists from text, sorts them and picks a server for new players and for those whose
 * server is gone. Entries are parted by bars and their fields by commas, while a text that begins
 * with @ carries the end of a maintenance instead.
 */
#include "flow/server_list.h"

#include "engine/game.h"

#include <gtest/gtest.h>

#include <set>

class ServerListTest : public testing::Test {
protected:
	std::vector<int32_t> Sorted(const char* text) {
		std::vector<MainServerInfo> servers = Util::ReadServerList(text).servers;
		Util::SortServers(servers);
		std::vector<int32_t> numbers;
		for (const MainServerInfo& server : servers)
			numbers.push_back(server.serverNo);
		return numbers;
	}
	std::set<int32_t> FirstChoices(const char* text) {
		std::set<int32_t> choices;
		// The choice may be random, so it is repeated. With three equally likely servers, fifty
		// draws would miss one less than once in a hundred million runs.
		for (int i = 0; i < 50; i++) {
			std::vector<MainServerInfo> servers = Util::ReadServerList(text).servers;
			Util::SortServers(servers);
			choices.insert(Util::ChooseFirstServer(servers));
		}
		return choices;
	}

	Game game;
};

TEST_F(ServerListTest, ReadsServersAndMaintenance) {
	// The second field marks a new server and the third an event server; the account count and
	// last login follow.
	const ServerListReply list = Util::ReadServerList("1,0,1,3,2030-01-02 03:04:05|22,1,0,0,#more");
	ASSERT_EQ(list.servers.size(), 2u);
	EXPECT_TRUE(list.servers[0].isEventServer);
	EXPECT_EQ(list.servers[0].accountCount, 3);
	EXPECT_EQ(list.servers[0].lastLoginDate, "2030-01-02 03:04:05");
	EXPECT_TRUE(list.servers[1].isNewServer);
	EXPECT_EQ(Util::ReadServerList("@2030-01-02 03:04:05").maintenanceEnd, "2030-01-02 03:04:05");
	// A faulty entry throws and spoils the whole list, even when a good one precedes it.
	for (const char* broken : {"", "1,0", "x,0,0,0,", "1,0,0,0,|"})
		EXPECT_ANY_THROW(Util::ReadServerList(broken)) << broken;
}

TEST_F(ServerListTest, TheServerUsedLastComesFirst) {
	using Order = std::vector<int32_t>;
	// A login date outweighs accounts: server 2 has nine but no date, so it comes last.
	EXPECT_EQ(Sorted("1,0,0,1,2030-01-01 00:00:00|2,0,0,9,|3,0,0,1,2030-01-02 00:00:00"), (Order{3, 1, 2}));
	// Without dates, accounts come first and then the higher number.
	EXPECT_EQ(Sorted("1,0,0,0,|20,0,0,0,|7,0,0,2,"), (Order{7, 20, 1}));
}

TEST_F(ServerListTest, ANewPlayerGetsTheNewServerOrAnyOfTheListed) {
	EXPECT_EQ(FirstChoices("1,0,0,0,|22,1,0,0,"), (std::set<int32_t>{22}));
	EXPECT_EQ(FirstChoices("1,0,0,0,|20,0,0,0,|22,0,0,0,"), (std::set<int32_t>{1, 20, 22}));
}

TEST_F(ServerListTest, PlayersOfAGoneServerFollowIt) {
	const auto servers = Util::ReadServerList("1,0,0,0,|22,1,0,0,").servers;
	// Server 22 is new but is passed over here.
	EXPECT_EQ(Util::ChooseInsteadOf(7, servers), 1);
	EXPECT_EQ(Util::ChooseInsteadOf(1, servers), 1);
	EXPECT_TRUE(Util::IsListed(Util::ChooseInsteadOf(18, servers), servers));
	EXPECT_EQ(Util::GetMovedServer(16), 20);
	EXPECT_EQ(Util::GetMovedServer(21), 21);
}
