/*
 * Takes the signals from a slot of the current Game instead of keeping a global.
 */
#include "data/signals.h"

#include "engine/game.h"

PlayerSignals& PlayerSignals::Current() {
	return Game::Current().Slot<PlayerSignals>();
}
