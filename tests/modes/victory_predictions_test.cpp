#include "modes/victory_predictions.h"

#include "battle/battle_kinds.h"
#include "tests/data/test_player.h"
#include "tests/modes/match_server.h"
#include "tests/modes/test_road.h"

namespace {

struct VictoryPredictionTest : PlayerTest {
	VictoryPredictionTest() {
		predictions.loaded.Connect(&server, [this](bool done) { answer = done; });
		predictions.teamsLoaded.Connect(&server, [this](bool done) { answer = done; });
	}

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
	bool LoadPlayers() {
		answer = false;
		predictions.LoadPlayers();
		Run(0.1f);
		return answer;
	}
	bool Choose(size_t place) {
		answer = false;
		const auto pair = predictions.GetPairs().at(place);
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
	PvPPredictions& predictions = player.Get<PvPPredictions>();
	bool answer = false;
};

} // namespace

TEST_F(VictoryPredictionTest, PairsStayForTheDay) {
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
	const std::vector<int32_t> pairs = Numbers();
	EXPECT_EQ(pairs.size(), 10) << "the odd one is left out";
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
	road.landLoads = false;
	Fight();
	EXPECT_EQ(predictions.GetCount(), 5) << "the land failed to load";
	road.landLoads = true;
	Fight();
	EXPECT_EQ(road.mode, eGameType::TopPlayerPvP);
	EXPECT_EQ(predictions.GetCount(), 4);
	EXPECT_TRUE(predictions.GetPairs()[1].IsPlayed());
	EXPECT_FALSE(predictions.GetPairs()[1].IsRight());

	const int64_t jewels = Asset(eAssetType::Jewel);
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
	EXPECT_EQ(std::ranges::count(stored->players->data, 2, &VictoryPredictions::Player::result), 2);
}
