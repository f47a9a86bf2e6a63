#pragma once

#include "foundation/game_kinds.h"

#include <cstdint>

// What everybody asks about the running game. Each value has one writer, nearly always the frame loop; all others read.
struct GameState {
	static GameState& Current();

	eGameType gameType = eGameType::Stage;
	eStageMode stageMode = eStageMode::Forest; // the region being played
	int32_t stage = 1;

	bool inited = false;    // battle and default screen are ready
	bool allInited = false; // the first stage runs, and the late features are ready too

	bool pause = false;   // the game's own flag
	bool uiPause = false; // written by the user interface
	bool stopBattle = false;
	bool systemPopupShown = false; // from the showing of a system popup until it closes
	bool powerSaving = false;

	// The endless stages are where every other mode leads back to.
	bool InStages() const { return gameType == eGameType::Stage; }
	bool IsPause() const { return !inited || uiPause || pause; }
};
