/*
 * Serves predictions between players: one request offers people from the WorldStage ladder, the
 * other brings the full profiles of two chosen ones.
 */
#include "modes/pvp_requests.h"
#include "server/handlers.h"
#include "server/request.h"
#include "server/world/ladders.h"
#include "server/world/profiles.h"

using enum eServerAPIType;

static constexpr size_t playersOfDay = 10;

// The first of the world, without players. How far they came changes at midnight.
const Handler requestTopPlayers(RequestTopPlayers, [](Request& request) {
	RequestTopPlayersDataClass reply;
	const Ladder ladder(request, {ePvPType::WorldStage});
	// Someone FindAnybody doesn't find is skipped and not replaced, so the list can hold fewer
	// than ten.
	for (size_t i = 0; i < playersOfDay; i++)
		if (const auto person = FindAnybody(request, ladder.People()[i].number))
			reply.data.push_back({person->server, person->number, person->nickname, person->portrait});
	return Util::Serialize(reply);
});

const Handler requestTopPlayersUserData(RequestTopPlayersUserData, [](Request& request) {
	const auto wanted = request.Data<RequestTopPlayersDataClass>().data;
	if (wanted.size() != 2)
		throw Refusal{Refusal::unreadable};
	// Both profiles are fetched before either is checked; one missing is enough to refuse the
	// pair.
	auto first = ProfileOf(request, wanted[0].userNo), second = ProfileOf(request, wanted[1].userNo);
	if (!first || !second)
		throw Refusal{Refusal::notFound};
	return Util::Serialize(SearchPvPResultClass{0, std::move(*first), std::move(second)});
});
