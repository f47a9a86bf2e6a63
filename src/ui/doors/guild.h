#pragma once

#include "ui/doors/door.h"

// By the guild's number.
DOOR(GuildDetailInfo, void(int32_t))
DOOR(GuildMemberBattleFormation, void(int32_t))
