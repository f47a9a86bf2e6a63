/*
 * Moves the clock of a test server forward and back and checks that guild, offers, dates, standing
 * and rewards survive it, and that the world goes on afterwards. ClockTest saves a player at stage
 * 600 and wraps the requests the tests share. LookAround sends a round of them and saves, so that
 * a wrong time gets its chance to leave traces in what the server keeps. Advance is relative: a
 * test that sets the clock wrong has to take its own jump back, and where a restart matters, Start
 * follows the jump.
 */
#include "auction/auction_records.h"
#include "data/event_record.h"
#include "guild/guild_requests.h"
#include "items/item_info.h"
#include "items/random_items.h"
#include "modes/pvp_requests.h"
#include "net/heartbeat_records.h"
#include "social/chat_requests.h"
#include "tests/world/world_test.h"

namespace {

struct ClockTest : WorldTest {
	ClockTest() { SaveAs(client, 600); }

	std::string Now() { return Util::ToTimeText(server->Now()); }
	UserGuildInfoClass Guild() { return Ask(RequestGuildInfoClass()); }
	SafeList<ChatInfo> Chat() {
		RequestChatListClass request;
		request.communityLang = "EN";
		return Ask(request).chatList;
	}
	SafeList<EventInfoClass> Events() {
		return Util::Deserialize<EventDataClass>(client.Call(eServerAPIType::GetEventListEx).text)->eventInfoList;
	}
	SafeList<BattleLogInfoClass> Attacks() {
		return Ask(RequestBattleLogClass{"", eBattleLogType::Defence}).battleLogList;
	}
	SafeList<AuctionInfoClass> Offers(bool own) {
		return Ask(RequestAuctionDataClass{0, own, 0, {}, {}, 0}).auctionDataList;
	}
	CheckConnectClass Beat() {
		return Util::Deserialize<CheckConnectClass>(client.Call(eServerAPIType::CheckConnect).text).value();
	}
	MyPvPInfoClass Standing() {
		return Util::Deserialize<MyPvPInfoClass>(client.Call(eServerAPIType::GetMyPvPInfo).text).value();
	}
	UserSaveDataOrgClass Record() { return Util::Deserialize<UserSaveDataOrgClass>(client.Load().at(0)).value(); }
	// A failed ASSERT leaves just this helper, so the test that called it goes on.
	void Save() { ASSERT_EQ(client.Save({{0, ""}}), 200); }
	void FoundGuild() {
		RequestCreateGuildClass founding;
		founding.guildName = "MyGuild";
		founding.guildMark = 1;
		ASSERT_EQ(Status(founding), 200);
		Save();
	}
	void Offer(int32_t price) {
		RequestAddAuctionDataClass offer;
		offer.itemData = Util::Serialize(ItemData::GetRandomJewel(random, eItemQuality::S).ToRecord());
		offer.durationHour = 72;
		offer.assetAmount = price;
		ASSERT_EQ(Ask(offer).result, eAddAuctionResultType::AddSuccess);
	}
	// All that a player looks at.
	void LookAround() {
		Beat();
		Guild();
		Chat();
		Events();
		Attacks();
		Offers(false);
		client.Call(eServerAPIType::RequestClaimMySoldAuctionProfit);
		// Summed over all calls, so that an offer handed back twice would show up in the total.
		returned +=
		    Util::Deserialize<MyAuctionReturnItemClass>(client.Call(eServerAPIType::RequestReturnMyAuctionItem).text)
		        ->items.size();
		Save();
	}
	// One start with such a clock, then one with a right one.
	void ExpectSameGuildAfterBeingBehind(int days) {
		const int32_t guild = Guild().guildNo;
		for (const int way : {-days, days}) {
			// With 9, the first start is 9 days back plus 60 s, the second 120 s after the time at
			// which the method was called.
			server.clock.Advance(way * day + 60);
			server.Start();
			LookAround();
		}
		EXPECT_EQ(Guild().guildNo, guild);
	}

	Random random{3};
	size_t returned = 0; // of his offers
};

struct WrongClock : ClockTest, testing::WithParamInterface<int> {};

struct FirstDay : ClockTest, testing::WithParamInterface<int> {};

// How many days the clock is wrong by, one start after the other.
struct WrongStarts : ClockTest, testing::WithParamInterface<std::vector<int>> {};

} // namespace

