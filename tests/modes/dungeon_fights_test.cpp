/*
 * Plays dungeon fights, sweeps and gold hunts for a test player and checks what they cost, pay and
 * unlock. A fight is asked for through the dungeons and goes on through the road, which starts it
 * a frame later, so the tests run some frames before they look. The ticket is taken when the fight
 * begins, while rewards and the next level come from Finish. A sweep does without the road and
 * pays at once. Levels, tickets and the scripted random numbers are set directly, so that each
 * case starts from known values.
 */
#include "modes/dungeon_fights.h"

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "data/guide_state.h"
#include "data/mail_data.h"
#include "engine/http.h"
#include "items/item_id.h"
#include "modes/dungeon_data.h"
#include "modes/gold_hunt.h"
#include "tests/data/test_player.h"
#include "tests/modes/test_road.h"

using enum eDungeonType;

namespace {

struct DungeonFightTest : PlayerTest {
	std::vector<MailInfo*> Mails() const { return player.Get<MailData>().GetSortedMailList(); }
	// A reference, so tests can set it. It is the level to be fought next, which means that only
	// levels below it can be swept.
	int32_t& Level(eDungeonType type) { return player.Get<DungeonData>().GetDungeon(type).mcl; }
	bool Enter(eDungeonType type) {
		dungeons.Fight(type);
		Run(0.1f);
		return road.entered;
	}
	int64_t& Tickets() { return Asset(eAssetType::DungeonTicket); }

	TestRoad road;
	DungeonFights& dungeons = player.Get<DungeonFights>();
};

} // namespace

TEST_F(DungeonFightTest, ALevelGivesByItsOdds) {
	const struct {
		int32_t level;
		uint64_t draw; // for each of the three
		std::vector<int64_t> amounts;
		size_t mails;
	} cases[] = {
	    {1, 0, {1000, 1, 1, 1, 1}, 2},    {1, 1, {1000, 1, 1, 1}, 2},     {1, 2, {1000, 1, 1}, 1},
	    {1, 20, {1000, 1, 1}, 1},         {1, 21, {1000, 1}, 1},          {100, 50, {50000, 50, 20, 3, 1}, 2},
	    {100, 51, {50000, 50, 20, 3}, 2}, {100, 700, {50000, 50, 20}, 1}, {100, 701, {50000, 50}, 1},
	};
	// A running total, because the mailbox keeps the mails of the earlier cases: 2, 4, 5, 6, 7 and
	// so on up to 13.
	size_t mails = 0;
	for (const auto& [level, draw, amounts, mailsOfIt] : cases) {
		Level(Hell) = level + 1;
		Tickets() = 1;
		// All three chance rewards see the same draw. At level 1 a draw of 0 gives all three, 1
		// gives two, 2 to 20 one and 21 none, while the first two amounts are certain. From four
		// rewards on a second mail is needed.
		game.random.Script([draw = draw](uint64_t) { return draw; });
		ASSERT_TRUE(dungeons.Sweep(Hell, level));
		std::vector<int64_t> found;
		for (const AssetInfoClass& reward : dungeons.GetRewards())
			found.push_back(reward.amount);
		EXPECT_EQ(found, amounts) << level << " " << draw;
		mails += mailsOfIt;
		EXPECT_EQ(Mails().size(), mails);
		EXPECT_EQ(Level(Hell), level + 1);
	}
	EXPECT_EQ(quests[eQuestID::ClearDungeon3], int64_t(std::size(cases)));
}

