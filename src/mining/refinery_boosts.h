#pragma once

#include <cstdint>

// Two boosts of the refinery that the player buys by the minute. Their ends lie in the server-kept list, so that they
// follow the player to other devices.
namespace Util {

// Batches need half the time.
bool IsEnabledSpeedUpRefinener();
int64_t GetRemainSecsOfRefinerySpeedUp();
// Adds to what is left.
void AddRefinerySpeedUp(int32_t minutes);

bool IsEnabledAutoRefine();
// The boost runs and the player has it switched on: ores go into the refinery by themselves, and only so.
bool IsAllEnabledAutoRefine();

} // namespace Util
