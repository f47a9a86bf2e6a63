/*
 * Saves a rating of 1,000 for one player, then asks for both ranking lists and checks each row of
 * the first page against the save data of the player it names. After that it looks the player up
 * by the place the server reports for him, and asks for pages far behind the end.
 */
#include "data/user_save_record.h"
#include "engine/game.h"
#include "social/profile_record.h"
#include "social/ranking_records.h"
#include "tests/server/test_client.h"

#include <set>

using enum eServerAPIType;

TEST(WorldRankings, ShowWhoCameHowFar) {
	Game game;
	TestServer server;
	TestClient client(server);
	auto record = Util::Deserialize<UserSaveDataOrgClass>(client.Load()[0]).value();
	record.rs[0] = 1'000;
	ASSERT_EQ(client.Save({{0, Util::Serialize(record)}}), 200);

	for (const eServerAPIType api : {StageClearRankingList, RankingList}) {
		RequestRankingClass request;
		request.pvpType = ePvPType::WorldStage;
		const auto ask = [&](int32_t page) {
			request.page = page;
			return Util::Deserialize<RankingDataClass>(client.Call(api, Util::Serialize(request)).text).value();
		};
		const RankingDataClass top = ask(0);
		ASSERT_EQ(top.rankingList.size(), 30u);
		std::set<int32_t> servers;
		for (size_t i = 0; i < 30; i++) {
			const RankingInfoClass& row = top.rankingList[i];
			EXPECT_EQ(row.ranking, int32_t(i) + 1);
			// For i = 0 the check stops at the first operand; i - 1 would wrap around, as size_t
			// has no sign.
			EXPECT_TRUE(i == 0 || row.rating <= top.rankingList[i - 1].rating);
			servers.insert(row.mainServer);
			const auto bundle = Util::Deserialize<SaveDataClass>(
			    client.Call(GetUserInfo, Util::Serialize(RequestUserInfoClass{row.mainServer, row.userNo})).text);
			const auto profile = Util::Deserialize<UserSaveDataOrgClass>(bundle->parts[0]).value();
			EXPECT_EQ(profile.nickName, row.nickName);
			EXPECT_EQ(profile.rs[0], row.rating);
			EXPECT_EQ(profile.portraitIndex, row.portraitIndex);
		}
		EXPECT_EQ(servers.size(), api == RankingList ? 4u : 1u);

		ASSERT_TRUE(top.myRanking);
		EXPECT_EQ(top.myRanking->rating, 1'000);
		// Places count from 1, pages and rows from 0: place 31 becomes 30, so page 1, row 0.
		const int32_t place = top.myRanking->ranking - 1;
		EXPECT_EQ(ask(place / 30).rankingList.at(size_t(place % 30)).userNo, client.userNo);
		EXPECT_TRUE(ask(100'000).rankingList.empty());
		// 30 rows times this page overflow an int32_t, and still the list has to be empty.
		EXPECT_TRUE(ask(INT32_MAX).rankingList.empty());
	}
}
