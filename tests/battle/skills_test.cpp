/*
 * Casts skills and fires shots in a small real battle and reads the outcome from health and from
 * the effects left on units. The caster stands on the enemy side, so allyList holds its four
 * opponents and enemyList its own three, itself included. SkillTest sets the scene, EachSkillTest
 * runs one row of a table through it, and ShotTest flies hand-made bullets. Nothing happens at
 * once: after a cast or a new bullet, game.Run has to move the battle on before the outcome is
 * read.
 */
#include "battle/bullet.h"
#include "battle/bullet_info.h"
#include "battle/skill_cast.h"
#include "engine/art.h"
#include "foundation/game_option.h"
#include "foundation/game_state.h"
#include "heroes/skill_data.h"
#include "tests/battle/test_battle.h"

#include <set>

using Effect = eSkillEffectType;

namespace {

// Two sides that only stand there. One unit casts by hand, at full strength.
struct SkillTest : BattleTest {
	SkillTest() {
		GameOption::Init();
		GameState::Current().stage = 700;
		using enum eUnitPosition;
		for (const eUnitPosition place : {A, B, D, E}) // a square: it does not matter whom chance picks
			Stand(eUnitTeam::Ally, place);
		for (const eUnitPosition place : {A, B, C})
			Stand(eUnitTeam::Enemy, place);
		// The first enemy casts, at the first ally. Tests that look at allyList[0] rely on its
		// being this target.
		caster = units.enemyList[0].Get();
		caster->SetTarget(units.allyList[0].Get());
		// They appear, and from then on only shots move.
		game.Run(1);
		// This comes after the first second, when the units have appeared. Were they still ready
		// to fight, their own attacks would mix with the cast that is measured.
		for (const Ref<Unit>& unit : units.unitList)
			unit->readyToBattle = false;
	}

	void Stand(eUnitTeam team, eUnitPosition place) {
		Unit* const unit =
		    units.CreateUnit(team, eUnitID::Adept, place, nullptr, eUnitLevelType::Normal, eUnitJob::WhiteMage);
		unit->SetHP(fullHealth);
		// Half health leaves room both ways: damage takes a unit below the half, healing lifts it
		// above.
		unit->curHP = fullHealth / 2;
	}

	// The fixture keeps the skill alive while the battle runs on. The next Cast destroys it, so
	// the work of one cast should be over before another begins.
	void Cast(eSkillID skillID, int32_t level = 10) {
		skill = std::make_unique<SkillData>(skillID, *caster, 0);
		skill->SetSkillLevel(level);
		SkillCast::Use(*skill, *caster);
	}

	// The condition is a plain function pointer, so a lambda given here cannot capture anything.
	// Hurt and Healed can still use fullHealth because it is a static constant.
	static size_t Count(const std::vector<Ref<Unit>>& team, bool (*condition)(const Unit&)) {
		return size_t(std::count_if(team.begin(), team.end(), [&](const Ref<Unit>& unit) { return condition(*unit); }));
	}
	// A unit set to zero health by a test counts as hurt too.
	size_t Hurt() const {
		return Count(units.allyList, [](const Unit& unit) { return unit.curHP < fullHealth / 2; });
	}
	size_t Healed() const {
		return Count(units.enemyList, [](const Unit& unit) { return unit.curHP > fullHealth / 2; });
	}

