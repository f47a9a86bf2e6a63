#pragma once

#include "engine/clock.h"
#include "foundation/enum.h"

#include <cstdint>
#include <filesystem>
#include <string>

// Why a local server cannot start.
ENUM(eServerFault, None, InUse, NotWritable, Damaged, TooNew, Other)

// The server that the game runs on this machine for a player who has set no other address. The frame polls it: it
// starts the program, learns the port, and starts the program again when it died. The server ends with the game, also
// with a killed one, but never before it: what ends a terminal or a desktop's session does not reach it.
class LocalServer {
public:
	enum class State { Starting, Ready, Failed };

	// The server keeps its accounts in the folder. The program is the one that comes with the game, if none is named.
	explicit LocalServer(std::filesystem::path data, std::filesystem::path program = {}, bool withControl = false);
	// The server answers the request at hand and ends. The game lets go of it once the quit save is answered.
	~LocalServer();
	LocalServer(const LocalServer&) = delete;

	void Poll();
	// Failed when it was not ready within 10 s: then the next poll after a pause tries again. One that was ready once
	// is started again as often as it takes.
	State GetState() const { return state; }
	eServerFault GetFault() const { return fault; }
	// "http://127.0.0.1:PORT"; empty until it was ready once, and the same from then on.
	std::string Address() const;
	int ProcessID() const { return process; }

private:
	void Start();
	void ReadLine();
	void StartAgainLater(const char* reason);
	bool HasEnded();

	const std::filesystem::path data;
	const std::filesystem::path program;
	const bool withControl;
	const Clock clock; // real time, also in games that move theirs by hand
	State state = State::Starting;
	eServerFault fault = eServerFault::None;
	int64_t startTicks = 0; // of the last start, or of the next one while none runs
	int process = 0;
	int input = -1;  // the server runs as long as this is open
	int output = -1; // its first line names the port, or why there is none
	std::string line;
	int port = 0;
};
