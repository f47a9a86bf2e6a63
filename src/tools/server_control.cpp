/*
 * Posts commands to the control page below the server's base address and returns only once the
 * answer is there.
 */
#include "tools/server_control.h"

#include "engine/game.h"
#include "engine/http.h"
#include "net/server_address.h"

#include <stdexcept>

void ServerControl::Do(std::string_view command, const std::string& json) {
	const auto reply = Http::Post({ServerAddress::Current().BASE_SERVER_URL + "/control/" + std::string(command),
	                               {"X-Control: 1", "Content-Type: application/json"},
	                               json});
	// The game runs on while it waits, so game time passes during a command.
	while (!reply->Done())
		Game::Current().Run(1.0f / 60);
	if (reply->status != 200)
		throw std::runtime_error("the server refuses " + std::string(command) + " " + json);
}

void ServerControl::MoveClock(int64_t seconds) {
	// For 3600 the body is {"shift": 3600}.
	Do("clock", R"({"shift": )" + std::to_string(seconds) + '}');
}
