#pragma once

#include "data/outcome.h"

#include <cstdint>
#include <string_view>

class UserData;

// Goals, achievements and repeat missions pay in jewels, once the beginner's missions are done.
struct ClaimResult {
	Outcome outcome;
	int64_t jewels = 0; // that the player got
};

namespace Util {

// Whether the player may claim what is reached.
Outcome GetClaimOutcome(const UserData& player, bool isReached);
// Gives the jewels and has them saved. Mark the goal as claimed before.
ClaimResult GiveClaimed(UserData& player, int64_t jewels, std::string_view from);

} // namespace Util
