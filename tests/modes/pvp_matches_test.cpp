/*
 * Searches for opponents, fights them and reports the wins to a server that answers a frame later,
 * fails, or stays silent. A search ends in the searched signal, which the fixture keeps in found,
 * and it costs nothing; the ticket is taken by Begin once the road has been entered. Finish pays
 * the reward at once and leaves the report to be repeated in the background. Searches and reports
 * each run one at a time.
 */
#include "modes/pvp_matches.h"

#include "battle/battle_kinds.h"
#include "data/data_manager.h"
#include "data/guide_state.h"
#include "foundation/game_state.h"
#include "tests/data/test_player.h"
#include "tests/modes/match_server.h"
#include "tests/modes/test_road.h"

using enum ePvPType;

namespace {

struct PvPMatchTest : PlayerTest {
	PvPMatchTest() {
		player.userSaveData.createDate = "2030-01-01 00:00:00";
		Tickets() = 3;
		matches.searched.Connect(&server, [this](bool isFound) { found = isFound; });
		matches.wins.lost.Connect(&server, [this] { lostReports++; });
	}

	int64_t& Tickets() { return Asset(eAssetType::PvPTicket); }
	// Empty as long as no answer has come, which differs from false for nobody found. The reset
	// keeps the answer of an earlier search from being taken for this one.
	std::optional<bool> Search(ePvPType type) {
		found.reset();
		EXPECT_TRUE(matches.Search(type));
		Run(0.1f);
		return found;
	}

	MatchServer server;
	TestRoad road;
	PvPMatches& matches = player.Get<PvPMatches>();
	std::optional<bool> found;
	int lostReports = 0;
};

} // namespace

TEST_F(PvPMatchTest, StageAndAgeOpenTheMatches) {
	const struct {
		int32_t stage;
		std::vector<ePvPType> daily; // of those for a part of the stages
		std::vector<ePvPType> hidden;
	} cases[] = {
	    {99, {BeginnerDaily}, {}},
	    {100, {IntermediateDaily}, {BeginnerDaily}},
	    {499, {IntermediateDaily}, {BeginnerDaily}},
	    {5000, {MasterDaily}, {BeginnerDaily, IntermediateDaily, ExpertDaily}},
	    {20000, {ProDaily}, {BeginnerDaily, IntermediateDaily, ExpertDaily, MasterDaily}},
	};
	for (const auto& [stage, daily, hidden] : cases) {
		SCOPED_TRACE(stage);
		Record(eStageMode::Forest) = stage;
		std::vector<ePvPType> open, absent;
		// Parts of the stages that the player has outgrown are hidden, while those still ahead of
		// him are shown but closed.
		for (const ePvPType type : PvPMatches::offered) {
			if (!matches.IsShown(type))
				absent.push_back(type);
			else if (matches.IsOpen(type) && type != Normal && type != Season && type < WorldBeginnerDaily)
				open.push_back(type);
		}
		EXPECT_EQ(open, daily);
		EXPECT_EQ(absent, hidden);
	}
	for (const auto& [date, days] : {std::pair("2029-11-19 03:04:05", 1), {"2029-11-18 03:04:05", 0}}) {
		player.userSaveData.createDate = date;
		EXPECT_EQ(matches.GetRemainBeginnerDays(), days);
		EXPECT_EQ(matches.IsOpen(WorldBeginnerDaily), days > 0);
		EXPECT_EQ(matches.Search(WorldBeginnerDaily) == eOutcome::Done, days > 0);
		// Lets this search end, since another is refused while it runs.
		Run(0.1f);
	}
}

TEST_F(PvPMatchTest, WhoCannotFightCountsAsNobody) {
	std::vector<eMissionID> tasks;
	GuideState::Current().taskDone.Connect(&server, [&](eMissionID task) { tasks.push_back(task); });
	Log::SetPrinting(false);
	EXPECT_EQ(Search(Normal), false) << "the server knows nobody";
	SaveDataClass broken = MatchServer::OwnBundle();
	// One unreadable part is enough to turn the whole opponent down.
	broken.parts[0] = "nonsense";
	server.OfferOpponent(broken);
	EXPECT_EQ(Search(WorldSeasonPvP), false) << "he cannot be read";
	server.OfferOpponent(MatchServer::OwnBundle());
	EXPECT_EQ(Search(BeginnerDaily), true);
	// Quests and the guide count the search itself, whether somebody was found or not.
	EXPECT_EQ(quests[eQuestID::PvPNormal], 1);
	EXPECT_EQ(quests[eQuestID::PvPSeason], 1);
	EXPECT_EQ(tasks, std::vector(3, eMissionID::BeginnerPvP));
	EXPECT_EQ(Tickets(), 3);
	// Searching is free but still needs a ticket in hand. The refusal comes before anything is
	// sent, so the server has seen three searches.
	Tickets() = 0;
	EXPECT_EQ(matches.Search(Normal), eOutcome::NotEnoughAsset);
	EXPECT_EQ(server.sent[eServerAPIType::SearchPvP], 3);
}

