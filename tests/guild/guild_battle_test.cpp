/*
 * Plays guild battles in which the fixture itself is the server: it installs itself as the Link,
 * notes each request in sent and answers from replies. A search fetches the own army if it is not
 * there yet, checks whether a battle is possible, looks for an opponent and spends the ticket
 * last, so an earlier failure costs nothing. The result comes back through the signal searched
 * into told. Answers are queued as tasks, so a test has to call Run before it can see them.
 */
#include "guild/guild_battle_manager.h"

#include "battle/battle_kinds.h"
#include "foundation/game_state.h"
#include "foundation/locale.h"
#include "foundation/preference_keys.h"
#include "guild/user_guild_data.h"
#include "tests/data/test_player.h"
#include "tests/modes/test_road.h"

using enum eServerAPIType;

namespace {

// A server that answers at once by the test's list; what is not in it fails.
struct GuildBattleTest : PlayerTest, Object, Link {
	GuildBattleTest() {
		Current() = static_cast<Link*>(this);
		Locale::SetLanguage("en");
		guild.guildInfo.guildNo = 7;
		guild.guildInfo.battleTicketCount = 2;
		// Three members are the fewest with which a search begins; two are refused below.
		guild.guildInfo.guildMemerList.resize(3);
		battles.searched.Connect(this, [this](const Outcome& outcome) { told = outcome ? "fight" : outcome.notice; });
		battles.wins.lost.Connect(this, [this] { lostReports++; });
		replies[RequestGuildArmy] = Util::Serialize(GuildArmyInfoClass{});
		replies[CheckDoGuildBattle] = replies[ConsumeGuildBattleTicket] = "";
		Find(31);
	}
	~GuildBattleTest() override { Leave(); }

	bool Call(eServerAPIType api, std::string data, Reply reply, CallMark) override {
		// A refused call is told by the return value alone, and reply is never called.
		if (refuses)
			return false;
		sent += std::to_string(int(api)) + " ";
		last = std::move(data);
		// Queued rather than answered here, so a caller never gets its reply in the middle of its
		// own call. The list is searched when the task runs, so what counts is the content of
		// replies at that time.
		CurrentTasks().Call(this, 0, {}, [this, api, reply] {
			const auto answer = replies.find(api);
			reply(answer == replies.end() ? WWWResult{.result = 2, .wwwResult = failure}
			                              : WWWResult{.result = 0, .data = answer->second});
		});
		return true;
	}
	void Find(int32_t number) {
		SearchGuildBattleResultClass found;
		// The number also carries the special results noneFought and noneNear, with which a search
		// ends without a fight.
		found.pvpNo = number;
		found.guildName = "[b]Wolves";
		found.opponent.resize(30); // nobody of them has a hero
		replies[SearchGuildBattle] = replies[TestGuildBattle] = Util::Serialize(found);
	}
	// As the server sends a member of a guild.
	static SaveDataClass Member(int32_t number) {
		UserData member;
		member.userSaveData.no = number;
		member.userSaveData.server = Util::GetMainServerNo();
		member.userSaveData.nickName = "member" + std::to_string(number);
		// Written by a real UserData, so the record has the same form as a saved player.
		return member.ToBundle(1);
	}
	std::string Allies() {
		std::string names;
		// A question mark after a name shows an ally that came without a hero.
		for (const GuildBattleHeroInfo& info : battles.GetAllyHeroList())
			names += info.nickname + (info.hero ? " " : "? ");
		return names;
	}
	std::string Search() {
		told.clear();
		sent.clear();
		const Outcome begun = battles.Search();
		Run(0.5f);
		// Tells a search that was refused at once ("no: ") from one that began and was ended by an
		// answer.
		return begun ? told : "no: " + begun.notice;
	}

	UserGuildData& guild = player.Get<UserGuildData>();
	GuildBattleManager& battles = player.Get<GuildBattleManager>();
	std::map<eServerAPIType, std::string> replies;
	std::string sent, last, told;
	int32_t failure = 2; // no connection
	int lostReports = 0;
	bool refuses = false;
	TestRoad road;
};

} // namespace

