#pragma once

#include "foundation/enum.h"
#include "foundation/record.h"

#include <array>
#include <cstdint>

// `Max` is also the place of the stage-clear standing in the lists by type. What comes after it has no standing.
ENUM(ePvPType, Normal, Season, BeginnerDaily, ExpertDaily, IntermediateDaily, TotalServerPvP, MasterDaily, ProDaily,
     WorldBeginnerDaily, WorldNormal, WorldSeasonPvP, WorldStage, Max, TopPlayerPvP, TopGuildBattle)

ENUM(eRankGrade, Bronze2, Bronze1, Silver2, Silver1, Gold2, Gold1, Platinum, Diamond, Master, Challenger)

// How a player stands in the matches against others, by `ePvPType`. The server keeps it.
struct MyPvPInfoClass {
	static constexpr int32_t notRanked = 9999;

	std::array<int32_t, 13> rating{};
	std::array<int32_t, 13> ranking{};
	std::array<eRankGrade, 13> grade{};
	int32_t totalBattleWin = 0;
	int32_t totalBattleLose = 0;
	int32_t worldSeasonPvPserverGroup = 0;
	FIELDS(MyPvPInfoClass, rating, ranking, grade, totalBattleWin, totalBattleLose, worldSeasonPvPserverGroup)
};
