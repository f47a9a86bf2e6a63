#pragma once

#include "battle/battle_kinds.h"
#include "engine/math.h"
#include "engine/signal.h"

#include <cstdint>

class Unit;
class UserCharacterInfo;

// The kinds of numbers over the heads.
ENUM(eCombatTextType, NormalDamage, CriticalDamage, Evade, Heal, Max)

// What happens in the battle, for all that show it, sound it, count it or reward it. Units, shots and skills raise
// these instead of knowing who listens.
struct BattleSignals {
	static BattleSignals& Current();

	Signal<eCombatTextType, eDamageType, Unit&, int64_t> combatText;
	Signal<int64_t, Vector2, bool> goldGoblinHit; // damage, place, critical
	Signal<Unit&, int32_t> attackSound;           // and the number of the skill; 0: a basic attack
	Signal<std::string> sound;
	Signal<Unit&> guildHeroCreated;            // whose player is worth naming
	Signal<Unit&> readySkillsChanged;          // of a hero
	Signal<UserCharacterInfo&> heroPicked;     // by a tap on the field
	Signal<UserCharacterInfo&> heroInfoWanted; // in modes where a tap opens the hero's window
};
