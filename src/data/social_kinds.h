#pragma once

#include "foundation/enum.h"

ENUM(eUserInfoType, Normal, Island)

// Ladders of who won the most gold at once.
ENUM(eRankingLogType, GoblinDungeon, GoblinRaid)
