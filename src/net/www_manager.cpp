/*
 * Drains a queue of requests to the servers with one coroutine, which `Call` starts when it is not
 * yet running. A request is packed, posted, sent a second time if the connection was lost, and
 * then its result goes to the caller's function. The count in `nextNumber` moves on after a
 * request that used it. Since one loop does all this, the next number is known before the next
 * request is packed.
 */
#include "net/www_manager.h"

#include "engine/log.h"
#include "foundation/game_state.h"
#include "foundation/packed_text.h"
#include "foundation/system_popup.h"
#include "net/envelope.h"
#include "net/server_address.h"

#include <algorithm>

namespace {

constexpr int64_t pauseBeforeRetry = 2 * Clock::ticksPerSecond;

// The failure of an error report must not lead to the next report.
void LogFailure(eServerAPIType apiType, const std::string& text) {
	if (apiType == eServerAPIType::RequestSendError)
		Log::Info(text);
	else
		Log::Error(text);
}

// Just these two texts earn a second try. Other connection errors go straight to the caller.
bool WasConnectionLost(const HttpReply& reply) {
	return reply.outcome == HttpOutcome::ConnectionError &&
	       (reply.error.find("timed out") != reply.error.npos ||
	        reply.error.find("connection was lost") != reply.error.npos);
}

} // namespace

// The time in microseconds. Chance fills what the clock leaves open, so that no two runs of a second count the same.
WWWManager::WWWManager()
    : nextNumber(Game::Current().clock.UtcSeconds() * 1'000'000 + Random::FromDevice().Range(0, 1'000'000)) {
	Current() = static_cast<Link*>(this);
}

bool WWWManager::Call(eServerAPIType apiType, std::string jsonData, Reply reply, CallMark mark) {
	const GameState& game = GameState::Current();
	// Before the game is inited a popup holds nothing back.
	if (game.inited && game.systemPopupShown && !mark.passPopup)
		return false;
	// Any waiting request of this type makes the news superfluous. One already being sent has left
	// the queue and does not count.
	if (mark.isNews &&
	    std::ranges::any_of(requestQueue, [&](const RequestInfo& one) { return one.apiType == apiType; }))
		return false;
	requestQueue.push_back({apiType, std::move(jsonData), std::move(reply), mark});
	// A reply that calls again while the loop runs just adds to the queue; the loop finds it on
	// its next turn.
	if (!isProcessingQueue)
		ProcessQueue();
	return true;
}

Task<> WWWManager::ProcessQueue() {
	isProcessingQueue = true;
	while (!requestQueue.empty()) {
		RequestInfo request = TakeNext();
		std::shared_ptr<const HttpReply> reply;
		// At most two sends: in the second pass `again` is true and ends the loop whatever came
		// back.
		for (bool again = false;; again = true) {
			co_await Until([] { return ServerAddress::Current().IsReady(); });
			reply = Send(request);
			// Whoever calls is told that the request is queued before its reply comes.
			co_await NextFrame();
			co_await Until([&] { return reply->Done(); });
			if (again || !WasConnectionLost(*reply))
				break;
			const int64_t end = Game::Current().clock.Ticks() + pauseBeforeRetry;
			co_await Until([&] { return Game::Current().clock.Ticks() >= end; });
		}
		const bool answered = EndRequest(request, *reply);
		// Requests outside the count carry 0 or a number taken from their check, and normally
		// leave the counter alone. The step depends on whether an answer arrived.
		if (request.number == nextNumber)
			nextNumber += answered ? Util::stepAfterAnswer : Util::stepAfterLoss;
	}
	isProcessingQueue = false;
}

// Takes the oldest request that is not news, or else the oldest news: from news A, B, news C it
// takes B, then A, then C. The queue must not be empty.
WWWManager::RequestInfo WWWManager::TakeNext() {
	auto next = std::ranges::find_if(requestQueue, [](const RequestInfo& one) { return !one.mark.isNews; });
	if (next == requestQueue.end())
		next = requestQueue.begin();
	RequestInfo request = std::move(*next);
	requestQueue.erase(next);
	return request;
}

std::shared_ptr<const HttpReply> WWWManager::Send(RequestInfo& request) {
	try {
		// A body is packed once, so the second try carries the same number and the same content.
		if (request.packed.body.empty()) {
			// A check of 41 gives the number 42, whatever the counter says.
			if (request.mark.check != 0)
				request.number = request.mark.check + 1;
			else if (Util::IsNumbered(request.apiType))
				request.number = nextNumber;
			request.packed = Util::PackRequest(request.apiType, request.number, request.jsonData);
		}
		if (!Util::IsSafeAddress(request.packed.address))
			throw std::runtime_error("an address without https: " + request.packed.address);
		return Http::Post(request.packed);
	} catch (const std::exception& error) {
		LogFailure(request.apiType, std::string("A request cannot leave: ") + error.what());
		// This reply has no error text, so `WasConnectionLost` does not match it and there is no
		// second try.
		return std::make_shared<HttpReply>(HttpReply{.outcome = HttpOutcome::ConnectionError});
	}
}

bool WWWManager::EndRequest(const RequestInfo& request, const HttpReply& reply) {
	// `tell` holds the result by reference and so passes on whatever stands in it at the moment of
	// the call.
	WWWResult result{.wwwResult = int32_t(reply.outcome), .number = request.number};
	const auto tell = [&] {
		if (request.reply)
			request.reply(result);
	};
	if (reply.outcome == HttpOutcome::Success) {
		try {
			// For a save the caller gets the HTTP status as its data. Other bodies are unpacked if
			// they begin with the two bytes that mark gzip.
			if (request.apiType == eServerAPIType::SaveUserData)
				result.data = std::to_string(reply.status);
			else if (reply.body.starts_with("\x1f\x8b"))
				result.data = Util::Gunzip(reply.body);
			else
				result.data = reply.body;
			result.result = 0;
			tell();
			return true;
		} catch (const std::exception& error) {
			LogFailure(request.apiType, std::string("ProcessResult Exception : ") + error.what());
		}
		// Half-filled data is thrown away, and the caller hears of a data error under the same
		// number.
		result = {.wwwResult = int32_t(HttpOutcome::DataError), .number = request.number};
	} else if (reply.status == 406 || reply.status == 601 || reply.status == 602) {
		// The account is blocked or in use elsewhere. The popup ends the game, so nobody waits for a reply.
		Util::SystemPopupNeeded()({eSystemPopupType::NeedToReLogin});
		return false;
	} else if (reply.status == 604) {
		Game::Current().End();
		return false;
	} else if (reply.status == 404) {
		// Not found has a result of its own and is not logged as an error.
		result.result = 1;
	} else if (reply.outcome != HttpOutcome::ConnectionError && reply.status != 403) { // a refusal is no error
		const char* kind = reply.outcome == HttpOutcome::StatusError ? "ProtocolError: " : "DataProcessingError: ";
		LogFailure(request.apiType, kind + std::string(EnumName(request.apiType)));
	}
	Log::Guard(tell, [&] { return "the reply to " + std::string(EnumName(request.apiType)); });
	return false;
}
