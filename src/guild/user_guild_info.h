#pragma once

#include "data/player_key.h"
#include "guild/guild_records.h"

#include <string>

// The levels of a guild, from 1 to 5, follow from its experience.
namespace Util {

inline constexpr int32_t maxGuildLevel = 5;

int32_t GetNeedExpForGuildLevelUp(int32_t level);
int32_t GetGuildLevel(int64_t experience);
// Within the level; 0 at the last one, like the progress.
float GetGuildCurrentExp(int64_t experience);
float GetNeedExpNextLevel(int64_t experience);
float GetGuildExpProgress(int64_t experience);

} // namespace Util

// The player's guild as the server told it last. Each level adds a reward for every member, and keeps those before it.
struct UserGuildInfo : UserGuildInfoClass {
	int32_t GetGuildLevel() const { return Util::GetGuildLevel(guildExperience); }
	const GuildUserInfo* GetMemberInfo(int32_t userServer, int32_t userNo) const;
	bool IsMaster(const PlayerKey& member) const { return member == PlayerKey{guildMasterServer, guildMasterNo}; }
	std::string GetRole(const PlayerKey& member) const; // in words

	// -- The reward of a level from 1 to 5. Its gain is a fraction, and 0 until the guild has the level.

	static std::string GetLevelUpInfoTitle(int32_t level);
	static std::string GetAtlas(int32_t level);
	static std::string GetIcon(int32_t level);
	bool CanRewardGuildLevel(int32_t level) const { return GetGuildLevel() >= level; }
	int32_t GetLevelUpInfoValue(int32_t level, bool checkCanReward) const; // in per cent
	float GetLevelUpInfoProbabilityValue(int32_t level) const;

	float GetStageSilverGain() const { return GetLevelUpInfoProbabilityValue(1); }
	float GetRebirthPointGain() const { return GetLevelUpInfoProbabilityValue(2); }
	float GetStageGoldGain() const { return GetLevelUpInfoProbabilityValue(3); }
	float GetFreeShopGoldGain() const { return GetLevelUpInfoProbabilityValue(4); }
	float GetArtifactMapBattleGoldGain() const { return GetLevelUpInfoProbabilityValue(5); }
};
