/*
 * Plays a day of victory predictions for players and for guilds, with MatchServer giving the
 * replies and TestRoad taking the fights. Both kinds follow one path: LoadPlayers forms the pairs,
 * Choose fetches the teams, Fight enters the battle and Finish pays for the result. The fixture's
 * helpers start a step and run the game until its signal has come. What the model stores is read
 * back separately, since pairs and results must outlast it.
 */
#include "modes/victory_predictions.h"

#include "battle/battle_kinds.h"
#include "guild/guild_battle_manager.h"
#include "tests/data/test_player.h"
#include "tests/modes/match_server.h"
#include "tests/modes/test_road.h"

namespace {

// Works for both kinds of prediction because they offer the same calls and signals. The signals
// loaded and teamsLoaded share the one answer, so a test can wait for only one step at a time.
template<class Predictions>
struct PredictionTest : PlayerTest {
	PredictionTest() {
		predictions.loaded.Connect(&server, [this](bool done) { answer = done; });
		predictions.teamsLoaded.Connect(&server, [this](bool done) { answer = done; });
	}

	bool LoadPlayers() {
		// Cleared first, or the true of an earlier step would pass for a reply that never came.
		answer = false;
		predictions.LoadPlayers();
		Run(0.1f);
		return answer;
	}
	bool Choose(size_t place) {
		answer = false;
		const auto pair = predictions.GetPairs().at(place);
		// The right side is passed first, which makes it the one predicted to win. The return
		// value says only that the choice was accepted; whether the teams arrived is told by
		// answer.
		EXPECT_TRUE(predictions.Choose(pair.right, pair.left));
		Run(0.1f);
		return answer;
	}
	void Fight() {
		predictions.Fight();
		Run(0.1f);
	}
	std::vector<int32_t> Numbers() {
		std::vector<int32_t> numbers;
		for (const auto& pair : predictions.GetPairs())
			numbers.insert(numbers.end(), {pair.left.userNo, pair.right.userNo});
		return numbers;
	}

	MatchServer server;
	TestRoad road;
	Predictions& predictions = player.Get<Predictions>();
	bool answer = false;
};

struct VictoryPredictionTest : PredictionTest<PvPPredictions> {
	void OfferPlayers(int32_t count) {
		RequestTopPlayersDataClass players;
		for (int32_t i = 0; i < count; i++)
			players.data.push_back({1, 100 + i, "Player" + std::to_string(i), i});
		server.answers[eServerAPIType::RequestTopPlayers] = Util::Serialize(players);
	}
	void OfferTeams() {
		server.answers[eServerAPIType::RequestTopPlayersUserData] =
		    Util::Serialize(SearchPvPResultClass{0, MatchServer::OwnBundle(), MatchServer::OwnBundle()});
	}
};

struct GuildPredictionTest : PredictionTest<GuildPredictions> {
	static constexpr const char* key = "GuildBattleVictoryPredictionData";

	void OfferGuilds(int32_t count) {
		RequestTopGuildsDataClass guilds;
		for (int32_t i = 0; i < count; i++)
			guilds.data.push_back({100 + i, "[b]Guild" + std::to_string(i), 1 + i, 0});
		server.answers[eServerAPIType::RequestTopGuilds] = Util::Serialize(guilds);
	}
	// Reads the stored text and not the model, so a test sees what a restart would find.
	static auto Stored() {
		return Util::Deserialize<GuildBattleVictoryPredictionData>(ServerPrefabData::GetString(key));
	}
};

} // namespace

TEST_F(VictoryPredictionTest, PairsStayForTheDay) {
	// The record in the Forest opens the predictions at exactly 200; 199 is still too low.
	Record(eStageMode::Forest) = 199;
	EXPECT_FALSE(predictions.CanEnter());
	Record(eStageMode::Forest) = 200;
	EXPECT_TRUE(predictions.CanEnter());
	EXPECT_EQ(predictions.GetCount(), 5);
	Log::SetPrinting(false);
	EXPECT_FALSE(LoadPlayers());
	EXPECT_EQ(predictions.GetCount(), 5);
	OfferPlayers(11);
	EXPECT_TRUE(LoadPlayers());
	// Eleven players make five pairs, so ten numbers are left.
	const std::vector<int32_t> pairs = Numbers();
	EXPECT_EQ(pairs.size(), 10) << "the odd one is left out";
	// The shorter list is offered on the same day and must not replace the pairs. Only after 86400
	// seconds and BeginDay are they dropped, and then the four players make two new pairs.
	OfferPlayers(4);
	EXPECT_TRUE(LoadPlayers());
	EXPECT_EQ(Numbers(), pairs);
	Wait(86400);
	predictions.BeginDay();
	EXPECT_EQ(predictions.GetCount(), 5);
	EXPECT_TRUE(Numbers().empty());
	EXPECT_TRUE(LoadPlayers());
	EXPECT_EQ(Numbers().size(), 4);
}

