#pragma once

#include "server/game_server.h"

#include <string>
#include <string_view>
#include <vector>

// Something that a library above can make happen to a player at once.
struct WorldAct {
	std::string_view name;
	void (*run)(const Request& request);
};

inline std::vector<WorldAct>& WorldActs() {
	static std::vector<WorldAct> acts;
	return acts;
}

// The control page for tests: it sets the server's time, makes replies fail, damages stored texts, puts mails and
// messages. A person reads there what the client asked.
class Control {
public:
	explicit Control(GameServer& server) : server(server) {}

	std::string Page();
	// Carries out a command such as "mail" with its JSON. The reply says what is now.
	ServerReply Do(std::string_view command, std::string_view json);

private:
	GameServer& server;
};
