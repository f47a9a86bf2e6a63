/*
 * Answers requests inside the program: a registry filled by the features maps the name of each
 * request to a function that makes its reply. The reply comes a frame after the call, never within
 * it.
 */
#include "net/sample_answers.h"

#include "engine/game.h"
#include "engine/task.h"
#include "foundation/registry.h"

// Made at the first use, because other files add their answers while their own statics are being
// initialised, in no fixed order.
static Registry<SampleAnswers::Answer>& Answers() {
	static Registry<SampleAnswers::Answer> answers;
	return answers;
}

bool SampleAnswers::Add(eServerAPIType api, Answer answer) {
	return Answers().Add(EnumName(api), std::move(answer));
}

namespace {

class SampleLink : public Object, public Link {
public:
	bool Call(eServerAPIType api, std::string data, Reply reply, CallMark) override {
		for (const auto& [name, answer] : Answers())
			if (name == EnumName(api)) {
				Answer(answer, std::move(data), std::move(reply));
				return true;
			}
		return false;
	}

private:
	Task<> Answer(SampleAnswers::Answer answer, std::string data, Reply reply) {
		co_await NextFrame();
		WWWResult result;
		result.result = 0;
		result.data = answer(data);
		if (reply)
			reply(result);
	}
};

} // namespace

void SampleAnswers::Connect() {
	if (!Link::Current())
		Link::Current() = static_cast<Link*>(&Game::Current().Slot<SampleLink>());
}
