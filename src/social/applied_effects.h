#pragma once

#include <vector>

class UserData;
struct EffectValueInfo;

namespace Util {

// What works on all heroes of a player, apart from their own numbers: how much more gold the stages bring him, and how
// many more points a rebirth in the region where he is, and what his artifacts do. Of others not everything is known.
std::vector<EffectValueInfo> GetAppliedEffects(UserData& player);

} // namespace Util
