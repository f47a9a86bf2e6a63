#pragma once

#include "net/requests.h"

// Answers for pictures and the tests that look at them, where no server runs: full pages, and names as long as they can
// be. Each feature gives its own, by a line beside its code:
//
//     static const bool answers = SampleAnswers::Add<RequestAuctionDataClass>([](const auto& request) { ... });
//
// What nobody answers fails, as it does without a network.
namespace SampleAnswers {

using Answer = std::function<std::string(const std::string& data)>;
bool Add(eServerAPIType api, Answer answer);
template<class Request>
bool Add(typename Request::Reply (*answer)(const Request& request)) {
	return Add(Request::api, [answer](const std::string& data) {
		return Util::Serialize(answer(Util::Deserialize<Request>(data).value_or(Request())));
	});
}

// The game of this moment asks them, unless it has a link.
void Connect();

} // namespace SampleAnswers
