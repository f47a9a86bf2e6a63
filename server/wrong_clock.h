#pragma once

#include <cstdint>
#include <vector>

struct Request;

// A clock can be ahead for a while: an empty battery is enough, or a wrong year in the settings. What was worked out
// until then would stand still once the clock is right again. So the server notes the latest time that it has seen, and
// when that lies in the future, nothing may be later than now any more. To be called before each request is answered.
void FollowClock(const Request& request);

// What a library above this one sets right then: the clock was so many seconds ahead.
using ReturnToNow = void (*)(const Request& request, int64_t ahead);

inline std::vector<ReturnToNow>& ClockFollowers() {
	static std::vector<ReturnToNow> followers;
	return followers;
}
