/*
 * Adds a sample called "Matches" that fills a player's tickets, standings and battle counts, and
 * the shared season data, with made-up values.
 */
#include "data/sample_player.h"
#include "data/user_data.h"
#include "foundation/time.h"
#include "modes/common_data.h"

// He has fought on all ladders, whose seasons end in some hours.
static const bool known = SamplePlayer::Add("Matches", [](UserData& player) {
	player.userSaveData.asset[size_t(eAssetType::PvPTicket)] = 2;
	MyPvPInfoClass& standing = player.userSaveData.myPvPInfo;
	for (size_t i = 0; i < standing.ranking.size(); i++) {
		standing.rating[i] = 1000 + 45 * int32_t(i);
		// Ranks 3, 10, 31, 66 and so on, so that short and long numbers appear.
		standing.ranking[i] = int32_t(i * i) * 7 + 3;
		// Spreads the grades from 0 upwards, always below 9.
		standing.grade[i] = eRankGrade(i * 9 / standing.grade.size());
	}
	standing.totalBattleWin = 96;
	standing.totalBattleLose = 51;
	standing.worldSeasonPvPserverGroup = 3;
	PvPInfo& seasons = CommonData::Instance().pvpInfo;
	for (size_t i = 0; i < seasons.seasonCount.size(); i++) {
		seasons.seasonCount[i] = 12;
		// Three different ends take turns.
		seasons.seasonFinishDate[i] = Util::GetAddTime(33'120 + 90'000 * int64_t(i % 3));
	}
});
