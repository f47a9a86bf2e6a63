/*
 * Checks three ways in which heroes grow or give growth back: automatic leveling during battle,
 * resets and transfers paid with beads, and the purchase of the best base stats. Automatic
 * leveling depends on frames and on a boost, so its fixture supplies a boost that can be switched
 * and advances the game in small steps. The other tests call one operation at a time and compare
 * the outcome with levels, caps and assets, and they expect a refusal to leave everything as it
 * was.
 */
#include "data/boosts.h"
#include "heroes/auto_leveling.h"
#include "heroes/oblivion.h"
#include "heroes/skill_data.h"
#include "items/inventory_manager.h"
#include "tests/heroes/test_heroes.h"

using enum eUnitID;

namespace {

// A boost that the test switches.
struct LevelBoost : UserPart, Boosts {
	using UserPart::UserPart;
	bool IsSpeedBoosted() const override { return false; }
	bool IsAutoDismantling() const override { return false; }
	bool IsAutoLevelingUp() const override { return on; }
	bool on = true;
};

// Stands before HeroTest among the bases of AutoLevelingTest, so the boost is registered before
// HeroTest is constructed and stays registered until HeroTest is destroyed.
struct WithBoost {
	const RegisterPart<LevelBoost> part;
};

struct AutoLevelingTest : WithBoost, HeroTest {
	// So many levels, or tries of them.
	void Tick(int32_t count) {
		// Seven frames last 7 / 60 = 0.117 s, enough for one try to level a hero, so Tick(8) is 56
		// frames with eight tries.
		for (int32_t i = 0; i < count * 7; i++) {
			game.Step(1.0f / 60);
			levelUp.BattleUpdate();
		}
	}
	std::string Levels() {
		std::string levels;
		for (const UserCharacterInfo* hero : team)
			levels += std::to_string(hero->silverLevel) + ' ';
		return levels;
	}

	AutoLeveling& levelUp = player.Get<AutoLeveling>();
	const UserCharacterData::HeroList team = heroes.GetAllocatedCharacterList(-1);
};

struct OblivionTest : HeroTest {
	int64_t Beads() const { return bag.GetItemCount(eItemID::OblivionBead); }

	InventoryManager& bag = player.Get<InventoryManager>();
	UserCharacterInfo& hero = Hero(NewTanker1);
	UserCharacterInfo& other = Hero(NewTanker2);
};

} // namespace

TEST_F(AutoLevelingTest, LevelsOneHeroAfterTheOther) {
	ASSERT_EQ(team.size(), 6u);
	Asset(eAssetType::Silver) = 1'000'000;
	Tick(8);
	EXPECT_EQ(Levels(), "3 3 2 2 2 2 ");
	player.Get<LevelBoost>().on = false;
	Tick(3);
	EXPECT_EQ(Levels(), "3 3 2 2 2 2 ");
	player.Get<LevelBoost>().on = true;
	Tick(1);
	EXPECT_EQ(Levels(), "3 3 3 2 2 2 ");
	// Applying a team sends the turn back to the first hero. Switching the boost off and on did
	// not: it went on with the third.
	PlayerSignals::Current().teamApplied(0);
	Tick(1);
	EXPECT_EQ(Levels(), "4 3 3 2 2 2 ");
}

TEST_F(AutoLevelingTest, WaitsForAHeroWhoIsTooDearAndPassesThoseAtTheirCap) {
	// The first hero is at his cap and is passed over. The second costs about 6,866 at level 50
	// and is waited for, so the 100 silver is not spent on those behind him, who cost 13 each.
	team[0]->silverLevel = 100;
	team[1]->silverLevel = 50;
	Asset(eAssetType::Silver) = 100;
	Tick(5);
	EXPECT_EQ(Levels(), "100 50 1 1 1 1 ");
	EXPECT_EQ(Asset(eAssetType::Silver), 100);
	Asset(eAssetType::Silver) = team[1]->GetAmountForLevelUp(1) + 13;
	Tick(3);
	EXPECT_EQ(Levels(), "100 51 2 1 1 1 ");
	EXPECT_EQ(Asset(eAssetType::Silver), 0);
}