TEST_F(PvPMatchTest, AnAnswerInTheMiddleOfAFightLeavesTheOpponent) {
	server.OfferOpponent(MatchServer::OwnBundle());
	EXPECT_EQ(Search(Normal), true);
	const UserData* const opponent = DataManager::Instance().otherUserData.get();
	EXPECT_TRUE(matches.Search(Normal));
	// The fight starts between the question and its answer. The answer then counts as nobody
	// found, and the opponent's data must stay the same object because the fight uses it.
	GameState::Current().gameType = eGameType::TestMatch;
	Run(0.1f);
	EXPECT_EQ(found, false);
	EXPECT_EQ(DataManager::Instance().otherUserData.get(), opponent);
}

TEST_F(PvPMatchTest, ASearchWithoutAnswerEnds) {
	server.silent = true;
	EXPECT_EQ(Search(Normal), std::nullopt);
	EXPECT_EQ(matches.Search(Season), eOutcome::NotOffered) << "one at a time";
	// Longer than a search waits for its answer.
	Run(31);
	EXPECT_EQ(found, false);
	EXPECT_FALSE(matches.IsSearching());
}

TEST_F(PvPMatchTest, AWinIsReportedUntilTheServerHasIt) {
	server.OfferOpponent(MatchServer::OwnBundle());
	ASSERT_EQ(Search(Normal), true);
	matches.Fight();
	Run(0.1f);
	ASSERT_TRUE(road.entered);
	matches.Begin();
	EXPECT_EQ(Tickets(), 2);

	const int64_t gold = Asset(eAssetType::Gold);
	EXPECT_EQ(matches.Finish(eBattleResult::Win).size(), 1u);
	EXPECT_EQ(Asset(eAssetType::Gold) - gold, 20000);
	// The server has no answer for this call and fails it, so the report goes out again about
	// every ten seconds: three times in 25.
	Run(25);
	EXPECT_EQ(server.sent[eServerAPIType::SendPvPWin], 3);
	// Looking up the missing key inserts an empty text, and that makes the call succeed from now
	// on. The fourth report is then the last, and the player's own standing is fetched once.
	server.answers[eServerAPIType::SendPvPWin];
	Run(25);
	EXPECT_EQ(server.sent[eServerAPIType::SendPvPWin], 4);
	EXPECT_EQ(server.sent[eServerAPIType::GetMyPvPInfo], 1);

	server.answers.erase(eServerAPIType::SendPvPWin);
	matches.Finish(eBattleResult::Win);
	// A win that cannot be delivered is given up after about ten minutes: not yet at 590 seconds,
	// but before 615.
	Run(590);
	EXPECT_EQ(lostReports, 0);
	Run(25);
	EXPECT_EQ(lostReports, 1);
	EXPECT_TRUE(matches.Finish(eBattleResult::Lose).empty());
}

TEST_F(PvPMatchTest, ALateAnswerIsOnlyAboutTheWinThatItNames) {
	server.silent = true;
	matches.Finish(eBattleResult::Win);
	// The first win is past its ten minutes, but its report is still unanswered. It is not counted
	// as lost, and the second win has to wait behind it.
	Run(601);
	matches.Finish(eBattleResult::Win);
	ASSERT_EQ(server.sent[eServerAPIType::SendPvPWin], 1) << "one at a time";
	// The late answer settles the first win only, and the second is sent at once, without another
	// frame.
	server.unanswered.front()({.result = 0, .data = {}});
	EXPECT_EQ(server.sent[eServerAPIType::SendPvPWin], 2);
	EXPECT_EQ(lostReports, 0);
}
