/*
 * Sets up a running game with a fresh player at a fixed time, for tests to derive from. The game
 * comes first, then the clock, then the player; the flags that mark everything as loaded follow in
 * the constructor.
 */
#pragma once

#include "data/data_manager.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/game_state.h"
#include "foundation/time.h"

#include <gtest/gtest.h>

// A new player on this device, in a running game.
struct ShopTest : testing::Test {
	ShopTest() {
		GameState::Current().inited = GameState::Current().allInited = true;
		ServerPrefabData::Instance().inited = true;
	}

	static UserData& MakePlayer() {
		SetTime("2030-01-02 03:04:05");
		// DataManager owns the player, and the fixture keeps only a reference. Replacing userData
		// during a test would leave that reference dangling.
		return *(DataManager::Instance().userData = std::make_unique<UserData>());
	}
	static void SetTime(std::string_view time) { ServerClock::Current().Set(Util::TryDateTimeParse(time).value()); }

	// Frames of the player's model.
	void Run(float seconds) {
		// Parts of a frame are dropped: 0.01 seconds make 0.6 frames, so nothing runs.
		for (int i = 0; i < int(seconds * 60); i++) {
			game.Step(1.0f / 60);
			player.Update();
		}
	}
	int64_t& Asset(eAssetType type) { return player.userSaveData.asset[size_t(type)]; }
	int32_t& Record(eStageMode region) { return player.userSaveData.rs[size_t(region)]; }

	Game game;
	UserData& player = MakePlayer();
};
