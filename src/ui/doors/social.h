#pragma once

#include "data/social_kinds.h"
#include "engine/ref.h"
#include "ui/doors/door.h"

ENUM(eMacroConfirmType, Rebirth, StageChest, StoreItem)

class UserData;
struct AssetInfoClass;

// A player by number and server, where 0 means the own one; or the one whose model is there already.
DOOR(ShowUserInfo, void(int32_t userNo), void(int32_t userNo, int32_t mainServer, eUserInfoType),
     void(int32_t userNo, int32_t mainServer, bool isLoaded))
DOOR(ReportUser, void(Ref<UserData>))
// What works on all of a player's heroes.
DOOR(ShowApplyEffect, void(Ref<UserData>))
DOOR(RankingLog, void(eRankingLogType))
// The address of a page with news of the game.
DOOR(Notice, void(std::string))
// By the place beside the chat that the language is for.
DOOR(SelectLanguage, void(const std::string& key))
DOOR(GettingAllMailResult, void(const std::vector<AssetInfoClass>&))

// The challenge against macros.
DOOR(MacroConfirm, void(eMacroConfirmType))
