#pragma once

#include <cstdint>

// Where all time comes from. It runs with the machine, also while that sleeps, or only by hand: in tests, and in runs
// without a screen that go as fast as they can.
class Clock {
public:
	// 100 nanoseconds each.
	static constexpr int64_t ticksPerSecond = 10'000'000;

	// Counts on steadily, whatever happens to the device's date.
	int64_t Ticks() const;
	// The device's date and time in UTC, as seconds since 1970.
	int64_t UtcSeconds() const;

	// From here on, time passes only through `Advance`.
	void MoveByHand(int64_t utcSeconds);
	void Advance(double seconds);
	bool MovesByHand() const { return byHand; }

private:
	bool byHand = false;
	int64_t ticks = 0;
	int64_t startSeconds = 0;
};