	// The amount is huge so that ordinary damage stays far from killing anybody, while a single
	// point already shows in Hurt or Healed.
	static constexpr int64_t fullHealth = 1'000'000'000'000;
	Unit* caster;
	std::unique_ptr<SkillData> skill;
};

// What a cast does: how many of the four opponents it hurts, what it leaves on them, how many of the three on the own
// side it heals, and what it gives to them.
struct Deed {
	eSkillID skill;
	size_t hurt;
	// None is a strict demand: no effect at all may appear on that side. A named effect only has
	// to be among those seen.
	Effect onThem = Effect::None;
	size_t healed = 0;
	Effect onUs = Effect::None;
};

using enum eSkillID;
// A row that stops early takes the defaults: {Blow, 1} means one opponent hurt, nobody healed and
// no effect on either side. HPSteel adds one healed unit, and HymnOfValor leaves the same effect
// on both sides.
const Deed outcomes[] = {
    {Blow, 1},
    {HPSteel, 1, Effect::None, 1},
    {HeroSmash, 3},
    {ShieldHit, 1, Effect::Stun},
    {Gigantic, 0, Effect::None, 0, Effect::Gigantic},
    {EarthQuake, 4},
    {GroundRockHit, 4},
    {ThundClap, 4, Effect::Stun},
    {FireHorse, 2, Effect::Stun},
    {WaterHorse, 2},
    {PoisonCloud, 4},
    {Slaughter, 4},
    {LastHit, 1},
    {SpikyAura, 0, Effect::None, 0, Effect::DamageReflect},
    {Meteo, 4, Effect::Stun},
    {BigFireBall, 4},
    {SkullMissile, 4, Effect::HealEffectRateReduce},
    {RageOfBlood, 0, Effect::None, 0, Effect::RageOfBlood},
    {RapidShot, 1},
    {MultiShot, 4},
    {ArrowRain, 4},
    {AttackSpeedBuff, 0, Effect::None, 0, Effect::AttackSpeedUp},
    {MagicArrow, 2},
    {PhysicsShield, 0, Effect::None, 0, Effect::InvinciblePhysics},
    {MagicShield, 0, Effect::None, 0, Effect::InvincibleMagic},
    {GodShield, 0, Effect::None, 0, Effect::InvincibleAll},
    {MinorHeal, 0, Effect::None, 3, Effect::MinorHealBuff},
    {IceExplosion, 3, Effect::Chilling},
    {ElectricExplosion, 1},
    {LightningBolt, 4, Effect::MagicDamageRateIncrease},
    {DarkExplosion, 1},
    {BlackHole, 4, Effect::Stun},
    {DeathExplosion, 3},
    {Blind, 0, Effect::AttackPowerReduce},
    {DarknessArrow, 1},
    {LightExplosion, 4, Effect::LightExplosionHitRateDebuff},
    {Sleep, 0, Effect::Stun},
    {HolyDefense, 0, Effect::None, 0, Effect::AllDamageReduce},
    {Clean, 0, Effect::None, 0, Effect::HitCritical},
    {BloodLust, 0, Effect::None, 0, Effect::BloodLust},
    {DotHeal, 0, Effect::None, 1, Effect::DotHeal},
    {Blessing, 0, Effect::None, 3},
    {SunderArmor, 4},
    {Extermination, 4},
    {JudgmentStrike, 3, Effect::Stun},
    {Retribution, 4},
    {Repentance, 4, Effect::None, 2},
    {WordofGlory, 0, Effect::None, 0, Effect::WordofGloryBuff},
    {HeavenlyPunishment, 4},
    {DoubleBullet, 2},
    {Headshot, 1, Effect::HealEffectRateReduce},
    {BindingShot, 3, Effect::Binding},
    {BulletBarrage, 2},
    {GrenadeThrow, 4, Effect::Stun},
    {MultiPoisonMissile, 4},
    {CryOfFear, 0, Effect::DefenceAndCoolTimeReduce},
    {ShoutOfBattleField, 0, Effect::None, 0, Effect::AttackAndDefenceIncrease},
    {BoomInstall, 4, Effect::InterruptSkillCasting},
    {Dissonance, 2, Effect::None, 0, Effect::MagicShield},
    {HymnOfValor, 0, Effect::AllyAllDamageIncreaseEnemyAllDamageDecrease, 0,
     Effect::AllyAllDamageIncreaseEnemyAllDamageDecrease},
    {MysticalMelody, 0, Effect::None, 0, Effect::PhysicsShieldAndCriticalDamage},
    {SongOfFortune, 0, Effect::None, 0, Effect::HitRateAndEvade},
};

} // namespace

// Adding the parameter here, and not in SkillTest, lets the plain tests below share the fixture
// without a row of the table.
class EachSkillTest : public SkillTest, public testing::WithParamInterface<Deed> {};

