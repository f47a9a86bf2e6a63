#pragma once

#include "data/outcome.h"
#include "engine/task.h"

class UserData;

// The golden goblin, whom the members of a guild fight together. Like any hunt for gold it is open once in each half of
// the day.
namespace GoblinRaid {

// Why not, and when again.
Outcome CanStart(const UserData& player);
// Into the fight, which uses up this half of the day when the land is there.
Task<bool> Fight(UserData& player);

} // namespace GoblinRaid