TEST_F(GuildBattleTest, ASearchEndsInAFightOrTellsWhyNot) {
	EXPECT_EQ(Search(), "fight");
	EXPECT_EQ(sent, "64 70 9 67 ") << "the own side first";
	EXPECT_EQ(guild.guildInfo.battleTicketCount, 1);
	EXPECT_EQ(battles.GetOpponent().guildName, "[b]Wolves");
	Find(SearchGuildBattleResultClass::noneFought);
	EXPECT_EQ(Search(), Locale::Text("이번 시즌 전투에 참여한 길드가 아직 없습니다."));
	Find(SearchGuildBattleResultClass::noneNear);
	EXPECT_EQ(Search(), Locale::Text("점수가 너무 높거나 낮아 상대 길드를 찾을 수 없습니다."));
	// The army from the first search is still there and isn't asked for again. Without an opponent
	// the ticket request, 67, is not sent either.
	EXPECT_EQ(sent, "70 9 ");
	Find(32);
	replies.erase(ConsumeGuildBattleTicket);
	EXPECT_EQ(Search(), Locale::Text("에러가 발생했습니다."));
	replies.erase(CheckDoGuildBattle);
	EXPECT_EQ(Search(), Locale::Text("길드 배틀 티켓이 없습니다."));
	refuses = true;
	EXPECT_EQ(Search(), Locale::Text("길드 배틀 티켓이 없습니다."));
	refuses = false;
	// Of the 2 tickets one went into the first fight, and none of the failures took another.
	EXPECT_EQ(guild.guildInfo.battleTicketCount, 1);

	// Both conditions are checked before the server is asked: first no ticket, then a ticket but
	// only two members. That is why sent stays empty.
	guild.guildInfo.battleTicketCount = 0;
	EXPECT_TRUE(Search().starts_with("no: ")) << told;
	guild.guildInfo.battleTicketCount = 1;
	guild.guildInfo.guildMemerList.resize(2);
	EXPECT_TRUE(Search().starts_with("no: ")) << told;
	EXPECT_EQ(sent, "");
}

TEST_F(GuildBattleTest, WithoutTheOwnSideNoTicketIsSpent) {
	replies.erase(RequestGuildArmy);
	EXPECT_EQ(Search(), Locale::Text("에러가 발생했습니다."));
	EXPECT_EQ(sent, "64 ");
	// The failure must also end the search, or the player could not begin another.
	EXPECT_FALSE(battles.IsSearching());
}

TEST_F(GuildBattleTest, OnlyARealWinIsReported) {
	Search();
	// A lost fight sends nothing, so the list stays as the search left it.
	battles.Finish(eBattleResult::Lose);
	Run(0.1f);
	EXPECT_EQ(sent, "64 70 9 67 ");
	battles.Finish(eBattleResult::Win);
	// The answer is "no connection" each time, so the win, request 11, is sent again after a
	// pause.
	Run(15);
	EXPECT_EQ(Util::Deserialize<RequestSendGuildBattleWinClass>(last)->pvpNo, 31);
	EXPECT_EQ(sent, "64 70 9 67 11 11 ") << "again until it is there";
	replies[SendGuildBattleWin] = "";
	// Long enough for several more tries: a single new 11 shows that sending stops once the server
	// has taken the win.
	Run(30);
	EXPECT_EQ(sent, "64 70 9 67 11 11 11 ");
	EXPECT_EQ(lostReports, 0);

	replies.erase(SendGuildBattleWin);
	// A refusal is final. The win is reported as lost instead of being sent again, but it still
	// counts in GetWins.
	failure = 3; // refused
	battles.Finish(eBattleResult::Win);
	Run(30);
	EXPECT_EQ(lostReports, 1);
	EXPECT_EQ(battles.GetWins(), 2);

	sent.clear();
	EXPECT_TRUE(battles.Test(9));
	Run(0.5f);
	battles.Finish(eBattleResult::Win);
	Run(0.5f);
	// The 147 is the request for the test opponent; its win is not sent.
	EXPECT_EQ(sent, "147 ");
}

