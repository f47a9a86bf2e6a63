#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class UserData;

namespace Util {

// How long each feature waits between two adverts. The end of the wait lies in the server-kept list under a key of the
// feature, so that it follows the player to other devices.
constexpr int64_t secondsBetweenADs = 1800;

bool CanShowAD(std::string_view key);
// From 0 to 1, which it is when no wait is left.
float GetProgressForAD(std::string_view key);
// The time left in its largest unit, "-" when there is none.
std::string GetRemainTimeInfoForSummonAD(std::string_view key);
// A sentence that tells it.
std::string GetDelayTimeInfoForSummonAD(std::string_view key);
// An advert was watched or skipped. The wait is stored together with what it has brought.
void SetADDelay(std::string_view key);

// How long all features wait after an advert that was watched. This stays on the device.
constexpr int64_t secondsAfterAD = 180;

bool CanShowAD();
float GetADDelayProgress();
std::string GetRemainTimeShortInfoForADDelay();
std::string GetRemainTimeInfoForADDelay();
void SetADDelay();

// For a player without a screen: a ticket, or an advert that he watches to its end. False while both are lacking.
bool WatchAD(UserData& player);

} // namespace Util
