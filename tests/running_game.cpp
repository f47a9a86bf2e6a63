/*
 * Raises both start flags in the one shared game state.
 */
#include "tests/running_game.h"

#include "foundation/game_state.h"

void SetGameRunning() {
	GameState::Current().inited = GameState::Current().allInited = true;
}
