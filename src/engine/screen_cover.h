#pragma once

#include "engine/game.h"

// Whether something hides the whole screen for a moment. The view then makes all new pictures at once: nobody sees how
// long such a frame takes, and what appears afterwards is complete.
struct ScreenCover {
	static ScreenCover& Current() { return Game::Current().Slot<ScreenCover>(); }

	bool closed = false;
};
