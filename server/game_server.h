#pragma once

#include "engine/clock.h"
#include "server/faults.h"
#include "server/request.h"
#include "server/storage.h"

#include <deque>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

class Handler;

// The game server of one player's machine. It takes a request as it arrives and gives the reply, without a socket, so a
// test of the client can use it in place of the network. Each request is one transaction: what was answered is stored,
// and what failed left nothing behind.
class GameServer {
public:
	// What the control page shows of a request.
	struct RequestLine {
		std::string time;
		std::string api;
		int32_t account = 0;
		size_t dataSize = 0;
		int status = 0;
		double milliseconds = 0;
	};

	GameServer(const std::filesystem::path& folder, const Clock& clock, std::function<uint32_t()> chance);

	// The path of the address, such as "/s22/Server1.aspx", and the packed envelope.
	ServerReply Answer(std::string_view path, std::string_view body);

	DateTime Now() const;
	DateTime ClockTime() const; // which can be wrong
	// Runs the clock that many seconds ahead of the machine's, also after a restart.
	void SetClockOffset(int64_t seconds);
	int64_t ClockOffset() const { return clockOffset; }
	// Between these calls the time stands still then, as long as this server runs.
	void HoldClock(bool hold);

	Database& GetDatabase() { return storage.GetDatabase(); }

	ServerState state;
	Faults faults;
	std::deque<RequestLine> lastRequests;

private:
	ServerReply Handle(const Handler* handler, int32_t mainServer, const Envelope& envelope, int32_t& caller);
	Account SignedIn(const Handler* handler, const Envelope& envelope);
	std::string Work(const Handler& handler, Request& request);

	const Clock& clock;
	Storage storage;
	int64_t clockOffset = 0;
	int64_t clockBehind = 0;
	std::optional<int64_t> heldSeconds;
};
