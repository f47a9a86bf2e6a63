/*
 * Turns a guild's experience into a level, and a level into its reward's text, picture and gain.
 * The Util functions find the level through LevelCurve, with GetNeedExpForGuildLevelUp as the cost
 * of a step. UserGuildInfo looks rewards up in one table through RewardOf, which gives null
 * outside 1 to 5, so each caller has its own fallback.
 */
#include "guild/user_guild_info.h"

#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "guild/level_curve.h"

#include <cmath>

namespace {

struct LevelReward {
	int32_t value; // in per cent
	const char* text;
	const char* atlas;
	const char* icon;
};

// The place is the level less one, so level 5 reads the last row. A higher maxGuildLevel needs a
// new row here, or RewardOf would hand out one with null texts.
constexpr LevelReward rewards[Util::maxGuildLevel] = {
    {20, "스테이지 실버 획득 {0}% 증가", "spellIcon2", "s_090"},
    {5, "환생 포인트 {0}% 증가", "newUI", "skill121"},
    {5, "스테이지 골드 획득 {0}% 증가", "newUI", "skill69"},
    {10, "상점의 무료 골드 획득 {0}% 증가", "newUI", "skill70"},
    {10, "유물 맵 전투 승리 시 획득 골드 {0}% 증가", "newUI", "skill69"},
};

const LevelReward* RewardOf(int32_t level) {
	return level >= 1 && level <= Util::maxGuildLevel ? &rewards[level - 1] : nullptr;
}

} // namespace

int32_t Util::GetNeedExpForGuildLevelUp(int32_t level) {
	// Rounded up before the factor, so a cost is a multiple of 20: level 1 needs 20 * (200 + 10) =
	// 4200.
	return 20 * ToWhole<int32_t>(std::ceil(200 * Power(float(level), 1.8f) + 10));
}

int32_t Util::GetGuildLevel(int64_t experience) {
	return LevelCurve::LevelOf(float(experience), maxGuildLevel, GetNeedExpForGuildLevelUp);
}

float Util::GetGuildCurrentExp(int64_t experience) {
	const int32_t level = GetGuildLevel(experience);
	return level == maxGuildLevel ? 0 : LevelCurve::Within(float(experience), level, GetNeedExpForGuildLevelUp);
}

float Util::GetNeedExpNextLevel(int64_t experience) {
	return float(GetNeedExpForGuildLevelUp(GetGuildLevel(experience)));
}

float Util::GetGuildExpProgress(int64_t experience) {
	return GetGuildCurrentExp(experience) / GetNeedExpNextLevel(experience);
}

// The result points into guildMemerList: don't keep it across a change of the list.
const GuildUserInfo* UserGuildInfo::GetMemberInfo(int32_t userServer, int32_t userNo) const {
	for (const GuildUserInfo& member : guildMemerList)
		if (member.userServer == userServer && member.userNo == userNo)
			return &member;
	return nullptr;
}

std::string UserGuildInfo::GetRole(const PlayerKey& member) const {
	return Locale::Text(IsMaster(member) ? "길드 마스터" : "길드원");
}

std::string UserGuildInfo::GetLevelUpInfoTitle(int32_t level) {
	const LevelReward* const reward = RewardOf(level);
	return reward ? Format(Locale::Text(reward->text), reward->value) : std::string();
}

std::string UserGuildInfo::GetAtlas(int32_t level) {
	const LevelReward* const reward = RewardOf(level);
	// A level without a reward still gets the first one's atlas, while its icon is empty.
	return reward ? reward->atlas : rewards[0].atlas;
}

std::string UserGuildInfo::GetIcon(int32_t level) {
	const LevelReward* const reward = RewardOf(level);
	return reward ? reward->icon : "";
}

int32_t UserGuildInfo::GetLevelUpInfoValue(int32_t level, bool checkCanReward) const {
	const LevelReward* const reward = RewardOf(level);
	// At guild level 3, level 4 gives 0 with checkCanReward and 10 without it.
	return !reward || (checkCanReward && !CanRewardGuildLevel(level)) ? 0 : reward->value;
}

float UserGuildInfo::GetLevelUpInfoProbabilityValue(int32_t level) const {
	return float(GetLevelUpInfoValue(level, true)) * 0.01f;
}
