#include "net/time_manager.h"

#include "engine/task.h"
#include "foundation/game_state.h"
#include "foundation/time.h"
#include "net/link.h"
#include "net/signals.h"

constexpr float timeUntilNextTry = 5;

void TimeManager::DoPing(bool resume) {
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
	Cancel(this, &TimeManager::Ask);
	LinkState::Current().waitingForTime = true;
	const int32_t request = ++lastRequest;
	const auto take = [this, request](const WWWResult& reply) {
		// An earlier one was asked before a pause: its time is old by now.
		if (request == lastRequest)
			TakeReply(reply);
	};
	if (!Link::Send(eServerAPIType::GetServerTime, {}, take))
		TakeReply({});
}

void TimeManager::TakeReply(const WWWResult& reply) {
	LinkState::Current().waitingForTime = false;
	const auto time = reply ? Util::TryDateTimeParse(reply.data) : std::nullopt;
	if (!time)
		return Call(this, timeUntilNextTry, &TimeManager::Ask);
	ServerClock::Current().Set(*time);
	result = true;
	if (std::exchange(needToResume, false))
		LinkSignals::Current().synchronised();
}
