/*
 * Asks the server for its time and sets the server clock, repeating until an answer can be parsed.
 * A running number marks the newest request, so a late reply to an earlier one is dropped.
 */
#include "net/time_manager.h"

#include "engine/task.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "net/requests.h"
#include "net/signals.h"

constexpr float timeUntilNextTry = 5;

struct RequestServerTime {
	static constexpr auto api = eServerAPIType::GetServerTime;
	using Reply = ReplyText;
};

void TimeManager::DoPing(bool resume) {
	// A resume that comes while a request is out is remembered, and its reply then signals
	// `synchronised`.
	needToResume |= resume;
	if (LinkState::Current().waitingForTime)
		return;
	result = false;
	if (resume && GameState::Current().inited)
		LinkSignals::Current().synchronising();
	Ask();
}

void TimeManager::SetCanRequest() {
	LinkState::Current().waitingForTime = false;
}

void TimeManager::Ask() {
	// The flag is down during the pause before a retry, so `DoPing` can get here first; the
	// planned retry must not follow.
	Cancel(this, &TimeManager::Ask);
	LinkState::Current().waitingForTime = true;
	const int32_t request = ++lastRequest;
	const auto take = [this, request](const ReplyText* reply) {
		// An earlier one was asked before a pause: its time is old by now.
		if (request == lastRequest)
			TakeReply(reply);
	};
	if (!Requests::Send<RequestServerTime>(this, {}, take))
		TakeReply(nullptr);
}

void TimeManager::TakeReply(const ReplyText* reply) {
	LinkState::Current().waitingForTime = false;
	const auto time = reply ? Util::TryDateTimeParse(reply->text) : std::nullopt;
	if (!time)
		return Call(this, timeUntilNextTry, &TimeManager::Ask);
	ServerClock::Current().Set(*time);
	result = true;
	if (std::exchange(needToResume, false))
		LinkSignals::Current().synchronised();
}
