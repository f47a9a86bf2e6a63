#pragma once

#include "foundation/game_kinds.h"

#include <cstdint>
#include <string>

ENUM(eMineType, Mine1, Mine2, Mine3, Mine4, Mine5, Mine6, Mine7)
ENUM(eDungeonType, Swamp, DragonLair, Hell, PersonalRaid, GoldDungeon, GuildRaid)
ENUM(eGuildBattleType, Normal, RepresentativeHero, GuildExperience)

// What regions, mines, dungeons, battles and servers are called and look like.
namespace Util {

std::string GetStageModeTitle(eStageMode region);

std::string GetMineName(eMineType mine);
std::string GetMineBG(eMineType mine);

std::string GetDungeonName(eDungeonType dungeon);
std::string GetDungeonIcon(eDungeonType dungeon);

std::string GetGuildBattleName(eGuildBattleType battle);

std::string GetMainServerName(int32_t server);

} // namespace Util
