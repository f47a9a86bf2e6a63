#pragma once

#include "foundation/time.h"
#include "server/request.h"

#include <cstdint>
#include <optional>
#include <string>

class Random;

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
	explicit Population(const Request& request) : Population(request, request.now) {}
	// As it was at a time.
	Population(const Request& request, DateTime time);

	// How many live on each main server.
	int32_t Count() const;
	static int32_t FirstNumber(int32_t server);
	static int32_t ServerOf(int32_t number);
	static bool IsPlayersNumber(int32_t number);
	// Nothing when nobody has the number, or a player has.
	std::optional<Person> Find(int32_t server, int32_t number) const;

	// Of somebody whom `Find` would find, without all the rest.
	int32_t StageOf(int32_t number) const;
	int32_t AgeOf(int32_t number) const; // of the account, in days
	float SkillOf(int32_t number) const; // in matches, from 0 to 1
	// Everybody has his hours, the same every day, and now and then a day off.
	DateTime LastPlayed(int32_t number) const;
	// When he first played on a day, if he did at all.
	std::optional<DateTime> FirstPlayed(int32_t number, DateTime midnight) const;
	// Anybody of a main server, most likely somebody who plays now.
	Person Draw(Random& random, int32_t server) const;

	// For all that is up to chance and still always the same: who somebody is, and what he does at a time.
	uint64_t SeedOf(int32_t number, uint64_t about = 0) const;

	int32_t DaysSinceStart() const { return days; }

private:
	struct Hours;

	int32_t DayOfJoining(int32_t number) const; // counted from the day on which the world was made

	const Request& request;
	const DateTime time;
	uint32_t seed = 0;
	DateTime start;
	int32_t days = 0;
};
