#pragma once

#include "net/heartbeat_records.h"

#include <vector>

struct Request;

// What a library above this one has to say with each heartbeat to somebody who is signed in. It must not change
// anything.
using TellWithHeartbeat = void (*)(const Request& request, CheckConnectClass& reply);

inline std::vector<TellWithHeartbeat>& HeartbeatNews() {
	static std::vector<TellWithHeartbeat> news;
	return news;
}
