/*
 * Builds the ranking pages and stores the gold records. Each list request picks a Ladder and hands
 * it to PageOf, which cuts out one page and turns places into rows with RowOf. The type passed
 * along is written into the rows and decides their grade.
 */
#include "data/common_definition.h"
#include "net/shared_requests.h"
#include "server/handlers.h"
#include "server/request.h"
#include "server/world/ladders.h"
#include "server/world/profiles.h"

#include <algorithm>

using enum eServerAPIType;

namespace {

constexpr int32_t rowsOfPage = 30;

RankingInfoClass RowOf(const Request& request, ePvPType type, const Ladder& ladder, size_t index) {
	const Ladder::Place place = ladder.At(index);
	RankingInfoClass row;
	row.mainServer = Population::ServerOf(place.number);
	row.userNo = place.number;
	row.pvpType = type;
	// For someone not found, the name and portrait stay at their defaults, but the row keeps its
	// rank and score.
	if (const auto person = FindAnybody(request, place.number)) {
		row.nickName = person->nickname;
		row.portraitIndex = person->portrait;
	}
	row.ranking = int32_t(index) + 1;
	row.rating = place.score;
	row.rankGrade = GradeOf(type, place.score);
	return row;
}

std::string PageOf(const Request& request, ePvPType type, const Ladder& ladder) {
	RankingDataClass reply;
	reply.paging = rowsOfPage;
	// The own row is added whichever page was asked for.
	if (const auto own = ladder.Find(request.account.number))
		reply.myRanking = RowOf(request, type, ladder, *own);
	// Pages count from 0 and a negative one is taken as 0. Page 2 starts at index 60 and shows
	// ranks 61 to 90; a page past the end is empty.
	const size_t first = size_t(std::max(request.Data<RequestRankingClass>().page, 0)) * rowsOfPage;
	for (size_t index = first; index < std::min(first + rowsOfPage, ladder.Size()); index++)
		reply.rankingList.push_back(RowOf(request, type, ladder, index));
	return Util::Serialize(reply);
}

eRankingLogType GoldLadder(int64_t type) {
	// Compared as the wide number that was sent, before the cast, so only the two gold ladders get
	// through.
	if (type != int32_t(eRankingLogType::GoblinDungeon) && type != int32_t(eRankingLogType::GoblinRaid))
		throw Refusal{Refusal::unreadable};
	return eRankingLogType(type);
}

} // namespace

const Handler stageClearRankingList(StageClearRankingList, [](Request& request) {
	return PageOf(request, ePvPType::Max, Ladder(request, {ePvPType::Max}));
});

const Handler rankingList(RankingList, [](Request& request) {
	const auto wanted = request.Data<RequestRankingClass>();
	const PvPContest& contest = PvPContest::Of(wanted.pvpType);
	if (contest.scope == PvPContest::NotOffered)
		throw Refusal{Refusal::unreadable};
	const int32_t season = contest.AskedSeason(wanted.seasonCount, request.now);
	return PageOf(request, wanted.pvpType, Ladder(request, {wanted.pvpType, season, wanted.serverGroup}));
});

const Handler sendRankingLog(SendRankingLog, Handler::Changes, [](Request& request) {
	const auto won = request.Data<RequestIntClass>();
	// A record only goes up: with 500 stored, 300 changes nothing. GoldLadder throws while the
	// arguments are worked out, so a wrong type never reaches the database. Negative amounts
	// become 0.
	request.database.Do("INSERT INTO gold_record VALUES (?, ?, ?) "
	                    "ON CONFLICT DO UPDATE SET gold = MAX(gold, excluded.gold)",
	                    request.account.number, GoldLadder(won.i),
	                    std::clamp<int64_t>(won.v, 0, CommonDefinition::MAX_GOLD_DUNGEON_AMOUNT));
	return "";
});

const Handler getRankingLogList(GetRankingLogList, [](Request& request) {
	const auto type = GoldLadder(int64_t(request.Data<RequestRankingClass>().rankingLogType));
	// The ladder is chosen by the log type; Normal only fills the type and grade of the rows.
	return PageOf(request, ePvPType::Normal, Ladder(request, type));
});
