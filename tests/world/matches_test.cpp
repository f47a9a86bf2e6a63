/*
 * Tests fights against simulated opponents, with the ratings, ladders, seasons and rewards that
 * come from them. A search opens a match and returns its number and an opponent; the client
 * reports only a win, and a match without one counts as lost after a while. The tests move the
 * server's clock to let matches, days and seasons run out, then compare what different requests
 * tell about the same player. Each test first stores a save, as opponents are chosen by the
 * player's power.
 */
#include "data/mail_record.h"
#include "modes/pvp_requests.h"
#include "modes/season_records.h"
#include "net/heartbeat_records.h"
#include "social/profile_record.h"
#include "social/ranking_records.h"
#include "tests/world/world_test.h"

#include <set>

using enum eServerAPIType;

namespace {

// SaveAs returns the battle power of the team it stored. It is kept so that the tests can measure
// opponents against it.
struct WorldMatches : WorldTest {
	WorldMatches() { power = SaveAs(client, 150); }

	// Asking already opens a match, so each call can cost the player rating if no win follows.
	SearchPvPResultClass Search(ePvPType type) { return Ask(RequestSearchPvPClass{"", type}); }
	// Gives back only the status. A 200 does not mean that the win was counted, so the tests look
	// at the rating as well.
	int Win(int32_t match) {
		return client.Call(SendPvPWin, Util::Serialize(RequestSendPvPWinClass{"", match})).status;
	}
	MyPvPInfoClass Standing() { return Util::Deserialize<MyPvPInfoClass>(client.Call(GetMyPvPInfo).text).value(); }
	int32_t Rating(ePvPType type) { return Standing().rating[size_t(type)]; }
	// Season 0 means the one now running. Any other number asks for a past season, and an unknown
	// one falls back to the present ladder.
	RankingDataClass Page(ePvPType type, int32_t page, int32_t season = 0, int32_t group = 0) {
		RequestRankingClass request;
		request.pvpType = type;
		request.page = page;
		request.seasonCount = season;
		request.serverGroup = group;
		return Util::Deserialize<RankingDataClass>(client.Call(RankingList, Util::Serialize(request)).text).value();
	}
	bool HasReward() { return Util::Deserialize<CheckConnectClass>(client.Call(CheckConnect).text)->isExistPvPReward; }
	size_t Claim() { return Util::Deserialize<MailDataClass>(client.Call(RequestPvPReward).text)->mailList.size(); }

	int64_t power = 0;
};

} // namespace

