#pragma once

#include "foundation/enum.h"

// Kinds that tell what a skill does.

ENUM(eDamageType, None, PhysicsDamage, MagicDamage, Heal, ReflectDamage)

// BuffAndDebuff is a buff on the attacker's own side.
ENUM(eBuffType, None, Buff, Debuff, BuffAndDebuff)

// What an effect does to the unit that carries it.
ENUM(eSkillEffectType, None, Stun, InvincibleAll, InvinciblePhysics, InvincibleMagic, AllDamageReduce, ReduceDamage,
     AttackSpeedUp, AttackPowerReduce, Chilling, Clean, BloodLust, DotHeal, Blessing, PoisonCloud, DamageReflect,
     RageOfBlood, Gigantic, HPSteel, LastHit, HitCritical, IgnoreArmor, FixedDamage1, HitRateReduce, ToughRateReduce,
     HealEffectRateReduce, Stun2, MagicDamageRateIncrease, DefenceAndCoolTimeReduce, InterruptSkillCasting,
     HeadShotInterruptSkillCasting, AttackAndDefenceIncrease, FirseHorse, HPRecoveryWhenStageClear, ArrowRain,
     MagicShield, AllyAllDamageIncreaseEnemyAllDamageDecrease, PhysicsShieldAndCriticalDamage, HitRateAndEvade,
     AttackSpeedDecrease, BulletBarrage, Binding, HeavenlyPunishment, HeavenlyPunishmentGroundDamage, WordofGloryBuff,
     MinorHealBuff, LightExplosionHitRateDebuff)

// Melee units walk to their target for the first two; everything else they cast where they stand.
ENUM(eSkillType, Active, ActiveDebuff, Passive, Buff, Debuff, ActiveStand, BuffAndDebuff)
ENUM(eTargetType, None, Enemy, Ally, Self, AllyAndEnemy)
ENUM(eTargetingType, NearestEnemy, RandomEnemy, MinHPRatioAlly, MinHPRatioEnemy, LowMaxHPEnemy, HighMaxHPEnemy, Self,
     RandomAlly, FrontLineAlly, Random)

// What grows with a skill's level.
ENUM(eLevelUpIncreaseType, None, StunDurationTimeIncrease, DamageIncrease, CoolTimeDecrease, TargetCountIncrease,
     SkillDurationTimeIncrease, AttackSpeedIncrease, AttackSpeedDecrease, MaxHPIncrease, AllDamageReduce,
     AttackPowerReduce, HealAmountIncrease, HealAmountRateIncrease, EnemyHitRateReduce, HPReduceRate, DamageReflectRate,
     HPSteelRate, HitCriticalRateIncrease, FixedDamage1Increase, FixedDamage2Increase,
     MagicDamageIncreaseDurationTimeIncrease, EnemyHasteDecreaseDurationTimeIncrease, DefenceAndCoolTimeReduce,
     AttackAndDefenceIncrease, MagicShieldAndDamageIncrease, AllyDamageIncreaseEnemyDamageDecrease,
     HitRateAndEvadeIncrease, PhysicsShieldAndCriticalDamageIncrease, LifeStealIncrease)