TEST_P(EachSkillTest, DoesItsWork) {
	const Deed& expected = GetParam();
	// Connected before the cast, so that its very first sound is checked as well: each name must
	// be one that Art can find.
	BattleSignals::Current().sound.Connect(
	    caster, [](const std::string& sound) { EXPECT_TRUE(Art::Current().Sound(sound)) << sound; });
	Cast(expected.skill);
	// Effects may end long before the ten seconds do, so they are gathered along the way instead
	// of being read at the end.
	std::set<Effect> onThem, onUs;
	const auto collect = [](const std::vector<Ref<Unit>>& team, std::set<Effect>& effects) {
		for (const Ref<Unit>& unit : team)
			for (const std::shared_ptr<BulletInfo>& effect : unit->bulletList)
				if (effect->buffType != eBuffType::None)
					effects.insert({effect->skillEffectType, effect->skillEffectType2});
	};
	// A hundred steps of 0.1 make ten seconds. An effect that comes and goes within one step would
	// not be noticed.
	for (int i = 0; i < 100; i++) {
		game.Run(0.1f);
		collect(units.allyList, onThem);
		collect(units.enemyList, onUs);
	}
	EXPECT_EQ(Hurt(), expected.hurt);
	EXPECT_EQ(Healed(), expected.healed);
	EXPECT_TRUE(expected.onThem == Effect::None ? onThem.empty() : onThem.contains(expected.onThem));
	EXPECT_TRUE(expected.onUs == Effect::None ? onUs.empty() : onUs.contains(expected.onUs));
}

// The skill names the test, and GoogleTest wants unique names, so a skill can have only one row in
// the table.
INSTANTIATE_TEST_SUITE_P(Skills, EachSkillTest, testing::ValuesIn(outcomes),
                         [](const auto& test) { return std::string(EnumName(test.param.skill)); });

TEST_F(SkillTest, ASongStrikesEverybodyInItsWay) {
	// These two are below half health from now on, so Hurt starts at 2. It reaches 4 when the song
	// has struck the two living ones.
	units.allyList[1]->curHP = units.allyList[3]->curHP = 0; // the other row
	Cast(RadiantTune);
	game.Run(0.4f);
	EXPECT_EQ(Hurt(), 2u) << "only the dead";
	game.Run(0.3f);
	EXPECT_EQ(Hurt(), 4u);
	// The caster aims at allyList[0]; the stun on this one shows that the song works beyond its
	// target.
	EXPECT_TRUE(units.allyList[2]->IsExistEffect(Effect::Stun));
}

// How often an area works depends on its skill alone; while the battle is paused it waits.
TEST_F(SkillTest, AreasTickAndWaitDuringAPause) {
	struct Case {
		eSkillID skill;
		size_t ticks;
	};
	constexpr Case cases[] = {{ArrowRain, 3}, {PoisonCloud, 3}, {BulletBarrage, 8}, {HeavenlyPunishment, 4}};
	size_t hits = 0;
	Unit* const watched = units.allyList[0].Get();
	// One living opponent remains, so the hits on it can stand for the ticks of the area.
	for (size_t i = 1; i < units.allyList.size(); i++)
		units.allyList[i]->curHP = 0;
	BattleSignals::Current().combatText.Connect(
	    caster, [&](eCombatTextType, eDamageType, Unit& unit, int64_t) { hits += &unit == watched; });
	for (const Case& one : cases)
		for (const float speed : {1.0f, 2.0f}) {
			SCOPED_TRACE(std::string(EnumName(one.skill)) + " at " + std::to_string(speed));
			// The number of ticks has to be the same at double speed.
			battle.userSpeed = speed;
			hits = 0;
			Cast(one.skill);
			// One second lets the area begin its work, so the pause falls into the middle of it.
			game.Run(1);
			const size_t before = hits;
			GameState::Current().pause = true;
			game.Run(10);
			EXPECT_EQ(hits, before);
			GameState::Current().pause = false;
			// Long enough for the remaining ticks and for the area to end; late ones would be
			// counted in the next case.
			game.Run(15);
			EXPECT_EQ(hits, one.ticks);
		}
}

TEST_F(SkillTest, AnAreaHealsWhoeverStandsThere) {
	units.enemyList[2]->curHP = fullHealth; // nobody asks for it there
	Cast(Blessing);
	game.Run(0.5f);
	// The caster leaves while the area is at work and gets nothing, while a unit that stayed is
	// healed. So the place counts during the healing, not at the cast.
	caster->SetCurPos({5, 5});
	game.Run(15);
	EXPECT_EQ(caster->curHP, fullHealth / 2);
	EXPECT_GT(units.enemyList[1]->curHP, fullHealth / 2);
}

namespace {

struct ShotTest : SkillTest {
	// The base constructor has already run, so the caster and the teams exist here.
	ShotTest() {
		shot.attacker = caster;
		shot.target = units.allyList[0];
		shot.gpt = eGamePrefabType::Effect;
		shot.effectType = eEffectType::MagicMissile;
		shot.damageType = eDamageType::MagicDamage;
		shot.damage = 1000;
		shot.initPos = {3, 0.8f};
		shot.targetPos = shot.target->GetHitPos();
		shot.velocity = 2;
	}

