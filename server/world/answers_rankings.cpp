#include "server/handlers.h"
#include "server/json_text.h"
#include "server/request.h"
#include "server/saved_parts.h"
#include "server/world/population.h"
#include "server/world/rules_turn.h"
#include "social/ranking_records.h"

#include <algorithm>
#include <map>
#include <tuple>

using enum eServerAPIType;

namespace {

constexpr int32_t rowsOfPage = 30;
constexpr int32_t gradeSteps[] = {20, 50, 100, 200, 500, 1'000, 2'000, 5'000, 10'000};

// Who has come how far in the Forest, the best first.
struct StageLadder {
	struct Place {
		int32_t stage;
		bool isPlayer; // of equals, players stand behind the others
		int32_t server;
		int32_t number;
	};

	std::vector<Place> places;
	int64_t hour = -1;   // in which it was worked out
	int64_t players = 0; // the sum of their numbers, which tells when one came or went
};

// By server; 0 is the whole world.
struct StageLadders {
	std::map<int32_t, StageLadder> ladders;
};

void AddPlaces(const Request& request, int32_t server, std::vector<StageLadder::Place>& places) {
	const Population population(request);
	for (int32_t i = 0; i < population.Count(); i++) {
		const int32_t number = Population::FirstNumber(server) + i;
		places.push_back({population.StageOf(server, number), false, server, number});
	}
	Rows rows = request.database.Read("SELECT number, text FROM account JOIN saved ON account = number AND part = ? "
	                                  "AND key = ? WHERE server = ? AND userID <> ''",
	                                  SavedParts::record, std::to_string(SavedParts::highestStages), server);
	while (rows.Next()) {
		const std::string stages = rows.Text(1);
		const auto byRegion = JsonText::Elements(stages);
		places.push_back(
		    {byRegion.empty() ? 0 : int32_t(std::clamp<int64_t>(JsonText::Number(byRegion[0]), 0, INT32_MAX)), true,
		     server, int32_t(rows.Number(0))});
	}
}

// Working it out takes a while, so it stands until the hour ends, or another player comes or goes.
const StageLadder& LadderOf(const Request& request, int32_t server) {
	const RulesTurn turn(request);
	StageLadder& ladder = Game::Current().Slot<StageLadders>().ladders[server];
	const int64_t hour = request.now.time_since_epoch().count() / 3600;
	const int64_t players = request.database.ReadNumber("SELECT SUM(number) FROM account WHERE userID <> ''");
	if (ladder.hour == hour && ladder.players == players)
		return ladder;
	ladder = {{}, hour, players};
	for (const int32_t one : MainServers())
		if (server == 0 || server == one)
			AddPlaces(request, one, ladder.places);
	std::ranges::sort(ladder.places, {}, [](const StageLadder::Place& place) {
		return std::tuple(-place.stage, place.isPlayer, place.number);
	});
	return ladder;
}

RankingInfoClass RowOf(const Request& request, ePvPType type, const StageLadder& ladder, size_t at) {
	const StageLadder::Place& place = ladder.places[at];
	RankingInfoClass row;
	row.mainServer = place.server;
	row.userNo = place.number;
	row.pvpType = type;
	if (place.isPlayer) {
		const SavedParts parts(request.database, place.number);
		row.nickName = parts.Nickname();
		row.portraitIndex = int32_t(JsonText::Number(parts.Member(SavedParts::portrait)));
	} else if (const auto person = Population(request).Find(place.server, place.number)) {
		row.nickName = person->nickname;
		row.portraitIndex = person->portrait;
	}
	row.ranking = int32_t(at) + 1;
	row.rating = place.stage;
	row.rankGrade = eRankGrade(std::ranges::upper_bound(gradeSteps, place.stage) - gradeSteps);
	return row;
}

std::string PageOf(const Request& request, ePvPType type, int32_t server) {
	const int32_t page = request.Data<RequestRankingClass>().page;
	const StageLadder& ladder = LadderOf(request, server);
	RankingDataClass reply;
	reply.paging = rowsOfPage;
	const auto own = std::ranges::find(ladder.places, request.account.number, &StageLadder::Place::number);
	if (own != ladder.places.end())
		reply.myRanking = RowOf(request, type, ladder, size_t(own - ladder.places.begin()));
	const size_t first = size_t(std::max(page, 0)) * rowsOfPage;
	for (size_t at = first; at < std::min(first + rowsOfPage, ladder.places.size()); at++)
		reply.rankingList.push_back(RowOf(request, type, ladder, at));
	return Util::Serialize(reply);
}

} // namespace

const Handler stageClearRankingList(StageClearRankingList, [](Request& request) {
	return PageOf(request, ePvPType::Max, request.mainServer);
});

// The ladders of the matches come with the matches.
const Handler rankingList(RankingList, [](Request& request) {
	if (request.Data<RequestRankingClass>().pvpType != ePvPType::WorldStage)
		throw Refusal{Refusal::notFound};
	return PageOf(request, ePvPType::WorldStage, 0);
});
