#pragma once

#include "engine/log.h"
#include "foundation/preference_keys.h"
#include "net/link.h"
#include "server/saved_parts.h"
#include "tests/server/test_client.h"

#include <deque>

// The way from a game to the real server, both within the test. A request is answered only when the test says so, as if
// the network were slow, and its reply can be lost before or after the work.
class TestLink : public Object, public Link {
public:
	enum class Fate { Answered, Lost, DoneButLost };

	struct Request {
		eServerAPIType api;
		std::string data;
		CallMark mark;
		Reply reply;
	};

	// The game of this moment talks over this link.
	TestLink() { Connect(); }

	// A new game, after the last one was killed.
	void Connect() {
		waiting.clear();
		sent.clear();
		client.number += 1'000'000;
		Current() = static_cast<Link*>(this);
	}

	bool Call(eServerAPIType api, std::string data, Reply reply, CallMark mark) override {
		if (refuses)
			return false;
		waiting.push_back({api, std::move(data), mark, std::move(reply)});
		sent.push_back(api);
		return true;
	}

	// Answers the oldest request.
	void Answer(Fate fate = Fate::Answered) {
		const Request request = std::move(waiting.front());
		waiting.pop_front();
		WWWResult result{.number = request.mark.check != 0 ? request.mark.check + 1 : client.number};
		if (fate != Fate::Lost) {
			const ServerReply reply = Work(request, result.number);
			if (reply.status == 200 && fate == Fate::Answered) {
				result.result = 0;
				result.data = reply.text;
			}
		}
		// As over the real link, a reply that cannot be read counts as lost.
		if (request.reply && !Log::Guard([&] { request.reply(result); }, [] { return "a reply"; })) {
			result = {.number = result.number};
			request.reply(result);
		}
		if (request.mark.check == 0)
			client.number += result ? Util::stepAfterAnswer : Util::stepAfterLoss;
	}
	void AnswerAll() {
		while (!waiting.empty())
			Answer();
	}

	// What the server has of the player.
	std::string Stored(int part) { return Parts().Text(part); }
	// Puts any text in the place of a part.
	void Store(int part, const std::string& text) { Parts().Overwrite(part, text); }
	UserSaveDataOrgClass Record() { return Util::Deserialize<UserSaveDataOrgClass>(Stored(0)).value(); }

	std::deque<Request> waiting;
	std::vector<eServerAPIType> sent;
	std::map<eServerAPIType, std::string> replies; // in place of the server's
	bool refuses = false;                          // to queue anything

	TestServer server;
	TestClient client{server, Util::GetUserID()};

private:
	ServerReply Work(const Request& request, int64_t number) {
		if (const auto reply = replies.find(request.api); reply != replies.end())
			return {200, reply->second};
		client.token = LinkState::Current().saveToken;
		client.userNo = Util::GetUserNo();
		return client.Send(request.api, request.data, number);
	}

	SavedParts Parts() {
		return {server->GetDatabase(), Accounts(server->GetDatabase()).Of({client.userID, {}}).at(0).number};
	}
};
