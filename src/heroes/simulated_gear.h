#pragma once

#include <cstdint>

class UserData;

namespace Util {

// Dresses a player whom the server makes up, as one who came this far would be: the heroes get equipment with gems,
// talismans and soul items, and the player runes and artifacts. The same seed gives the same gear to the same heroes.
void DressSimulatedPlayer(UserData& player, uint64_t seed, int32_t highestStage);

// Gives such a player heroes, levels and gear, so that the team just wins its highest stage. It stands in the first
// three formations.
void MakeSimulatedTeam(UserData& player, uint64_t seed, int32_t highestStage);

} // namespace Util
