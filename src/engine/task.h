#pragma once

#include "engine/ref.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <optional>
#include <string_view>
#include <type_traits>
#include <vector>

// Work that takes several frames. A task is a method of an object and ends with it; it runs at once up to its first
// wait and goes on while its object is hidden:
//
//     Task<> RecallCards::Reveal(int count) {
//         for (int i = 0; i < count; i++) {
//             cards[i]->Open();
//             co_await Seconds(0.1f);
//         }
//     }
template<class T = void>
class Task;

// One running task, shared by its handle, the list of running tasks and whoever waits for it.
struct TaskState {
	std::coroutine_handle<> frame;
	Ref<Object> owner;
	TaskState* waiter = nullptr;     // the task that waits for this one
	TaskState* waitingFor = nullptr; // the task that this one waits for
	bool ownsWait = false;           // ... and started itself, so that both end together
	std::exception_ptr error;

	// What the task waits for: a later frame, a time, a condition.
	int64_t frameNumber = 0;
	double time = 0;
	bool (*ready)(void*) = nullptr;
	void* condition = nullptr;

	int count = 0;
	bool running = true;
	bool done = false;
	bool stopped = false;

	void Hold() { count++; }
	void Release();
};

// The running tasks and delayed calls of a game, in the order of their start.
class Tasks {
public:
	~Tasks() { Clear(); }

	void Clear();
	void Start(TaskState* state);
	// Goes on with each task whose wait is over, then makes the calls that are due.
	void Step();

	void Stop(TaskState* state);
	// Ends all tasks of an object. A task that does this to its own object goes on to its next wait.
	void StopAll(const Object* owner);

	struct MethodKey {
		char bytes[2 * sizeof(void*)] = {};
		bool operator==(const MethodKey&) const = default;
	};
	void Call(Object* owner, float seconds, const MethodKey& method, std::function<void()> call);
	void Cancel(const Object* owner, const MethodKey& method);
	void CancelAll(const Object* owner);
	bool IsCalling(const Object* owner, const MethodKey& method) const;

	// Ends everything that belongs to the object, because it is about to be deleted.
	void Forget(const Object* owner);

	int64_t frameNumber = 0;
	double time = 0;

private:
	struct DelayedCall {
		Ref<Object> owner;
		MethodKey method;
		double time;
		std::function<void()> call;
	};

	friend struct TaskEnd;

	void Resume(TaskState* state);
	void Finish(TaskState* state);
	void End(TaskState* state);
	void MakeCalls();
	void CancelIf(const std::function<bool(const DelayedCall&)>& matches);
	void Sweep();

	std::vector<TaskState*> running;
	std::vector<DelayedCall> calls;
	std::vector<DelayedCall>* dueCalls = nullptr; // those of this frame, while they are made
	std::vector<DelayedCall> lastDue;             // empty; its memory serves the next ones
};

// The tasks of the running game.
Tasks& CurrentTasks();
// Ends those of the object in whichever game they run.
void ForgetTasks(const Object* owner);

struct TaskEnd {
	bool await_ready() noexcept { return false; }
	template<class Promise>
	void await_suspend(std::coroutine_handle<Promise> frame) noexcept {
		CurrentTasks().Finish(frame.promise().state);
	}
	void await_resume() noexcept {}
};

template<class T>
struct TaskResult {
	std::optional<T> value;
	template<class U>
	void return_value(U&& result) {
		value.emplace(std::forward<U>(result));
	}
};

template<>
struct TaskResult<void> {
	void return_void() {}
};

template<class T>
struct TaskPromise : TaskResult<T> {
	TaskState* state = new TaskState;

	template<class Owner, class... Args>
	explicit TaskPromise(Owner&& owner, Args&&...) {
		state->owner = const_cast<Object*>(static_cast<const Object*>(&owner));
	}

	Task<T> get_return_object();
	std::suspend_never initial_suspend() { return {}; }
	TaskEnd final_suspend() noexcept { return {}; }
	void unhandled_exception() { state->error = std::current_exception(); }
};

template<class T>
class [[nodiscard]] TaskWait;

// The handle of a task. Dropping it lets the task run on.
template<class T>
class Task {
public:
	using promise_type = TaskPromise<T>;

	Task() = default;
	explicit Task(TaskState* state) : state(state) { state->Hold(); }
	Task(const Task& other) : state(other.state) {
		if (state)
			state->Hold();
	}
	Task(Task&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
	Task& operator=(Task other) noexcept {
		std::swap(state, other.state);
		return *this;
	}
	~Task() {
		if (state)
			state->Release();
	}

	bool Done() const { return !state || state->done; }
	// Harmless for a task that has ended.
	void Stop() {
		if (state)
			CurrentTasks().Stop(state);
	}

	// A task started in the waiting expression ends with the one that waits.
	TaskWait<T> operator co_await() && { return TaskWait<T>(*this, true); }
	TaskWait<T> operator co_await() & { return TaskWait<T>(*this, false); }

private:
	template<class>
	friend class TaskWait;

	TaskState* state = nullptr;
};

template<class T>
class [[nodiscard]] TaskWait {
public:
	TaskWait(const Task<T>& task, bool owned) : task(task), owned(owned) {}

