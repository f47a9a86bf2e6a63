#pragma once

#include "engine/game.h"
#include "engine/http.h"
#include "foundation/packed_text.h"
#include "net/local_server.h"
#include "server/faults.h"

#include <gtest/gtest.h>

#include <string>
#include <utility>

// The server as a process of its own, kept and asked by the game's own means.
class ServerProcess {
public:
	explicit ServerProcess(std::filesystem::path folder, std::filesystem::path program = {})
	    : keeper(std::move(folder), std::move(program)) {
		game.clock.MoveByHand(0); // so that a frame waits for the reply
		WaitForStart();
	}

	void WaitForStart() {
		do
			keeper.Poll();
		while (keeper.GetState() == LocalServer::State::Starting);
	}

	ServerReply Post(const std::string& path, const std::string& body,
	                 const std::string& header = "Content-Type: application/octet-stream") {
		WaitForStart();
		const auto reply = Http::Post({keeper.Address() + path, {header}, body});
		while (!reply->Done())
			game.Step(0.01f);
		if (reply->outcome == HttpOutcome::ConnectionError)
			return {0, "", true};
		return {reply->status, reply->body.starts_with("\x1F\x8B") ? Util::Gunzip(reply->body) : reply->body};
	}

	Game game;
	LocalServer keeper;
};
