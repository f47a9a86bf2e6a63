/*
 * Keeps the functions by which features join a game, and runs them on its GameFlow.
 */
#include "data/game_flow.h"

#include "engine/game.h"
#include "foundation/game_state.h"
#include "foundation/registry.h"

#include <utility>

// Built on first use, so static initialisers elsewhere can register in any order.
static Registry<void (*)(GameFlow&)>& Features() {
	static Registry<void (*)(GameFlow&)> features;
	return features;
}

GameFlow& GameFlow::Current() {
	return Game::Current().Slot<GameFlow>();
}

bool GameFlow::Add(std::string_view feature, void (*join)(GameFlow&)) {
	return Features().Add(feature, join);
}

void GameFlow::LetAllJoin() {
	for (const auto& [name, join] : Features())
		join(*this);
}

void GameFlow::ShowSigns() const {
	signs.ForEach([](const auto& show) { show(); });
}

void GameFlow::SetCurrentGameType(eGameType type) {
	// The new type is stored before the signal, so listeners already read it.
	if (std::exchange(GameState::Current().gameType, type) != type)
		gameTypeChanged(type);
}
