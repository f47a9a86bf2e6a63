#pragma once

#include "tools/sample_game.h"
#include "ui/main_menu.h"

#include <gtest/gtest.h>

// The sample player, who has just opened his bag.
struct OpenBag : testing::Test {
	OpenBag() {
		SampleGame::Build();
		MainMenu::Instance().ShowMenu(eMainManu::Inventory, true, false);
		game.Run(0.2f);
	}

	Game game;
};
