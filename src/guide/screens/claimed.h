#pragma once

struct ClaimResult;

namespace Util {

// Shows the jewels of a claim, or why there are none. Tells whether there are some.
bool ShowClaimed(const ClaimResult& result);

} // namespace Util
