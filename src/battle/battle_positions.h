#pragma once

#include "battle/battle_kinds.h"
#include "data/unit_kinds.h"
#include "engine/math.h"

#include <cstdint>

// The homes of the units. Enemies stand right of the middle, allies mirrored on the left.
namespace BattlePositions {

// A place of a formation, in the modes that fight in place.
Vector2 GetInitPos(eUnitTeam team, eUnitPosition position);
// Guild battles and the golden goblin: by the order in which a side was created.
Vector2 GetGuildPos(eUnitTeam team, size_t index);
constexpr size_t guildPlaces = 20;
// The personal raid has as many places as the player has heroes.
Vector2 GetRaidHeroPos(size_t index);
Vector2 GetRaidBossPos(size_t index);

} // namespace BattlePositions
