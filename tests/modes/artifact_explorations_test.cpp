/*
 * Checks how artifact spots open, what a fight or a sweep costs and what a clear pays. A fight
 * goes through TestRoad, which can refuse to load the land, and is settled by Finish, while Sweep
 * pays at once without a battle. Both use up keys, which the tests read from the TicketManager.
 * Spots are shared state of the player, so tests set their level or cleared count directly to
 * reach a situation.
 */
#include "modes/artifact_explorations.h"

#include "battle/battle_state.h"
#include "engine/http.h"
#include "guild/user_guild_data.h"
#include "items/artifact_data.h"
#include "items/user_artifact_map_data.h"
#include "modes/ticket_manager.h"
#include "tests/data/test_player.h"
#include "tests/modes/test_road.h"

using enum eTicketType;

namespace {

struct ExplorationTest : PlayerTest {
	ExplorationTest() {
		player.Get<TicketManager>().Init();
		// This is the least that exploring asks for: with 19 a sweep is refused as NotReached.
		player.userSaveData.rs[0] = 20;
	}
	UserArtifactMapInfo& Spot(int32_t area, int32_t spot) {
		return *player.Get<UserArtifactMapData>().GetArtifactMapInfo(area, spot);
	}
	// Fills the counts of the first spots of an area directly, with no battle, key or reward.
	void Clear(int32_t area, int32_t spots) {
		for (int32_t spot = 1; spot <= spots; spot++)
			Spot(area, spot).clearedCount = Spot(area, spot).GetMaximumClearedCount();
	}
	int32_t Keys() const { return player.Get<TicketManager>().GetTicketCount(Expolration); }
	bool Enter(UserArtifactMapInfo& spot) {
		explorations.Fight(&spot);
		// Fight only starts the way into the battle, so some time must run before the road can
		// tell whether it was entered.
		Run(0.1f);
		return road.entered;
	}

	TestRoad road;
	ArtifactExplorations& explorations = player.Get<ArtifactExplorations>();
};

} // namespace

TEST_F(ExplorationTest, SpotsAndAreasOpenOneAfterTheOther) {
	EXPECT_TRUE(explorations.IsOpen(Spot(1, 1)));
	EXPECT_FALSE(explorations.IsOpen(Spot(1, 2)));
	// Five full spots open the sixth, but the next area waits until all six are full.
	Clear(1, 5);
	EXPECT_TRUE(explorations.IsOpen(Spot(1, 6)));
	EXPECT_FALSE(explorations.IsOpen(Spot(2, 1)));
	Clear(1, 6);
	EXPECT_TRUE(explorations.IsOpen(Spot(2, 1)));
	// With areas 1 to 5 complete, area 6 still stays closed, so the count of open areas ends at 5.
	for (const auto& [area, spots] : {std::pair(2, 6), {3, 5}, {4, 5}, {5, 6}})
		Clear(area, spots);
	EXPECT_EQ(explorations.GetOpenAreaCount(), 5);
	EXPECT_FALSE(explorations.IsOpen(Spot(6, 1)));
}

TEST_F(ExplorationTest, OnlyAWinOpensTheNextDifficulty) {
	UserArtifactMapInfo& spot = Spot(1, 1);
	const int32_t keys = Keys();
	// A land that fails to load must not cost a key. The key goes when the battle is entered, so a
	// defeat doesn't give it back.
	road.landLoads = false;
	EXPECT_FALSE(Enter(spot));
	EXPECT_EQ(Keys(), keys);
	road.landLoads = true;
	ASSERT_TRUE(Enter(spot));
	EXPECT_EQ(Keys(), keys - 1);
	explorations.SetUpBattle();
	EXPECT_EQ(BattleState::Current().explorationLevel, 1);
	explorations.Finish(eBattleResult::Lose);
	EXPECT_TRUE(explorations.GetRewards().empty());
	EXPECT_EQ(spot.maxLevel, 1);

	const int64_t jewels = Asset(eAssetType::Jewel);
	ASSERT_TRUE(Enter(spot));
	explorations.Finish(eBattleResult::Win);
	EXPECT_EQ(spot.maxLevel, 2);
	EXPECT_EQ(spot.clearedCount, 1);
	EXPECT_EQ(Asset(eAssetType::Jewel), jewels + 10);
	// Both fights count for the quest, the lost one too.
	EXPECT_EQ(quests[eQuestID::ArtifactMapBattle], 2);

	// The sweep pays the same 10 jewels as the win, but leaves level, cleared count and quest
	// alone. Three keys are gone by now: two for the fights and one for this.
	ASSERT_TRUE(explorations.Sweep(spot, 1));
	EXPECT_EQ(Asset(eAssetType::Jewel), jewels + 20);
	EXPECT_EQ(spot.maxLevel, 2);
	EXPECT_EQ(spot.clearedCount, 1);
	EXPECT_EQ(quests[eQuestID::ArtifactMapBattle], 2);
	EXPECT_EQ(Keys(), keys - 3);
}

