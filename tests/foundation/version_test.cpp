/*
 * Compares a client of version 3.1.1 with the latest one. The first number that differs decides:
 * 2.9.9 is Ok although its second number is higher, and a newer version gives a different answer
 * for each place.
 */
#include "foundation/version.h"

#include <gtest/gtest.h>

TEST(Version, TellsWhatAnOldClientHasToDo) {
	const Version client{3, 1, 1};
	EXPECT_EQ(client.ToVersion(), "3.1.1");
	const std::pair<Version, eVersionCompareResultType> cases[] = {
	    {{3, 1, 1}, eVersionCompareResultType::Ok},
	    {{3, 1, 2}, eVersionCompareResultType::ShallYouDownload},
	    {{3, 2, 0}, eVersionCompareResultType::HaveToDownload},
	    {{4, 0, 0}, eVersionCompareResultType::Change},
	    {{2, 9, 9}, eVersionCompareResultType::Ok},
	    {{3, 0, 9}, eVersionCompareResultType::Ok},
	};
	for (const auto& [latest, result] : cases)
		EXPECT_EQ(client.CompareVersion(latest), result) << latest.ToVersion();
}
