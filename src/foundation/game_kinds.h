/*
 * Declares the game types and stage modes through ENUM, so their names can be looked up too.
 */
#pragma once

#include "foundation/enum.h"

ENUM(eGameType, Stage, PvP, Dungeon, TestMatch, Training, ArtifactExploration, PersonalBoss, GuildRepBattle,
     PersonalRaid, TopPlayerPvP, TopGuildBattle, GuildGoblinBattle, Max)

ENUM(eStageMode, Forest, Desert, IceKingdom, Hellfire, Dark, Heaven)
