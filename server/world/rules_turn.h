#pragma once

#include "engine/game.h"

struct Request;

// While it lives, the game's rules work for the server: with its time, and without a client of the same process.
class RulesTurn {
public:
	explicit RulesTurn(const Request& request);

private:
	const Game::Turn turn;
};
