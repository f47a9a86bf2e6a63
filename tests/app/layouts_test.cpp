#include "engine/game.h"
#include "engine/layouts.h"

#include <gtest/gtest.h>

// A wrong field, handler, style or widget name in any file shows here, with its line.
TEST(Layouts, AllLoad) {
	Game game;
	for (const std::string& name : Layouts::Names())
		EXPECT_NO_THROW(Layouts::Load(name, game.Root())) << name;
}
