#pragma once

#include <cstdint>

// The day of the server's clock. What comes once a day comes again when it ends.
namespace Util {

int64_t GetSecToMidnight();
float GetPassedShareOfDay();

} // namespace Util
