#pragma once

#include "data/my_player.h"
#include "engine/task.h"
#include "modes/pvp_requests.h"
#include "net/link.h"

#include <map>
#include <string>
#include <vector>

// A server that answers in the next frame, or never. What it knows no answer to fails.
struct MatchServer : Object, Link {
	MatchServer() { Current() = static_cast<Link*>(this); }
	~MatchServer() override { Leave(); }

	bool Call(eServerAPIType api, std::string data, Reply reply, CallMark) override {
		sent[api]++;
		last[api] = std::move(data);
		if (silent)
			unanswered.push_back(reply);
		else
			CurrentTasks().Call(this, 0, {}, [this, api, reply] {
				if (!reply)
					return;
				const auto answer = answers.find(api);
				reply(answer == answers.end() ? WWWResult{.result = 2}
				                              : WWWResult{.result = 0, .data = answer->second});
			});
		return true;
	}

	void OfferOpponent(const SaveDataClass& bundle) {
		answers[eServerAPIType::SearchPvP] = Util::Serialize(SearchPvPResultClass{42, bundle, {}});
	}
	static SaveDataClass OwnBundle() { return MyPlayer().ToBundle(1); }

	std::map<eServerAPIType, std::string> answers;
	std::map<eServerAPIType, int> sent;
	std::map<eServerAPIType, std::string> last; // what was sent
	std::vector<Reply> unanswered;              // while it is silent
	bool silent = false;
};
