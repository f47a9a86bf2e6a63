#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What people are called, put together from two words of assets/world/people.json and at times a digit.
class Names {
public:
	static constexpr int32_t count = 45'000; // of different ones in each language

	static const Names& Korean();
	static const Names& English();

	// Another one for each index below `count`; another seed mixes them anew.
	std::string Get(int32_t index, uint32_t seed) const;
	// The one that stands in for a name when a player has that already.
	static std::string Other(std::string name);

	// Whether it is one of all these, in capitals or not.
	static bool Contain(std::string_view name);

	std::vector<std::string> first;
	std::vector<std::string> second;
};

// Codes of the countries where people live. One with more people stands there more often. With another number
// of places everybody would come from somewhere else.
const std::vector<std::string>& Countries();