TEST_F(VictoryPredictionTest, AFightSpendsThePrediction) {
	OfferPlayers(10);
	ASSERT_TRUE(LoadPlayers());
	Log::SetPrinting(false);
	EXPECT_FALSE(Choose(1)) << "the server fails";
	OfferTeams();
	EXPECT_TRUE(Choose(1));
	// A prediction is spent on entering the fight and not on choosing, so a land that fails to
	// load leaves all five and the same choice can be fought again.
	road.landLoads = false;
	Fight();
	EXPECT_EQ(predictions.GetCount(), 5) << "the land failed to load";
	road.landLoads = true;
	Fight();
	EXPECT_EQ(road.mode, eGameType::TopPlayerPvP);
	EXPECT_EQ(predictions.GetCount(), 4);
	EXPECT_TRUE(predictions.GetPairs()[1].IsPlayed());
	// The pair counts as played from the start of the fight, but is not right until Finish reports
	// a win.
	EXPECT_FALSE(predictions.GetPairs()[1].IsRight());

	const int64_t jewels = Asset(eAssetType::Jewel);
	// A win brings 70 jewels, and the loss further down brings 20, which makes 90 together.
	predictions.Finish(eBattleResult::Win);
	EXPECT_EQ(Asset(eAssetType::Jewel), jewels + 70);
	EXPECT_TRUE(predictions.GetPairs()[1].IsRight());
	EXPECT_TRUE(Choose(0));
	Fight();
	predictions.Finish(eBattleResult::Lose);
	EXPECT_EQ(Asset(eAssetType::Jewel), jewels + 90);
	EXPECT_FALSE(predictions.GetPairs()[0].IsRight());
	EXPECT_EQ(predictions.GetCount(), 3);

	// What is stored outlives the model.
	const auto stored =
	    Util::Deserialize<PvPVictoryPredictionData>(ServerPrefabData::GetString("PvPVictoryPredictionData"));
	ASSERT_TRUE(stored && stored->players);
	// After one win and one loss, exactly two of the ten stored players have the result 2.
	EXPECT_EQ(std::ranges::count(stored->players->data, 2, &VictoryPredictions::Player::result), 2);
}

TEST_F(GuildPredictionTest, AnEmptyListIsAskedForAgain) {
	Log::SetPrinting(false);
	// The unreadable text must survive an empty list and is replaced only when guilds arrive.
	ServerPrefabData::SetString(key, "{damaged", false);
	OfferGuilds(0);
	EXPECT_FALSE(LoadPlayers());
	EXPECT_EQ(predictions.GetCount(), 5);
	EXPECT_EQ(ServerPrefabData::GetString(key), "{damaged") << "until there is something to keep";
	OfferGuilds(9);
	EXPECT_TRUE(LoadPlayers());
	// Nine guilds make four pairs, which lowers the count from five to four before any fight. All
	// nine are stored nevertheless.
	EXPECT_EQ(predictions.GetCount(), 4) << "the ninth has no opponent";
	EXPECT_EQ(Stored()->guilds->data.size(), 9);
}

TEST_F(GuildPredictionTest, TheChosenGuildFightsOnTheOwnSide) {
	OfferGuilds(10);
	ASSERT_TRUE(LoadPlayers());
	// A copy, since it is compared with a second model after the restart.
	const VictoryPredictions::Pair pair = predictions.GetPairs()[2];
	EXPECT_EQ(pair.left.nickName, "[b]Guild" + std::to_string(pair.left.userNo - 100));
	TopGuildBattleResultClass teams;
	server.answers[eServerAPIType::RequestTopGuildsData] = Util::Serialize(teams);
	EXPECT_FALSE(Choose(2)) << "nobody is there";
	teams.ally = teams.opponent = {MatchServer::OwnBundle(), MatchServer::OwnBundle()};
	// The first place is empty and the second holds this player. Two opponents are sent, but only
	// one user is named here, so the enemy list ends up with one entry.
	teams.opponentPosition.positionList = {
	    std::nullopt, GuildBasicUserInfoClass{int32_t(player.userSaveData.server), player.userSaveData.no}};
	server.answers[eServerAPIType::RequestTopGuildsData] = Util::Serialize(teams);
	EXPECT_TRUE(Choose(2));
	const auto asked =
	    Util::Deserialize<RequestTopGuildsDataClass>(server.last[eServerAPIType::RequestTopGuildsData])->data;
	ASSERT_EQ(asked.size(), 2);
	// The order decides the sides: the chosen guild is asked for first and becomes the own side,
	// the other becomes the opponent.
	EXPECT_EQ(asked[0].guildNo, pair.right.userNo);
	EXPECT_EQ(asked[1].guildNo, pair.left.userNo);

	Fight();
	EXPECT_EQ(road.mode, eGameType::TopGuildBattle);
	const GuildBattleManager& battles = player.Get<GuildBattleManager>();
	EXPECT_EQ(battles.GetOwnSide().guildName, pair.right.nickName);
	EXPECT_EQ(battles.GetOpponent().guildNo, pair.left.userNo);
	EXPECT_EQ(battles.GetEnemyList().size(), 1u) << "who has no place in the formation stays at home";
	// Both guilds of the pair have the result 1 while the fight is still open, before Finish is
	// called.
	EXPECT_EQ(std::ranges::count(Stored()->guilds->data, 1, &RequestTopGuildDataInfoClass::result), 2)
	    << "the server knows it before the fight, or a lost one could be fought again";
	const int64_t jewels = Asset(eAssetType::Jewel);
	predictions.Finish(eBattleResult::Win);
	EXPECT_EQ(Asset(eAssetType::Jewel), jewels + 70);

	// The same pairs after a restart.
	UserData restarted;
	// This model knows only what was stored. BeginDay on the same day must keep the spent
	// prediction and the won pair, and a day later it brings the count back to five.
	GuildPredictions& again = restarted.Get<GuildPredictions>();
	again.BeginDay();
	EXPECT_EQ(again.GetCount(), 4);
	EXPECT_TRUE(again.GetPairs()[2].IsRight());
	EXPECT_EQ(again.GetPairs()[2].left.userNo, pair.left.userNo);
	Wait(86400);
	again.BeginDay();
	EXPECT_EQ(again.GetCount(), 5);
}
