#pragma once

#include "foundation/enum.h"
#include "heroes/skill_kinds.h"

// Kinds that units, shots, skills and damage share.

ENUM(eUnitTeam, Ally, Enemy)

// The rank of a unit; many rules depend on it. Everything but the first two and heroes counts as a boss.
ENUM(eUnitLevelType, Normal, Elite, StageBoss, DungeonBoss, InfinityDungeonBoss, Hero, PersonalBoss, WorldBoss,
     MaterialEnemy, RaidBoss)

ENUM(eUnitState, NONE, IDLE, PAUSE, MOVE, RETURN, ATTACK, ATTACKING, DIE, DEAD, WAIT, SKILL, SKILL1, CASTING_SKILL1,
     SKILL2, CASTING_SKILL2, SKILL3, CASTING_SKILL3, HIT, MAX)

ENUM(eBattleResult, Lose, Win)

// -- damage

// What a heal is reckoned from.
ENUM(eHealType, BasedOnSpellPower, BasedOnMyMaxHP, BasedOnTargetMaxHP, BasedOnDamage, BasedOnTargetCurHP,
     BasedOnMyCurHP, BasedOnShieldRemainAmount)

// Each kind is a bit, so that a log can keep several in one number.
ENUM(eDamageInfoType, None = 0, StartAttack = 1, StartHeal = 2, StartCasting = 4, Damaged = 8, Evaded = 16, Healed = 32)

// -- shots

// How a shot travels and when it hits.
ENUM(eBulletType, Direct, DirectFire, FlyToGoal, FlyToDirection, CurveToGoal, DelayDamage, Bullet)

// Above the head, where the icons stand in rows, or on the body.
ENUM(eEffectContainerType, Head, Body)

ENUM(eSplashDamageType, None, AttackSplash, SkillSplash, SwordSplash)

// The look of a shot or effect: the name is that of its template.
ENUM(eEffectType, None, Bullet, ArcaneFlash2, FireballFlash, GreenfireFlash, GreenFireExplosion, HitEffect3,
     IceExplosion, ElectricExplosion, SleepyEffect, DarkExplosion, DeathExplosion, LightningBolt, HolyDefense,
     RedSparkleShield, BlueSparkleShield, CFX3_Hit_SmokePuff, FX_Gore, RageOfBlood, Gigantic, GroundImpact,
     GroundRockHit, PoisonCloud, CFX_SpikyAura_Character, StunEffect, Electricity, HitEffect1, FireRain, VisionBuff,
     MagicArrow, BlackHole, BlackHoleExplosion, Blind, HealEffectReduce, WillpowerIncrease, LightExplosionHitRateReduce,
     FireBreath, CFX3_IceBall_A, CFX3_LightBall_A, HolyFlash, RainbowExplosion, FireballExplosion, ArcaneFlash,
     ArcaneFlashExplosion, Lightning, MegaFire, BombExplosion2, LightningBall, Howl, LightningFlashExplosion,
     HealEffect1, RegenBuff, ArrowFX_Fire, Arrow1, Spear, BlueLaserObj, BloodEffect1Flash, WaterMissle,
     WaterMissleExplosion, PoisonMissile, PoisonExplosion, DissonanceAllyBullet, DissonanceAllyHit,
     DissonanceAllyShield, DissonanceEnemyBullet, DissonanceEnemyHit, MysticalMelodyAllyBullet, MysticalMelodyAllyHit,
     MysticalMelodyAllyShield, SongOfFortune, SongOfFortuneAllyBullet, SongOfFortuneAllyHit, RadiantTune, Slash01,
     Slash02, Slash03, Slash04, Slash05, Slash06, Slash07, Slash08, Slash09, Slash10, Slash11, Slash12, CFX4_PlasmaBall,
     Bomb, Bolt, ElvenArrow, BombExplosion, MagicMissile, ConfusionEffect, MajorHealEffect, CaptivateEffect,
     RainbowBall, BigFireBall, BigFireBallExplosion, ProvocationEffect, SkillPointEffect, MegaDarkExplosion, Meteo,
     MeteoExplosion, FireRock, FireRockExplosion, FireArea, MagicRing, DarkBoltExplosion, DarkSoulMissile,
     DarkSoulExplosion, EarthFissure, FireHorseMassive, WaterHorseMassive, BloodExplosion, IceHammer,
     FireGroundExplosion, GodShield, GodShieldLow, GodShieldMid, Clean, DotHeal, BloodLust, DarkSoul, Smoke,
     SkullMissile, SkullMissileExplosion, DarknessArrow, DarknessArrowExplosion, Blessing, LevelUpEffect,
     LevelUpEffect2, LevelUpEffect3, HitCritical, StarEffect, FearEffect, InterruptSkillCasting, HellGate, BloodArea,
     MelodyOfFocus, MysticalMelodyAlly, SongOfFortuneEnemy, HymnOfValorAlly, HymnOfValorEnemy, WordofGloryBuff,
     WordofGloryBuffShieldEffect, HeavenlyPunishment, HeavenlyPunishmentHit, HeavenlyPunishmentGround, GunnerBullet,
     GunnerBullet2, GunnerBulletHit, GunnerBulletHit2, BulletBarrage, BindingEffect, GrenadeThrow, CFX2_Soul_Red,
     CFX2_Soul_Red2, CFX2_Soul_Red3, CFX2_Soul_White, CFX2_Soul_Green, CFX2_Soul, CFX2_SoulsEscape,
     CFX2_SoulsEscape_Rainbow, CFX2_SoulsEscape_Orange, Max)
