/*
 * Pins down the text form of the player's record, whose keys and number forms must stay as they
 * are for stored records to remain readable.
 */
#include "data/user_save_record.h"

#include <gtest/gtest.h>

// The server and older saves know the members by these keys.
TEST(UserSaveRecord, HasTheKeysOfTheServer) {
	UserSaveDataOrgClass record;
	record.no = 100001;
	record.asset[8] = 7;
	record.saveToken = "token";
	record.location = "kr";
	record.server = 22;
	// The last rating: the expected text closes the list right after 1000.
	record.myPvPInfo.rating[12] = 1000;
	record.useNewInventoryDataMode = true;
	record.createDate = "2024-03-01 12:30:05";
	const std::string text = Util::Serialize(record);
	// Some numbers are written as an object with the digits as text under "o", others plainly, and
	// both forms are checked.
	for (const char* part :
	     {R"("0":{"o":"100001"},"1":"")", R"({"o":"7"}],"7":0,"8":[{"o":"0"})", R"("15":{"o":"4"})", R"("31":"token")",
	      R"("34":"kr")", R"("42":{"o":"22"},"43")", R"("45":{"0":[0,0,0)", R"(0,1000],"1":)", R"("46":{"o":"1"})",
	      R"("50":[null,null,null,null,null,null,null,null,null],"51":0)", R"("56":1,"57":"2024-03-01 12:30:05"})"})
		EXPECT_NE(text.find(part), std::string::npos) << part << " in " << text;
	// The way back must give an equal record.
	EXPECT_TRUE(Util::Deserialize<UserSaveDataOrgClass>(text) == record);
}
