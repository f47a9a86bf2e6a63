#pragma once

#include <cstdint>

// The time that a battle has. When it is used up, the battle is lost.
class BattleTimer {
public:
	static BattleTimer& Current();

	void Start(); // from the full time of the running game type
	void Stop() { running = false; }
	bool IsRunning() const { return running; }
	// One frame of the battle.
	void BattleUpdate();

	float GetRemainTime() const { return remainTimeSec; }
	// 0 to 1; an artifact can add time, which counts as unused.
	float GetUsedShare() const;

private:
	bool running = false;
	int32_t setTimeSec = 180;
	float remainTimeSec = 0;
};
