#pragma once

#include "foundation/enum.h"

#include <cstdint>
#include <string>
#include <string_view>

ENUM(eAlarmType, HeroSummonAD, MinerSummonAD, RebirthAD, MineDropAssetAll, MineDropAssetEach, Max)

// Some preferences belong to the installation. Others are kept apart for each server, or for each account on it, by the
// keys that are made here.
namespace Util {

// Names this installation to the server. A guest has no other proof of the account, so the id lies on the disk before
// anybody hears it, in two files that no wipe of the preferences touches. Throws when neither can be read.
const std::string& GetUserID();

// The server that was chosen last, also by an earlier run; 0 before the first choice.
int32_t GetMainServerNo();
// The account number, 0 while no player is loaded. The player's model sets it.
int32_t GetUserNo();
void SetUserNo(int32_t userNo);

std::string GetServerKey(std::string_view name = {}, int32_t server = GetMainServerNo());
std::string GetServerUniqueKey(std::string_view name, int32_t server = GetMainServerNo());
// The slot and the number of the account that was chosen on the server.
std::string GetSlotKey(int32_t server = GetMainServerNo());
std::string GetUserNoKey(int32_t server = GetMainServerNo());

// For the list of accounts, which shows before one is loaded.
void SaveAccountNickname(std::string_view nickname);

// For questions that the player can silence for a day: where the question keeps the time of that, and whether to ask.
std::string GetTodayID(std::string_view name);
bool GetNeedToShowTodayConfirm(std::string_view name);
bool GetAlarmKeyOption(eAlarmType type);

// Deletes preferences of another form than this client's.
void CheckPrefabVersion();

} // namespace Util
