#include "data/game_flow.h"

#include "engine/game.h"
#include "foundation/game_state.h"

#include <utility>

GameFlow& GameFlow::Current() {
	return Game::Current().Slot<GameFlow>();
}

void GameFlow::SetCurrentGameType(eGameType type) {
	if (std::exchange(GameState::Current().gameType, type) != type)
		gameTypeChanged(type);
}