TEST_P(WrongClock, LeavesNothingBehind) {
	const double ahead = GetParam() * day;
	FoundGuild();
	Offer(800'000);
	LookAround();
	server.clock.Advance(day);
	LookAround();
	const UserGuildInfoClass guild = Guild();

	server.clock.Advance(ahead);
	server.Start();
	client.Load();
	LookAround();
	Offer(700'000);
	LookAround();
	// Takes the jump back and adds an hour: with 8, the clock has gone 1 + 8 days and now stands
	// at 1 day and 1 hour.
	server.clock.Advance(hour - ahead);
	server.Start();
	client.Load();

	EXPECT_EQ(Guild().guildNo, guild.guildNo);
	EXPECT_EQ(Guild().guildMasterNo, client.userNo);
	for (const GuildUserInfo& member : Guild().guildMemerList)
		EXPECT_FALSE(member.userNickName.empty());
	// These numbers are the base for the checks three hours later. If chat, events or offers were
	// still waiting for a time that lies ahead, no higher number would come.
	const int32_t lastLine = Chat().back().chatNo, lastEvent = Events().back().eventNo;
	const int32_t lastOffer = Beat().lastAuctionNo;
	for (const ChatInfo& line : Chat())
		EXPECT_LE(line.date, Now());
	// The first offer runs for 72 hours and is one day old at the jump. A jump of 1 day makes it
	// two days old, so both offers stay; one of 8 or 365 days ends it and LookAround takes it
	// back, which leaves the second. A clock that is behind ends neither.
	EXPECT_EQ(Offers(true).size(), GetParam() < 3 ? 2u : 1u);
	server.clock.Advance(3 * hour);
	EXPECT_GT(Chat().back().chatNo, lastLine);
	EXPECT_GT(Events().back().eventNo, lastEvent);
	EXPECT_GT(Beat().lastAuctionNo, lastOffer);
	const auto offers = Offers(false);
	EXPECT_EQ(offers.size(), 20u);
	// 336 hours are 14 days; an end counted from a clock 365 days ahead would lie far beyond that.
	for (const AuctionInfoClass& offer : offers)
		EXPECT_LE(Util::GetDiffSec(offer.endTime, Now()), 336 * 3'600);

	const std::string lastAttack = Attacks().front().date;
	EXPECT_LE(lastAttack, Now());
	// Four days are longer than the 72 hours of an offer, so both have ended by the next look and
	// have come back once each.
	server.clock.Advance(4 * day);
	LookAround();
	EXPECT_GT(Attacks().front().date, lastAttack);
	EXPECT_TRUE(Offers(true).empty());
	EXPECT_EQ(returned, 2u);
}

TEST_F(ClockTest, AheadForAWhileKeepsNobodyOutOfGuilds) {
	constexpr double ahead = 8 * day;
	const auto join = [&] {
		const auto guilds = Ask(RequestGuildListClass{"", eSupportLanguage::English}).guildList;
		const auto open = std::ranges::find(guilds, false, &GuildListInfoClass::guildManualJoin);
		return Ask(RequestGuildJoinClass{"", open->no}).result;
	};
	ASSERT_EQ(join(), eRequestGuildJoinResult::SuccessJoinImmediately);
	Save();
	server.clock.Advance(ahead);
	ASSERT_EQ(Status(RequestLeaveGuild()), 200);
	Save();
	// He left at a time that now lies eight days ahead. He still has to wait, but one day is
	// enough, not the nine it would take to get a day past that time. The server runs on through
	// both jumps, without a new start.
	server.clock.Advance(-ahead);
	client.Load();
	EXPECT_EQ(join(), eRequestGuildJoinResult::Error);
	server.clock.Advance(day);
	EXPECT_EQ(join(), eRequestGuildJoinResult::SuccessJoinImmediately);
}

// 20'000 days are 1'728'000'000 s, so a clock that began at 1'750'000'000 falls back to 1970 but
// stays above zero.
INSTANTIATE_TEST_SUITE_P(ByDays, WrongClock, testing::Values(1, 8, 365, -8, -20'000));

TEST_F(ClockTest, MayHaveBeenAheadWhenEverythingBegan) {
	LookAround();
	server.clock.Advance(-365 * day);
	server.Start();
	LookAround();
	// The server must not hold on to the later date it has seen; its time is that of the clock
	// again.
	EXPECT_EQ(Now(), Util::ToTimeText(server->ClockTime()));
}

TEST_P(FirstDay, IsNotLostByAClockThatIsBehind) {
	server.clock.Advance(hour);
	FoundGuild();
	ExpectSameGuildAfterBeingBehind(GetParam());
}

INSTANTIATE_TEST_SUITE_P(ByDays, FirstDay, testing::Values(9, 20'000));

// A clock without a battery shows the same time at each start.
TEST_F(ClockTest, MayBeBehindAtTheFirstStartAndAgain) {
	LookAround();
	server.clock.Advance(365 * day);
	FoundGuild();
	for (int i = 0; i < 5; i++) {
		server.clock.Advance(day);
		LookAround();
	}
	// 365 + 5 = 370 days, so the clock is back at one minute after the first LookAround.
	ExpectSameGuildAfterBeingBehind(370);
}

// After how many days he has played; then the clock is behind by nine.
struct Breaks : ClockTest, testing::WithParamInterface<std::vector<int>> {};

TEST_P(Breaks, AreNoProofOfAWrongClock) {
	FoundGuild();
	for (const int days : GetParam()) {
		server.clock.Advance(days * day);
		LookAround();
	}
	// With {5, 5, 5} he has played up to day 15 and the clock falls back to day 6. With the other
	// list he is at day 19 and it falls to day 10, inside the break between his visits on days 8
	// and 13.
	ExpectSameGuildAfterBeingBehind(9);
}

INSTANTIATE_TEST_SUITE_P(Of, Breaks, testing::Values(std::vector{5, 5, 5}, std::vector{2, 2, 2, 2, 5, 2, 2, 2}));

TEST(FirstStart, WithoutABatteryMakesNobodyOld) {
	TestServer server;
	server.clock.MoveByHand(86'400);
	server.Start();
	TestClient client(server);
	client.Load();
	client.Call(eServerAPIType::GetMyPvPInfo); // among the others
	server.clock.Advance(1'750'000'000);
	client.Load();
	const std::string now = Util::ToTimeText(server->Now());
	// The account was made in 1970, yet its save, its row in the database and the start of the
	// world all have to carry the present time.
	EXPECT_EQ(Util::Deserialize<UserSaveDataOrgClass>(client.Load().at(0))->createDate, now);
	EXPECT_EQ(server->GetDatabase().ReadText("SELECT value FROM setting WHERE name = 'worldStart'"), now);
	EXPECT_EQ(server->GetDatabase().ReadText("SELECT created FROM account"), now);
}

TEST_P(WrongStarts, TakeNothing) {
	Ask(RequestSearchPvPClass{"", ePvPType::Season});
	for (int i = 0; i < 4; i++) {
		server.clock.Advance(day);
		Beat();
	}
	Ask(RequestSearchPvPClass{"", ePvPType::Season});
	FoundGuild();
	server.clock.Advance(10 * 60);
	LookAround();
	const std::string created = Record().createDate;
	const MyPvPInfoClass standing = Standing();
	const UserGuildInfoClass guild = Guild();
	const auto lastMatch = [&] {
		return Ask(RequestBattleLogClass{"", eBattleLogType::Attack}).battleLogList.front().date;
	};
	const std::string match = lastMatch();

	int wrongBy = 0;
	for (const int days : GetParam()) {
		// wrongBy holds the error of the start before, so the clock moves by the difference: {365,
		// 0, -30} gives +365, -365 and -30 days, and the step after the loop +30. The added
		// minutes remain, so the right time goes on meanwhile.
		server.clock.Advance((days - std::exchange(wrongBy, days)) * day + 60);
		server.Start();
		LookAround();
	}
	server.clock.Advance(-wrongBy * day + 60);
	server.Start();

	EXPECT_EQ(Record().createDate, created);
	EXPECT_EQ(Now(), Util::ToTimeText(server->ClockTime())) << "it is right again";
	EXPECT_EQ(Guild().guildNo, guild.guildNo);
	EXPECT_EQ(Guild().guildMasterNo, client.userNo);
	EXPECT_EQ(Guild().joinOrCreateTime, guild.joinOrCreateTime);
	// May have grown in the meantime, but must not shrink.
	EXPECT_GE(Guild().guildExperience, guild.guildExperience);
	EXPECT_EQ(Standing().rating, standing.rating);
	EXPECT_EQ(Standing().ranking, standing.ranking);
	EXPECT_EQ(lastMatch(), match);
	// LookAround does not ask for the PvP reward, so it still has to be waiting here.
	EXPECT_TRUE(Beat().isExistPvPReward);
}

INSTANTIATE_TEST_SUITE_P(ByDays, WrongStarts,
                         testing::Values(std::vector{8}, std::vector{-1}, std::vector{-8}, std::vector{-365},
                                         std::vector{-20'000}, std::vector{-8, -8, -20'000},
                                         std::vector{-20'000, -10'000, -30}, std::vector{365, 0, -30}));
