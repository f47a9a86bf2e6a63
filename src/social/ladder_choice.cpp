/*
 * Offers the ladders that can be looked at, with their names and seasons, and writes the player's
 * standing into his record. A choice is a type and, for the seasons of the world, a server group.
 */
#include "social/ladder_choice.h"

#include "data/ranks.h"
#include "data/user_save_data.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "modes/common_data.h"
#include "social/ranking_records.h"

#include <algorithm>

using enum ePvPType;

std::vector<LadderChoice> LadderChoice::GetAll() {
	std::vector<LadderChoice> all = {{Max}, {WorldStage}, {WorldNormal}, {WorldBeginnerDaily}};
	// Groups count from 1, as 0 means no group and GetName then adds none.
	for (int32_t group = 1; group <= CommonData::Instance().pvpInfo.maxServerGroup; group++)
		all.push_back({WorldSeasonPvP, group});
	for (const ePvPType own : {Normal, Season, BeginnerDaily, IntermediateDaily, ExpertDaily, MasterDaily, ProDaily})
		all.push_back({own});
	return all;
}

std::string LadderChoice::GetName() const {
	if (type == Max)
		return Locale::Text("스테이지 클리어");
	const std::string name = Util::GetPvPName(type);
	return serverGroup == 0 ? name : Format("{0}({1})", name, Format(Locale::Text("{0} 그룹"), serverGroup));
}

int32_t LadderChoice::GetCurrentSeason() const {
	return CommonData::Instance().pvpInfo.GetCurrentSeasonCount(type);
}

std::vector<int32_t> LadderChoice::GetSeasonsUntil(int32_t current) {
	constexpr int32_t earlier = 5;
	std::vector<int32_t> seasons;
	// Season 8 gives 8 down to 3, season 3 gives 3, 2 and 1, and season 1 or less gives nothing.
	for (int32_t season = current; current > 1 && season >= std::max(current - earlier, 1); season--)
		seasons.push_back(season);
	return seasons;
}

void LadderChoice::KeepStanding(UserSaveData& player, const RankingInfoClass& own) const {
	const auto place = size_t(type);
	// The type is the place in all three lists, but only `ranking` is measured, so the others must
	// be as long. Without a rank the older standing stays.
	if (place >= player.myPvPInfo.ranking.size() || own.ranking == MyPvPInfoClass::notRanked)
		return;
	player.myPvPInfo.ranking[place] = own.ranking;
	player.myPvPInfo.rating[place] = own.rating;
	player.myPvPInfo.grade[place] = own.rankGrade;
}
