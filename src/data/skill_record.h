/*
 * Names the skills and defines the record that stores one skill of a hero together with its level.
 * FIELDS lists the members that take part in reading and writing, so a member added to the struct
 * has to be added there too.
 */
#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"

#include <cstdint>

ENUM(eSkillID, None, Blow, HPSteel, HeroSmash, ShieldHit, Gigantic, EarthQuake, Smoke, GroundRockHit, ThundClap,
     FireHorse, WaterHorse, PoisonCloud, Slaughter, LastHit, SpikyAura, Meteo, BigFireBall, SkullMissile, RageOfBlood,
     RapidShot, MultiShot, ArrowRain, AttackSpeedBuff, MagicArrow, PhysicsShield, MagicShield, GodShield, MinorHeal,
     IceExplosion, ElectricExplosion, LightningBolt, DarkExplosion, BlackHole, DeathExplosion, Blind, DarknessArrow,
     LightExplosion, Sleep, HolyDefense, Clean, BloodLust, DotHeal, Blessing, MindControl, SunderArmor, Extermination,
     JudgmentStrike, Retribution, Repentance, WordofGlory, HeavenlyPunishment, DoubleBullet, Headshot, BindingShot,
     BulletBarrage, GrenadeThrow, MultiPoisonMissile, CryOfFear, ShoutOfBattleField, BoomInstall, Dissonance,
     HymnOfValor, MysticalMelody, SongOfFortune, RadiantTune)

// What a save keeps of a hero's skill.
struct SkillDataClass {
	eSkillID skillID = eSkillID::None;
	// Starts at 1, so a record without a stored level does not count as level 0.
	int32_t skillLevel = 1;
	FIELDS(SkillDataClass, skillID, AsBi(skillLevel))
};
