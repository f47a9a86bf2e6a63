/*
 * Answers the requests about battles between players, mostly by one call on a Matches made for the
 * request. It also adds two functions to lists kept elsewhere, one for the heartbeat reply and one
 * for refreshing records.
 */
#include "server/handlers.h"
#include "server/heartbeat.h"
#include "server/request.h"
#include "server/world/matches.h"

using enum eServerAPIType;

static std::string OwnStanding(Request& request) {
	return Util::Serialize(Matches(request).Standing());
}
const Handler getMyPvPInfo(GetMyPvPInfo, &OwnStanding);
const Handler getRefreshMyPvPInfo(GetRefreshMyPvPInfo, &OwnStanding);

const Handler searchPvP(SearchPvP, Handler::Changes, [](Request& request) {
	const auto found = Matches(request).Search(request.Data<RequestSearchPvPClass>().pvpType);
	// An empty result means no search was granted, which is refused as forbidden.
	if (!found)
		throw Refusal{Refusal::forbidden};
	return Util::Serialize(*found);
});

const Handler sendPvPWin(SendPvPWin, Handler::Changes, [](Request& request) {
	Matches matches(request);
	matches.Win(request.Data<RequestSendPvPWinClass>().pvpNo);
	// Called after the win is entered; its result is dropped, as the reply is empty.
	matches.Standing();
	return "";
});

const Handler battleLogList(BattleLogList, [](Request& request) {
	const eBattleLogType type = request.Data<RequestBattleLogClass>().logType;
	if (type != eBattleLogType::Attack && type != eBattleLogType::Defence)
		throw Refusal{Refusal::unreadable};
	return Util::Serialize(BattleLogDataClass{Matches(request).Log(type)});
});

const Handler requestPvPReward(RequestPvPReward, Handler::Changes, [](Request& request) {
	return Util::Serialize(MailDataClass{TakePvPRewards(request)});
});

static void TellOfRewards(const Request& request, CheckConnectClass& reply) {
	reply.isExistPvPReward = HasPvPReward(request);
}

static void RefreshStanding(const Request& request) {
	Matches(request).RefreshStanding();
}

// Runs while static objects are initialised, so no handler has to call it. The final true only
// gives the comma expression a value for the variable.
static const bool entered =
    (HeartbeatNews().push_back(&TellOfRewards), RecordRefreshers().push_back(&RefreshStanding), true);
