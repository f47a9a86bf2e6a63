/*
 * Answers from the system's clocks or, after MoveByHand, from a tick count that starts at 0 and
 * grows through Advance.
 */
#include "engine/clock.h"

#include <cmath>
#include <ctime>

int64_t Clock::Ticks() const {
	if (byHand)
		return ticks;
	timespec time{};
	clock_gettime(CLOCK_BOOTTIME, &time);
	return int64_t(time.tv_sec) * ticksPerSecond + time.tv_nsec / 100;
}

int64_t Clock::UtcSeconds() const {
	return byHand ? startSeconds + ticks / ticksPerSecond : int64_t(std::time(nullptr));
}

void Clock::MoveByHand(int64_t utcSeconds) {
	byHand = true;
	ticks = 0;
	startSeconds = utcSeconds;
}

void Clock::Advance(double seconds) {
	// Rounded to the nearest tick, since cutting off would make many small steps run slow.
	ticks += std::llround(seconds * double(ticksPerSecond));
}
