/*
 * Checks which option values are written on a first run and which on a later one.
 */
#include "foundation/game_option.h"

#include "engine/game.h"
#include "engine/preferences.h"

#include <gtest/gtest.h>

TEST(GameOption, StartsWithFirstRunValues) {
	Game game;
	GameOption::Init();
	EXPECT_EQ(GameOption::GetOptionValue(eOptionType::GameFPS), 2);
	EXPECT_FLOAT_EQ(GameOption::GetOptionSliderValue(eOptionType::EffectSoundVolume), 0.9f);
	EXPECT_EQ(GameOption::GetOptionValue(eOptionType::WorldChatAlarm), 0);
	EXPECT_EQ(GameOption::GetOptionValue(eOptionType::ShowUserEventMessage), 1);
	EXPECT_EQ(Preferences::GetInt("GameFPS"), 2);
}

TEST(GameOption, LaterOptionsAreSwitchedOnOnce) {
	{
		Game game;
		// Marks an earlier run, so the first-run values are left out and GameFPS stays 0 instead
		// of 2.
		Preferences::SetInt("SavedOptionV1", 1);
		Preferences::SetInt("ShowAssetLog", 0);
		GameOption::Init();
		EXPECT_EQ(GameOption::GetOptionValue(eOptionType::ShowAssetLog), 1);
		EXPECT_EQ(GameOption::GetOptionValue(eOptionType::GameFPS), 0);
		GameOption::SetOptionValue(eOptionType::ShowAssetLog, 0);
	}
	// Starts after the first game has ended and still finds its preferences. The option switched
	// off by the player stays off.
	Game game;
	GameOption::Init();
	EXPECT_EQ(GameOption::GetOptionValue(eOptionType::ShowAssetLog), 0);
}
