/*
 * Checks the world boss and the personal raid, which share the BossLevels interface, and the lucky
 * points that raids earn. Finish settles a battle and, after a victory, raises the level and sends
 * the rewards by mail, while Sweep repeats a lower level without a fight. Random draws are
 * scripted where exact rewards matter. Tickets, mails and points belong to one player, so the
 * order of steps within a test decides the totals it expects.
 */
#include "modes/boss_levels.h"

#include "battle/battle_state.h"
#include "data/mail_data.h"
#include "engine/http.h"
#include "items/item_data.h"
#include "modes/raid_lucky_points.h"
#include "modes/ticket_manager.h"
#include "tests/data/test_player.h"
#include "tests/modes/test_road.h"

using enum eTicketType;

namespace {

struct BossTest : PlayerTest {
	BossTest() {
		player.Get<TicketManager>().Init();
		bosses.Init();
		raids.Init();
	}

	int32_t Tickets(eTicketType type) const { return player.Get<TicketManager>().GetTicketCount(type); }
	size_t Mails() const { return player.Get<MailData>().GetSortedMailList().size(); }
	// Every win has to raise the level, or the loop would not end. A level already reached needs
	// no win.
	void WinTo(BossLevels& levels, int32_t level) {
		while (levels.GetMaxClearLevel() < level)
			levels.Finish(eBattleResult::Win);
	}

	WorldBossManager& bosses = player.Get<WorldBossManager>();
	PersonalRaidManager& raids = player.Get<PersonalRaidManager>();
	RaidLuckyPoints& luck = player.Get<RaidLuckyPoints>();
};

} // namespace

TEST_F(BossTest, OneDrawDecidesAllThatAVictoryGives) {
	// The rows sit at the edges of the ranges. For bosses, 50 still gives a weapon, 51 clothing
	// and 151 no equipment. For raids the same edges are 5, 6 and 41. A talisman comes up to 300
	// and not at 301.
	const struct {
		BossLevels& levels;
		uint64_t draw;
		eItemID equipment; // the first of its kind
		bool talisman;
	} cases[] = {
	    {bosses, 50, eItemID::DaggerBoss, true}, {bosses, 51, eItemID::DungeonClothHat, true},
	    {bosses, 151, eItemID::None, true},      {bosses, 300, eItemID::None, true},
	    {bosses, 301, eItemID::None, false},     {raids, 5, eItemID::DaggerRaid, true},
	    {raids, 6, eItemID::RaidClothHat, true}, {raids, 40, eItemID::RaidClothHat, true},
	    {raids, 41, eItemID::None, true},        {raids, 301, eItemID::None, false},
	};
	for (const auto& [levels, draw, equipment, talisman] : cases) {
		bool first = true;
		// Only the first draw is the one under test. All later ones give 0, which picks the first
		// item of a kind and makes the result exact.
		game.random.Script([&, draw = draw](uint64_t) { return std::exchange(first, false) ? draw : 0; });
		levels.Finish(eBattleResult::Win);
		const std::vector<AssetInfoClass>& rewards = levels.GetRewards();
		// The place of the talisman, if there is one: after the fixed reward and any equipment.
		// Draw 50 gives three rewards with the talisman at 2, draw 151 gives two with it at 1, and
		// draw 301 leaves only the fixed one.
		const size_t place = equipment == eItemID::None ? 1 : 2;
		ASSERT_EQ(rewards.size(), place + talisman) << draw;
		EXPECT_EQ(rewards[0].amount, 50);
		if (equipment != eItemID::None) {
			EXPECT_EQ(eItemID(rewards[1].itemID), equipment) << draw;
		}
		if (talisman) {
			EXPECT_EQ(eItemID(rewards[place].itemID), eItemID::TalisMan1Aqua) << draw;
		}
		for (size_t i = 1; i < rewards.size(); i++)
			EXPECT_TRUE(ItemData::GetItem(eItemID(rewards[i].itemID), eItemQuality(rewards[i].itemQuility)));
	}
	EXPECT_EQ(Mails(), std::size(cases));
	// The raids with equipment must come before the two without, because equipment sets the points
	// back to 0.
	EXPECT_EQ(luck.GetPoint(), 10) << "two raids without equipment, after three that took all";
}

