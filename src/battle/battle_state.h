#pragma once

#include "battle/battle_kinds.h"
#include "data/unit_id.h"
#include "engine/signal.h"
#include "foundation/game_kinds.h"

#include <array>
#include <cstdint>
#include <vector>

// What units, shots and skills ask about the running battle. The game's flow fills it before it creates the units;
// `GameState` has the game type, the region, the stage and the pauses.
struct BattleState {
	static BattleState& Current();

	float userSpeed = 1;          // the speed that the player chose; modes other than the stage have their own
	float limitedFrame = 0;       // the least length of a frame while the frame rate is limited
	float battleTime = 0;         // seconds at the speed of the battle
	bool finishedBattle = false;  // the result of this battle has been told
	bool bottomBarRaised = false; // the field begins higher up

	std::vector<eUnitID> bosses;          // of the dungeon, the personal boss or the raid
	std::array<bool, 9> trainingPlaces{}; // which have a training dummy, from the front
	int32_t dungeonID = 0;
	int32_t dungeonLevel = 0;
	int32_t explorationLevel = 1;
	int32_t personalBossLevel = 1;
	int32_t personalRaidLevel = 1;

	float GetGameSpeed() const;
	// The battle's share of this frame: 0 while paused, at most 0.2 s.
	float GetDeltaTime(bool applyGameSpeed = true) const;
	// A time of the rules as seconds of the player's speed.
	float GetTime(float seconds) const { return seconds / userSpeed; }
	// Raids and guild battles are fought on the move.
	bool IsWalkMode() const;
	// Player against player: hits grow with the length of the battle, so that each comes to an end.
	bool IsVersusMode() const;
	float GetAllHeroAttackBuffRate() const;
	// Two more that the screen names beside it, in per cent; no rule applies them.
	int32_t GetAliveCountPenaltyPercentage() const;
	int32_t GetEnemyHeroStatBuffPercentage() const;

	// One frame: the clock, the units, the shots, the timer. Nothing moves while the game is paused or the battle
	// stopped.
	void BattleUpdate();
	// Tells the result, once for each battle.
	void FinishBattle(eBattleResult result);
	Signal<eBattleResult> finished;
};

namespace Util {

// There a goblin that cannot die leaves gold for every hit.
bool IsGoldDungeon();

} // namespace Util
