#pragma once

#include "foundation/singleton.h"

// Lets the device tremble for a moment, where it can, when the player touches a button.
class VibrationManager : public SingletonMono_Destroyable<VibrationManager> {
public:
	// As short as can be, when the option is on.
	void Vibrate();
	// Touches that follow each other faster than a hand feels count as one.
	void Vibrate(int32_t milliseconds);

	void Step() override;

private:
	bool canVibrate = true;
	float sumTime = 0;
};
