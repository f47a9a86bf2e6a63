/*
 * Carries ladder standings from the server and the questions that fetch them. The three requests
 * at the end share the fields and the reply of one base and add just the api constant that picks
 * the server call.
 */
#pragma once

#include "data/pvp_record.h"
#include "data/social_kinds.h"
#include "net/api.h"

#include <cstdint>
#include <optional>
#include <string>

// Where somebody stands on a ladder.
struct RankingInfoClass {
	int32_t mainServer = 0;
	int32_t userNo = 0;
	ePvPType pvpType = ePvPType::Normal;
	std::string nickName;
	int32_t portraitIndex = 0;
	// Starts as the marker that MyPvPInfoClass uses for having no place, so test against that
	// constant and not against a literal.
	int32_t ranking = MyPvPInfoClass::notRanked;
	int32_t rating = 0;
	eRankGrade rankGrade = eRankGrade::Bronze2;
	FIELDS(RankingInfoClass, mainServer, userNo, pvpType, nickName, portraitIndex, ranking, rating, rankGrade)
};

struct RankingDataClass {
	// May be absent, so check it before reading.
	std::optional<RankingInfoClass> myRanking;
	SafeList<RankingInfoClass> rankingList; // the best first
	int32_t paging = 0;                     // how many a full page has
	FIELDS(RankingDataClass, myRanking, rankingList, paging)
};

// Asks for a page of a ladder.
struct RequestRankingClass {
	using Reply = RankingDataClass;

	std::string userID;
	ePvPType pvpType = ePvPType::Normal;
	int32_t page = 0; // from 0
	int32_t seasonCount = 0;
	int32_t serverGroup = 0;
	eRankingLogType rankingLogType{};
	FIELDS(RequestRankingClass, userID, pvpType, page, seasonCount, serverGroup, rankingLogType)
};
// The derived requests add no fields of their own, so the base's FIELDS covers them whole.
struct RequestStageRanking : RequestRankingClass {
	static constexpr auto api = eServerAPIType::StageClearRankingList;
};
struct RequestLadder : RequestRankingClass {
	static constexpr auto api = eServerAPIType::RankingList;
};
struct RequestGoldRanking : RequestRankingClass {
	static constexpr auto api = eServerAPIType::GetRankingLogList;
};
