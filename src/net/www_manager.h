#pragma once

#include "engine/http.h"
#include "engine/task.h"
#include "foundation/singleton.h"
#include "net/link.h"

#include <deque>

// Sends all requests to the servers, one after the other in the order of the calls, and news when nothing else waits.
// Features reach it by `Link::Send`.
class WWWManager : public SingletonMono_Destroyable<WWWManager>, public Link {
public:
	// From here on the game's requests go this way.
	WWWManager();

	bool Call(eServerAPIType apiType, std::string jsonData, Reply reply, CallMark mark = {}) override;

private:
	struct RequestInfo {
		eServerAPIType apiType{};
		std::string jsonData{};
		Reply reply{};
		CallMark mark{};
		// The server counts the requests of an account. A save takes no part in the count: its number tells which
		// connection check it follows, and so what it settles.
		int64_t number = 0;
		HttpRequest packed{};
	};

	Task<> ProcessQueue();
	RequestInfo TakeNext();
	std::shared_ptr<const HttpReply> Send(RequestInfo& request);
	// Tells whether the caller got what the server sent.
	bool EndRequest(const RequestInfo& request, const HttpReply& reply);

	std::deque<RequestInfo> requestQueue;
	bool isProcessingQueue = false;
	int64_t nextNumber;
};
