#pragma once

#include "net/link.h"

#include <map>
#include <utility>
#include <vector>

// A server that answers before the next frame, and agrees to everything.
struct QuickLink : Object, Link {
	QuickLink() { Current() = static_cast<Link*>(this); }

	bool Call(eServerAPIType api, std::string, Reply reply, CallMark) override {
		calls[api]++;
		waiting.push_back(std::move(reply));
		return true;
	}
	void Answer() {
		for (const Reply& reply : std::exchange(waiting, {}))
			if (reply)
				reply({.result = 0});
	}

	std::map<eServerAPIType, int64_t> calls;
	std::vector<Reply> waiting;
};
