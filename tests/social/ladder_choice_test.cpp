#include "social/ladder_choice.h"

#include "modes/common_data.h"
#include "social/practice_match.h"
#include "social/ranking_records.h"
#include "tests/data/test_player.h"
#include "tests/modes/match_server.h"
#include "tests/modes/test_road.h"

namespace {

struct LadderChoiceTest : PlayerTest {
	PvPInfo& info = CommonData::Instance().pvpInfo;
};

} // namespace

TEST_F(LadderChoiceTest, EachGroupOfTheWorldHasALadder) {
	info.maxServerGroup = 0;
	// Eleven ladders exist without any group, and two groups add two more.
	EXPECT_EQ(LadderChoice::GetAll().size(), 11);
	info.maxServerGroup = 2;
	const std::vector<LadderChoice> ladders = LadderChoice::GetAll();
	EXPECT_EQ(ladders.size(), 13);
	EXPECT_EQ(ladders[5].type, ePvPType::WorldSeasonPvP);
	EXPECT_EQ(ladders[5].serverGroup, 2);
	EXPECT_NE(ladders[4].GetName(), ladders[5].GetName());
}

TEST_F(LadderChoiceTest, OneCanLookBackFiveSeasons) {
	const auto seasons = [&](int32_t current) {
		info.seasonCount[size_t(ePvPType::Season) - 1] = current;
		return LadderChoice{ePvPType::Season}.GetSeasons();
	};
	using List = std::vector<int32_t>;
	// During the first season there is nothing to look back on, so the list is empty instead of
	// holding just 1.
	EXPECT_EQ(seasons(1), List());
	EXPECT_EQ(seasons(3), (List{3, 2, 1}));
	// The current season and five before it make six; with 3 the list ends early at season 1.
	EXPECT_EQ(seasons(9), (List{9, 8, 7, 6, 5, 4}));
	EXPECT_EQ(LadderChoice{ePvPType::Normal}.GetSeasons(), List());
	EXPECT_EQ(LadderChoice{ePvPType::Max}.GetSeasons(), List());
}

TEST_F(LadderChoiceTest, APracticeMatchIsPaidWhenItBegins) {
	MatchServer server;
	TestRoad road;
	PracticeMatch& practice = player.Get<PracticeMatch>();
	const struct {
		int32_t stage;
		int64_t price;
	} prices[] = {{99, 1}, {100, 5}, {499, 5}, {500, 10}};
	for (const auto& [stage, price] : prices) {
		Record(eStageMode::Forest) = stage;
		EXPECT_EQ(practice.GetPrice(), price);
	}
	// This is a reference to the player's own amount, so the later checks see what a fight took.
	int64_t& jewels = Asset(eAssetType::Jewel) = 9;
	EXPECT_EQ(practice.CanFight(), eOutcome::NotEnoughAsset);
	jewels = 10;
	EXPECT_TRUE(practice.CanFight());

	const SaveDataClass opponent = MatchServer::OwnBundle();
	road.landLoads = false;
	practice.Fight(opponent);
	Run(0.1f);
	EXPECT_EQ(jewels, 10) << "the land failed to load";
	road.landLoads = true;
	practice.Fight(SaveDataClass());
	Run(0.1f);
	EXPECT_EQ(jewels, 10) << "nobody is there";
	practice.Fight(opponent);
	Run(0.1f);
	EXPECT_EQ(jewels, 0);
	EXPECT_TRUE(road.entered);
}
