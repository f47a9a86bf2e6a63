/*
 * Runs one attempt at a time and repeats it until it succeeds: Begin stores it, TryNow runs it,
 * and Fail plans the next run.
 */
#include "flow/start_request.h"

#include "net/link.h"

constexpr float secondsToNextTry = 5;

void StartRequest::Ask(eServerAPIType apiType, Take take, Refuse refuse) {
	Begin([this, apiType, take = std::move(take), refuse = std::move(refuse)] { Send(apiType, take, refuse); });
}

void StartRequest::Send(eServerAPIType apiType, const Take& take, const Refuse& refuse) {
	const auto answer = [self = Ref<StartRequest>(this), sent = number, take, refuse](const WWWResult& reply) {
		if (!self || sent != self->number || !self->IsTrying())
			return;
		if (!reply) {
			self->Fail();
			// Fail comes first, so that a refuse which begins something else also cancels the
			// planned try.
			refuse(reply);
		} else if (take(reply.data)) {
			self->Succeed();
		} else {
			self->state = State::Idle;
		}
	};
	if (!Link::Send(apiType, {}, answer))
		answer({});
}

void StartRequest::Begin(std::function<void()> newTry) {
	attempt = std::move(newTry);
	// Only from Failed does TryNow run.
	state = State::Failed;
	TryNow();
}

void StartRequest::Succeed() {
	state = State::Done;
}

void StartRequest::Fail() {
	state = State::Failed;
	Call(this, secondsToNextTry, &StartRequest::TryAgain);
}

bool StartRequest::TryNow() {
	if (state != State::Failed)
		return false;
	Cancel(this, &StartRequest::TryAgain);
	state = State::Trying;
	number++;
	// A copy, since the attempt may call Begin and replace the stored one while it runs.
	const std::function<void()> present = attempt;
	present();
	return true;
}
