/*
 * Checks the season times and ranking rewards that CommonData gets from the server. TestLink
 * records each request in sent and holds it until the test answers it, so states before, during
 * and after a request can be looked at. The clocks are fixed and move only when a test steps them.
 * Load brings the data to a running game with all answers in, while some tests take these steps
 * one by one.
 */
#include "modes/common_data.h"

#include "data/data_manager.h"
#include "data/game_flow.h"
#include "engine/game.h"
#include "foundation/locale.h"
#include "foundation/system_popup.h"
#include "foundation/time.h"
#include "tests/data/test_link.h"
#include "tests/running_game.h"

namespace {

using enum eServerAPIType;
using Requests = std::vector<eServerAPIType>;

struct SeasonsTest : testing::Test {
	SeasonsTest() {
		// Time moves only by Step from here on, and the server's noon is the moment from which all
		// the remaining times below are counted.
		game.clock.MoveByHand(1'800'000'000);
		ServerClock::Current().Set(Util::DateTimeParse("2030-01-02 12:00:00"));
		Locale::SetLanguage("en");
		CommonData::Join(GameFlow::Current());
		// The replies of a server without running seasons: numbers of 1, empty end times and empty
		// reward lists.
		link.replies = {{GetPvPInfo, R"({"0":[1,1,1,1,1,1,1,1,1,1,1],"1":["","","","","","","","","","",""],"2":0})"},
		                {GetGuildBattleInfo, R"({"0":[1,1],"1":["",""]})"},
		                {GetPvPRewardInfo, R"({"0":[]})"},
		                {GetGuildBattleRewardInfo, R"({"0":[]})"}};
	}

	void Load() {
		DataManager::Instance().Init();
		// The requests sent by Init must be answered before the game runs, so tests start with
		// nothing pending.
		link.AnswerAll();
		SetGameRunning();
	}
	void Run(int seconds) {
		// Goes second by second and calls the frame steps after each, so that anything timed in
		// them gets its turn.
		for (int i = 0; i < seconds; i++) {
			game.Step(1);
			GameFlow::Current().frame.ForEach([](const auto& step) { step(); });
		}
	}

	Game game;
	TestLink link;
	CommonData& common = CommonData::Instance();
};

TEST_F(SeasonsTest, ANewPlayersServerHasNone) {
	// Before the game runs there is no time to tell. Once it runs, an unanswered request shows as
	// 0s, and an answer with an empty end time shows as a dash again.
	EXPECT_EQ(common.pvpInfo.GetRemainTime(ePvPType::Season), "-");
	DataManager::Instance().Init();
	EXPECT_EQ(link.sent,
	          (Requests{LoadUserData, GetPvPInfo, GetPvPRewardInfo, GetGuildBattleInfo, GetGuildBattleRewardInfo}));
	SetGameRunning();
	EXPECT_EQ(common.pvpInfo.GetRemainTime(ePvPType::Season), "0s") << "nobody knows yet";
	EXPECT_EQ(common.guildBattleInfo.GetRemainTime(eGuildBattleType::RepresentativeHero), "0s");
	link.AnswerAll();
	EXPECT_EQ(common.pvpInfo.GetCurrentSeasonCount(ePvPType::Normal), 0);
	EXPECT_EQ(common.pvpInfo.GetCurrentSeasonCount(ePvPType::Season), 1);
	EXPECT_TRUE(common.pvpInfo.IsRemainTime(ePvPType::Season)) << "who has no end goes on";
	EXPECT_EQ(common.pvpInfo.GetRemainTime(ePvPType::Season), "-");
	EXPECT_TRUE(common.pvpRewardInfo.GetRankingList(ePvPType::WorldStage).rewardItem.empty());
	EXPECT_TRUE(common.guildBattleRewardInfo.GetRankingList(eGuildBattleType::GuildExperience).rewardItem.empty());
}

TEST_F(SeasonsTest, TellHowLongTheyRun) {
	struct Row {
		const char* end;
		const char* left;
	};
	Load();
	// Units are cut off and not rounded, and zero parts are dropped: 13:00:59 is 1h, and a day
	// with 59 minutes is 1d, as days are joined only by hours. An end equal to now still gives 0s,
	// only a past one is Ended. Text that is no date counts as no end.
	for (const Row& row : {Row{"2030-01-02 11:59:59", "Ended"},
	                       {"2030-01-02 12:00:00", "0s"},
	                       {"2030-01-02 12:00:59", "59s"},
	                       {"2030-01-02 12:01:30", "1m"},
	                       {"2030-01-02 13:00:59", "1h"},
	                       {"2030-01-02 15:20:00", "3h 20m"},
	                       {"2030-01-03 12:59:00", "1d"},
	                       {"2030-01-05 14:30:00", "3d 2h"},
	                       {"soon", "-"}}) {
		// Only the first season is filled in. The others are absent or null, which the checks
		// after the loop rely on.
		link.replies[GetPvPInfo] = std::string(R"({"0":[4],"1":[")") + row.end + R"("],"2":3})";
		link.replies[GetGuildBattleInfo] = std::string(R"({"0":[4,null],"1":[")") + row.end + R"(",null]})";
		common.Fetch();
		link.AnswerAll();
		EXPECT_EQ(common.pvpInfo.GetRemainTime(ePvPType::Season), row.left);
		// The std::string makes this compare the text and not two pointers.
		EXPECT_EQ(common.pvpInfo.IsRemainTime(ePvPType::Season), row.left != std::string("Ended"));
		EXPECT_EQ(common.guildBattleInfo.GetRemainTime(eGuildBattleType::RepresentativeHero), row.left);
	}
	// What the server left out has no season.
	EXPECT_EQ(common.pvpInfo.GetCurrentSeasonCount(ePvPType::WorldStage), 0);
	EXPECT_EQ(common.pvpInfo.GetRemainTime(ePvPType::WorldStage), "-");
	EXPECT_EQ(common.pvpInfo.GetCurrentSeasonCount(ePvPType::TopGuildBattle), 0);
	EXPECT_EQ(common.guildBattleInfo.GetCurrentSeasonCount(eGuildBattleType::GuildExperience), 0);
	EXPECT_EQ(common.guildBattleInfo.GetRemainTime(eGuildBattleType::GuildExperience), "-");
}

TEST_F(SeasonsTest, RewardsThatMakeNoSenseAreLeftOut) {
	// The null ranking leaves Season empty. Of the four entries in the next one only the first is
	// whole, so one reward remains.
	link.replies[GetPvPRewardInfo] =
	    R"({"0":[null,{"0":[{"0":1,"1":[0,1],"2":[500,9]},null,{"0":11},{"0":2,"1":[77],"2":[1]}]}]})";
	link.replies[GetGuildBattleRewardInfo] = R"({"0":[{"0":[{"0":1,"1":50,"2":[0,1],"3":[9]}]}]})";
	Load();
	EXPECT_TRUE(common.pvpRewardInfo.GetRankingList(ePvPType::Season).rewardItem.empty());
	const PvPRewardRanking& daily = common.pvpRewardInfo.GetRankingList(ePvPType::BeginnerDaily);
	ASSERT_EQ(daily.rewardItem.size(), 1u);
	EXPECT_EQ(daily.rewardItem[0].amount, (std::array{500, 9}));
	const auto& guilds = common.guildBattleRewardInfo.GetRankingList(eGuildBattleType::RepresentativeHero).rewardItem;
	ASSERT_EQ(guilds.size(), 1u);
	// Two rewards came with one amount, so the missing second amount is filled with 0.
	EXPECT_EQ(guilds[0].amount, (std::vector{9, 0}));
}

TEST_F(SeasonsTest, ThoseOfGuildsAreAskedForEveryHalfMinute) {
	Load();
	// Forgets the requests made while loading, so that only timed ones are counted.
	link.sent.clear();
	const auto count = [&] { return std::ranges::count(link.sent, GetGuildBattleInfo); };
	// The request goes out in the 32nd second, not in the 31st.
	Run(31);
	EXPECT_EQ(count(), 0);
	Run(1);
	EXPECT_EQ(count(), 1);
	// 40 seconds would be enough for another request, but none is sent while one is still open.
	// The wait starts over after the answer.
	Run(40);
	EXPECT_EQ(count(), 1) << "the answer has not come yet";
	link.AnswerAll();
	Run(32);
	EXPECT_EQ(count(), 2);
}

TEST_F(SeasonsTest, ARefusedOrLostRequestDoesNotBlockTheNext) {
	Load();
	// A request that is refused when sent must not be remembered as open, or the next call would
	// stay silent.
	link.refuses = true;
	common.pvpInfo.UpdatePvPInfo();
	link.refuses = false;
	link.sent.clear();
	common.pvpInfo.UpdatePvPInfo();
	// The second call finds the first still open, so only one request is sent.
	common.pvpInfo.UpdatePvPInfo();
	EXPECT_EQ(link.sent, Requests{GetPvPInfo});

	std::vector<eSystemPopupType> popups;
	Util::SystemPopupNeeded().Connect(&link, [&](const SystemPopupInfo& info) { popups.push_back(info.popup); });
	// A lost answer also ends the request, so the player is asked to retry and the next update is
	// sent again.
	link.Answer(TestLink::Fate::Lost);
	EXPECT_EQ(popups, std::vector{eSystemPopupType::RetryConnectToServer});
	EXPECT_EQ(common.pvpInfo.GetCurrentSeasonCount(ePvPType::Season), 1) << "what was known stays";
	common.pvpInfo.UpdatePvPInfo();
	EXPECT_EQ(link.sent, (Requests{GetPvPInfo, GetPvPInfo}));
}

} // namespace
