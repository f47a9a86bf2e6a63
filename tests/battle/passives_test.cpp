/*
 * Checks the bonuses that hero passives give to haste, critical hits, damage, damage reduction,
 * healing and slowing effects. The tests place units and never run the game: they call the passive
 * functions directly and move passiveState.time by hand where a bonus has to run out. A basic
 * attack or a cast is an action that BeginBasic or BeginCast opens and ResolveBasic or FinishCast
 * closes; in between, a DamageInfo can carry it to the function that works out the bonus.
 */
#include "battle/bullet_info.h"
#include "battle/damage_info.h"
#include "foundation/game_state.h"
#include "heroes/skill_data.h"
#include "tests/battle/test_battle.h"

namespace {

using enum eUnitPosition;

// Heroes by their job, who only stand there.
struct PassivesTest : BattleTest {
	PassivesTest() { GameState::Current().pause = true; }

	Unit* Stand(eUnitID unitID, eUnitPosition place, eUnitTeam team = eUnitTeam::Ally) {
		Unit* const unit = units.CreateUnit(team, unitID, place, heroes.GetHero(unitID), eUnitLevelType::Hero);
		// A round maximum makes shares easy to set: a curHP of 80'000 is 80 percent.
		unit->SetHP(100'000);
		return unit;
	}

	static DamageInfo Hit(Unit& attacker, Unit& target, eDamageType type = eDamageType::PhysicsDamage) {
		DamageInfo info;
		info.attacker = &attacker;
		info.target = &target;
		info.damageType = type;
		info.damage = 1000;
		return info;
	}
};

} // namespace

TEST_F(PassivesTest, ABerserkerGetsFasterOnOneTarget) {
	Unit* const berserker = Stand(eUnitID::NewBerserk1, A);
	Unit* const victim = Stand(eUnitID::NewTanker1, A, eUnitTeam::Enemy);
	HeroPassiveState& state = berserker->passiveState;
	berserker->SetTarget(victim);
	// Seven blows go past the limit. Five stacks remain, worth 0.01 each, which makes the 0.05
	// below.
	for (int i = 0; i < 7; i++) {
		const auto blow = state.BeginBasic(victim->Id());
		state.ResolveBasic(*blow, victim->Id(), true);
		state.ResolveBasic(*blow, victim->Id(), true); // its splash counts for nothing
		berserker->target = victim;
	}
	EXPECT_FLOAT_EQ(HeroPassives::Haste(*berserker), 0.05f);
	EXPECT_EQ(HeroPassives::Status(*berserker).stacks, 5);
	// Six seconds without a further blow end the whole bonus, not just one stack.
	state.time += 6;
	EXPECT_EQ(HeroPassives::Haste(*berserker), 0);
}

TEST_F(PassivesTest, AGunnerAimsAtANewTarget) {
	Unit* const gunner = Stand(eUnitID::NewGunner1, A);
	Unit* const victim = Stand(eUnitID::NewTanker1, A, eUnitTeam::Enemy);
	DamageInfo shot = Hit(*gunner, *victim);
	shot.passiveAction = gunner->passiveState.BeginBasic(victim->Id());
	EXPECT_FLOAT_EQ(HeroPassives::Critical(shot, *victim), 0.02f);
	// Resolving the shot uses up its bonus: the same DamageInfo, asked again, now gives 0.
	gunner->passiveState.ResolveBasic(*shot.passiveAction, victim->Id(), false);
	EXPECT_EQ(HeroPassives::Critical(shot, *victim), 0);
	// An id is enough to stand for another target, so no second enemy is created. The state's time
	// has not moved since the first bonus, so this change of target earns none.
	shot.passiveAction = gunner->passiveState.BeginBasic(victim->Id() + 1);
	EXPECT_EQ(shot.passiveAction->switchedCrit, 0) << "not again within six seconds";
}

TEST_F(PassivesTest, DamageGrowsAndShrinksWithTheTeam) {
	Unit* const assassin = Stand(eUnitID::NewAssasin1, D);
	Unit* const victim = Stand(eUnitID::NewPaladin1, A, eUnitTeam::Enemy);
	EXPECT_FLOAT_EQ(HeroPassives::Outgoing(Hit(*assassin, *victim), *victim), 0.08f);
	// The bard adds 0.02 to the assassin's own 0.08. Once the victim is down to 80 percent health,
	// the 0.08 falls away and the bard's 0.02 stays.
	Stand(eUnitID::NewBard1, G);
	EXPECT_FLOAT_EQ(HeroPassives::Outgoing(Hit(*assassin, *victim), *victim), 0.1f);
	victim->curHP = 80'000;
	EXPECT_FLOAT_EQ(HeroPassives::Outgoing(Hit(*assassin, *victim), *victim), 0.02f);

	EXPECT_EQ(HeroPassives::Reduction(*victim), 0);
	Stand(eUnitID::NewHealer1, G, eUnitTeam::Enemy);
	Stand(eUnitID::NewTanker1, H, eUnitTeam::Enemy);
	EXPECT_FLOAT_EQ(HeroPassives::Reduction(*victim), 0.065f) << "two stand behind the paladin, one is a tank";
}

TEST_F(PassivesTest, ADarkMageFeedsOnDeaths) {
	Unit* const mage = Stand(eUnitID::NewDarkMage1, G);
	Unit* const victim = Stand(eUnitID::NewTanker1, A, eUnitTeam::Enemy);
	Unit* const other = Stand(eUnitID::NewHealer1, B, eUnitTeam::Enemy);
	victim->curHP = 0;
	HeroPassives::NotifyDeath(*victim);
	// The same death reported twice counts once, so the bonus is 0.01 and not 0.02.
	HeroPassives::NotifyDeath(*victim);
	EXPECT_FLOAT_EQ(HeroPassives::Outgoing(Hit(*mage, *other, eDamageType::MagicDamage), *other), 0.01f);
	// The stack raises magic damage only; a physical hit of the same mage gains nothing.
	EXPECT_EQ(HeroPassives::Outgoing(Hit(*mage, *other), *other), 0);
	mage->passiveState.time += 8;
	EXPECT_EQ(HeroPassives::Status(*mage).stacks, 0);
}

TEST_F(PassivesTest, AHealerHealsTheSameOnesMore) {
	Unit* const healer = Stand(eUnitID::NewHealer1, G);
	Unit* const wounded = Stand(eUnitID::NewTanker1, A);
	HeroPassiveState& state = healer->passiveState;
	// The bonus is read before AfterHeal counts the cast, so the first cast gets 0. The fourth
	// reaches 0.06, and the fifth shows that this is the limit.
	for (const float bonus : {0.0f, 0.02f, 0.04f, 0.06f, 0.06f}) {
		DamageInfo heal = Hit(*healer, *wounded, eDamageType::Heal);
		heal.skillID = eSkillID::MinorHeal;
		heal.passiveAction = state.BeginCast(true);
		heal.passiveAction->targetIds.insert(wounded->Id());
		EXPECT_FLOAT_EQ(HeroPassives::HealBonus(*wounded, heal), bonus);
		HeroPassives::AfterHeal(*wounded, heal, 10);
		// A second heal within one cast adds no stack; otherwise the second round would already
		// find 0.04.
		HeroPassives::AfterHeal(*wounded, heal, 10);
		state.FinishCast(heal.passiveAction);
	}
	state.FinishCast(state.BeginCast(true)); // for somebody else
	EXPECT_EQ(state.HealingStacks(wounded->Id()), 0);
}

TEST_F(PassivesTest, AWhiteMageSlowsABitMore) {
	Unit* const mage = Stand(eUnitID::NewMagician1, G);
	BulletInfo chill;
	chill.attacker = mage;
	chill.target = Stand(eUnitID::NewTanker1, A, eUnitTeam::Enemy);
	chill.buffType = eBuffType::Debuff;
	chill.skillEffectType = eSkillEffectType::Chilling;
	chill.skillEffectValue = 0.2f;
	// Copied before the first PrepareEffect, so the boss case starts from the plain 0.2. Both
	// infos point to the same unit, which is why it becomes a boss only after the ordinary case is
	// checked.
	BulletInfo onBoss = chill;
	HeroPassives::PrepareEffect(chill);
	// Preparing an effect again must not raise it again: 0.2 becomes 0.21 once.
	HeroPassives::PrepareEffect(chill);
	EXPECT_FLOAT_EQ(chill.skillEffectValue, 0.21f);
	onBoss.target->unitLevelType = eUnitLevelType::RaidBoss;
	HeroPassives::PrepareEffect(onBoss);
	EXPECT_FLOAT_EQ(onBoss.skillEffectValue, 0.2f);
}

TEST_F(PassivesTest, ABrokenCatalogKeepsItsGoodEntries) {
	// Of two entries for one job the first wins, and the Cook entry, which has no passive, is left
	// out without spoiling the others.
	const auto catalog = HeroPassives::ReadCatalog(
	    R"({"heroes": [{"job": "Tank", "passive": "a"}, {"job": "Tank", "passive": "b"}, {"job": "Cook"}]})");
	ASSERT_EQ(catalog.size(), 1u);
	EXPECT_EQ(catalog.at(eUnitJob::Tank).passive, "a");
	EXPECT_TRUE(HeroPassives::ReadCatalog("nonsense").empty());
}
