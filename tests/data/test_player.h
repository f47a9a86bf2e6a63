#pragma once

#include "data/data_manager.h"
#include "data/server_prefab_data.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/time.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

#include <map>

// A new player on this device, in a running game. The time stands still until the test moves it.
struct PlayerTest : testing::Test {
	PlayerTest() {
		SetGameRunning();
		ServerPrefabData::Instance().inited = true;
		PlayerSignals::Current().questCounted.Connect(
		    &player, [this](eQuestID quest, int32_t count) { quests[quest] += count; });
	}
	~PlayerTest() override { Log::SetPrinting(true); }

	static void SetTime(std::string_view time) { ServerClock::Current().Set(Util::TryDateTimeParse(time).value()); }
	static void Wait(int64_t seconds) {
		ServerClock::Current().Set(ServerClock::Current().Now() + std::chrono::seconds(seconds));
	}
	// Frames of the player's model.
	void Run(float seconds) {
		for (int i = 0; i < int(seconds * 60); i++) {
			game.Step(1.0f / 60);
			player.Update();
		}
	}

	int64_t& Asset(eAssetType type) { return player.userSaveData.asset[size_t(type)]; }
	int32_t& Record(eStageMode region) { return player.userSaveData.rs[size_t(region)]; }

	// What a part makes of a text that the server had, as after a restart.
	static void Load(SavePart& part, const std::string& text) {
		Log::SetPrinting(false);
		part.SetData(text);
		part.SetLoadedData();
		part.Loaded();
		Log::SetPrinting(true);
	}

	Game game;
	UserData& player = MakePlayer();
	std::map<eQuestID, int64_t> quests; // what was counted

private:
	UserData& MakePlayer() {
		game.clock.MoveByHand(1'800'000'000);
		game.random.Seed(5);
		SetTime("2030-01-02 03:04:05");
		return *(DataManager::Instance().userData = std::make_unique<UserData>());
	}
};
