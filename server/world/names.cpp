/*
 * Makes up nicknames from two word lists for each language, read from a text asset at first use,
 * and recognises such names again. Get turns an index into a pair of words, and Contain tries the
 * words of both languages against a given name. Static initialisation hands Contain to Accounts.
 */
#include "server/world/names.h"

#include "server/accounts.h"
#include "server/world/texts.h"

#include <algorithm>
#include <cctype>
#include <numeric>

namespace {

struct WordsClass {
	std::vector<std::string> first;
	std::vector<std::string> second;
	FIELDS(WordsClass, KeysByName(), first, second)
};

struct PeopleClass {
	WordsClass Korean;
	WordsClass English;
	std::vector<std::string> countries;
	FIELDS(PeopleClass, KeysByName(), Korean, English, countries)
};

const PeopleClass& People() {
	static const auto people = ReadTexts<PeopleClass>("people.json");
	return people;
}

bool IsSame(char a, char b) {
	// Without the cast, a byte of Korean text could reach tolower as a negative value, for which
	// it is undefined.
	return std::tolower(uint8_t(a)) == std::tolower(uint8_t(b));
}

bool IsDigit(char letter) {
	return letter >= '0' && letter <= '9';
}

} // namespace

// Players cannot take a name that somebody has, or will have who joins later.
static const bool entered = (Accounts::isNameReserved = &Names::Contain, true);

const Names& Names::Korean() {
	static const Names names{People().Korean.first, People().Korean.second};
	return names;
}

const Names& Names::English() {
	static const Names names{People().English.first, People().English.second};
	return names;
}

// With 4 first and 5 second words there are 20 pairs, and the step grows from 12 to 13. Index 1
// with seed 0 is pair 13, so first[2] and second[3]; index 21 is that pair in round 1 and gets a 1
// at its end.
std::string Names::Get(int32_t index, uint32_t seed) const {
	const uint64_t pairs = first.size() * second.size();
	// Steps of this length reach every pair once.
	uint64_t step = pairs * 5 / 8;
	while (std::gcd(step, pairs) != 1)
		step++;
	const uint64_t pair = (uint64_t(index) * step + seed) % pairs, round = uint64_t(index) / pairs;
	return first[pair / second.size()] + second[pair % second.size()] + (round == 0 ? "" : std::to_string(round));
}

// Get adds rounds from 1 up, so a lone 0 sets this name apart. The name must not be empty.
std::string Names::Other(std::string name) {
	if (IsDigit(name.back()))
		name.pop_back();
	return name + '0';
}

bool Names::Contain(std::string_view name) {
	if (!name.empty() && IsDigit(name.back()))
		name.remove_suffix(1);
	for (const Names* names : {&Korean(), &English()})
		for (const std::string& start : names->first)
			if (name.size() > start.size() && std::ranges::equal(name.substr(0, start.size()), start, IsSame) &&
			    std::ranges::any_of(names->second, [&](const std::string& end) {
				    return std::ranges::equal(name.substr(start.size()), end, IsSame);
			    }))
				return true;
	return false;
}

const std::vector<std::string>& Countries() {
	return People().countries;
}
