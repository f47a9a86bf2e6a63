/*
 * Checks the prices of hero levels, caps and skills, and that a purchase is either paid in full or
 * changes nothing. Price functions are compared with worked numbers first; then the tests set an
 * asset just below or exactly at a price and look at the outcome, the level and what is left. Some
 * tests put levels straight into the hero to reach a threshold without paying. The one about
 * refunds also depends on the server data being loaded, since nothing may be paid back before
 * that.
 */
#include "data/mail_data.h"
#include "data/server_prefab_data.h"
#include "heroes/skill_data.h"
#include "heroes/skill_definition.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;

TEST_F(HeroTest, SilverLevelsCostMoreInSteps) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	// From the level that a step leaves.
	const std::pair<int32_t, float> exponents[] = {{1, 1.6f},    {499, 1.6f},  {500, 1.7f},  {999, 1.7f},
	                                               {1000, 1.8f}, {1500, 1.9f}, {1999, 1.9f}, {2000, 2.0f}};
	for (const auto& [level, exponent] : exponents) {
		hero.silverLevel = level;
		EXPECT_EQ(hero.GetAmountForLevelUp(1), std::llrint(std::pow(5.0f * float(level), exponent))) << level;
	}
	hero.silverLevel = 1;
	EXPECT_EQ(hero.GetAmountForLevelUp(1), 13);
	// Each level is priced from where it starts and rounded before the sum: 5^1.6 = 13.1, 10^1.6 =
	// 39.8 and 15^1.6 = 76.2.
	EXPECT_EQ(hero.GetAmountForLevelUp(3), 13 + 40 + 76);

	// To the level that a step reaches, both ways.
	EXPECT_EQ(hero.GetAmountHonorForReinforce(3), 2 + 5 + 9);
	hero.reinforceLevel = 3;
	EXPECT_EQ(hero.GetTotalAmountHonorForRefund(), 2 + 5 + 9);
}

TEST_F(HeroTest, ALevelIsPaidOrNotGiven) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	player.IncreaseAsset(eAssetType::Silver, 20);
	// Two levels cost 13 + 40 = 53, more than the 20 held, so not even the first is given. One
	// alone leaves 20 - 13 = 7.
	EXPECT_EQ(hero.BuyLevels(2), eOutcome::NotEnoughAsset);
	EXPECT_EQ(hero.BuyLevels(1), eOutcome::Done);
	EXPECT_EQ(hero.silverLevel, 2);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::Silver), 7);

	int32_t reachedCap = 0;
	PlayerSignals::Current().questCounted.Connect(&player, [&](eQuestID quest, int32_t count) {
		reachedCap += quest == eQuestID::HeroSilverLevelUpToMax ? count : 0;
	});
	player.IncreaseAsset(eAssetType::Silver, 1'000'000'000);
	// From level 2, 99 more would pass the cap of 100, and the order is refused as a whole instead
	// of being cut short. 97 lead to level 99, and only the last one counts for the quest.
	EXPECT_EQ(hero.BuyLevels(99), eOutcome::AtMaximum);
	EXPECT_EQ(hero.BuyLevels(97), eOutcome::Done);
	EXPECT_EQ(reachedCap, 0);
	EXPECT_EQ(hero.BuyLevels(1), eOutcome::Done);
	EXPECT_EQ(reachedCap, 1);
	EXPECT_EQ(hero.silverLevel, hero.GetLimitSilverMaxLevel());

	EXPECT_EQ(hero.BuyReinforceLevels(1), eOutcome::NotEnoughAsset);
	player.IncreaseAsset(eAssetType::RebirthPoint, 16);
	EXPECT_EQ(hero.BuyReinforceLevels(3), eOutcome::Done);
	EXPECT_EQ(player.GetAssetAmount(eAssetType::RebirthPoint), 0);
	// No points are left, yet the answer is AtMaximum: the cap is checked before the price.
	EXPECT_EQ(hero.BuyReinforceLevels(48), eOutcome::AtMaximum);
}

