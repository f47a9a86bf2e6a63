#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// How long each feature waits between two adverts. The end of the wait lies in the server-kept list under a key of the
// feature, so that it follows the player to other devices.
namespace Util {

constexpr int64_t secondsBetweenADs = 1800;

bool CanShowAD(std::string_view key);
// From 0 to 1, which it is when no wait is left.
float GetProgressForAD(std::string_view key);
// The time left in its largest unit, "-" when there is none.
std::string GetRemainTimeInfoForSummonAD(std::string_view key);
// A sentence that tells it.
std::string GetDelayTimeInfoForSummonAD(std::string_view key);
// An advert was watched or skipped.
void SetADDelay(std::string_view key);

} // namespace Util
