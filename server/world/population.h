#pragma once

#include "foundation/time.h"

#include <cstdint>
#include <optional>
#include <string>

class Random;
struct Request;

// One of the people whom the server makes up, as lists name them.
struct Person {
	int32_t server = 0;
	int32_t number = 0;
	std::string nickname{};
	int32_t portrait = 0;
	std::string country{};
	std::string created{};
	int32_t stage = 0; // the highest of the Forest
};

// The other people on the main servers. None of them is stored: who somebody is follows from the number and the world's
// seed, and how far he came from the day as well.
class Population {
public:
	// The first one makes the world.
	explicit Population(const Request& request);

	// How many live on each main server.
	int32_t Count() const;
	static int32_t FirstNumber(int32_t server);
	// Nothing when nobody has the number, or a player has.
	std::optional<Person> Find(int32_t server, int32_t number) const;

	// The highest stage of somebody whom `Find` would find, without all the rest.
	int32_t StageOf(int32_t server, int32_t number) const;
	// Anybody of a main server.
	Person Draw(Random& random, int32_t server) const;

	// What others see of a person, as text of a SaveDataClass. It stays the same all day. To be called in a RulesTurn.
	std::string Bundle(const Person& person) const;

private:
	int32_t DaysSinceStart() const;
	uint64_t SeedOf(int32_t number) const { return uint64_t(seed) << 32 | uint32_t(number); }

	const Request& request;
	uint32_t seed = 0;
	DateTime start; // the day on which the world was made
};
