#pragma once

#include "data/data_manager.h"
#include "data/signals.h"
#include "engine/game.h"
#include "engine/log.h"
#include "foundation/format.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "heroes/card_data.h"
#include "mining/mining_signals.h"
#include "mining/user_miner_data.h"
#include "mining/user_village_data.h"
#include "ui/guide_state.h"

#include <gtest/gtest.h>

#include <map>

// A new player's mines and village, at a time that stands still until the test moves it.
struct VillageTest : testing::Test {
	VillageTest() {
		GameState::Current().inited = true;
		PlayerSignals::Current().questCounted.Connect(
		    &player, [this](eQuestID quest, int32_t count) { quests[quest] += count; });
	}

	UserData& MakePlayer() {
		game.clock.MoveByHand(1'800'000'000);
		game.random.Seed(5);
		return *(DataManager::Instance().userData = std::make_unique<UserData>());
	}

	void Wait(int64_t seconds) {
		ServerClock::Current().Set(ServerClock::Current().Now() + std::chrono::seconds(seconds));
	}
	void Own(eAssetType asset, int64_t amount) { player.userSaveData.asset[size_t(asset)] = amount; }
	void ReachStage(int32_t stage) { player.userSaveData.rs[0] = stage; }

	// As the server would bring it back after a restart.
	template<class Part>
	static void Load(Part& part, const std::string& text) {
		part.SetData(text);
		part.SetLoadedData();
	}

	Game game;
	UserData& player = MakePlayer();
	UserMinerData& miners = player.Get<UserMinerData>();
	UserVillageData& village = player.Get<UserVillageData>();
	std::map<eQuestID, int32_t> quests;
};
