#pragma once

#include "data/stats.h"
#include "foundation/enum.h"

#include <cstdint>
#include <vector>

class UserCharacterInfo;

// Where the stats of heroes come from.
ENUM(eStatSource, Levels, Gear, SoulItems, Runes, Promotion, Guild, Scroll, Artifacts, Abilities, TopRanker)

// What one source adds. `Promotion` has the whole sum up to there.
struct StatShare {
	eStatSource source;
	float rate = 0; // of the sum so far, as a fraction; for stats that are rates the share itself, in per cent
	int64_t amount = 0;
};

// A hero's stat and its sources, in the order in which they are added up.
struct StatSum {
	std::vector<StatShare> shares{};
	int64_t whole = 0;
	float percent = 0; // of a rate, before its cap
};

namespace Util {

// On an island runes don't count, nor does gear for rates.
StatSum GetStatSum(const UserCharacterInfo& hero, eStatType stat, bool onIsland = false);

} // namespace Util