TEST_F(OblivionTest, PaysLevelsBack) {
	const std::pair<int32_t, int64_t> refunds[] = {{0, 0}, {1, 2}, {10, 166}, {100, 23869}};
	for (const auto& [level, refund] : refunds) {
		hero.reinforceLevel = level;
		EXPECT_EQ(Oblivion::GetReturnAmount(hero, eOblivion::ReinforceLevel), refund) << level;
	}
	const Outcome refused = Oblivion::Reset(hero, eOblivion::ReinforceLevel);
	EXPECT_EQ(refused, eOutcome::NotEnoughMaterial);
	EXPECT_EQ(refused.missing.itemID, int32_t(eItemID::OblivionBead));
	EXPECT_EQ(hero.reinforceLevel, 100);

	bag.AddItem(ItemInfo(eItemID::OblivionBead), 2);
	// All skills are still at level 1, so nothing can be paid back and the refusal takes no bead.
	// The two resets that succeed take one each.
	EXPECT_EQ(Oblivion::Reset(hero, eOblivion::SkillLevel), eOutcome::NotOffered) << "there is nothing to return";
	EXPECT_EQ(Beads(), 2);
	EXPECT_EQ(Oblivion::Reset(hero, eOblivion::ReinforceLevel), eOutcome::Done);
	EXPECT_EQ(hero.reinforceLevel, 0);
	EXPECT_EQ(Asset(eAssetType::RebirthPoint), 23869);

	hero.skillDataList[0]->skillLevel = 4;
	// The refund is read beforehand, because the reset puts the skill back to level 1 and leaves
	// nothing to return.
	const int64_t gold = Asset(eAssetType::Gold), refund = Oblivion::GetReturnAmount(hero, eOblivion::SkillLevel);
	EXPECT_EQ(Oblivion::Reset(hero, eOblivion::SkillLevel), eOutcome::Done);
	EXPECT_EQ(hero.skillDataList[0]->skillLevel, 1);
	EXPECT_GT(refund, 0);
	EXPECT_EQ(Asset(eAssetType::Gold), gold + refund);
	EXPECT_EQ(Beads(), 0);
}

TEST_F(OblivionTest, HandsACapOn) {
	using enum eOblivion;
	// The part handed on is four fifths of the steps, rounded up: 6 * 0.8 = 4.8 gives 5, and 13 *
	// 0.8 = 10.4 gives 11.
	const std::pair<int32_t, int32_t> handedOn[] = {{5, 4}, {6, 5}, {10, 8}, {13, 11}};
	for (const auto& [steps, rest] : handedOn) {
		hero.reinforceMaxLevel = hero.silverMaxLevel = steps;
		EXPECT_EQ(Oblivion::GetTransferSteps(hero, MaxSilverLevel), rest);
		EXPECT_EQ(Oblivion::GetTransferSteps(hero, MaxReinforceLevel), rest);
	}
	hero.reinforceMaxLevel = hero.silverMaxLevel = 10;
	hero.reinforceLevel = 50;
	EXPECT_EQ(Oblivion::Transfer(hero, &other, MaxReinforceLevel), eOutcome::NotNow) << "its levels come first";
	hero.reinforceLevel = 49;
	EXPECT_EQ(Oblivion::Transfer(hero, &other, MaxReinforceLevel), eOutcome::NotEnoughMaterial);
	bag.AddItem(ItemInfo(eItemID::OblivionBead), 2);
	EXPECT_EQ(Oblivion::Transfer(hero, nullptr, MaxReinforceLevel), eOutcome::NotNow);
	// The receiver's cap becomes the 8 steps handed on and is not raised by them: with 8 of its
	// own it would gain nothing, with 7 it ends at 8.
	other.reinforceMaxLevel = 8;
	EXPECT_EQ(Oblivion::Transfer(hero, &other, MaxReinforceLevel), eOutcome::AtMaximum) << "it has as much";
	EXPECT_EQ(Beads(), 2);
	other.reinforceMaxLevel = 7;
	EXPECT_EQ(Oblivion::Transfer(hero, &other, MaxReinforceLevel), eOutcome::Done);
	EXPECT_EQ(other.reinforceMaxLevel, 8);
	EXPECT_EQ(hero.reinforceMaxLevel, 1);
	EXPECT_EQ(hero.reinforceLevel, 49);

	hero.silverLevel = 800;
	EXPECT_EQ(Oblivion::Transfer(hero, &other, MaxSilverLevel), eOutcome::Done);
	EXPECT_EQ(other.GetLimitSilverMaxLevel(), 800);
	EXPECT_EQ(hero.GetLimitSilverMaxLevel(), 100);
	// Giving the silver cap away also returns the level to 1, whereas the reinforce level stayed
	// at 49 above.
	EXPECT_EQ(hero.silverLevel, 1);
	EXPECT_EQ(Oblivion::Transfer(hero, &other, MaxSilverLevel), eOutcome::NotOffered) << "a cap of few steps stays";
	EXPECT_EQ(Beads(), 0);
}

TEST_F(HeroTest, TheBestBaseStatsAreNotSoldTwice) {
	UserCharacterInfo& hero = Hero(NewTanker3);
	const int64_t attack = hero.GetDefaultStatLongValue(eStatType::Attack);
	// One jewel short of the price of 1,900, yet the answer is AtMaximum: the stats are looked at
	// before the jewels.
	Asset(eAssetType::Jewel) = 1899;
	EXPECT_EQ(hero.BuyMaxStat(), eOutcome::AtMaximum);
	hero.SetBaseStatGrade(UserCharacterData::GetBaseStat(eUnitJob::Tank, 1));
	EXPECT_LT(hero.GetDefaultStatLongValue(eStatType::Attack), attack);
	EXPECT_EQ(hero.BuyMaxStat(), eOutcome::NotEnoughAsset);
	Asset(eAssetType::Jewel)++;
	EXPECT_EQ(hero.BuyMaxStat(), eOutcome::Done);
	EXPECT_EQ(Asset(eAssetType::Jewel), 0);
	EXPECT_EQ(hero.GetDefaultStatLongValue(eStatType::Attack), attack);
}
