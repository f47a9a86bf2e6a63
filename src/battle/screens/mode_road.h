#pragma once

#include "battle/battle_kinds.h"
#include "foundation/game_kinds.h"
#include "ui/main_menu.h"

// What a battle mode adds to the road that all of them share. The road itself darkens the screen, changes land, music,
// title, timer and teams, ends the fight, and leads back to the stages; `GameMode` has what it needs for that. One line
// beside the mode's screens makes it known:
//
//     static const bool known = ModeRoad::Add({.type = eGameType::PersonalBoss, .finished = &ShowBossResult});
//
// `ModeControl::Enter` leads in, and `ModeControl::Leave` out.
struct ModeRoad {
	eGameType type;
	eMainManu returnsTo = eMainManu::PvP; // `Max`: to what was open before
	bool propsReturn = true;              // those of the region stand as soon as the stages go on

	// In this order; each may be missing.
	void (*prepare)() = nullptr;     // the screen is dark: fill `BattleState`, show the mode's panels
	void (*createTeams)() = nullptr; // instead of `UnitManager::CreateTeams()`
	void (*begun)() = nullptr;       // the fight can be seen
	void (*finished)(eBattleResult) =
	    nullptr;                    // at most once: pay, and show the result. Without it the fight stands still
	void (*leaveAsked)() = nullptr; // by the back key; without it the key leaves
	void (*left)() = nullptr;       // the screen is dark again: hide the panels
	void (*returned)() = nullptr;   // `returnsTo` is open

	static bool Add(const ModeRoad& road);
	static const ModeRoad* Find(eGameType type); // nothing for a mode that is not built yet
};
