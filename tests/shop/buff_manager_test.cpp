/*
 * Checks the boosts a player gets for a time: how they start, add up, rest and end, and what they
 * cost. Their remaining time lies in the player's save data, while their effect shows elsewhere,
 * in the battle speed, the stage gold or the bag. The tests therefore change one side and read the
 * other. A boost works only if it has time left, is switched on and no guild battle holds it back.
 */
#include "data/my_player.h"
#include "items/item_rewards.h"
#include "shop/buff_manager.h"

#include "battle/battle_state.h"
#include "data/game_flow.h"
#include "data/guide_state.h"
#include "data/rewards.h"
#include "foundation/game_state.h"
#include "guild/user_guild_data.h"
#include "items/inventory_manager.h"
#include "items/item_data.h"
#include "items/user_artifact_data.h"
#include "tests/data/test_player.h"

using enum eBuffMenuType;

namespace {

struct BoostsTest : PlayerTest {
	BuffManager& boosts = player.Get<BuffManager>();
	BattleState& battle = BattleState::Current();
};

} // namespace

TEST_F(BoostsTest, RunOutAndCanBeSwitched) {
	boosts.Init();
	EXPECT_EQ(battle.userSpeed, 1.5f);
	// Switching on needs time left, so a boost that was never given stays off.
	EXPECT_FALSE(boosts.SetEnable(Speed, true)) << "there is no time";
	EXPECT_FALSE(boosts.AddBuff(Pause, 60));

	EXPECT_TRUE(boosts.AddBuff(Speed, 60));
	EXPECT_TRUE(boosts.IsSpeedBoosted());
	EXPECT_EQ(battle.userSpeed, 3);
	boosts.SetEnable(Speed, false);
	EXPECT_EQ(battle.userSpeed, 1.5f);
	EXPECT_TRUE(boosts.IsRemainTime(Speed)) << "the time runs on";
	// More time is added to what is left, 60 + 60 = 120, and switches the boost on again.
	boosts.AddBuff(Speed, 60);
	EXPECT_EQ(player.userSaveData.GetRemainSecForSpeed(), 120);
	EXPECT_EQ(battle.userSpeed, 3);

	SetTime("2030-01-02 03:06:05");
	// The clock has jumped past the end, but the speed falls back only once the game runs and the
	// boost is looked at again.
	Run(2.1f);
	EXPECT_FALSE(boosts.IsSpeedBoosted());
	EXPECT_EQ(battle.userSpeed, 1.5f);
}

TEST_F(BoostsTest, RunOnAfterARestartAndComeAsRewards) {
	// The time is in the save data before Init, as after a restart, and Init has to bring the
	// speed back from it.
	player.userSaveData.AddSpeedTime(100);
	boosts.Init();
	EXPECT_EQ(battle.userSpeed, 3);
	EXPECT_EQ(boosts.GetStageGoldFactor(), 1);

	Util::GiveRewards(player, {{.assetType = eAssetType::GoldBuff, .amount = 600}}, {});
	EXPECT_EQ(boosts.GetStageGoldFactor(), 2);
	UserArtifactInfo* const grail =
	    player.Get<UserArtifactData>().GetArtifactInfo(eArtifactAbilityType::EternalGoldenGrail, eItemQuality::S);
	ASSERT_TRUE(grail);
	grail->DoIncreaseCount(1);
	ASSERT_TRUE(player.Get<UserArtifactData>().SetAllocated(*grail));
	EXPECT_GT(boosts.GetStageGoldFactor(), 2);
	// The factor is what applies now, so it falls to 1. The multiplier keeps telling what the
	// boost would give, artifact included.
	boosts.SetEnable(StageGold2x, false);
	EXPECT_EQ(boosts.GetStageGoldFactor(), 1);
	EXPECT_GT(boosts.GetStageGoldMultiplier(), 2);
}

TEST_F(BoostsTest, DismantlingStartsAtOnceButNotBeforeTheGameRuns) {
	// These options let the dagger count as sellable. Without the first count of 1, the 0 at the
	// end would prove nothing.
	Util::SaveItemSellOption({true, true, true, true, true, false});
	Util::SaveItemSellSimpleQualityOption({true, true, true, true});
	InventoryManager& bag = player.Get<InventoryManager>();
	const auto countSellable = [&] { return bag.GetSellItemList(DismantleFilter::OfPlayer()).size(); };
	Util::GiveRewards(player, {Util::ToReward(*ItemData::GetItem(eItemID::Dagger))}, {});
	ASSERT_EQ(countSellable(), 1u);

	player.userSaveData.AddAutoExtractTime(100);
	// While the game is not yet inited, the boost is on but leaves the bag alone.
	GameState::Current().inited = false;
	boosts.Init();
	EXPECT_TRUE(boosts.IsAutoDismantling());
	EXPECT_EQ(countSellable(), 1u);
	GameState::Current().inited = true;
	// It is on already. Switching it on once more is what empties the bag at once.
	boosts.SetEnable(AutoExtract, true);
	EXPECT_EQ(countSellable(), 0u);
}

