#include "engine/game.h"
#include "engine/layouts.h"

#include <gtest/gtest.h>

// A wrong field, handler, style or widget name in any file shows here, with its line.
TEST(Layouts, AllLoad) {
	Game game;
	for (const std::string& name : Layouts::Names()) {
		// The shared parts of windows call the window around them.
		if (name.starts_with("Window"))
			continue;
		EXPECT_NO_THROW(Layouts::Load(name, game.Root())) << name;
	}
}
