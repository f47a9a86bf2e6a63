#pragma once

#include "engine/signal.h"
#include "foundation/enum.h"

// The way that the next page comes from: a finger that moves left asks for the one on the right.
ENUM(eSwipeDirection, Left, Right, Up, Down)

// What the player does with the device itself.
struct DeviceSignals {
	static DeviceSignals& Current();

	Signal<eSwipeDirection> wiped; // once a gesture
};
