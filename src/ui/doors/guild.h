/*
 * Gives callers typed ways to open guild windows, while enums and classes that are only declared
 * keep further headers out.
 */
#pragma once

#include "engine/ref.h"
#include "ui/doors/door.h"

enum class eUserResearchType : int32_t;
enum class eGuildBattleSearchType : int32_t { GuildBattle, MaterialDungeon };
class StoreInfo;

// By the guild's number.
DOOR(GuildDetailInfo, void(int32_t))
DOOR(GuildMemberBattleFormation, void(int32_t))
DOOR(GuildBattleSearch, void(eGuildBattleSearchType))
DOOR(UserResearchLog, void(eUserResearchType))
DOOR(SettingSendGuildGift, void(Ref<StoreInfo>))