TEST_F(WorldMatches, OnlyWinsAreTold) {
	EXPECT_EQ(Standing().ranking[1], MyPvPInfoClass::notRanked);
	const int32_t first = Search(ePvPType::Season).pvpNo;
	EXPECT_EQ(Rating(ePvPType::Season), 1'000) << "the match may still be won";
	server.clock.Advance(20);
	// With no win after 20 seconds the match counts as lost, which costs 3 points.
	EXPECT_EQ(Rating(ePvPType::Season), 997);
	EXPECT_EQ(Standing().totalBattleLose, 1);
	server.clock.Advance(300);
	// The win comes after the loss was booked and replaces it: 1'000 + 5 = 1'005, not 997 + 5. It
	// is sent twice, as a client does that got no answer, and must count once.
	EXPECT_EQ(Win(first), 200);
	EXPECT_EQ(Win(first), 200);
	EXPECT_EQ(Rating(ePvPType::Season), 1'005);
	EXPECT_EQ(Standing().totalBattleWin, 1);
	EXPECT_EQ(Standing().totalBattleLose, 0);
	EXPECT_LT(Standing().ranking[1], MyPvPInfoClass::notRanked);

	const int32_t second = Search(ePvPType::Season).pvpNo;
	// One second more than half an hour. The report is still answered with 200, but the loss
	// stands: 1'005 - 3 = 1'002.
	server.clock.Advance(1'801);
	EXPECT_EQ(Win(second), 200);
	EXPECT_EQ(Rating(ePvPType::Season), 1'002) << "too late";

	TestClient other(server, "other device");
	other.Load();
	// A match belongs to the account that searched for it. Another account gets 403, and so does a
	// number that was not given out.
	EXPECT_EQ(other.Call(SendPvPWin, Util::Serialize(RequestSendPvPWinClass{"", second})).status, 403);
	EXPECT_EQ(Win(second + 1), 403);

	const auto log = Ask(RequestBattleLogClass{}).battleLogList;
	ASSERT_EQ(log.size(), 2u);
	// The newest match comes first: 2 is the lost second one, 1 the won first one.
	EXPECT_EQ(log[0].result, 2);
	EXPECT_EQ(log[1].result, 1);
	EXPECT_NE(log[0].userNo, log[1].userNo);
}

TEST_F(WorldMatches, AMatchThatNeverArrivedIsNone) {
	server->faults.faults.push_back({int32_t(SearchPvP), 2, 0, 0, true, true});
	// Otherwise the client would repeat the failed call, and a repeated search could open a match
	// after all.
	client.sendsAgain = false;
	client.Call(SearchPvP, Util::Serialize(RequestSearchPvPClass{"", ePvPType::Normal}));
	server->faults.faults.clear();
	client.Call(JustCheckConnect);
	// Far longer than the 20 seconds after which an open match counts as lost, so a match left
	// behind would show up in the total.
	server.clock.Advance(60);
	EXPECT_EQ(Standing().totalBattleLose, 0);
}

TEST_F(WorldMatches, BringOpponentsThatOneCanBeat) {
	for (const int32_t stage : {30, 150, 900}) {
		SCOPED_TRACE(stage);
		// A copy, because the next line replaces the client that owns it. The new device name
		// gives each stage a player with no matches behind him.
		TestClient::Network network = client.network;
		client = TestClient(network, "device " + std::to_string(stage));
		power = SaveAs(client, stage);
		std::set<int32_t> met;
		for (int i = 0; i < 8; i++) {
			const UserData opponent(Search(ePvPType::Normal).opponent);
			EXPECT_FALSE(opponent.HasUnreadableParts());
			const auto other = double(opponent.Get<UserCharacterData>().GetTotalBattlePower(0));
			EXPECT_GT(other, 0.1 * double(power));
			// The first five opponents must be weaker than the player; after them one may be up to
			// 30 times as strong.
			EXPECT_LT(other, (i < 5 ? 1.0 : 30) * double(power)) << i;
			met.insert(opponent.userSaveData.no);
			// Lets the match count as lost before the next search.
			server.clock.Advance(20);
		}
		EXPECT_GE(met.size(), 6u);
	}
}

// He could store one team and fight with another a moment later.
TEST_F(WorldMatches, AWeakTeamBringsNoWeakOpponents) {
	power = SaveAs(client, 900);
	UserData player{SaveDataClass()};
	Util::MakeSimulatedTeam(player, 5, 900);
	UserCharacterData& heroes = player.Get<UserCharacterData>();
	// Takes all heroes out of their formations, so that the weakest of the purchased ones then
	// stands alone in the first.
	for (UserCharacterInfo& hero : heroes.characterList)
		hero.position = {};
	std::ranges::min(heroes.GetPurchasedCharacterList(), {}, &UserCharacterInfo::GetTotalBattlePower)->position[0] =
	    eUnitPosition::A;
	// Only part 1, the one with the heroes, is filled in. The power from the save before remains
	// the yardstick, and opponents must not follow the weak team down.
	SaveDataClass weak;
	weak.parts[1] = player.ToBundle(1).parts[1];
	EXPECT_EQ(client.Call(SaveUserData, Util::Serialize(weak)).status, 200);
	for (int i = 0; i < 8; i++) {
		const UserData opponent(Search(ePvPType::Normal).opponent);
		const auto other = double(opponent.Get<UserCharacterData>().GetTotalBattlePower(0));
		EXPECT_TRUE(i < 5 || other > 0.1 * double(power)) << i; // the first ones are easy
		server.clock.Advance(20);
	}
}

TEST_F(WorldMatches, AreOpenToTheBracketAndTheNext) {
	const auto status = [&](ePvPType type) {
		return client.Call(SearchPvP, Util::Serialize(RequestSearchPvPClass{"", type})).status;
	};
	using enum ePvPType;
	// The player's bracket is the intermediate one: it and the one above are open, the one below
	// and the one two above are not.
	EXPECT_EQ(status(BeginnerDaily), 403);
	EXPECT_EQ(status(IntermediateDaily), 200);
	EXPECT_EQ(status(ExpertDaily), 200) << "the game can be ahead of its last save";
	EXPECT_EQ(status(MasterDaily), 403);
	EXPECT_EQ(status(WorldBeginnerDaily), 200);
	EXPECT_EQ(status(WorldSeasonPvP), 200);
	// Types that can't be searched for, and numbers outside the enum, are bad requests and get
	// 400, unlike a closed bracket with its 403.
	for (const ePvPType type : {TotalServerPvP, WorldStage, Max, TopPlayerPvP, ePvPType(-1), ePvPType(99)})
		EXPECT_EQ(status(type), 400) << int(type);
	// The world's beginner bracket was open to the same save above, but has closed by now.
	server.clock.Advance(45 * day);
	EXPECT_EQ(status(WorldBeginnerDaily), 403);
}

TEST_F(WorldMatches, LaddersAgreeWithProfiles) {
	// Without a fight the player would not stand on the world ladder that is looked at below.
	Win(Search(ePvPType::WorldSeasonPvP).pvpNo);
	const int32_t group = Standing().worldSeasonPvPserverGroup;
	EXPECT_TRUE(group >= 1 && group <= 4);
	for (int32_t i = 0; i < int32_t(ePvPType::Max); i++) {
		const auto type = ePvPType(i);
		if (type == ePvPType::TotalServerPvP)
			continue;
		SCOPED_TRACE(EnumName(type));
		const RankingDataClass top = Page(type, 0);
		ASSERT_EQ(top.rankingList.size(), 30u);
		EXPECT_GT(top.rankingList[0].rating, top.rankingList[29].rating);
		// Two rows of the page are compared with the profiles of their players. Rating, place and
		// grade must agree, as both are shown to the client.
		for (const size_t row : {size_t(0), size_t(11)}) {
			const RankingInfoClass& shown = top.rankingList[row];
			const auto profile = Util::Deserialize<UserSaveDataOrgClass>(
			                         Ask(RequestUserInfoClass{shown.mainServer, shown.userNo}).parts[0])
			                         .value();
			EXPECT_EQ(profile.nickName, shown.nickName);
			EXPECT_EQ(profile.myPvPInfo.rating[size_t(i)], shown.rating);
			EXPECT_EQ(profile.myPvPInfo.ranking[size_t(i)], shown.ranking);
			EXPECT_EQ(profile.myPvPInfo.grade[size_t(i)], shown.rankGrade);
		}
	}
	const RankingDataClass own = Page(ePvPType::WorldSeasonPvP, 0);
	ASSERT_TRUE(own.myRanking);
	EXPECT_EQ(own.myRanking->rating, 1'005);
	// Places count from 1 and rows from 0, with 30 rows to a page. Place 47 becomes 46, which is
	// row 16 of page 1.
	const int32_t place = own.myRanking->ranking - 1;
	EXPECT_EQ(Page(ePvPType::WorldSeasonPvP, place / 30).rankingList.at(size_t(place % 30)).userNo, client.userNo);
	// The next of the four groups, with 4 going on to 1. The player belongs to one group only and
	// must have no place in another.
	EXPECT_FALSE(Page(ePvPType::WorldSeasonPvP, 0, 0, group % 4 + 1).myRanking);
}

TEST_F(WorldMatches, ASeasonStaysAsItEndedAndIsPaidOnce) {
	Win(Search(ePvPType::IntermediateDaily).pvpNo);
	const auto info = Util::Deserialize<PvPInfoClass>(client.Call(GetPvPInfo).text).value();
	// These lists start with the type whose number is 1, so each index is one less than the type.
	const size_t at = size_t(ePvPType::IntermediateDaily) - 1;
	const int32_t season = *info.seasonCount[at];
	EXPECT_EQ(*info.seasonFinishDate[at], "2025-06-16 00:00:00");
	EXPECT_EQ(*info.seasonFinishDate[0], "2025-06-16 00:00:00") << "weeks begin on Mondays";
	EXPECT_EQ(*info.seasonFinishDate[8], "");
	EXPECT_FALSE(HasReward());

	server.clock.Advance(day);
	// A new season has begun and the rating of 1'005 is back at its start.
	EXPECT_EQ(Rating(ePvPType::IntermediateDaily), 1'000);
	const RankingDataClass past = Page(ePvPType::IntermediateDaily, 0, season);
	ASSERT_TRUE(past.myRanking);
	server.clock.Advance(day);
	// Another day later the old ladder must be the same in each row, although its players have
	// fought on.
	const RankingDataClass later = Page(ePvPType::IntermediateDaily, 0, season);
	EXPECT_TRUE(later == past);
	EXPECT_FALSE(Page(ePvPType::IntermediateDaily, 0).rankingList == past.rankingList);
	EXPECT_TRUE(Page(ePvPType::IntermediateDaily, 0, 99'999).rankingList ==
	            Page(ePvPType::IntermediateDaily, 0).rankingList);

	EXPECT_TRUE(HasReward());
	EXPECT_EQ(Claim(), 1u);
	EXPECT_FALSE(HasReward());
	client.Load(); // the game died before it saved them
	EXPECT_TRUE(HasReward());
	EXPECT_EQ(Claim(), 1u);
	// Only now is the reward settled. A load after this save must not bring it back.
	client.Save({{0, ""}});
	client.Load();
	EXPECT_FALSE(HasReward());
	EXPECT_EQ(Claim(), 0u);
}

TEST_F(WorldMatches, OthersAttackThePlayer) {
	server.clock.Advance(10 * day);
	const auto log = [&] { return Ask(RequestBattleLogClass{"", eBattleLogType::Defence}).battleLogList; };
	const auto attacks = log();
	EXPECT_GE(attacks.size(), 10u);
	EXPECT_LE(attacks.size(), 44u);
	EXPECT_TRUE(std::ranges::is_sorted(attacks, std::greater(), &BattleLogInfoClass::date));
	// The attacks are simulated, yet asking twice must give the same log.
	EXPECT_EQ(log(), attacks);
	server.clock.Advance(90 * day);
	// However many attacks there were in 100 days, the log holds the 50 newest at most.
	EXPECT_EQ(log().size(), 50u);
	// Attacks by others do not count as the player's own defeats.
	EXPECT_EQ(Standing().totalBattleLose, 0);
}

// From the first moment on, and not only after he has looked at a ladder.
TEST_F(WorldMatches, TheBestWearsHisCrownWhenHeSignsIn) {
	const auto placeIn = [](const UserSaveDataOrgClass& record) {
		return record.myPvPInfo.ranking[size_t(ePvPType::WorldStage)];
	};
	const auto signIn = [&](TestClient& player) {
		// Reads the place from the first part of the save that the server sends at sign-in, before
		// the client has asked for a ladder.
		return placeIn(Util::Deserialize<UserSaveDataOrgClass>(player.Load().at(0)).value());
	};
	EXPECT_GT(signIn(client), 10);
	SaveAs(client, 50'000);
	const auto seen = Ask(RequestUserInfoClass{22, client.userNo});
	// The profile that others see and the player's own save must name the same place.
	EXPECT_EQ(placeIn(Util::Deserialize<UserSaveDataOrgClass>(seen.parts[0]).value()), 1);
	EXPECT_EQ(signIn(client), 1);
	TestClient other(server, "other device");
	SaveAs(other, 60'000);
	server.clock.Advance(hour);
	// A stronger player has appeared, so the next sign-in must no longer show the first place.
	EXPECT_EQ(signIn(client), 2);
}

TEST_F(WorldMatches, TopPlayersOfTheDayCanBeWatched) {
	server.clock.Advance(9 * 3'600); // midnight has passed
	const RequestTopPlayersDataClass players =
	    Util::Deserialize<RequestTopPlayersDataClass>(client.Call(RequestTopPlayers).text).value();
	ASSERT_EQ(players.data.size(), 10u);
	// Still the same day, so the list has to be unchanged.
	server.clock.Advance(20 * 3'600);
	EXPECT_TRUE(Util::Deserialize<RequestTopPlayersDataClass>(client.Call(RequestTopPlayers).text) == players);
	RequestTopPlayersDataClass pair;
	// Rows 3 and 4 of the list. The reply must hold their two teams in this order.
	pair.data.assign(players.data.begin() + 3, players.data.begin() + 5);
	const SearchPvPResultClass teams = Ask(pair);
	EXPECT_EQ(UserData(teams.opponent).userSaveData.no, pair.data[0].userNo);
	EXPECT_EQ(UserData(*teams.opponent2).userSaveData.no, pair.data[1].userNo);
	// A pair with an unknown player is not found, whereas a request with one player is malformed.
	pair.data[1].userNo = 5;
	EXPECT_EQ(client.Call(pair.api, Util::Serialize(pair)).status, 404);
	pair.data.pop_back();
	EXPECT_EQ(client.Call(pair.api, Util::Serialize(pair)).status, 400);
}