TEST_F(BoostsTest, RestDuringGuildBattles) {
	boosts.Init();
	boosts.AddBuff(Speed, 60);
	GameFlow::Current().SetCurrentGameType(eGameType::GuildRepBattle);
	EXPECT_EQ(battle.userSpeed, 1.5f);
	// Time may be added during the battle, but the boost takes effect only when the stage returns.
	boosts.AddBuff(Speed, 60);
	EXPECT_FALSE(boosts.IsSpeedBoosted());
	EXPECT_TRUE(boosts.AreHidden());
	GameFlow::Current().SetCurrentGameType(eGameType::Stage);
	EXPECT_TRUE(boosts.IsSpeedBoosted());
	EXPECT_FALSE(boosts.AreHidden());
}

TEST_F(BoostsTest, AreSoldByTheHour) {
	int64_t& gold = Asset(eAssetType::Gold);
	int64_t& jewels = Asset(eAssetType::Jewel);
	// An hour of dismantling costs 15,000 gold, so this pays for exactly two. A day of levelling
	// costs 24 * 20 = 480 jewels, one more than he has.
	gold = 30000;
	jewels = 479;
	// Hours run from 1 to 168, a week. Anything outside is refused before the price matters.
	EXPECT_EQ(boosts.BuyHours(AutoExtract, 0), eOutcome::NotOffered);
	EXPECT_EQ(boosts.BuyHours(AutoExtract, 169), eOutcome::NotOffered);
	EXPECT_EQ(boosts.BuyHours(AutoExtract, 3), eOutcome::NotEnoughAsset);
	EXPECT_EQ(boosts.BuyHours(AutoLevelUp, 24), eOutcome::NotEnoughAsset);
	EXPECT_EQ(gold, 30000);
	EXPECT_FALSE(boosts.IsAutoDismantling());

	EXPECT_TRUE(boosts.BuyHours(AutoExtract, 2));
	EXPECT_EQ(gold, 0);
	EXPECT_TRUE(boosts.IsAutoDismantling());
	EXPECT_EQ(player.userSaveData.GetRemainSecForAutoExtract(), 7200);
	EXPECT_EQ(player.userSaveData.autoExtractTotalHour, 2);
	jewels = 480;
	EXPECT_TRUE(boosts.BuyHours(AutoLevelUp, 24));
	EXPECT_EQ(jewels, 0);

	// The first hour that a mission asks for.
	GuideState& guide = GuideState::Current();
	eMissionID done = eMissionID::None;
	guide.taskDone.Connect(&player, [&](eMissionID mission) { done = mission; });
	guide.currentMission = eMissionID::HeroAutoLevelUp;
	// While the mission is current, just a single hour is offered. It is free, as the jewels are
	// at 0.
	EXPECT_EQ(boosts.BuyHours(AutoLevelUp, 2), eOutcome::NotOffered);
	EXPECT_TRUE(boosts.BuyHours(AutoLevelUp, 1));
	EXPECT_EQ(done, eMissionID::HeroAutoLevelUp);
}

TEST_F(BoostsTest, CostExactlyWhatTheGuildLeaves) {
	UserGuildData& guild = player.Get<UserGuildData>();
	for (int32_t level = 0; level <= 50; level++) {
		guild.masterResearchList[size_t(eMasterResearchType::AutoExtractNeedGoldDecrease)]->SetLevel(level);
		guild.masterResearchList[size_t(eMasterResearchType::AutoLevelUpNeedJewelDecrease)]->SetLevel(level);
		// The first level takes off 3 percent and each further one another, up to 52 at level 50.
		const int32_t percent = level > 0 ? level + 2 : 0;
		for (const int32_t hours : {1, 2, 24, 168}) {
			EXPECT_EQ(boosts.GetPrice(AutoExtract, hours), hours * 150 * (100 - percent)) << level;
			// The reduction is rounded down on the whole purchase, not on each hour. At level 1,
			// one hour saves 3 / 5 = 0 jewels and costs 20, while two save 6 / 5 = 1 and cost 39.
			EXPECT_EQ(boosts.GetPrice(AutoLevelUp, hours), hours * 20 - hours * percent / 5) << level;
		}
	}
}
