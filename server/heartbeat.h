#pragma once

#include "net/heartbeat_records.h"

#include <vector>

struct Request;

// What a library above this one has to say with each heartbeat to somebody who is signed in.
using TellWithHeartbeat = void (*)(const Request& request, CheckConnectClass& reply);

inline std::vector<TellWithHeartbeat>& HeartbeatNews() {
	static std::vector<TellWithHeartbeat> news;
	return news;
}

// And what it does before an account's mails are listed, so that those are there which are due.
using WriteMails = void (*)(const Request& request);

inline std::vector<WriteMails>& MailWriters() {
	static std::vector<WriteMails> writers;
	return writers;
}

// And what it works out for a player's save record when he signs in, and after each of his saves.
using RefreshRecord = void (*)(const Request& request);

inline std::vector<RefreshRecord>& RecordRefreshers() {
	static std::vector<RefreshRecord> refreshers;
	return refreshers;
}
