#pragma once

#include <cstdint>
#include <string>

struct GuildCurrentBattleInfoClass;
struct GuildExperienceLogClass;

// What the guild has done, in words.
namespace Util {

// In whole per cent; a half goes to the even neighbour.
int32_t GetWinRate(int32_t wins, int32_t losses);
std::string GetBattleRecordText(const GuildCurrentBattleInfoClass& info);

// What brought the guild its experience, and when. Empty for what nobody knows. Names in it are no markup.
std::string GetGuildLogLine(const GuildExperienceLogClass& log);
std::string GetGuildLogLine(const GuildExperienceLogClass& log, const std::string& time, int32_t gain);

} // namespace Util
