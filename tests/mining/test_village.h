/*
 * Gives the tests of mines and village one shared fixture, whose references point straight into
 * the data of the player that PlayerTest sets up.
 */
#pragma once

#include "data/guide_state.h"
#include "foundation/format.h"
#include "heroes/card_data.h"
#include "mining/mining_signals.h"
#include "mining/user_miner_data.h"
#include "mining/user_village_data.h"
#include "tests/data/test_player.h"

// A new player's mines and village.
struct VillageTest : PlayerTest {
	UserMinerData& miners = player.Get<UserMinerData>();
	UserVillageData& village = player.Get<UserVillageData>();
};
