/*
 * Hands out the GameFlow kept in the current game's slot.
 */
#include "ui/game_flow.h"

#include "engine/game.h"

GameFlow& GameFlow::Current() {
	return Game::Current().Slot<GameFlow>();
}