TEST_F(ExplorationTest, RefusalsCostNothing) {
	UserArtifactMapInfo& spot = Spot(1, 1);
	// Level 3 is open but not yet won, so only 1 and 2 can be swept. Asking for 3 or 0 is refused.
	spot.maxLevel = 3;
	const int32_t keys = Keys();
	EXPECT_EQ(explorations.Sweep(spot, 3), eOutcome::NotOffered);
	EXPECT_EQ(explorations.Sweep(spot, 0), eOutcome::NotOffered);
	EXPECT_EQ(explorations.CanStart(Spot(1, 2)), eOutcome::NotOffered);
	player.userSaveData.rs[0] = 19;
	EXPECT_EQ(explorations.Sweep(spot, 1), eOutcome::NotReached);
	player.userSaveData.rs[0] = 20;
	Http::SetNetworkReachable(false);
	EXPECT_EQ(explorations.Sweep(spot, 1), eOutcome::NoNetwork);
	// Reachability is set through a static call, so it is put back at once for the checks that
	// follow.
	Http::SetNetworkReachable(true);
	EXPECT_EQ(Keys(), keys);
	// With the last key gone, both ways in must refuse, the sweep and the fight.
	player.Get<TicketManager>().ConsumeTicket(Expolration, keys);
	EXPECT_EQ(explorations.Sweep(spot, 1), eOutcome::NotEnoughAsset);
	EXPECT_FALSE(Enter(spot));
	EXPECT_TRUE(explorations.GetRewards().empty());
}

TEST_F(ExplorationTest, AClearPaysWhatIsPromised) {
	// The largest experience makes sure that the guild's bonus shows in the gold, which is above
	// 20000 then.
	player.Get<UserGuildData>().guildInfo.guildExperience = INT32_MAX;
	UserArtifactMapInfo& spot = Spot(1, 1);
	spot.maxLevel = 6;
	// The promise is read before the sweep and compared with the change in assets after it, jewels
	// first and gold second.
	const std::vector<AssetInfoClass> promised = explorations.GetFixedRewards();
	ASSERT_EQ(promised.size(), 2u);
	EXPECT_GT(promised[1].amount, 20000) << "the guild adds to the gold";
	const int64_t jewels = Asset(eAssetType::Jewel), gold = Asset(eAssetType::Gold);
	ASSERT_TRUE(explorations.Sweep(spot, 5));
	EXPECT_EQ(Asset(eAssetType::Jewel), jewels + promised[0].amount);
	EXPECT_EQ(Asset(eAssetType::Gold), gold + promised[1].amount);
	int64_t copies = 0;
	for (const AssetInfoClass& reward : explorations.GetRewards())
		if (reward.assetType == eAssetType::Artifact) {
			copies += reward.amount;
			// The player owned no artifacts before, so the count held must equal the reward.
			EXPECT_EQ(player.Get<UserArtifactData>().GetArtifactInfo(eArtifactType(reward.artifactType))->GetCount(),
			          reward.amount);
		}
	// The number of copies is drawn, so at level 5 only its bounds of 5 and 9 can be checked.
	EXPECT_GE(copies, 5);
	EXPECT_LE(copies, 9);
}