	// The seconds until somebody is hurt.
	float Fly() {
		BulletManager::Instance().CreateBullet(shot);
		float time = 0;
		while (Hurt() == 0 && time < 10) {
			game.Run(0.1f);
			time += 0.1f;
		}
		return time;
	}

	BulletInfo shot;
};

} // namespace

TEST_F(ShotTest, EachKindOfFlightArrives) {
	// This is a time, not a length: a distance of 4 at velocity 2 would give 2 seconds. The
	// tolerance of 0.25 leaves room for the steps of 0.1 in Fly.
	const float way = Length(shot.targetPos - shot.initPos) / shot.velocity;
	shot.bulletType = eBulletType::FlyToGoal;
	EXPECT_NEAR(Fly(), way, 0.25f);
	EXPECT_EQ(Hurt(), 1u);
	EXPECT_TRUE(BulletManager::Instance().bulletList.empty());
}

TEST_F(ShotTest, ACurveTakesItsTime) {
	shot.bulletType = eBulletType::CurveToGoal;
	// The flight lasts as long as this says, whatever the velocity of 2 would give.
	shot.timeToGoal = 1.5f;
	EXPECT_NEAR(Fly(), 1.5f, 0.25f);
}

TEST_F(ShotTest, APiercingShotHitsEachOnItsWayOnce) {
	shot.bulletType = eBulletType::FlyToDirection;
	shot.isPiercing = true;
	shot.affectRange = 0.5f;
	Fly();
	// Fly stops at the first victim; the shot needs more time to reach the second and pass on.
	game.Run(10);
	EXPECT_EQ(Hurt(), 2u);
	// Both began with the same health, so an extra hit on one of them would show as a difference.
	EXPECT_EQ(units.allyList[0]->curHP, units.allyList[2]->curHP);
}

TEST_F(ShotTest, ShotsOfAVolleyStartOneAfterTheOther) {
	shot.bulletType = eBulletType::FlyToGoal;
	shot.bulletCount = 3;
	shot.delayPerBullet = 1;
	Fly();
	// Measured right after the first hit. The next shot starts a second later, so this is the
	// damage of one alone.
	const int64_t one = fullHealth / 2 - units.allyList[0]->curHP;
	game.Run(5);
	EXPECT_EQ(fullHealth / 2 - units.allyList[0]->curHP, 3 * one);
}

TEST_F(ShotTest, ANewerEffectOfATypeReplacesTheOlder) {
	Unit& unit = *units.allyList[0];
	BulletInfo stun = EffectManager::GetBulletInfo(eEffectType::StunEffect);
	stun.attacker = caster;
	stun.target = &unit;
	stun.parentTransform = unit.headEffectContainer;
	stun.buffType = eBuffType::Debuff;
	stun.skillEffectType = Effect::Stun;
	stun.justEffect = true;
	stun.finishTime = 3;
	BulletManager& bullets = BulletManager::Instance();
	bullets.CreateBullet(stun);
	// The first stun would end at second 3 and the second, created at 2, ends at 5. Still stunned
	// at 4 therefore means that the newer one counts, and at 6 it is over.
	game.Run(2);
	bullets.CreateBullet(stun);
	EXPECT_EQ(unit.bulletList.size(), 1u);
	game.Run(2);
	EXPECT_TRUE(unit.IsExistEffect(Effect::Stun));
	game.Run(2);
	EXPECT_FALSE(unit.IsExistEffect(Effect::Stun));

	// Buffs live through the change of the stage.
	stun.finishTime = -1;
	bullets.CreateBullet(stun);
	// The copy keeps Effect::Stun as its skill effect and differs in effectType and buffType, so
	// it is not the skill effect that decides what DestroyDebuffEffect removes.
	BulletInfo buff = stun;
	buff.effectType = eEffectType::HolyDefense;
	buff.buffType = eBuffType::Buff;
	bullets.CreateBullet(buff);
	bullets.DestroyDebuffEffect();
	ASSERT_EQ(unit.bulletList.size(), 1u);
	EXPECT_EQ(unit.bulletList[0]->effectType, eEffectType::HolyDefense);
}
