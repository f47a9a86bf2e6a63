/*
 * Makes the server's game on first use, sets its clock to the request's time and holds a turn on
 * it while the object lives.
 */
#include "server/world/rules_turn.h"

#include "server/request.h"

static Game& GameOf(const Request& request) {
	std::shared_ptr<Game>& game = request.server.game;
	if (!game) {
		game = std::make_shared<Game>();
		game->hasDevice = false;
		game->random.Seed(request.server.chance());
	}
	game->clock.MoveByHand(request.Seconds());
	return *game;
}

RulesTurn::RulesTurn(const Request& request) : turn(GameOf(request)) {
	ServerClock::Current().Set(request.now);
}
