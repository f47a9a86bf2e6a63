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
int64_t GetRemainSecsOfAutoRefine();
void AddAutoRefine(int32_t minutes);
// The player's switch, which stays on this device. It is on from the first time that he sees or gets such time.
bool IsAutoRefineSwitchedOn();
void SwitchAutoRefine(bool on);
void SwitchOnAutoRefineAtFirst();
// The boost runs and is switched on: ores go into the refinery by themselves, and only so.
bool IsAllEnabledAutoRefine();

// Moves both ends back by so many seconds: the clock was ahead by them.
void BringBackRefineryBoosts(int64_t ahead);

// Under which the waits for adverts are kept that give some of this time.
constexpr const char* refinerySpeedUpAD = "RefinerySpeedUpAD";
constexpr const char* autoRefineAD = "AutoRefineAD";

} // namespace Util