TEST_F(BossTest, TheHighestLevelIsFoughtAndThoseBelowAreSwept) {
	TestRoad road;
	// At level 1 there is no lower level to sweep.
	EXPECT_EQ(bosses.Sweep(), eOutcome::NotOffered);
	road.landLoads = false;
	bosses.Fight();
	Run(0.1f);
	EXPECT_FALSE(road.entered);
	EXPECT_EQ(Tickets(PersonalBoss), 3);
	road.landLoads = true;
	bosses.Fight();
	Run(0.1f);
	EXPECT_TRUE(road.entered);
	EXPECT_EQ(Tickets(PersonalBoss), 2);
	bosses.SetUpBattle();
	// Level 8 has the same bosses as the level fought here, level 2 has others.
	EXPECT_EQ(BattleState::Current().bosses, bosses.GetBossList(8));
	EXPECT_NE(BattleState::Current().bosses, bosses.GetBossList(2));

	bosses.Finish(eBattleResult::Lose);
	EXPECT_EQ(bosses.GetMaxClearLevel(), 1);
	EXPECT_EQ(Mails(), 0u);
	bosses.Finish(eBattleResult::Win);
	EXPECT_EQ(bosses.GetMaxClearLevel(), 2);
	// Selecting level 1 while 2 is the highest is also what makes the sweeps below possible.
	EXPECT_EQ(bosses.GetSelectLevel(), 1) << "the page stays where it was";

	Http::SetNetworkReachable(false);
	EXPECT_EQ(bosses.Sweep(), eOutcome::NoNetwork);
	Http::SetNetworkReachable(true);
	// Two tickets are left after the one fight, so two sweeps succeed and the third is refused.
	// With the win that makes three mails, as the defeat sent none.
	EXPECT_EQ(bosses.Sweep(), eOutcome::Done);
	EXPECT_EQ(bosses.Sweep(), eOutcome::Done);
	EXPECT_EQ(bosses.Sweep(), eOutcome::NotNow);
	EXPECT_EQ(bosses.GetMaxClearLevel(), 2);
	EXPECT_EQ(Mails(), 3u);
}

TEST_F(BossTest, ALockOutlastsARestart) {
	WinTo(bosses, 5);
	EXPECT_EQ(bosses.SetSelectLevel(6), eOutcome::NotOffered);
	EXPECT_EQ(bosses.SetSelectLevel(0), eOutcome::NotOffered);
	ASSERT_TRUE(bosses.SetSelectLevel(3));
	// UpdateLock switches the lock over. While it holds, a win must not move the selected level.
	bosses.UpdateLock();
	bosses.Finish(eBattleResult::Win);
	EXPECT_EQ(bosses.GetSelectLevel(), 3);
	// Imitates a restart: the stored text is written by hand and Init reads it again.
	ServerPrefabData::SetString("PersonalBossData", Util::Serialize(WorldBossData{6, 3}), false);
	bosses.Init();
	EXPECT_EQ(bosses.GetSelectLevel(), 3);
	// This call releases the lock that Init restored. The next one sets it again, and choosing
	// another level then releases it.
	bosses.UpdateLock();
	EXPECT_FALSE(bosses.IsLocked());
	EXPECT_EQ(bosses.GetSelectLevel(), 3);
	bosses.UpdateLock();
	ASSERT_TRUE(bosses.SetSelectLevel(4));
	EXPECT_FALSE(bosses.IsLocked());
}

TEST_F(BossTest, PowersGrowWithTheLevel) {
	EXPECT_GT(bosses.GetBattlePower(1), 0);
	EXPECT_GT(bosses.GetBattlePower(8), bosses.GetBattlePower(1));
	EXPECT_GT(raids.GetBattlePower(2), raids.GetBattlePower(1));
}

TEST_F(BossTest, RaidsWithoutEquipmentEarnOne) {
	for (int i = 0; i < 41; i++)
		luck.OnRaidRewarded(false);
	// Each raid without equipment earns 5, so 41 would make 205, but a day gives no more than 200.
	EXPECT_EQ(luck.GetPoint(), 200);
	EXPECT_EQ(luck.GetTodayPoint(), 200);
	// The first one after midnight counts for the new day.
	SetTime("2030-01-03 00:00:01");
	EXPECT_EQ(luck.GetTodayPoint(), 0);
	for (int i = 0; i < 21; i++)
		luck.OnRaidRewarded(false);
	// 21 raids add 105 to the 200 of the day before. The total stops at 300, though the day's own
	// count keeps all 105.
	EXPECT_EQ(luck.GetPoint(), 300);
	EXPECT_EQ(luck.GetTodayPoint(), 105);

	// The staff is a boss item and not a raid item, so no points can be exchanged for it.
	ItemInfo weapon(eItemID::DaggerRaid), hat(eItemID::RaidClothHat), stick(eItemID::StaffBoss);
	EXPECT_EQ(luck.Exchange(stick), eOutcome::NotOffered);
	Http::SetNetworkReachable(false);
	EXPECT_EQ(luck.Exchange(weapon), eOutcome::NoNetwork);
	Http::SetNetworkReachable(true);
	EXPECT_EQ(luck.GetPoint(), 300);
	// The exchange costs 250, which leaves 50, too few for the hat. It also changes the item
	// passed in, and the mail carries the same random seed.
	EXPECT_EQ(luck.Exchange(weapon), eOutcome::Done);
	EXPECT_FALSE(weapon.IsUnsetRaidItem());
	EXPECT_EQ(luck.GetPoint(), 50);
	EXPECT_EQ(luck.Exchange(hat), eOutcome::NotEnoughAsset);
	ASSERT_EQ(Mails(), 1u);
	EXPECT_EQ(player.Get<MailData>().GetSortedMailList()[0]->assetList.at(0).randomSeed, weapon.randomSeed);
	// A raid that gives equipment takes away the points collected so far.
	luck.OnRaidRewarded(true);
	EXPECT_EQ(luck.GetPoint(), 0);
}
