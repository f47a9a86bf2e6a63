#pragma once

#include "net/link.h"

#include <map>
#include <utility>
#include <vector>

// A server that answers before the next frame, and agrees to everything. Where more than a yes is due, it is told what
// to say.
struct QuickLink : Object, Link {
	QuickLink() { Current() = static_cast<Link*>(this); }

	bool Call(eServerAPIType api, std::string, Reply reply, CallMark) override {
		calls[api]++;
		waiting.emplace_back(api, std::move(reply));
		return true;
	}
	void Answer() {
		for (const auto& [api, reply] : std::exchange(waiting, {}))
			if (reply)
				reply({.result = 0, .data = replies[api]});
	}

	std::map<eServerAPIType, int64_t> calls;
	std::map<eServerAPIType, std::string> replies;
	std::vector<std::pair<eServerAPIType, Reply>> waiting;
};
