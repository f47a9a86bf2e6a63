/*
 * Hands requests to the current link and tells the rest of the game, through signals, when a press
 * waits for its answer or the network is missing. The link and its state live in slots of the
 * current game.
 */
#include "net/link.h"

#include "engine/game.h"
#include "engine/http.h"
#include "net/shared_requests.h"
#include "net/signals.h"

Ref<Link>& Link::Current() {
	return Game::Current().Slot<Ref<Link>>();
}

bool Link::Send(eServerAPIType apiType, std::string jsonData, Reply reply, CallMark mark) {
	Link* link = Current().Get();
	if (!link)
		return false;
	if (!mark.isPress)
		return link->Call(apiType, std::move(jsonData), std::move(reply), mark);
	const auto end = [reply = std::move(reply)](const WWWResult& result) {
		// The wait ends before the reply runs, so a reply that sends another press does not have
		// its new wait cleared.
		LinkSignals::Current().pressWaits(false);
		reply(result);
	};
	const bool queued = link->Call(apiType, std::move(jsonData), end, mark);
	if (queued)
		LinkSignals::Current().pressWaits(true);
	return queued;
}

LinkState& LinkState::Current() {
	return Game::Current().Slot<LinkState>();
}

bool Util::IsNetworkReachable(bool needShowToast) {
	const bool reachable = Http::IsNetworkReachable();
	if (!reachable && needShowToast)
		LinkSignals::Current().networkMissed();
	return reachable;
}

void Util::SendError(std::string_view errorMessage) {
	const RequestSendErrorClass report{"SendError\r\n" + std::string(errorMessage), Global::CLIENT_VERSION.ToVersion()};
	Requests::Send(report);
}
