/*
 * Checks the player's guild data as a whole: membership, refreshes, bonuses, penalties, tickets,
 * levels and research. The fixture moves the clock by hand, and a test link holds each request
 * until it is answered, so a test decides both what the server says and when. Load() starts a
 * player without a guild, Join() then puts him into one made by GuildOf(), and Run() lets seconds
 * pass. Both clear the list of sent requests, so that what a test reads there was sent after the
 * setup.
 */
#include "guild/user_guild_data.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "data/my_player.h"
#include "engine/game.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/time.h"
#include "net/signals.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

namespace {

using enum eServerAPIType;

// A player whose guild the test makes up.
struct GuildTest : testing::Test {
	// Time stands still unless a test moves it, which lets the tests compare hours and seconds
	// exactly. The server's clock starts at noon, and the join time in GuildOf() is chosen to fit
	// that. Joining the data to GameFlow is what lets StageGold() see the guild's bonuses.
	GuildTest() {
		game.clock.MoveByHand(1'800'000'000);
		ServerClock::Current().Set(Util::DateTimeParse("2030-01-02 12:00:00"));
		Locale::SetLanguage("en");
		SetGameRunning();
		UserGuildData::Join(GameFlow::Current());
	}

	UserGuildData& Load() {
		link.replies[RequestGuildInfo] = R"({"0":0,"9":"2000-01-01 00:00:00"})"; // in none, and free to join
		DataManager::Instance().Init();
		link.AnswerAll();
		link.sent.clear();
		return Mine<UserGuildData>();
	}

	// The player is the last of the members: each has researched an hour less than the one before.
	std::string GuildOf(int32_t members, const std::string& more = {}) {
		UserGuildInfo info;
		info.guildNo = 7;
		info.guildMark = 3;
		// The name looks like a pattern for Format(). It must reach the player's profile with its
		// braces untouched.
		info.guildName = "Wolves {0}";
		info.guildExperience = 20'000;
		// At noon 9:59:59 have passed since then, one second short of the ten hours that must lie
		// between two guilds.
		info.joinOrCreateTime = "2030-01-02 02:00:01";
		for (int32_t i = 1; i <= members; i++) {
			GuildUserInfo& member = info.guildMemerList.emplace_back();
			member.index = i;
			// The members share one user number and differ in their server, so a search for the
			// player by number alone would find the first of them.
			member.userServer = i == members ? Util::GetMainServerNo() : 99;
			member.userNo = Util::GetUserNo();
			member.totalResearchTime = 1000 - i;
		}
		std::string text = Util::Serialize(info);
		// The extra text goes in just before the closing brace, so it has to begin with a comma.
		// It may repeat a key that is already written; the later value then counts, as with a
		// second "9" for the join time.
		return text.insert(text.size() - 1, more);
	}
	// What the next answers tell.
	UserGuildData& Join(const std::string& guild, const std::string& research = "{}") {
		// The player first loads without a guild, and only then are the guild's answers set. The
		// research is requested after the guild's answer has come, and AnswerAll() serves that
		// second request too.
		Load();
		link.replies = {{RequestGuildInfo, guild}, {RequestGuildResearchInfo, research}};
		Mine<UserGuildData>().RequestGuildInfo(true);
		link.AnswerAll();
		link.sent.clear();
		return Mine<UserGuildData>();
	}

	// Goes second by second instead of in one jump, so that Update() gets the chance to act at
	// each of them, as in a running game.
	void Run(int seconds) {
		for (int i = 0; i < seconds; i++) {
			game.clock.Advance(1);
			game.Step(1);
			Mine<UserGuildData>().Update();
		}
	}
	float StageGold() {
		float rate = 0;
		GameFlow::Current().stageGold.ForEach([&](const auto& bonus) { rate += bonus(); });
		return rate;
	}
	// Empties the list as it returns it, so the next call tells only what was sent since.
	std::vector<eServerAPIType> Sent() { return std::exchange(link.sent, {}); }

	Game game;
	TestLink link;
};

using Requests = std::vector<eServerAPIType>;

TEST_F(GuildTest, NobodyAsksAgainForAPlayerWithoutAGuild) {
	UserGuildData& guild = Load();
	EXPECT_FALSE(guild.IsJoinedGuild());
	EXPECT_TRUE(guild.CanJoinOrCreate()) << "a new player may join one";
	EXPECT_FALSE(guild.IsImMaster());
	EXPECT_FLOAT_EQ(guild.GetStageSilverGain(), 0.2f);
	EXPECT_EQ(StageGold(), 0);
	EXPECT_EQ(guild.GetMyAllyPenalty(), 0);
	// Well beyond the 125 seconds after which a member's data is asked for again.
	Run(300);
	EXPECT_EQ(Sent(), Requests());
}

TEST_F(GuildTest, AMemberGainsUntilTheMasterRemovesHim) {
	// The entries numbered 99 and -1 fit no research and must be skipped without harm to the good
	// one beside them. The 110 points of user research 0 are just enough for level 2.
	const std::string research = R"({"0":[{"0":3,"1":6},{"0":99,"1":5},{"0":-1,"1":5}],"1":[{"0":0,"1":110}]})";
	UserGuildData& guild = Join(GuildOf(5), research);
	const UserSaveData& player = MyPlayer().userSaveData;
	EXPECT_EQ(player.guildNo, 7);
	EXPECT_EQ(player.guildName, "Wolves {0}");
	EXPECT_EQ(player.guildMark, 3);
	EXPECT_EQ(LinkState::Current().guildNo, 7);
	EXPECT_FALSE(guild.IsImMaster());
	EXPECT_FALSE(guild.CanEliteBattle());
	EXPECT_FLOAT_EQ(guild.GetMasterEffectValue(eMasterResearchType::StageGoldIncrease), 0.02f);
	// The guild's 20,000 experience make level 3, which begins at 18,340 and gives the 5%; the 2%
	// come from the research.
	EXPECT_FLOAT_EQ(StageGold(), 0.05f + 0.02f) << "by the guild's level, and by what its master has researched";
	EXPECT_EQ(guild.GetUserResearchValue(eUserResearchType::StageDefence), 2);
	EXPECT_EQ(guild.GetMyAllyPenalty(), 10);

	int refreshed = 0;
	guild.alliesChanged.Connect(&link, [&] { refreshed++; });
	Run(125);
	// One request and no more: the research follows only when the guild's answer is there.
	EXPECT_EQ(Sent(), Requests{RequestGuildInfo});
	link.AnswerAll();
	EXPECT_EQ(Sent(), Requests{RequestGuildResearchInfo});
	link.AnswerAll();
	// The same five members came back, so nobody needs to be told. A sixth in the next answer
	// fires the signal.
	EXPECT_EQ(refreshed, 0);
	link.replies[RequestGuildInfo] = GuildOf(6);
	guild.RequestGuildInfo(false);
	link.AnswerAll();
	EXPECT_EQ(refreshed, 1) << "somebody has joined";

	// An answer that can't be read is no news about the membership, so the guild stays. Only a
	// readable answer with guild number 0, as below, takes it away.
	link.replies[RequestGuildInfo] = "no JSON";
	guild.RequestGuildInfo(false);
	link.Answer(); // it reports that
	EXPECT_TRUE(guild.IsJoinedGuild());

	link.replies[RequestGuildInfo] = R"({"0":0,"9":"2030-01-02 12:00:00","10":null})";
	guild.RequestGuildInfo(false);
	link.AnswerAll();
	EXPECT_FALSE(guild.IsJoinedGuild());
	EXPECT_EQ(LinkState::Current().guildNo, 0);
	EXPECT_EQ(player.guildNo, 0);
	EXPECT_EQ(player.guildName, "") << "his profile says so, too";
	EXPECT_EQ(StageGold(), 0);
	EXPECT_EQ(guild.GetMasterEffectValue(eMasterResearchType::StageGoldIncrease), 0) << "items drop as without a guild";
	Sent();
	Run(300);
	EXPECT_EQ(Sent(), Requests());
}

TEST_F(GuildTest, WhoJoinsSeesWhatTheGuildHasResearched) {
	UserGuildData& guild = Load();
	int32_t seen = 0;
	// Each firing overwrites the value, so the 2 at the end proves that the signal fires after the
	// research has arrived, not just after the guild's answer.
	guild.changed.Connect(&link, [&] { seen = guild.GetUserResearchValue(eUserResearchType::StageDefence); });
	link.replies = {{RequestGuildInfo, GuildOf(5)}, {RequestGuildResearchInfo, R"({"1":[{"0":0,"1":110}]})"}};
	guild.RequestGuildInfo(true);
	link.AnswerAll();
	EXPECT_EQ(seen, 2);
}

TEST_F(GuildTest, TheMasterLeadsTheEliteSquad) {
	Load();
	// Names the player as master by server and number, the two that tell users apart.
	const std::string master = Format(R"(,"14":{0},"5":{1})", Util::GetMainServerNo(), Util::GetUserNo());
	EXPECT_TRUE(Join(GuildOf(1, master)).IsImMaster());
	EXPECT_TRUE(Mine<UserGuildData>().CanEliteBattle());
	EXPECT_FALSE(Join(GuildOf(1)).CanEliteBattle());
	// A plain member may fight if his number is in the squad's list; without it, the line before
	// shows a refusal.
	EXPECT_TRUE(Join(GuildOf(1, Format(R"(,"13":[5,{0}])", Util::GetUserNo()))).CanEliteBattle());
}

TEST_F(GuildTest, ALostFirstAnswerCostsNobodyTheGuild) {
	DataManager::Instance().Init();
	link.Answer();
	// The second request fails, so the game doesn't know whether there is a guild. Unlike a player
	// who was told that he has none, this one must be asked for again, which the 125 seconds below
	// allow.
	link.Answer(TestLink::Fate::Lost);
	link.replies = {{RequestGuildInfo, GuildOf(2)}};
	EXPECT_FALSE(Mine<UserGuildData>().IsJoinedGuild());
	Run(125);
	link.AnswerAll();
	EXPECT_TRUE(Mine<UserGuildData>().IsJoinedGuild());
}

TEST_F(GuildTest, TenHoursLieBetweenTwoGuilds) {
	UserGuildData& guild = Join(GuildOf(1));
	// One second is left, and a part of an hour counts as a whole one.
	EXPECT_EQ(guild.GetRemainHour(), 1);
	EXPECT_FALSE(guild.CanJoinOrCreate());
	game.clock.Advance(1);
	EXPECT_TRUE(guild.CanJoinOrCreate()) << "ten hours to the second";
	guild.SetLeftGuild();
	EXPECT_FALSE(guild.IsJoinedGuild());
	EXPECT_EQ(guild.GetRemainHour(), 10);
	// A date that can't be read counts as the full wait of ten hours.
	Join(GuildOf(1, R"(,"9":"yesterday")"));
	EXPECT_EQ(guild.GetRemainHour(), 10);
}

TEST_F(GuildTest, WhoResearchesLessFightsWeaker) {
	// Last place costs 10 in a guild of twenty, and so it does for a player alone in his guild,
	// although he is also the first.
	const std::pair<int32_t, int32_t> penalties[] = {{1, 10}, {20, 10}};
	for (const auto& [members, penalty] : penalties)
		EXPECT_EQ(Join(GuildOf(members)).GetMyAllyPenalty(), penalty) << members;
	UserGuildInfo& info = Mine<UserGuildData>().guildInfo;
	// The others hold 999, 998, 997 and so on, and a tie goes to those before the player. With 998
	// he equals the second and ranks third; with 997 he equals the third and ranks fourth. In a
	// guild of twenty the penalty changes between ranks 3 and 4, and again between 7 and 8.
	const auto ranked = [&](int32_t hours) {
		info.guildMemerList.back().totalResearchTime = hours;
		return std::pair(Mine<UserGuildData>().GetMyResarchRanking(), Mine<UserGuildData>().GetMyAllyPenalty());
	};
	EXPECT_EQ(ranked(998), std::pair(3, 0)) << "as much as the second, who joined earlier";
	EXPECT_EQ(ranked(997), std::pair(4, 5));
	EXPECT_EQ(ranked(994), std::pair(7, 5));
	EXPECT_EQ(ranked(993), std::pair(8, 10));
	// Without his own entry he ranks behind the 19 who remain.
	info.guildMemerList.pop_back();
	EXPECT_EQ(Mine<UserGuildData>().GetMyResarchRanking(), 20);
}

TEST_F(GuildTest, ABattleTakesATicket) {
	UserGuildData& guild = Join(GuildOf(1, R"(,"12":5)"));
	EXPECT_TRUE(guild.ConsumeBattleTicket());
	// The server's 5 is cut to 3 before one is taken, which leaves 2. Two more battles empty it,
	// and the fourth is refused.
	EXPECT_EQ(guild.guildInfo.battleTicketCount, 2) << "more than three never count";
	EXPECT_TRUE(guild.ConsumeBattleTicket());
	EXPECT_TRUE(guild.ConsumeBattleTicket());
	EXPECT_FALSE(guild.ConsumeBattleTicket());
}

TEST_F(GuildTest, LevelsFollowFromTheExperience) {
	struct Row {
		int64_t experience;
		int32_t level;
		float current, progress;
	};
	// Each step is tested at its edge. Level 4 begins at 47,440, so 96,159 leaves 48,719 of the
	// 48,720 needed, and one more point makes level 5. That is the last level: there the current
	// experience and the progress stay 0, even for the largest number.
	for (const Row& row : {Row{0, 1, 0, 0},
	                       {4199, 1, 4199, 4199.0f / 4200},
	                       {4200, 2, 0, 0},
	                       {18'340, 3, 0, 0},
	                       {47'440, 4, 0, 0},
	                       {96'159, 4, 48'719, 48'719.0f / 48'720},
	                       {96'160, 5, 0, 0},
	                       {INT64_MAX, 5, 0, 0}}) {
		EXPECT_EQ(Util::GetGuildLevel(row.experience), row.level) << row.experience;
		EXPECT_EQ(Util::GetGuildCurrentExp(row.experience), row.current) << row.experience;
		EXPECT_EQ(Util::GetGuildExpProgress(row.experience), row.progress) << row.experience;
	}
	UserGuildInfo info;
	// Just level 2: the rebirth gain is there already, while the free gold of level 4 is still 0.
	info.guildExperience = 4200;
	EXPECT_FLOAT_EQ(info.GetRebirthPointGain(), 0.05f);
	EXPECT_EQ(info.GetFreeShopGoldGain(), 0);
	EXPECT_EQ(info.GetLevelUpInfoValue(4, false), 10);
	EXPECT_EQ(info.GetLevelUpInfoTitle(4), "Free gold from the shop +10%");
}

// -- research

TEST_F(GuildTest, AMemberResearchesForHours) {
	UserGuildData& guild = Join(GuildOf(2));
	UserGuildUserResearchInfo& research = *guild.userResearchList[0];
	int told = 0;
	LinkSignals::Current().researchFinished.Connect(&link, [&] { told++; });

	research.SetStartResearch(MyPlayer(), Util::Now());
	EXPECT_TRUE(research.IsResearchingNow());
	EXPECT_TRUE(guild.ResearchingNow());
	EXPECT_EQ(research.GetRemainTime(), "5h");
	research.SetAbortResearch();
	EXPECT_FALSE(guild.ResearchingNow());
	EXPECT_EQ(research.exp, 0) << "what was begun is lost";

	research.SetStartResearch(MyPlayer(), Util::Now());
	// One second before the end the research must still run; the next second completes it.
	game.clock.Advance(5 * 3600 - 1);
	EXPECT_TRUE(research.IsResearchingNow());
	EXPECT_EQ(research.GetRemainTime(), "1s");
	game.clock.Advance(1);
	Run(125);
	EXPECT_EQ(told, 1);
	EXPECT_FALSE(guild.ResearchingNow());
	EXPECT_EQ(research.exp, 20);
	// Asked again on purpose: a finished research must not hand out its 20 points a second time.
	EXPECT_FALSE(guild.ResearchingNow());
	EXPECT_EQ(research.exp, 20) << "it counts once";

	guild.userResearchList[7]->SetStartResearch(MyPlayer(), Util::Now());
	EXPECT_EQ(guild.userResearchList[7]->index, 7) << "the server stops it by this number";
	EXPECT_EQ(guild.userResearchList[7]->GetRemainTime(), "24h");
	// No time has passed, yet the research ends with its full points: the server's word stands
	// above the local clock.
	guild.SetCompletedMyResearch();
	EXPECT_FALSE(guild.ResearchingNow());
	EXPECT_EQ(guild.userResearchList[7]->exp, 20);
}

TEST_F(GuildTest, ResearchOfOthersIsNotTheOwn) {
	// Both entries belong to users of another server. The first has an end, although a past one,
	// and is counted; the second has none and is dropped. The negative experience becomes 0.
	const std::string research =
	    R"({"1":[{"0":0,"1":-5,"3":[{"0":99,"1":1,"6":"2029-01-01 00:00:00"},{"0":99,"6":""}]}]})";
	UserGuildUserResearchInfo& first = *Join(GuildOf(2), research).userResearchList[0];
	EXPECT_EQ(first.GetResearchingUserCount(), 1) << "one without an end would never go";
	EXPECT_FALSE(first.IsResearchingNow());
	EXPECT_EQ(first.exp, 0);
	EXPECT_EQ(first.GetRemainTime(), "-");
}

TEST_F(GuildTest, ResearchesNeedTheOneBefore) {
	UserGuildData& guild = Load();
	const auto& master = guild.masterResearchList;
	EXPECT_TRUE(master[0]->CanOpen());
	EXPECT_FALSE(master[1]->CanOpen());
	EXPECT_EQ(master[1]->GetResearchInfo(), "Research needed first: Bigger Gold Vault Lv.3");
	EXPECT_EQ(master[0]->GetResearchInfo(), "Free gold from the shop +3.0%") << "what the first level will bring";
	master[0]->SetLevel(3);
	EXPECT_TRUE(master[1]->CanOpen());
	master[1]->SetLevel(1000);
	// The level is cut at this research's maximum of 50, and what is at its maximum can't be
	// opened further, although the condition before it is met.
	EXPECT_EQ(master[1]->level, 50);
	EXPECT_FALSE(master[1]->CanOpen());

	const auto& user = guild.userResearchList;
	EXPECT_EQ(user[0]->GetLevel(), 1);
	EXPECT_EQ(user[1]->GetLevel(), 0);
	EXPECT_EQ(user[1]->GetValue(), 0);
	// The sum of the four steps from level 1 to 5, so the progress within level 5 is 0. That level
	// in turn opens the next research, which goes from 0 to 1 without experience of its own.
	user[0]->exp = 110 + 274 + 476 + 707;
	EXPECT_EQ(user[0]->GetLevel(), 5);
	EXPECT_EQ(user[1]->GetLevel(), 1);
	EXPECT_EQ(user[0]->GetProgressPercentage(), 0);
	user[0]->exp += 481;
	EXPECT_EQ(user[0]->GetProgressPercentage(), 50);
}

TEST_F(GuildTest, ResearchGetsDearer) {
	const auto& master = Load().masterResearchList;
	EXPECT_EQ(master[0]->GetAmountForLevelUp(), 200);
	master[0]->SetLevel(5);
	EXPECT_EQ(master[0]->GetAmountForLevelUp(), 700);
	master[6]->SetLevel(2);
	EXPECT_EQ(master[6]->GetAmountForLevelUp(), 3000);
	master[0]->SetLevel(100);
	EXPECT_FLOAT_EQ(master[0]->GetEffectValue(), 2.01f);

	// Collects the experience needed to leave levels 1, 2 and 3; level 1 goes into slot 0.
	const auto needs = [](int type) {
		std::array<int32_t, 3> needs;
		for (int32_t level = 1; level <= 3; level++)
			needs[size_t(level - 1)] = Util::GetNeedExpForResearchLevelUp(eUserResearchType(type), level);
		return needs;
	};
	EXPECT_EQ(needs(1), (std::array{110, 274, 476}));
	EXPECT_EQ(needs(2), (std::array{743, 1233, 1832}));
	EXPECT_EQ(needs(7), (std::array{4243, 5240, 6330}));
	// The first step needs 110 points, so 109 still make level 1 and 110 make level 2.
	EXPECT_EQ(Util::GetResearchLevel(eUserResearchType::StageDefence, 109), 1);
	EXPECT_EQ(Util::GetResearchLevel(eUserResearchType::StageDefence, 110), 2);
}

} // namespace
