#pragma once

#include <cstdint>
#include <string>

// The device's clock can have been ahead for a while. What it left behind then shows by lying further in the future
// than it ever could.
namespace Util {

// The seconds until the end of something that lasts so long at most; 0 when it is over.
int64_t GetSecUntil(const std::string& end, int64_t longest);

// Whether a day has begun since the one whose midnight was noted: what comes once a day comes no second time when the
// clock goes back.
bool IsLaterDay(const std::string& noted);

} // namespace Util
