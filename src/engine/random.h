#pragma once

#include <cstdint>
#include <functional>
#include <string>

// The game's one source of chance. A test gives it a seed, or scripts every draw.
class Random {
public:
	explicit Random(uint64_t seed = 0) { Seed(seed); }

	void Seed(uint64_t seed);
	// A source that reads the machine's own randomness once.
	static Random FromDevice();

	// A whole number from `from` up to but without `to`; `from` when the range is empty.
	int32_t Range(int32_t from, int32_t to);
	int64_t RangeLong(int64_t from, int64_t to);
	// A number between both ends, which can themselves be drawn.
	float Range(float from, float to);
	// "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx"
	std::string Guid();

	// Replaces the draws: the function gets the number of possible results and returns one of them, from 0.
	void Script(std::function<uint64_t(uint64_t)> draw) { script = std::move(draw); }

private:
	uint64_t Next();
	uint64_t Below(uint64_t count);

	uint64_t state[2] = {};
	std::function<uint64_t(uint64_t)> script;
};