TEST_F(HeroTest, AStepOfACapTakesGoldAndCards) {
	UserCharacterInfo& hero = Hero(NewTanker3);
	using enum eCardQuality;
	// A row holds the steps of the cap so far, the tier of the cards for the next one and their
	// number. The number starts anew with a tier: step 9 takes 18 of C, step 10 only 2 of B.
	const std::tuple<int32_t, eCardQuality, int32_t> silver[] = {
	    {1, C, 2},   {9, C, 18}, {10, B, 2},  {19, B, 20}, {20, A, 1},  {39, A, 30}, {40, E, 1},
	    {59, E, 30}, {60, L, 1}, {79, L, 20}, {80, M, 1},  {99, M, 20}, {100, G, 0}, {103, G, 2},
	};
	for (const auto& [step, tier, count] : silver) {
		hero.silverMaxLevel = step;
		EXPECT_EQ(hero.GetNeedCardQualityForMaxSilverLevelUp(), tier) << step;
		EXPECT_EQ(hero.GetNeedCardCountForUpgradeSilverMaxLevel(), count) << step;
	}
	const std::tuple<int32_t, eCardQuality, int32_t> reinforce[] = {
	    {1, C, 1},  {19, C, 28}, {20, B, 1},   {40, A, 1},  {79, A, 40},
	    {80, E, 1}, {160, L, 0}, {319, L, 80}, {320, M, 0}, {640, G, 0},
	};
	for (const auto& [step, tier, count] : reinforce) {
		hero.reinforceMaxLevel = step;
		EXPECT_EQ(hero.GetNeedCardQualityForMaxReinforceLevelUp(), tier) << step;
		EXPECT_EQ(hero.GetNeedCardCountForUpgradeReinforceMaxLevel(), count) << step;
	}

	hero.silverMaxLevel = 3;
	Card(NewTanker1).SetCount(5);
	EXPECT_EQ(hero.BuySilverMaxLevel(), eOutcome::NotEnoughMaterial);
	Card(NewTanker1).SetCount(7);
	// Brings the gold to 59,999 whatever the player held, one short of the price. Step 3 takes 6
	// cards of tier C: the refusal leaves all 7, the purchase leaves 1.
	player.IncreaseAsset(eAssetType::Gold, 60'000 - 1 - player.GetAssetAmount(eAssetType::Gold));
	EXPECT_EQ(hero.BuySilverMaxLevel(), eOutcome::NotEnoughAsset);
	EXPECT_EQ(Card(NewTanker1).GetCount(), 7);
	player.IncreaseAsset(eAssetType::Gold, 1);
	EXPECT_EQ(hero.BuySilverMaxLevel(), eOutcome::Done);
	EXPECT_EQ(Card(NewTanker1).GetCount(), 1);
	EXPECT_EQ(hero.GetLimitSilverMaxLevel(), 400);
	// The table gives 0 cards of G for step 100. Zero means that the step cannot be bought, not
	// that it is free.
	hero.silverMaxLevel = 100;
	EXPECT_EQ(hero.BuySilverMaxLevel(), eOutcome::NotEnoughMaterial) << "the highest tiers have none";
}

TEST_F(HeroTest, APromotionTextNamesANewSlot) {
	const UserCharacterInfo& hero = Hero(NewTanker1);
	EXPECT_NE(hero.GetPromotionStatInfo(20), hero.GetPromotionStatInfo(21));
	EXPECT_NE(hero.GetPromotionStatInfo(20).find("250%"), std::string::npos) << hero.GetPromotionStatInfo(20);
	EXPECT_GT(hero.GetPromotionStatInfo(15).size(), hero.GetPromotionStatInfo(14).size());
}

TEST_F(HeroTest, TheSkillsOfAllHeroesArePaidBackOnce) {
	const auto refunds = [this] { return player.Get<MailData>().GetSortedMailList().size(); };
	SkillData& first = *Hero(NewTanker1).skillDataList[0];
	SkillData& second = *Hero(NewArcher5).skillDataList[4];
	first.skillLevel = 3;
	second.skillLevel = 2;
	// Skills start at level 1, so one at level 3 is worth the prices of levels 2 and 3. The sum is
	// taken before the call puts the levels back.
	const int64_t prices = first.GetCost(3) + first.GetCost(2) + second.GetCost(2);
	ServerPrefabData::Instance().inited = false;
	heroes.DoReturnSkillCost();
	EXPECT_EQ(refunds(), 0u) << "nobody knows yet whether it was paid";

	ServerPrefabData::Instance().inited = true;
	heroes.DoReturnSkillCost();
	ASSERT_EQ(refunds(), 1u);
	EXPECT_EQ(player.Get<MailData>().GetSortedMailList()[0]->assetList.at(0).amount, prices);
	EXPECT_EQ(first.skillLevel, 1);

	first.skillLevel = 3;
	heroes.DoReturnSkillCost();
	EXPECT_EQ(refunds(), 1u);
}

TEST_F(HeroTest, ASkillIsPaidOrNotRaised) {
	UserCharacterInfo& hero = Hero(NewTanker1);
	SkillData& skill = *hero.skillDataList[0];
	const int64_t one = skill.GetLevelUpCost(1), ten = skill.GetLevelUpCost(10);
	// One short of ten levels, so none of the ten is given, while a single level can still be
	// paid. The quest counts only that one.
	Asset(eAssetType::Gold) = ten - 1;
	EXPECT_EQ(skill.BuyLevels(10), eOutcome::NotEnoughAsset);
	EXPECT_EQ(skill.GetCurrentSkillLevel(), 1);
	EXPECT_EQ(skill.BuyLevels(1), eOutcome::Done);
	EXPECT_EQ(skill.GetCurrentSkillLevel(), 2);
	EXPECT_EQ(Asset(eAssetType::Gold), ten - 1 - one);
	EXPECT_EQ(quests[eQuestID::HeroSkillLevelUp], 1);

	SkillData& passive = *hero.GetDisplaySkillList(false).front();
	ASSERT_TRUE(passive.isHeroPassive);
	EXPECT_EQ(passive.BuyLevels(1), eOutcome::NotOffered);
	EXPECT_EQ(skill.BuyLevels(0), eOutcome::NotOffered);
	EXPECT_EQ(SkillData(nullptr, skill.skillID, 0).BuyLevels(1), eOutcome::NotOffered);

	// With this much gold only the limit can refuse a purchase, and the amount has to be the same
	// at the end. Skills whose limitLevel is not above 0 are skipped.
	Asset(eAssetType::Gold) = INT64_MAX;
	for (const eUnitJob job : UserCharacterData::GetJobList())
		for (const std::unique_ptr<SkillData>& limited : heroes.GetHero(job, eCardQuality::C)->skillDataList)
			if (const int32_t limit = limited->definition->limitLevel; limit > 0) {
				limited->SetSkillLevel(limit);
				EXPECT_EQ(limited->BuyLevels(1), eOutcome::AtMaximum);
			}
	EXPECT_EQ(Asset(eAssetType::Gold), INT64_MAX);
}
