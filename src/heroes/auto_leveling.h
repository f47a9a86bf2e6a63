#pragma once

#include "data/save_part.h"

#include <cstddef>

// Levels the team with silver while the boost for it runs: one level every tenth of a second, hero after hero. One who
// is too dear is waited for, and those at their cap are passed.
class AutoLeveling : public UserPart {
public:
	explicit AutoLeveling(UserData& owner);

	// In each frame of the battle.
	void BattleUpdate();
	// The first hero is the next one again.
	void Reset() { next = 0; }

private:
	void BuyLevel();

	size_t next = 0; // the place in the team
	float waited = 0;
};
