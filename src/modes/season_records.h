#pragma once

#include "data/asset_record.h"
#include "data/place_names.h"
#include "data/pvp_record.h"
#include "foundation/record.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

// The seasons in which players and guilds compete, and what the best get at their end. The server runs them, for all
// alike, and mails the rewards.
//
// Lists begin with type 1: the normal types have no season.

struct PvPInfoClass {
	std::array<std::optional<int32_t>, 11> seasonCount;
	std::array<std::optional<std::string>, 11> seasonFinishDate; // empty when the type has no end
	int32_t maxServerGroup = 0;                                  // of the world's seasons
	FIELDS(PvPInfoClass, seasonCount, seasonFinishDate, maxServerGroup)
};

struct GuildBattleInfoClass {
	std::array<std::optional<int32_t>, 2> seasonCount;
	std::array<std::optional<std::string>, 2> seasonFinishDate;
	FIELDS(GuildBattleInfoClass, seasonCount, seasonFinishDate)
};

// What a tier of places gets, from 1 to 10.
struct PvPRewardAsset {
	int32_t tier = 0;
	std::array<eAssetType, 2> asset{};
	std::array<int32_t, 2> amount{};
	FIELDS(PvPRewardAsset, tier, asset, amount)
};
struct PvPRewardRanking {
	std::vector<PvPRewardAsset> rewardItem;
	FIELDS(PvPRewardRanking, rewardItem)
};
struct PvPRewardInfoClass {
	std::vector<PvPRewardRanking> rankingList;
	FIELDS(PvPRewardInfoClass, rankingList)
};

struct GuildBattleRewardAsset {
	int32_t tier = 0;
	int32_t guildPointAmount = 0;  // for the guild
	std::vector<eAssetType> asset; // for the members
	std::vector<int32_t> amount;
	FIELDS(GuildBattleRewardAsset, tier, guildPointAmount, asset, amount)
};
struct GuildBattleRewardRanking {
	std::vector<GuildBattleRewardAsset> rewardItem;
	FIELDS(GuildBattleRewardRanking, rewardItem)
};
struct GuildBattleRewardInfoClass {
	std::vector<GuildBattleRewardRanking> rankingList;
	FIELDS(GuildBattleRewardInfoClass, rankingList)
};
