/*
 * A fake mode control: entering waits a frame, calls begin only if landLoads is set, and keeps in
 * entered whether both went well.
 */
#pragma once

#include "data/game_flow.h"

// A road whose land loads, or not.
struct TestRoad : Object, ModeControl {
	TestRoad() { GameFlow::Current().modes = this; }
	~TestRoad() override { GameFlow::Current().modes = nullptr; }

	Task<bool> Enter(eGameType type, int32_t, std::function<bool()> begin) override {
		mode = type;
		co_await NextFrame();
		entered = landLoads && begin();
		co_return entered;
	}
	void Leave() override {}
	void AskToLeave() override {}

	eGameType mode = eGameType::Stage;
	bool landLoads = true;
	bool entered = false;
};