TEST_F(DungeonFightTest, OnlyAWonFightOpensTheNextLevel) {
	Level(DragonLair) = 7;
	Tickets() = 3;
	// When the land does not load the road never calls begin, and so no ticket is taken.
	road.landLoads = false;
	EXPECT_FALSE(Enter(DragonLair));
	EXPECT_EQ(Tickets(), 3);
	road.landLoads = true;
	ASSERT_TRUE(Enter(DragonLair));
	EXPECT_EQ(Tickets(), 2);
	dungeons.SetUpBattle();
	EXPECT_EQ(BattleState::Current().dungeonLevel, 7);
	dungeons.Finish(eBattleResult::Lose);
	EXPECT_TRUE(dungeons.GetRewards().empty());
	EXPECT_EQ(Level(DragonLair), 7);
	ASSERT_TRUE(Enter(DragonLair));
	dungeons.Finish(eBattleResult::Win);
	EXPECT_EQ(Level(DragonLair), 8);
	// With 8 as the next level, 8 is not beaten yet and 0 is no level, while 7 gets as far as the
	// network check. None of these refusals takes a ticket.
	EXPECT_EQ(dungeons.Sweep(DragonLair, 8), eOutcome::NotOffered);
	EXPECT_EQ(dungeons.Sweep(DragonLair, 0), eOutcome::NotOffered);
	EXPECT_EQ(dungeons.Sweep(GoldDungeon, 1), eOutcome::NotOffered);
	Http::SetNetworkReachable(false);
	EXPECT_EQ(dungeons.Sweep(DragonLair, 7), eOutcome::NoNetwork);
	EXPECT_EQ(Tickets(), 1);
	Http::SetNetworkReachable(true);
	// Goes from 8 straight to 1, where a further step down is refused.
	ASSERT_TRUE(dungeons.LevelDown(DragonLair));
	EXPECT_EQ(Level(DragonLair), 1);
	EXPECT_FALSE(dungeons.LevelDown(DragonLair));

	// The guide's first dungeon is free, also for a beginner whose tickets the goblin has taken.
	GuideState::Current().currentMission = eMissionID::DungeonClear;
	ASSERT_TRUE(Enter(Swamp));
	EXPECT_EQ(Tickets(), 1);
	Tickets() = 0;
	EXPECT_TRUE(Enter(Swamp));
	// The guide frees its own dungeon only. The missing amount is the whole price of 4, not the
	// gap: with 3 tickets it is 4 as well.
	EXPECT_EQ(dungeons.CanStart(GoldDungeon).missing.amount, 4);
	GuideState::Current().currentMission = eMissionID::ArtifactPurchase;
	EXPECT_FALSE(Enter(Swamp));
	EXPECT_EQ(dungeons.CanStart(Swamp).missing.amount, 1);
}

TEST_F(DungeonFightTest, BlowsAtTheGoblinBecomeGold) {
	// A hundred times the damage brings about nineteen times the gold, from 100 to 1905 to 36308,
	// cut to whole numbers and held at mostGold.
	const std::pair<int64_t, int64_t> gold[] = {
	    {0, 0}, {1, 0}, {100'000, 100}, {10'000'000, 1905}, {1'000'000'000, 36'308}, {INT64_MAX, GoldHunt::mostGold},
	};
	for (const auto& [damage, amount] : gold)
		EXPECT_EQ(GoldHunt::GetGold(damage), amount) << damage;

	int results = 0;
	BattleState& battle = BattleState::Current();
	battle.finished.Connect(&player, [&](eBattleResult result) {
		results++;
		dungeons.Finish(result);
	});
	const auto hit = [](int64_t damage) { BattleSignals::Current().goldGoblinHit(damage, {}, false); };
	const auto fight = [&](int64_t damage) {
		// A battle ends only once, so the mark of the previous fight has to go before the next
		// one.
		battle.finishedBattle = false;
		Tickets() = 4;
		if (!Enter(GoldDungeon))
			return false;
		hit(damage);
		return true;
	};
	// One second before noon. Each half of the day allows one hunt, so the next second opens
	// another, and after that only midnight does.
	SetTime("2030-01-02 11:59:59");
	ASSERT_TRUE(fight(100'000));
	EXPECT_EQ(Tickets(), 0);
	battle.FinishBattle(eBattleResult::Lose);
	EXPECT_EQ(Mails().at(0)->assetList.at(0).amount, 100);
	Wait(1);
	ASSERT_TRUE(fight(INT64_MAX)) << "a new half of the day";
	EXPECT_EQ(results, 1) << "not inside of the blow";
	// The blow that reaches the cap ends the battle in a later frame. The call below then finds it
	// finished and reports nothing more.
	Run(0.1f);
	battle.FinishBattle(eBattleResult::Lose);
	EXPECT_EQ(results, 2) << "the cap ended it already";
	EXPECT_EQ(dungeons.GetRewards().at(0).amount, GoldHunt::mostGold);
	EXPECT_EQ(Mails().size(), 2u);
	Tickets() = 4;
	EXPECT_EQ(dungeons.CanStart(GoldDungeon), eOutcome::NotNow);
	EXPECT_FALSE(fight(1));
	SetTime("2030-01-03 00:00:00");
	EXPECT_EQ(dungeons.CanStart(GoldDungeon), eOutcome::Done);
	Tickets() = 3;
	EXPECT_EQ(dungeons.CanStart(GoldDungeon).missing.amount, 4);
}

// A game that is killed before its save has neither paid nor to wait.
TEST_F(DungeonFightTest, TheWaitForTheGoblinIsStoredTogetherWithItsPrice) {
	player.Get<GoldHunt>().Begin(eGoldHunt::Dungeon);
	EXPECT_GT(GoldHunt::GetWaitSec(eGoldHunt::Dungeon), 0);
	EXPECT_TRUE(ServerPrefabData::Instance().IsSaved()) << "the list brings no wait of its own";
}
