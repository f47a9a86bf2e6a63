#pragma once

#include "battle/battle_kinds.h"
#include "foundation/game_state.h"

#include <cstdint>

// What units, shots and skills ask about the running battle. The game's flow fills it; `GameState` has the game type,
// the region, the stage and the pauses.
struct BattleState {
	static BattleState& Current();

	float userSpeed = 1; // the speed that the player chose; modes other than the stage have their own
	float battleTime = 0;
	bool finishedBattle = false; // the result of this battle has been told
	int32_t dungeonID = 0;
	int32_t dungeonLevel = 0;
	int32_t personalBossLevel = 1;

	// Everything but stage and training runs at 4.
	float GetGameSpeed() const;
	// The battle's share of this frame: 0 while paused, at most 0.2 s.
	float GetDeltaTime() const;
	// A time of the rules as seconds of the player's speed.
	float GetTime(float seconds) const { return seconds / userSpeed; }
	// Raids and guild battles are fought on the move.
	bool IsWalkMode() const;
	// Grows with the battle's length in matches, so that each comes to an end.
	float GetAllHeroAttackBuffRate() const;
};
