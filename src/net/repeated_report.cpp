/*
 * Keeps reports in a queue and has at most one of them on its way. An answer or a refusal removes
 * it and lets the next one go, while a missing answer sends the same one again after a pause.
 */
#include "net/repeated_report.h"

#include "engine/game.h"
#include "engine/http.h"

static constexpr double longestTime = 600;
static constexpr float secondsBetween = 10;

void RepeatedReport::Send(eServerAPIType api, std::string data) {
	reports.push_back({api, std::move(data), Game::Current().Time() + longestTime});
	SendFirst();
}

void RepeatedReport::SendFirst() {
	if (waiting)
		return; // the answer is about the first one
	// A new report can come during the pause. Without this the old retry would still fire besides
	// the new attempt.
	Cancel(this, &RepeatedReport::SendFirst);
	while (!reports.empty() && reports.front().until < Game::Current().Time()) {
		reports.erase(reports.begin());
		lost();
	}
	if (reports.empty())
		return;
	waiting = Link::Send(reports.front().api, reports.front().data, this, &RepeatedReport::TakeAnswer);
	if (!waiting)
		Call(this, secondsBetween, &RepeatedReport::SendFirst);
}

void RepeatedReport::TakeAnswer(const WWWResult& result) {
	waiting = false;
	const bool refused = result.wwwResult == int32_t(HttpOutcome::StatusError);
	if (!result && !refused) {
		Call(this, secondsBetween, &RepeatedReport::SendFirst);
		return;
	}
	reports.erase(reports.begin());
	if (refused)
		lost();
	else
		received();
	SendFirst();
}