	bool await_ready() const { return task.Done(); }
	template<class Promise>
	void await_suspend(std::coroutine_handle<Promise> frame) {
		TaskState* outer = frame.promise().state;
		outer->running = false;
		outer->waitingFor = task.state;
		outer->ownsWait = owned;
		task.state->waiter = outer;
	}
	T await_resume() {
		if (!task.state)
			throw EmptyRef();
		if (std::exception_ptr error = std::exchange(task.state->error, nullptr))
			std::rethrow_exception(error);
		if constexpr (!std::is_void_v<T>) {
			// The frame of a finished task stays until its last handle is gone.
			if (!task.state->frame)
				throw EmptyRef();
			auto frame = std::coroutine_handle<TaskPromise<T>>::from_address(task.state->frame.address());
			return std::move(frame.promise().value.value());
		}
	}

private:
	Task<T> task;
	bool owned;
};

template<class T>
Task<T> TaskPromise<T>::get_return_object() {
	state->frame = std::coroutine_handle<TaskPromise>::from_promise(*this);
	CurrentTasks().Start(state);
	return Task<T>(state);
}

// Waits for a later frame, never for a later part of this one.
struct NextFrame {
	bool await_ready() const { return false; }
	template<class Promise>
	void await_suspend(std::coroutine_handle<Promise> frame) {
		Suspend(frame.promise().state, 0);
	}
	void await_resume() const {}

	static void Suspend(TaskState* state, float seconds);
};

// Waits for so many seconds of frame time, at least until the next frame.
struct Seconds {
	explicit Seconds(float seconds) : seconds(seconds) {}

	bool await_ready() const { return false; }
	template<class Promise>
	void await_suspend(std::coroutine_handle<Promise> frame) {
		NextFrame::Suspend(frame.promise().state, seconds);
	}
	void await_resume() const {}

	float seconds;
};

// Waits until the condition holds; it is tested once a frame. Capture by reference: locals live as long as the task.
template<class F>
struct Until {
	static_assert(std::is_trivially_copyable_v<F>, "capture by reference: a copied text or Ref is destroyed twice");

	explicit Until(F condition) : condition(condition) {}

	bool await_ready() { return condition(); }
	template<class Promise>
	void await_suspend(std::coroutine_handle<Promise> frame) {
		TaskState* state = frame.promise().state;
		NextFrame::Suspend(state, 0);
		state->ready = [](void* condition) { return bool((*static_cast<F*>(condition))()); };
		state->condition = &condition;
	}
	void await_resume() const {}

	F condition;
};

template<class T>
inline constexpr bool isSafeTaskArgument =
    !std::is_reference_v<T> && !std::is_pointer_v<T> && !std::is_same_v<std::remove_cv_t<T>, std::string_view>;

// A task is a method of an `Object` and takes its arguments by value: references, pointers and views dangle after the
// first wait, and so do the captures of a lambda.
template<class T, class Owner, class... Args>
struct std::coroutine_traits<Task<T>, Owner, Args...> {
	static_assert(std::is_base_of_v<Object, std::remove_cvref_t<Owner>>, "a task is a method of an Object");
	static_assert((isSafeTaskArgument<Args> && ...), "a task takes its arguments by value");
	using promise_type = TaskPromise<T>;
};

template<class Method>
Tasks::MethodKey KeyOf(Method method) {
	static_assert(sizeof(Method) <= sizeof(Tasks::MethodKey));
	Tasks::MethodKey key;
	__builtin_memcpy(key.bytes, &method, sizeof(Method));
	return key;
}

// Calls a method once, so many seconds later, and never inside this call. It may be pending several times.
template<class T, class Base, class... Params, class... Args>
void Call(T* owner, float seconds, void (Base::*method)(Params...), Args... args) {
	CurrentTasks().Call(owner, seconds, KeyOf(method), [owner, method, args...] { (owner->*method)(args...); });
}

template<class T, class Base, class... Params>
void Cancel(T* owner, void (Base::*method)(Params...)) {
	CurrentTasks().Cancel(owner, KeyOf(method));
}

template<class T, class Base, class... Params>
bool IsCalling(const T* owner, void (Base::*method)(Params...)) {
	return CurrentTasks().IsCalling(owner, KeyOf(method));
}

inline void CancelAll(const Object* owner) {
	CurrentTasks().CancelAll(owner);
}

inline void StopAllTasks(const Object* owner) {
	CurrentTasks().StopAll(owner);
}
