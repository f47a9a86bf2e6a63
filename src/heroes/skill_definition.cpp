// The definitions of all skills.
#include "heroes/skill_definition.h"

#include <iterator>

namespace {

using enum eSkillID;
using Effect = eSkillEffectType;
using Up = eLevelUpIncreaseType;

// clang-format off

struct Numbers {
	// Rows are matched by this id and not by their place in the table, so their order is free. The
	// other fields are filled by position: a new one in the middle would shift all numbers after
	// it, in every row.
	eSkillID skill;
	// Seconds before any reduction. SkillData takes the hero's reduction off and keeps the result
	// between 3 and 999, so a base of 3 or less could not be shortened. The values here run from 7
	// for MultiPoisonMissile to 78 for GodShield.
	float coolTime;
	// It scales a price and is no amount of gold. The values run from 1 to 5, which PoisonCloud
	// has.
	float cost;       // factor of the price of its levels
	// Skills whose damage type is None have 1 here as well, Gigantic for example. Whether a skill
	// hurts can therefore be told from kinds alone and not from this factor.
	float damage;     // factor at level 1,
	// The only rate in these tables: growths names what grows and where it ends, but not how fast.
	// That is why Gigantic has 0.005 here though it does no damage; what grows there is
	// AllDamageReduce.
	float growth;     // and by how much it grows
	// The number to begin with. Where growths has a TargetCountIncrease for the skill, that row
	// names the end: MultiShot starts with 4 and may come to 9.
	int32_t targets;
	// Range and share are set apart from each other, and neither can stand for the other in a
	// check: PoisonCloud has a range of 1.5 with a share of 0, RadiantTune a range of 0 with a
	// share of 1.
	float range;      // around the target,
	// 0.3 is 30 percent and 1 the full damage. HeroSmash passes on 0.3 within a range of 1, Meteo
	// everything within 1.5.
	float splash;     // and the share of the damage there
	// How long the effect lasts before growths adds to it: ShieldHit begins with 3 and may come to
	// 10. A 0 does not rule out growth, as PhysicsShield begins with 0 and has a
	// SkillDurationTimeIncrease up to 7.
	float seconds;
	// The 0 has to be sorted out before a level is compared with it. Otherwise a skill without a
	// limit, such as Blow, would be past its end at level 1 already.
	int32_t highest;  // level; 0: none
};
// The 63 skills here are the same as in kinds and in icons. A new skill needs a row in all three,
// and one in effects if it has an effect. Nothing here checks that: a skill without a row keeps
// the values with which a SkillDefinition begins. If a skill had two rows, the later one would
// win, because MakeDefinitions assigns them one after the other.
constexpr Numbers numbers[] = {
	{Blow,               17,    1, 1.3f,  0.02f, 1,    0,     0,    0,    0},
	{HPSteel,            32,    1,    1,  0.02f, 1,    0,     0,    0,    0},
	{HeroSmash,          32,    2,    1,  0.01f, 1,    1,  0.3f,    0,    0},
	{ShieldHit,          24,    1, 1.5f,  0.02f, 1,    0,     0,    3,    0},
	{Gigantic,           34,    1,    1, 0.005f, 1,    0,     0,    8,  600},
	{EarthQuake,         55,    3, 1.3f,  0.01f, 9,    0,     0,    0,    0},
	{GroundRockHit,      35,    2,    1,  0.02f, 1, 1.5f,  0.5f,    0,    0},
	{ThundClap,          45,    2, 1.3f,  0.02f, 1, 1.5f,  0.5f,    2,    0},
	{FireHorse,          35,    1,    1, 0.007f, 1, 0.5f,  0.3f,    0,    0},
	{WaterHorse,         28,    1, 1.5f,  0.02f, 1, 0.5f,  0.3f,    2,    0},
	{PoisonCloud,        60,    5,    1, 0.005f, 1, 1.5f,     0,    6,  600},
	{Slaughter,          33,    2, 1.4f,  0.02f, 1,    2,  0.7f,    3,    0},
	{LastHit,            21,    1, 1.3f,  0.01f, 1,    0,     0,    0,    0},
	{SpikyAura,          43,    3,    1, 0.005f, 1,    0,     0,    8,  700},
	{Meteo,              45,    3, 0.9f,  0.02f, 1, 1.5f,     1,    2,    0},
	{BigFireBall,        34,    2, 1.3f,  0.02f, 1, 1.5f,  0.8f,    5,    0},
	{SkullMissile,       38,    2, 1.5f,  0.02f, 1,    2,  0.8f,   30,    0},
	{RageOfBlood,        28,    1,    1, 0.005f, 1,    0,     0,    7,  500},
	{RapidShot,          31,    3, 1.4f,  0.02f, 1,    0,     0,    4,    0},
	{MultiShot,          25,    3, 1.1f,  0.02f, 4,    0,     0,    4,    0},
	{ArrowRain,          45,    3, 1.4f,  0.02f, 1, 1.5f,     1, 4.5f,    0},
	{AttackSpeedBuff,    28,    1,    1, 0.005f, 1,    0,     0,   10,  600},
	{MagicArrow,         19,    1, 1.2f, 0.015f, 1, 0.5f,  0.3f,    2,    0},
	{PhysicsShield,      28,    1,    1, 0.005f, 3,    0,     0,    0,    0},
	{MagicShield,        29,    1,    1, 0.005f, 3,    0,     0,    0,    0},
	{GodShield,          78, 4.5f,    1, 0.005f, 1,    0,     0,    5,  500},
	{MinorHeal,          22,    3, 0.8f,  0.01f, 3,    0,     0,    7,    0},
	{IceExplosion,       28, 1.5f,    1,  0.01f, 1,    1,  0.6f,    0,    0},
	{ElectricExplosion,  20, 1.5f, 1.2f,  0.02f, 1,    0,     0,    2,    0},
	{LightningBolt,      39, 1.5f, 1.3f,  0.01f, 1, 1.5f,  0.8f,    2,    0},
	{DarkExplosion,      28, 1.5f,    1, 0.005f, 1,    0,     0,    2,    0},
	{BlackHole,          32,    1, 1.2f, 0.015f, 1, 1.5f,     1,    3,    0},
	{DeathExplosion,     39, 1.5f, 1.4f,  0.02f, 1,    1,  0.6f,    2,    0},
	{Blind,              36,    3,    1, 0.005f, 3,    0,     0,    3,  500},
	{DarknessArrow,      21,    1, 1.5f,  0.02f, 1,    0,     0,    5,    0},
	{LightExplosion,     28, 1.5f, 1.5f,  0.03f, 1, 1.5f,  0.5f,    6,    0},
	{Sleep,              45,    4,    1,  0.05f, 3,    0,     0,    3,  500},
	{HolyDefense,        45,    4,    1, 0.005f, 3,    0,     0,    8,  600},
	{Clean,              38,    3,    1, 0.005f, 3,    0,     0,   10,  600},
	{BloodLust,          50,    1,    1, 0.005f, 3,    0,     0,    8,  600},
	{DotHeal,            52,    3,    1, 0.005f, 1,    0,     0,    3,  500},
	{Blessing,           62,    3,    1, 0.005f, 3, 1.5f, 0.05f,    6, 1000},
	{SunderArmor,        32,    2, 1.2f,  0.02f, 1, 1.5f,  0.3f,    0,    0},
	{Extermination,      35,    2, 1.3f,  0.02f, 1, 1.5f,  0.5f,    0,    0},
	{JudgmentStrike,     32,    2, 1.3f,  0.02f, 1,    1,  0.3f,    3,    0},
	{Retribution,        38,    2, 1.3f,  0.02f, 1, 1.5f,  0.3f,    0,    0},
	{Repentance,         52,    2, 1.4f,  0.02f, 2, 1.5f,  0.3f,    0,    0},
	{WordofGlory,        58,    2,    1,  0.01f, 3,    0,  0.3f,    5,  600},
	{HeavenlyPunishment, 65,    3,    1,  0.02f, 4,    0,     1,    6,    0},
	{DoubleBullet,       21,    1, 0.8f,  0.02f, 1,    0,     0,    5,    0},
	{Headshot,           40,    1, 2.5f,  0.04f, 1,    0,     0,    8,    0},
	{BindingShot,        30,    1, 0.8f,  0.02f, 3,    0,     0,    5,    0},
	{BulletBarrage,      35,    3, 1.2f,  0.02f, 1,    0,     0,    3,    0},
	{GrenadeThrow,       48,    1, 0.7f, 0.005f, 1,    2,     1,    5,    0},
	{MultiPoisonMissile,  7,    1,    1, 0.005f, 6,    0,     0,    0,    0},
	{CryOfFear,          55,    3,    1, 0.005f, 9,    0,     0,    8,  600},
	{ShoutOfBattleField, 40,    3,    1, 0.005f, 9,    0,     0,    4,  600},
	{BoomInstall,        50,    3, 1.3f,  0.01f, 1,    2,  0.9f,    5,    0},
	{Dissonance,         35,    3, 1.3f,  0.03f, 2,    0,     0,   14,    0},
	{HymnOfValor,        47, 1.5f,    1, 0.005f, 2,    0,     0,   12,  600},
	{MysticalMelody,     38,    3,    1,  0.03f, 2,    0,     0,   14,    0},
	{SongOfFortune,      45, 1.5f,    1, 0.005f, 3,    0,     0,   12,  600},
	{RadiantTune,        44,    1, 1.2f,  0.01f, 1,    0,     1,    3,    0},
};

// What sort of skill it is, as numbers tells how strong it is. The five enums are given for each
// skill and not derived from one another, since skills that agree in some of them differ in
// others.
struct Kinds {
	eSkillID skill;
	// Does not follow from the buff type. ShieldHit is Active and still has Debuff there, and
	// CryOfFear is ActiveStand with Debuff, while GodShield is Buff in both fields.
	eSkillType type;
	// None is for skills that neither hurt nor heal. Healing has a value of its own, Heal, which
	// MinorHeal, DotHeal and Blessing have, so a test for skills that hurt must leave out Heal as
	// well as None. A buff may do damage too: SpikyAura is of the type Buff and has PhysicsDamage.
	eDamageType damage;
	eBuffType buff;
	// The side on which the skill works, while the next field tells how a target is picked. One
	// does not follow from the other: CryOfFear is for Enemy and ShoutOfBattleField for Ally, and
	// both are targeted at Self.
	eTargetType target;
	// Skills may differ here alone. Blow, LastHit and Slaughter agree in the four fields before,
	// but the first picks NearestEnemy, the second MinHPRatioEnemy and the third LowMaxHPEnemy.
	eTargetingType targeting;
};
// A skill that works on both sides has values of its own for it and not two rows, of which the
// second would overwrite the first. HymnOfValor has BuffAndDebuff twice, AllyAndEnemy as its
// target and Random as its targeting.
constexpr Kinds kinds[] = {
	{Blow,               eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{HPSteel,            eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{HeroSmash,          eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{ShieldHit,          eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::Debuff,        eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{Gigantic,           eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Self,        eTargetingType::Self},
	{EarthQuake,         eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{GroundRockHit,      eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{ThundClap,          eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::Debuff,        eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{FireHorse,          eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{WaterHorse,         eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{PoisonCloud,        eSkillType::ActiveDebuff,   eDamageType::PhysicsDamage, eBuffType::Debuff,        eTargetType::None,        eTargetingType::HighMaxHPEnemy},
	{Slaughter,          eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::LowMaxHPEnemy},
	{LastHit,            eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::MinHPRatioEnemy},
	{SpikyAura,          eSkillType::Buff,           eDamageType::PhysicsDamage, eBuffType::Buff,          eTargetType::Self,        eTargetingType::Self},
	{Meteo,              eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::RandomEnemy},
	{BigFireBall,        eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{SkullMissile,       eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{RageOfBlood,        eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Self,        eTargetingType::Self},
	{RapidShot,          eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{MultiShot,          eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{ArrowRain,          eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::RandomEnemy},
	{AttackSpeedBuff,    eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Self,        eTargetingType::Self},
	{MagicArrow,         eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{PhysicsShield,      eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::MinHPRatioAlly},
	{MagicShield,        eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::MinHPRatioAlly},
	{GodShield,          eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::FrontLineAlly},
	{MinorHeal,          eSkillType::Buff,           eDamageType::Heal,          eBuffType::None,          eTargetType::Ally,        eTargetingType::MinHPRatioAlly},
	{IceExplosion,       eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::RandomEnemy},
	{ElectricExplosion,  eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{LightningBolt,      eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::RandomEnemy},
	{DarkExplosion,      eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{BlackHole,          eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::Debuff,        eTargetType::Enemy,       eTargetingType::RandomEnemy},
	{DeathExplosion,     eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{Blind,              eSkillType::Debuff,         eDamageType::None,          eBuffType::Debuff,        eTargetType::Enemy,       eTargetingType::RandomEnemy},
	{DarknessArrow,      eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{LightExplosion,     eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{Sleep,              eSkillType::Debuff,         eDamageType::None,          eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{HolyDefense,        eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::FrontLineAlly},
	{Clean,              eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::RandomAlly},
	{BloodLust,          eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::RandomAlly},
	{DotHeal,            eSkillType::Buff,           eDamageType::Heal,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::MinHPRatioAlly},
	{Blessing,           eSkillType::Buff,           eDamageType::Heal,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::MinHPRatioAlly},
	{SunderArmor,        eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{Extermination,      eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{JudgmentStrike,     eSkillType::Active,         eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{Retribution,        eSkillType::Active,         eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{Repentance,         eSkillType::Active,         eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{WordofGlory,        eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::RandomAlly},
	{HeavenlyPunishment, eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::RandomEnemy},
	{DoubleBullet,       eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{Headshot,           eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::MinHPRatioEnemy},
	{BindingShot,        eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::HighMaxHPEnemy},
	{BulletBarrage,      eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{GrenadeThrow,       eSkillType::ActiveStand,    eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{MultiPoisonMissile, eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::NearestEnemy},
	{CryOfFear,          eSkillType::ActiveStand,    eDamageType::None,          eBuffType::Debuff,        eTargetType::Enemy,       eTargetingType::Self},
	{ShoutOfBattleField, eSkillType::ActiveStand,    eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::Self},
	{BoomInstall,        eSkillType::Active,         eDamageType::PhysicsDamage, eBuffType::None,          eTargetType::Enemy,       eTargetingType::LowMaxHPEnemy},
	{Dissonance,         eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::AllyAndEnemy,eTargetingType::Random},
	{HymnOfValor,        eSkillType::BuffAndDebuff,  eDamageType::None,          eBuffType::BuffAndDebuff, eTargetType::AllyAndEnemy,eTargetingType::Random},
	{MysticalMelody,     eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::RandomAlly},
	{SongOfFortune,      eSkillType::Buff,           eDamageType::None,          eBuffType::Buff,          eTargetType::Ally,        eTargetingType::RandomAlly},
	{RadiantTune,        eSkillType::ActiveStand,    eDamageType::MagicDamage,   eBuffType::None,          eTargetType::Enemy,       eTargetingType::RandomEnemy},
};

// The main effect of a skill. Those without one, such as Blow, have no row, and keep the type with
// which a SkillDefinition begins. There is room for one row a skill; what comes second is set by
// hand in MakeDefinitions, as for Blind.
struct Effects {
	eSkillID skill;
	// Does not identify the skill, because several may share an effect: HolyDefense and
	// WordofGlory both have AllDamageReduce, with 0.35 and 0.2.
	Effect effect;
	// What it measures depends on the effect. For Gigantic 0.3 is a share, 30 percent. An effect
	// that has no size has 0, as in all rows with Stun, whose seconds stand in numbers. A 0 here
	// thus does not mean that the skill has no effect.
	float value;  // at level 1
};
// These values are where an effect starts, and growths may hold where it ends: HPSteel goes from
// 0.05 here to 0.5 there. LastHit has no growth but that of its damage, so there is no end for its
// 0.5.
constexpr Effects effects[] = {
	{HPSteel,            Effect::HPSteel, 0.05f},
	{ShieldHit,          Effect::Stun, 0},
	{Gigantic,           Effect::Gigantic, 0.3f},
	{ThundClap,          Effect::Stun, 0},
	{FireHorse,          Effect::FirseHorse, 0},
	{PoisonCloud,        Effect::PoisonCloud, 0.05f},
	{LastHit,            Effect::LastHit, 0.5f},
	{SpikyAura,          Effect::DamageReflect, 0.15f},
	{Meteo,              Effect::Stun, 0},
	{SkullMissile,       Effect::HealEffectRateReduce, 0.5f},
	{RageOfBlood,        Effect::RageOfBlood, 0.07f},
	{ArrowRain,          Effect::ArrowRain, 0},
	{AttackSpeedBuff,    Effect::AttackSpeedUp, 0.3f},
	{PhysicsShield,      Effect::InvinciblePhysics, 0},
	{MagicShield,        Effect::InvincibleMagic, 0},
	{GodShield,          Effect::InvincibleAll, 0},
	{MinorHeal,          Effect::MinorHealBuff, 0.2f},
	{IceExplosion,       Effect::Chilling, 0.7f},
	{LightningBolt,      Effect::MagicDamageRateIncrease, 0.5f},
	{BlackHole,          Effect::Stun, 0},
	{Blind,              Effect::AttackPowerReduce, 0.2f},
	{LightExplosion,     Effect::LightExplosionHitRateDebuff, 0.3f},
	{Sleep,              Effect::Stun, 0},
	{HolyDefense,        Effect::AllDamageReduce, 0.35f},
	{Clean,              Effect::HitCritical, 0.1f},
	{BloodLust,          Effect::BloodLust, 0.35f},
	{DotHeal,            Effect::DotHeal, 0.1f},
	{Blessing,           Effect::Blessing, 0.05f},
	{SunderArmor,        Effect::IgnoreArmor, 0.5f},
	{Extermination,      Effect::FixedDamage1, 0.03f},
	{JudgmentStrike,     Effect::Stun, 0},
	{WordofGlory,        Effect::AllDamageReduce, 0.2f},
	{HeavenlyPunishment, Effect::HeavenlyPunishment, 0.3f},
	{Headshot,           Effect::HealEffectRateReduce, 0.7f},
	{BulletBarrage,      Effect::BulletBarrage, 0},
	{GrenadeThrow,       Effect::Stun, 0},
	{CryOfFear,          Effect::DefenceAndCoolTimeReduce, 0.1f},
	{ShoutOfBattleField, Effect::AttackAndDefenceIncrease, 0.1f},
	{BoomInstall,        Effect::InterruptSkillCasting, 0},
	{Dissonance,         Effect::MagicShield, 0},
	{HymnOfValor,        Effect::AllyAllDamageIncreaseEnemyAllDamageDecrease, 0.2f},
	{MysticalMelody,     Effect::PhysicsShieldAndCriticalDamage, 0.3f},
	{SongOfFortune,      Effect::HitRateAndEvade, 0.2f},
	{RadiantTune,        Effect::Stun, 0},
};

// What grows with the level, and how far.
struct Growth {
	// May come more than once, unlike in the other tables, with a row for each thing that grows.
	// ShieldHit has two, for its damage and its stun, and WordofGlory has three.
	eSkillID skill;
	// Seconds grow under more than one name: RageOfBlood has SkillDurationTimeIncrease, Sleep has
	// StunDurationTimeIncrease, and IceExplosion has one for its slowing alone. Whoever looks for
	// a longer effect has to ask for the name that the skill uses.
	Up what;
	// Counted in the unit of what grows. For RageOfBlood 18 are seconds, up from 7, and 0.12 is a
	// share, up from 0.07; for MultiShot 9 are targets. A 0 names no end, as in every row with
	// DamageIncrease.
	float most;
};
// The start of each growth stands elsewhere, seconds and targets in numbers and the size of an
// effect in effects. Whoever changes a start there should look here too, so that it does not pass
// the end: PoisonCloud begins with 0.05 and ends at 0.15. The rows of one skill keep their order
// in its definition.
constexpr Growth growths[] = {
	{Blow,               Up::DamageIncrease, 0},
	{HPSteel,            Up::HPSteelRate, 0.5f},
	{HPSteel,            Up::DamageIncrease, 0},
	{HeroSmash,          Up::DamageIncrease, 0},
	{ShieldHit,          Up::DamageIncrease, 0},
	{ShieldHit,          Up::StunDurationTimeIncrease, 10},
	{Gigantic,           Up::AllDamageReduce, 0.8f},
	{EarthQuake,         Up::DamageIncrease, 0},
	{GroundRockHit,      Up::DamageIncrease, 0},
	{ThundClap,          Up::DamageIncrease, 0},
	{ThundClap,          Up::StunDurationTimeIncrease, 6},
	{FireHorse,          Up::DamageIncrease, 0},
	{WaterHorse,         Up::DamageIncrease, 0},
	{PoisonCloud,        Up::HPReduceRate, 0.15f},
	{Slaughter,          Up::DamageIncrease, 0},
	{LastHit,            Up::DamageIncrease, 0},
	{SpikyAura,          Up::DamageReflectRate, 0.4f},
	{Meteo,              Up::DamageIncrease, 0},
	{Meteo,              Up::StunDurationTimeIncrease, 7},
	{BigFireBall,        Up::DamageIncrease, 0},
	{SkullMissile,       Up::DamageIncrease, 0},
	{RageOfBlood,        Up::SkillDurationTimeIncrease, 18},
	{RageOfBlood,        Up::LifeStealIncrease, 0.12f},
	{RapidShot,          Up::DamageIncrease, 0},
	{MultiShot,          Up::DamageIncrease, 0},
	{MultiShot,          Up::TargetCountIncrease, 9},
	{ArrowRain,          Up::DamageIncrease, 0},
	{AttackSpeedBuff,    Up::SkillDurationTimeIncrease, 15},
	{AttackSpeedBuff,    Up::AttackSpeedIncrease, 0.6f},
	{MagicArrow,         Up::DamageIncrease, 0},
	{PhysicsShield,      Up::TargetCountIncrease, 9},
	{PhysicsShield,      Up::SkillDurationTimeIncrease, 7},
	{MagicShield,        Up::TargetCountIncrease, 3},
	{MagicShield,        Up::SkillDurationTimeIncrease, 7},
	{GodShield,          Up::TargetCountIncrease, 6},
	{GodShield,          Up::SkillDurationTimeIncrease, 11},
	{MinorHeal,          Up::HealAmountIncrease, 0},
	{MinorHeal,          Up::TargetCountIncrease, 9},
	{IceExplosion,       Up::DamageIncrease, 0},
	{IceExplosion,       Up::EnemyHasteDecreaseDurationTimeIncrease, 10},
	{ElectricExplosion,  Up::DamageIncrease, 0},
	{LightningBolt,      Up::DamageIncrease, 0},
	{LightningBolt,      Up::MagicDamageIncreaseDurationTimeIncrease, 10},
	{DarkExplosion,      Up::DamageIncrease, 0},
	{BlackHole,          Up::DamageIncrease, 0},
	{BlackHole,          Up::StunDurationTimeIncrease, 15},
	{DeathExplosion,     Up::DamageIncrease, 0},
	{Blind,              Up::SkillDurationTimeIncrease, 15},
	{Blind,              Up::AttackPowerReduce, 0.8f},
	{DarknessArrow,      Up::DamageIncrease, 0},
	{LightExplosion,     Up::DamageIncrease, 0},
	{Sleep,              Up::StunDurationTimeIncrease, 10},
	{Sleep,              Up::TargetCountIncrease, 7},
	{HolyDefense,        Up::TargetCountIncrease, 6},
	{HolyDefense,        Up::AllDamageReduce, 0.7f},
	{Clean,              Up::HitCriticalRateIncrease, 0.5f},
	{Clean,              Up::TargetCountIncrease, 9},
	{BloodLust,          Up::SkillDurationTimeIncrease, 15},
	{BloodLust,          Up::TargetCountIncrease, 9},
	{DotHeal,            Up::HealAmountRateIncrease, 0.5f},
	{DotHeal,            Up::TargetCountIncrease, 9},
	{Blessing,           Up::SkillDurationTimeIncrease, 16},
	{Blessing,           Up::TargetCountIncrease, 6},
	{SunderArmor,        Up::DamageIncrease, 0},
	{Extermination,      Up::DamageIncrease, 0},
	{Extermination,      Up::FixedDamage1Increase, 0.2f},
	{JudgmentStrike,     Up::DamageIncrease, 0},
	{JudgmentStrike,     Up::StunDurationTimeIncrease, 7},
	{Retribution,        Up::DamageIncrease, 0},
	{Repentance,         Up::DamageIncrease, 0},
	{WordofGlory,        Up::AllDamageReduce, 0.5f},
	{WordofGlory,        Up::TargetCountIncrease, 6},
	{WordofGlory,        Up::SkillDurationTimeIncrease, 12},
	{HeavenlyPunishment, Up::DamageIncrease, 0},
	{HeavenlyPunishment, Up::TargetCountIncrease, 7},
	{DoubleBullet,       Up::DamageIncrease, 0},
	{Headshot,           Up::DamageIncrease, 0},
	{Headshot,           Up::TargetCountIncrease, 2},
	{Headshot,           Up::SkillDurationTimeIncrease, 15},
	{BindingShot,        Up::DamageIncrease, 0},
	{BindingShot,        Up::TargetCountIncrease, 6},
	{BindingShot,        Up::SkillDurationTimeIncrease, 12},
	{BulletBarrage,      Up::DamageIncrease, 0},
	{GrenadeThrow,       Up::DamageIncrease, 0},
	{GrenadeThrow,       Up::StunDurationTimeIncrease, 10},
	{MultiPoisonMissile, Up::DamageIncrease, 0},
	{CryOfFear,          Up::SkillDurationTimeIncrease, 16},
	{CryOfFear,          Up::DefenceAndCoolTimeReduce, 0.4f},
	{ShoutOfBattleField, Up::SkillDurationTimeIncrease, 10},
	{ShoutOfBattleField, Up::AttackAndDefenceIncrease, 0.3f},
	{BoomInstall,        Up::SkillDurationTimeIncrease, 10},
	{BoomInstall,        Up::DamageIncrease, 0},
	{Dissonance,         Up::MagicShieldAndDamageIncrease, 0},
	{Dissonance,         Up::TargetCountIncrease, 6},
	{HymnOfValor,        Up::TargetCountIncrease, 6},
	{HymnOfValor,        Up::AllyDamageIncreaseEnemyDamageDecrease, 0.5f},
	{MysticalMelody,     Up::PhysicsShieldAndCriticalDamageIncrease, 1},
	{MysticalMelody,     Up::TargetCountIncrease, 6},
	{SongOfFortune,      Up::TargetCountIncrease, 6},
	{SongOfFortune,      Up::HitRateAndEvadeIncrease, 0.5f},
	{RadiantTune,        Up::DamageIncrease, 0},
	{RadiantTune,        Up::StunDurationTimeIncrease, 10},
};

// The atlas and the sprite of the icon.
struct Icon {
	eSkillID skill;
	// Compared with 1 alone, so every other number means the second atlas. Number and sprite
	// belong together: a sprite's name is looked up in the atlas that stands beside it.
	int32_t atlas;
	// Has to be the sprite's name letter by letter, with its blanks and capitals. The names follow
	// no common pattern, so none can be derived from the skill, and even a bare number such as
	// "10" is a name.
	const char* sprite;
};
constexpr Icon icons[] = {
	{Blow,               1, "0045_swordstrike_64"},
	{HPSteel,            2, "s_020"},
	{HeroSmash,          1, "icon_64x64_45"},
	{ShieldHit,          1, "0056_shieldbash_64"},
	{Gigantic,           2, "1"},
	{EarthQuake,         1, "Seismic Slam 01"},
	{GroundRockHit,      1, "icon_64x64_120"},
	{ThundClap,          1, "Thunder Strike"},
	{FireHorse,          2, "s_083"},
	{WaterHorse,         2, "sk_n10"},
	{PoisonCloud,        2, "s_016"},
	{Slaughter,          2, "s_018"},
	{LastHit,            2, "sk_n09"},
	{SpikyAura,          2, "sk_f_09"},
	{Meteo,              2, "s_039"},
	{BigFireBall,        2, "s_034"},
	{SkullMissile,       2, "ff_07"},
	{RageOfBlood,        2, "s_061"},
	{RapidShot,          2, "s_002"},
	{MultiShot,          1, "Multishot"},
	{ArrowRain,          1, "icon_64x64_62"},
	{AttackSpeedBuff,    1, "icon_64x64_87"},
	{MagicArrow,         1, "icon_64x64_63"},
	{PhysicsShield,      1, "Elemental Shield"},
	{MagicShield,        1, "icon_64x64_73"},
	{GodShield,          2, "skill120"},
	{MinorHeal,          1, "0044_holyhand_64"},
	{IceExplosion,       1, "icon_64x64_2"},
	{ElectricExplosion,  2, "s_025"},
	{LightningBolt,      2, "sk_n05"},
	{DarkExplosion,      1, "icon_64x64_81"},
	{BlackHole,          1, "Force Push 02"},
	{DeathExplosion,     1, "Raise Undead"},
	{Blind,              1, "0043_purpledebuff_64"},
	{DarknessArrow,      2, "s_024"},
	{LightExplosion,     2, "10"},
	{Sleep,              2, "p_sk_06"},
	{HolyDefense,        1, "Holy Shield"},
	{Clean,              2, "y_01"},
	{BloodLust,          2, "s_135"},
	{DotHeal,            2, "s_100"},
	{Blessing,           2, "s_071"},
	{SunderArmor,        1, "Cleave"},
	{Extermination,      1, "icon_64x64_52"},
	{JudgmentStrike,     2, "skill13"},
	{Retribution,        2, "skill42"},
	{Repentance,         2, "skill53"},
	{WordofGlory,        2, "skill132"},
	{HeavenlyPunishment, 2, "skill41"},
	{DoubleBullet,       1, "icon_64x64_57"},
	{Headshot,           1, "icon_64x64_58"},
	{BindingShot,        1, "Fire Shackles2"},
	{BulletBarrage,      2, "skill48"},
	{GrenadeThrow,       2, "skill26"},
	{MultiPoisonMissile, 2, "s_116"},
	{CryOfFear,          1, "icon_64x64_93"},
	{ShoutOfBattleField, 1, "icon_64x64_56"},
	{BoomInstall,        1, "icon_64x64_00"},
	{Dissonance,         1, "shield1"},
	{HymnOfValor,        1, "skill150"},
	{MysticalMelody,     1, "shield2"},
	{SongOfFortune,      1, "skill119"},
	{RadiantTune,        1, "skill14"},
};

// clang-format on

// Their texts name the seconds of the effect.
constexpr eSkillID showingSeconds[] = {
    ShieldHit,   Gigantic,           ThundClap,     PoisonCloud,    SpikyAura,
    Meteo,       SkullMissile,       RageOfBlood,   ArrowRain,      AttackSpeedBuff,
    GodShield,   IceExplosion,       LightningBolt, BlackHole,      Blind,
    Sleep,       HolyDefense,        Clean,         BloodLust,      DotHeal,
    Blessing,    HeavenlyPunishment, BulletBarrage, CryOfFear,      ShoutOfBattleField,
    BoomInstall, Dissonance,         HymnOfValor,   MysticalMelody, SongOfFortune,
    RadiantTune};

// The seconds between two hits of what works again and again.
constexpr std::pair<eSkillID, float> ticks[] = {
    {PoisonCloud, 2}, {ArrowRain, 1.5f}, {Blessing, 2}, {HeavenlyPunishment, 2}, {BulletBarrage, 0.2f}};

// Puts the tables together into one definition for each skill. All start out plain, then each
// table in turn fills its own fields, and what only a few skills have is set at the end. The
// tables fill different fields, so the order of the loops does not matter; within one table a
// later row overwrites an earlier one, except in growths.
std::vector<SkillDefinition> MakeDefinitions() {
	// One entry for each name in the enum, so that an id can serve as the index. This needs the
	// values of eSkillID to run from 0 without gaps. Ids without rows get an entry too:
	// SkillData::CreatePassive makes its skill with eSkillID::None, which is in none of the tables
	// but still needs a definition.
	std::vector<SkillDefinition> all(NamesOf(eSkillID{}).Entries().size());
	// Done for all entries and not along with the rows, so that one without any row knows its id
	// too.
	for (size_t id = 0; id < all.size(); id++)
		all[id].skillID = eSkillID(id);
	// Gives a reference, so the loops below write into the vector itself. It does not check the
	// index. The vector has its full size by now and does not grow any more, so the references
	// stay valid.
	const auto of = [&](eSkillID skill) -> SkillDefinition& { return all[size_t(skill)]; };
	// Copies field by field under other names: growth becomes increaseValueFactor, splash becomes
	// affectRangeDamageFactor, and highest becomes limitLevel. A field added to Numbers has no
	// effect until it is copied here as well.
	for (const Numbers& row : numbers) {
		SkillDefinition& skill = of(row.skill);
		skill.skillCoolTime = row.coolTime;
		skill.costFactor = row.cost;
		skill.baseDamageFactor = row.damage;
		skill.increaseValueFactor = row.growth;
		skill.targetCount = row.targets;
		skill.affectRange = row.range;
		skill.affectRangeDamageFactor = row.splash;
		skill.durationTime = row.seconds;
		skill.limitLevel = row.highest;
	}
	for (const Kinds& row : kinds) {
		SkillDefinition& skill = of(row.skill);
		skill.skillType = row.type;
		skill.damageType = row.damage;
		skill.buffType = row.buff;
		skill.targetType = row.target;
		skill.targetingType = row.targeting;
	}
	// Sets the first effect alone. The second has fields of its own, which the lines after this
	// loop fill for the two skills that need them.
	for (const Effects& row : effects) {
		of(row.skill).skillEffectType = row.effect;
		of(row.skill).skillEffectValue = row.value;
	}
	// Blind has two effects at once: the row in effects gives AttackPowerReduce with 0.2, and this
	// adds ToughRateReduce with 0.8. The first may grow to 0.8 by its row in growths, while the
	// second has no row there.
	of(Blind).skillEffectType2 = Effect::ToughRateReduce;
	of(Blind).skillEffectValue2 = 0.8f;
	// Only the value is set, and skillEffectType2 stays as it was. Code that looks at the type to
	// see whether there is a second value would miss this one.
	of(WordofGlory).skillEffectValue2 = 0.5f; // of the damage that the paladin takes over
	// Appends where the other loops assign, which is what lets a skill have several rows. By the
	// same rule a row repeated by mistake would stand in the list twice.
	for (const Growth& row : growths)
		of(row.skill).levelUpIncreaseInfoList.push_back({row.what, row.most});
	for (const Icon& row : icons) {
		of(row.skill).atlas = row.atlas == 1 ? "spellIcon1" : "spellIcon2";
		of(row.skill).icon = row.sprite;
	}
	// A list of its own, because the seconds do not tell: JudgmentStrike has 3 of them in numbers
	// and is not in it. A new skill whose text names its seconds has to be added there.
	for (const eSkillID skill : showingSeconds)
		of(skill).showEffectDurationTime = true;
	// Shorter than the skill's seconds in each case, so that more than one hit fits in. ArrowRain
	// lasts 4.5 seconds with 1.5 between hits, which makes three intervals; BulletBarrage lasts 3
	// with 0.2, which makes 15. A change of the seconds in numbers changes the number of hits too.
	for (const auto& [skill, seconds] : ticks)
		of(skill).tickTimeToEffect = seconds;
	// Three skills share this one value, so it has no column in numbers. They are also the three
	// with a range of 0.5 and a share of 0.3 there. All others keep the factor with which a
	// SkillDefinition begins.
	for (const eSkillID skill : {FireHorse, WaterHorse, MagicArrow})
		of(skill).penetrationDamageFactor = 0.8f;
	return all;
}

} // namespace

// The way to a definition from outside. The result is shared by all skills of that id, of heroes
// and monsters alike, and is const for that reason: what differs between owners, such as level and
// cooldown, belongs in SkillData.
const SkillDefinition& SkillDefinition::Of(eSkillID skillID) {
	// Built at the first call and once only, even if several threads come at the same time. It is
	// not changed afterwards and lasts until the program ends, so SkillData may keep a bare
	// pointer to its definition.
	static const std::vector<SkillDefinition> definitions = MakeDefinitions();
	// Throws std::out_of_range for an id beyond the enum, for instance one made from a wrong
	// number, where plain indexing would read past the end.
	return definitions.at(size_t(skillID));
}
