/*
 * Runs coroutine tasks and delayed calls frame by frame. `Step` resumes the tasks whose wait is
 * over, sweeps out the finished ones and then makes the due calls, measured by `frameNumber` and
 * `time`, which are only read here. A task leaves `running` only in `Sweep` or `Clear`, so its
 * state stays valid while others resume or stop it.
 */
#include "engine/task.h"

#include "engine/log.h"
#include "engine/type_name.h"

#include <algorithm>
#include <typeinfo>

// The frame of a finished task lives until the last holder lets go, so that its result can still
// be fetched; `End` has already cleared that of a stopped one.
void TaskState::Release() {
	if (--count > 0)
		return;
	if (frame)
		frame.destroy();
	delete this;
}

// Storing the current frame number makes even 0 seconds wait for the next frame. `Until` sets
// `ready` after this call, which clears it.
void NextFrame::Suspend(TaskState* state, float seconds) {
	const Tasks& tasks = CurrentTasks();
	state->running = false;
	state->frameNumber = tasks.frameNumber;
	state->time = tasks.time + double(seconds);
	state->ready = nullptr;
}

void Tasks::Clear() {
	while (!running.empty()) {
		TaskState* state = running.back();
		running.pop_back();
		// Cut first, so that `End` does not set up another task to go on.
		state->waiter = nullptr;
		if (!state->done)
			End(state);
		state->Release();
	}
	calls.clear();
}

void Tasks::Start(TaskState* state) {
	// The list's own hold, released in `Sweep` or `Clear`.
	state->Hold();
	if (Object* owner = state->owner.Get())
		owner->hasTasks = true;
	running.push_back(state);
}

void Tasks::Step() {
	// Tasks that start meanwhile wait for the next frame by themselves.
	for (size_t i = 0; i < running.size(); i++) {
		TaskState* state = running[i];
		if (state->done || state->running)
			continue;
		// A task stopped during its first run, which does not pass through `Resume`, is ended
		// here.
		if (state->stopped) {
			End(state);
			continue;
		}
		// `Seconds(0.5f)` awaited in frame 7 at time 2 goes on from frame 8 at the earliest, once
		// time is 2.5.
		if (state->waitingFor || state->frameNumber >= frameNumber || state->time > time)
			continue;
		bool ready = true;
		if (state->ready) {
			// An error in a condition is an error of the task: it cannot go on.
			if (!Log::Guard([&] { ready = state->ready(state->condition); },
			                [] { return "the condition of a task"; })) {
				End(state);
				continue;
			}
		}
		if (ready)
			Resume(state);
	}
	Sweep();
	MakeCalls();
}

void Tasks::Resume(TaskState* state) {
	state->running = true;
	state->frame.resume();
	if (state->stopped && !state->running && !state->done)
		End(state);
}

// The waiting task goes on at once, in the same frame.
void Tasks::Finish(TaskState* state) {
	state->done = true;
	state->running = false;
	if (TaskState* outer = std::exchange(state->waiter, nullptr)) {
		outer->waitingFor = nullptr;
		if (!outer->stopped)
			Resume(outer);
	}
}

// Only for a suspended task, since it destroys the frame.
void Tasks::End(TaskState* state) {
	state->stopped = state->done = true;
	if (TaskState* inner = std::exchange(state->waitingFor, nullptr)) {
		inner->waiter = nullptr;
		if (state->ownsWait)
			Stop(inner);
	}
	// Whoever waits for the end of this task has it now, and goes on in the next frame.
	if (TaskState* outer = std::exchange(state->waiter, nullptr)) {
		outer->waitingFor = nullptr;
		outer->frameNumber = frameNumber;
		outer->time = time;
		outer->ready = nullptr;
	}
	std::exchange(state->frame, nullptr).destroy();
}

void Tasks::Sweep() {
	for (size_t i = 0; i < running.size();) {
		TaskState* const state = running[i];
		if (!state->done) {
			i++;
			continue;
		}
		running.erase(running.begin() + ptrdiff_t(i));
		// An error still here was not taken by a waiting task, so it is logged.
		if (state->error) {
			const std::exception_ptr error = std::exchange(state->error, nullptr);
			const Object* owner = state->owner.Get();
			Log::Guard(
			    [&] { std::rethrow_exception(error); },
			    [&] { return std::string("a task of ") + (owner ? TypeName(typeid(*owner)) : "a gone object"); });
		}
		state->Release();
	}
}

// A running task cannot destroy its own frame; it is marked and ends at its next wait.
void Tasks::Stop(TaskState* state) {
	if (state->done)
		return;
	state->stopped = true;
	if (!state->running)
		End(state);
}

void Tasks::StopAll(const Object* owner) {
	for (size_t i = 0; i < running.size(); i++)
		if (running[i]->owner.Get() == owner)
			Stop(running[i]);
}

void Tasks::Call(Object* owner, float seconds, const MethodKey& method, std::function<void()> call) {
	owner->hasTasks = true;
	calls.push_back({owner, method, time + double(seconds), std::move(call)});
}

void Tasks::MakeCalls() {
	// What is due now, in the order of time. A call that is scheduled meanwhile waits for the next frame.
	std::vector<DelayedCall> due = std::move(lastDue);
	for (DelayedCall& call : calls)
		if (call.time <= time)
			due.insert(std::ranges::upper_bound(due, call.time, {}, &DelayedCall::time), std::move(call));
	std::erase_if(calls, [&](const DelayedCall& call) { return call.time <= time; });
	dueCalls = &due;
	for (size_t i = 0; i < due.size(); i++) {
		if (!due[i].owner || !due[i].call)
			continue;
		// Taken out before it runs, so `IsCalling` no longer counts it.
		const std::function<void()> call = std::exchange(due[i].call, nullptr);
		Log::Guard(call, [&] { return std::string("a delayed call of ") + TypeName(typeid(*due[i].owner)); });
	}
	dueCalls = nullptr;
	due.clear();
	lastDue = std::move(due);
}

void Tasks::Cancel(const Object* owner, const MethodKey& method) {
	CancelIf([&](const DelayedCall& call) { return call.owner.Get() == owner && call.method == method; });
}

void Tasks::CancelAll(const Object* owner) {
	CancelIf([&](const DelayedCall& call) { return call.owner.Get() == owner; });
}

void Tasks::CancelIf(const std::function<bool(const DelayedCall&)>& matches) {
	std::erase_if(calls, matches);
	// Emptied, not erased, as `MakeCalls` is walking through this list.
	if (dueCalls)
		for (DelayedCall& call : *dueCalls)
			if (matches(call))
				call.call = nullptr;
}

bool Tasks::IsCalling(const Object* owner, const MethodKey& method) const {
	const auto matches = [&](const DelayedCall& call) {
		return call.call && call.owner.Get() == owner && call.method == method;
	};
	return std::any_of(calls.begin(), calls.end(), matches) ||
	       (dueCalls && std::any_of(dueCalls->begin(), dueCalls->end(), matches));
}

void Tasks::Forget(const Object* owner) {
	StopAll(owner);
	CancelAll(owner);
}
