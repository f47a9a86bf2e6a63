#pragma once

#include "battle/battle_signals.h"
#include "battle/battle_state.h"
#include "battle/bullet_manager.h"
#include "battle/unit.h"
#include "battle/unit_manager.h"
#include "data/data_manager.h"
#include "engine/game.h"
#include "foundation/game_kinds.h"
#include "heroes/user_character_data.h"
#include "tests/running_game.h"

#include <gtest/gtest.h>

#include <optional>

// Runs the battle in each frame, as the game's own loop does.
class BattleLoop : public Component {
public:
	void Step() override { BattleState::Current().BattleUpdate(); }
};

// A new player on this device, whose heroes are ready to fight.
struct BattleTest : testing::Test {
	BattleTest() {
		SetGameRunning();
		battle.finished.Connect(&units, [this](eBattleResult how) { results.push_back(how); });
		game.Root()->Add<BattleLoop>();
	}

	static UserData& MakePlayer() {
		Game::Current().random.Seed(5);
		return *(DataManager::Instance().userData = std::make_unique<UserData>());
	}

	// Runs until the fight has a result, at most so many seconds.
	void Fight(float seconds) {
		for (float time = 0; time < seconds && results.empty(); time += 1)
			game.Run(1);
	}

	Game game;
	UserData& player = MakePlayer();
	UserCharacterData& heroes = player.Get<UserCharacterData>();
	BattleState& battle = BattleState::Current();
	UnitManager& units = UnitManager::Instance();
	std::vector<eBattleResult> results;
};
