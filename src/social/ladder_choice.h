#pragma once

#include "data/pvp_record.h"

#include <cstdint>
#include <string>
#include <vector>

class UserSaveData;
struct RankingInfoClass;

// A ladder that players can look at. `Max` is that of the stages on the own server.
struct LadderChoice {
	ePvPType type = ePvPType::Max;
	int32_t serverGroup = 0; // of the world's seasons

	// In the order in which they are offered.
	static std::vector<LadderChoice> GetAll();

	std::string GetName() const;
	int32_t GetCurrentSeason() const;
	// The current season and up to five before it, the newest first; nothing where there is no choice.
	std::vector<int32_t> GetSeasons() const { return GetSeasonsUntil(GetCurrentSeason()); }
	static std::vector<int32_t> GetSeasonsUntil(int32_t current);

	// Keeps how the player stands now in his record, where the profile and the crown find it.
	void KeepStanding(UserSaveData& player, const RankingInfoClass& own) const;
};
