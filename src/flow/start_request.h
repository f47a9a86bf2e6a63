#pragma once

#include "engine/task.h"
#include "net/api.h"

#include <functional>
#include <string>

struct WWWResult;

// Asks for something that the start cannot do without until it is there: again 5 s after each failure, and at once when
// the player presses the popup's button. There is never more than one try under way.
class StartRequest : public Object {
public:
	// Reads the reply; one that throws counts as a failure. False: the start ends here, and nobody asks again.
	using Take = std::function<bool(const std::string& reply)>;
	// Tells the player; the next try follows by itself unless this begins something else.
	using Refuse = std::function<void(const WWWResult& reply)>;

	void Ask(eServerAPIType apiType, Take take, Refuse refuse);
	// The same for anything else; the try ends with a call of `Succeed` or `Fail`.
	void Begin(std::function<void()> newTry);
	void Succeed();
	void Fail();

	bool IsDone() const { return state == State::Done; }
	bool IsTrying() const { return state == State::Trying; }
	// Tells whether it was waiting for this.
	bool TryNow();

private:
	enum class State { Idle, Trying, Failed, Done };

	void Send(eServerAPIType apiType, const Take& take, const Refuse& refuse);
	void TryAgain() { TryNow(); }

	std::function<void()> attempt;
	State state = State::Idle;
	int32_t number = 0; // of the present try: a late reply to another one counts no more
};
