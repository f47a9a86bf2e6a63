/*
 * Compares the JSON of the shared requests with the exact text the server expects, including the
 * members left at their defaults.
 */
#include "net/shared_requests.h"

#include <gtest/gtest.h>

TEST(SharedRequests, AreWrittenAsTheServerKnowsThem) {
	// 5'000'000'000 does not fit into 32 bits and must be written in full.
	EXPECT_EQ(Util::Serialize(RequestIntClass{1, 5'000'000'000}), R"({"0":1,"1":5000000000})");
	EXPECT_EQ(Util::Serialize(RequestStringClass()), R"({"0":""})");
	EXPECT_EQ(Util::Serialize(RequestAccountListClass{Global::PACKAGE, "a", "", eSystemOS::iOS}),
	          R"({"0":"com.quillworks.corvamund","1":"a","2":"","3":1})");
	RequestUserDataClass request;
	request.clientVersion = Global::CLIENT_VERSION;
	EXPECT_EQ(Util::Serialize(request), R"({"0":"","1":"","2":null,"3":{"0":3,"1":1,"2":1,"3":0,"4":0},"4":0,)"
	                                    R"("5":"","6":"","7":"","8":"","9":""})");
}