TEST_F(GuildBattleTest, ATestIsPaidWhenItsFightBegins) {
	constexpr int64_t price = GuildBattleManager::testPrice;
	Asset(eAssetType::Jewel) = price;
	// Three tests that come to no fight and so cost nothing: the land does not load, the server
	// has no answer, and another fight is going on.
	road.landLoads = false;
	battles.Test(9);
	Run(0.5f);
	// Takes the answer out of the list but keeps it, so that it can be put back below.
	auto found = replies.extract(TestGuildBattle);
	battles.Test(9);
	Run(0.5f);
	GameState::Current().gameType = eGameType::PvP;
	battles.Test(9);
	EXPECT_EQ(Asset(eAssetType::Jewel), price) << "nor is there one during another fight";

	GameState::Current().gameType = eGameType::Stage;
	replies.insert(std::move(found));
	road.landLoads = true;
	battles.Test(9);
	EXPECT_EQ(Asset(eAssetType::Jewel), price) << "who quits now has lost nothing";
	Run(0.5f);
	EXPECT_EQ(told, "fight");
	EXPECT_EQ(Asset(eAssetType::Jewel), 0);
	battles.Test(9);
	Run(0.5f);
	EXPECT_FALSE(road.entered) << "the jewels are gone";
}

TEST_F(GuildBattleTest, ThePlayerStandsFirstAndOnlyOnce) {
	// The server's list holds the player too. He is shown once, in front, and the entry without a
	// record is left out.
	GuildArmyInfoClass army{
	    {Member(101), Member(Util::GetUserNo()), Member(102), {}}, {}, {}}; // the last has no record
	replies[RequestGuildArmy] = Util::Serialize(army);
	battles.UpdateAllyData();
	Run(0.1f);
	const std::string own = player.userSaveData.nickName + " ";
	EXPECT_EQ(Allies(), own + "member101 member102 ");

	// Somebody joins during a fight: those who fight must stay.
	army.ally = {Member(103)};
	replies[RequestGuildArmy] = Util::Serialize(army);
	GameState::Current().gameType = eGameType::GuildRepBattle;
	// The new list is asked for during the fight but must not replace the allies yet. It is taken
	// over after the return to the stage, without another call.
	battles.UpdateAllyData();
	Run(1);
	EXPECT_EQ(Allies(), own + "member101 member102 ");
	const int32_t before = std::exchange(guild.guildInfo.guildNo, 0);
	battles.UpdateAllyData();
	EXPECT_EQ(Allies(), own + "member101 member102 ") << "also when the player has lost his guild";
	guild.guildInfo.guildNo = before;
	GameState::Current().gameType = eGameType::Stage;
	Run(0.5f);
	EXPECT_EQ(Allies(), own + "member103 ");

	replies.erase(RequestGuildArmy);
	// The request fails as well, so nothing replaces the old members; they have to go because they
	// belong to guild 7.
	guild.guildInfo.guildNo = 8;
	battles.UpdateAllyData();
	Run(0.1f);
	EXPECT_EQ(Allies(), own) << "members of another guild do not help";
	road.entered = false;
	// The test does begin, but the fight is not entered with the player as the only one on his
	// side.
	EXPECT_TRUE(battles.Test(9));
	Run(0.5f);
	EXPECT_FALSE(road.entered) << "nor does the player fight alone";
}

TEST_F(GuildBattleTest, TheOthersStandInTheirFormationOnceFiveHaveAPlace) {
	SearchGuildBattleResultClass found;
	for (int32_t number = 1; number <= 6; number++)
		found.opponent.push_back(Member(number));
	auto& places = found.opponentPosition.positionList;
	// A zero makes an empty place, and nobody among the opponents has number 77. That leaves four
	// filled places, one too few, so the six stand in the order in which they were sent.
	for (const int32_t number : {5, 4, 0, 3, 77, 2})
		places.push_back(number == 0 ? std::nullopt
		                             : std::optional(GuildBasicUserInfoClass{Util::GetMainServerNo(), number}));
	const auto order = [&] {
		replies[SearchGuildBattle] = Util::Serialize(found);
		// Filled up each time, since every one of these searches spends a ticket.
		guild.guildInfo.battleTicketCount = 3;
		EXPECT_EQ(Search(), "fight");
		std::vector<int32_t> numbers;
		for (const UserData* enemy : battles.GetEnemyList())
			numbers.push_back(enemy->userSaveData.no);
		return numbers;
	};
	EXPECT_EQ(order(), (std::vector{1, 2, 3, 4, 5, 6}));
	places.push_back(GuildBasicUserInfoClass{Util::GetMainServerNo(), 1});
	// With the fifth place filled the formation holds, without gaps, and number 6, who has no
	// place in it, stays out.
	EXPECT_EQ(order(), (std::vector{5, 4, 3, 2, 1}));
	places.clear();
	EXPECT_EQ(order(), (std::vector{1, 2, 3, 4, 5, 6}));
}
