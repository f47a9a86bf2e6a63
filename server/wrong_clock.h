#pragma once

#include <cstdint>
#include <vector>

struct Request;

// The machine's clock can be wrong for a while: an empty battery is enough, or a wrong year in the settings. So the
// server remembers between which times somebody has played.
//
// A clock that goes back to where somebody has played, or before all of that, is behind now. The server's time goes on
// from the latest one until the clock has caught up, and nobody notices. A clock that goes back to where nobody has
// been, and not just into a break of play, was ahead. What was worked out until then would stand still for as long, so
// nothing may be later than now any more.
//
// Takes a request with the clock's time, before it is answered, and gives the seconds by which that is behind.
int64_t FollowClock(const Request& request);

// What a library above this one sets right once the clock is no longer ahead: it was so by so many seconds.
using ReturnToNow = void (*)(const Request& request, int64_t ahead);

inline std::vector<ReturnToNow>& ClockFollowers() {
	static std::vector<ReturnToNow> followers;
	return followers;
}
