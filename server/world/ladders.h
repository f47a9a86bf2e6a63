#pragma once

#include "server/world/contests.h"
#include "social/ranking_records.h"

#include <cstdint>
#include <optional>
#include <vector>

class Population;
struct Person;

// Everybody on a ladder, the best first: the people by their seeds, and the players by what they did. Of equals,
// players stand behind the others.
class Ladder {
public:
	struct Place {
		int32_t score = 0;
		int32_t number = 0;
		bool isPlayer = false;
	};

	// Of matches or stages. Without a number it is the current season, the player's group and his main server.
	struct Which {
		ePvPType type{};
		int32_t season = 0;
		int32_t group = 0; // of the world's seasons
		int32_t server = 0;
	};
	Ladder(const Request& request, Which which);
	// Of the gold that somebody once won.
	Ladder(const Request& request, eRankingLogType type);

	// Both from 0.
	size_t Size() const { return people->size() + players.size(); }
	Place At(size_t index) const;
	std::optional<size_t> Find(int32_t number) const;

	// Those whom the server made up.
	const std::vector<Place>& People() const { return *people; }

private:
	struct Player : Place {
		size_t index = 0;
	};

	void AddPlayers(std::vector<Place> places);

	const std::vector<Place>* people;
	std::vector<Player> players;
};

eRankGrade GradeOf(ePvPType type, int32_t score);

// Which group of a season somebody belongs to, from 1.
int32_t WorldGroupOf(const Population& population, int32_t number, int32_t season);

// How one of the people stands everywhere, and his best grade in the last seasons.
MyPvPInfoClass StandingOf(const Request& request, const Person& person);
eRankGrade BadgeOf(const Request& request, const Person& person);
