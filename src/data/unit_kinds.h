#pragma once

#include "data/unit_id.h"

#include <cstdint>

// `Max` stands for a job that is looked up from the unit's id.
ENUM(eUnitJob, Tank, Knight, Berserker, Assassin, Archer, WhiteMage, DarkMage, Healer, Buffer, Bard, Paladin, Gunner,
     Max)
ENUM(eUnitClass, Melee, Mage, Range)

ENUM(eWeaponType, None, Dagger, Sword, Bow, Gun, Staff, Harp, Max)
ENUM(eArmorType, None, Fabric, Leather, Chain, Plate, Max)

// The tier of a hero, a miner and their cards.
ENUM(eCardQuality, C, B, A, E, L, M, G, Max)

// A place in a formation, from the front to the back.
ENUM(eUnitPosition, None, A, B, C, D, E, F, G, H, I, Max)

namespace Util {

// Monsters of the regions draw their job anew at every call: ask once for each unit.
eUnitJob GetUnitJob(eUnitID unitID);

eUnitClass GetUnitClass(eUnitJob job);
inline eUnitClass GetUnitClass(eUnitID unitID) {
	return GetUnitClass(GetUnitJob(unitID));
}
bool IsPhysicsAttackType(eUnitJob job);
eWeaponType GetWeaponType(eUnitJob job);
eArmorType GetArmorType(eUnitJob job);
// The share of its promotions that a hero of this tier gives to the higher ones of its job.
float GetCardSoulAbsorbRate(eCardQuality quality);
// What armour of this type is made of.

} // namespace Util
