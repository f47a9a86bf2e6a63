/*
 * Hands out the GameState held in the current game's slot.
 */
#include "foundation/game_state.h"

#include "engine/game.h"

GameState& GameState::Current() {
	return Game::Current().Slot<GameState>();
}
