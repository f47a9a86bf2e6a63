#pragma once

#include "engine/game.h"
#include "engine/http.h"
#include "engine/log.h"
#include "foundation/packed_text.h"
#include "foundation/record.h"
#include "net/server_address.h"
#include "net/www_manager.h"

#include <gtest/gtest.h>

#include <deque>
#include <map>
#include <string>
#include <vector>

// A game with its link, and a test in place of the servers.
class NetworkTest : public testing::Test {
protected:
	using Envelope = std::map<std::string, std::string>;
	struct Request {
		std::string address;
		std::string text; // the envelope as it was sent
		Envelope envelope;
		int64_t second; // since the start of the test
	};

	NetworkTest() {
		game.clock.MoveByHand(startTime);
		ServerAddress::Current().BASE_SERVER_URL = "https://game";
		ServerAddress::Current().SetServerURL("https://game/s1");
		Http::AnswerWith([this](const HttpRequest& request) { return Answer(request); });
		WWWManager::Instance();
	}

	static HttpReply Good(std::string body = {}) { return {HttpOutcome::Success, 200, std::move(body)}; }
	static HttpReply Refused(int status) { return {HttpOutcome::StatusError, status}; }
	static HttpReply Lost(std::string error = "the request timed out") {
		return {HttpOutcome::ConnectionError, 0, {}, std::move(error)};
	}

	// Sends a request and runs the game until it must have ended.
	std::vector<WWWResult> Call(eServerAPIType apiType, std::string data = {}, CallMark mark = {}) {
		std::vector<WWWResult> results;
		Link::Send(
		    apiType, std::move(data), [&](const WWWResult& result) { results.push_back(result); }, mark);
		game.Run(5);
		return results;
	}

	static eServerAPIType KindOf(const Request& request) {
		const std::string& mode = request.envelope.at("Mode");
		if (mode == "GetServerListV7")
			return eServerAPIType::GetServerList;
		return EnumValue<eServerAPIType>(mode).value_or(eServerAPIType(std::atoi(mode.c_str())));
	}

	static constexpr int64_t startTime = 1'700'000'000;

	Game game;
	std::vector<Request> sent;
	std::deque<HttpReply> replies;                        // for the next requests
	std::map<eServerAPIType, std::deque<HttpReply>> next; // for the next requests of a kind, once those are used up
	std::map<eServerAPIType, std::string> always;         // for all others of a kind

private:
	HttpReply Answer(const HttpRequest& request) {
		const std::string text = Util::Gunzip(request.body.substr(4));
		sent.push_back(
		    {request.address, text, Util::Deserialize<Envelope>(text).value(), game.clock.UtcSeconds() - startTime});
		if (!replies.empty()) {
			const HttpReply reply = replies.front();
			replies.pop_front();
			return reply;
		}
		const eServerAPIType kind = KindOf(sent.back());
		if (std::deque<HttpReply>& line = next[kind]; !line.empty()) {
			const HttpReply reply = line.front();
			line.pop_front();
			return reply;
		}
		const auto known = always.find(kind);
		return Good(known == always.end() ? "" : known->second);
	}
};
