/*
 * Gives access to the signals that belong to the current game.
 */
#include "net/signals.h"

#include "engine/game.h"

LinkSignals& LinkSignals::Current() {
	return Game::Current().Slot<LinkSignals>();
}
