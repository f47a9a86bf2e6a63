/*
 * Sets up a game with a new player and gives tests that player's hero list and cards.
 */
#pragma once

#include "data/data_manager.h"
#include "data/signals.h"
#include "engine/game.h"
#include "foundation/game_state.h"
#include "heroes/card_data.h"
#include "heroes/user_character_data.h"

#include <gtest/gtest.h>

// A new player on this device, in a running game.
struct HeroTest : testing::Test {
	HeroTest() { GameState::Current().inited = true; }

	UserCharacterInfo& Hero(eUnitID unitID) { return *heroes.GetHero(unitID); }
	iCardInfo& Card(eUnitID unitID) { return *heroCards.GetCard(int32_t(unitID)); }

	static UserData& MakePlayer() {
		Game::Current().random.Seed(5);
		return *(DataManager::Instance().userData = std::make_unique<UserData>());
	}

	// The order matters: MakePlayer seeds the generator of the current game, so the game comes
	// first, and the references below need the player.
	Game game;
	UserData& player = MakePlayer();
	UserCharacterData& heroes = player.Get<UserCharacterData>();
	HeroCardData& heroCards = player.Get<HeroCardData>();
};
