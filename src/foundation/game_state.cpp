#include "foundation/game_state.h"

#include "engine/game.h"
#include "foundation/locale.h"

GameState& GameState::Current() {
	return Game::Current().Slot<GameState>();
}

std::string Util::GetGameTypeTitle(eGameType type) {
	switch (type) {
	case eGameType::Stage:
		return Locale::Text("스테이지");
	case eGameType::Dungeon:
		return Locale::Text("던전");
	case eGameType::ArtifactExploration:
		return Locale::Text("유물 탐사");
	default:
		return {};
	}
}
