#include "net/account_records.h"
#include "net/heartbeat_records.h"

#include <gtest/gtest.h>

// Other servers know the members by these keys, and some of them list mails that no client reads.
TEST(HeartbeatRecords, HaveTheKeysOfTheServer) {
	CheckConnectClass reply;
	reply.researchConfirmed = true;
	reply.saveTimeDelay = 10;
	EXPECT_EQ(Util::Serialize(reply),
	          R"({"0":0,"1":0,"2":"","3":"","4":"","5":"","6":"","7":{"0":0,"1":0,"2":0,"3":0,"4":0},)"
	          R"("8":{"0":0,"1":0,"2":0,"3":0,"4":0},"9":[],"10":"","11":0,"12":0,"13":"","14":0,"15":0,"16":0,"17":1,)"
	          R"("18":10,"19":0})");
	const auto read = Util::Deserialize<CheckConnectClass>(R"({"9":[{"0":"Mail","1":[{"0":1}]}],"16":5})");
	EXPECT_EQ(read->lastSoldAuctionNo, 5);
}

TEST(AccountRecords, CountTheirKeysFromOne) {
	EXPECT_EQ(Util::Serialize(AccountListClass{{{7, "A", 1, "[]"}}}), R"({"1":[{"1":7,"2":"A","3":1,"4":"[]"}]})");
}
