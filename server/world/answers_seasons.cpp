/*
 * Tells when seasons end and what they pay out, for players and for guilds. None of the handlers
 * reads the account, and all are registered with TokenOptional. The reward tables of both contests
 * come from one template.
 */
#include "server/handlers.h"
#include "server/request.h"
#include "server/world/contests.h"

using enum eServerAPIType;

const Handler getPvPInfo(GetPvPInfo, Handler::TokenOptional, [](Request& request) {
	PvPInfoClass reply;
	for (size_t i = 0; i < reply.seasonCount.size(); i++) {
		// Types count from 1 but the arrays from 0, so type 1 lands at index 0.
		const Season season = PvPContest::Of(ePvPType(i + 1)).SeasonAt(request.now);
		reply.seasonCount[i] = season.number;
		reply.seasonFinishDate[i] = season.EndText();
	}
	reply.maxServerGroup = PvPContest::worldGroups;
	return Util::Serialize(reply);
});

const Handler getGuildBattleInfo(GetGuildBattleInfo, Handler::TokenOptional, [](Request& request) {
	GuildBattleInfoClass reply;
	for (size_t i = 0; i < reply.seasonCount.size(); i++) {
		const Season season = GuildContest::Of(eGuildBattleType(i + 1)).SeasonAt(request.now);
		reply.seasonCount[i] = season.number;
		reply.seasonFinishDate[i] = season.EndText();
	}
	return Util::Serialize(reply);
});

// The tables of all types from 1 on. One that brings nothing is empty.
template<class Reply, class Contest, class Type>
static std::string RewardTables(Type end) {
	Reply reply;
	for (int32_t type = 1; type < int32_t(end); type++) {
		// Added before HasReward is asked, so a type without rewards keeps its empty table and
		// later ones don't move up.
		auto& table = reply.rankingList.emplace_back();
		const Contest& contest = Contest::Of(Type(type));
		// Tiers run from 1 up to and including Contest::tiers.
		for (int32_t tier = 1; contest.HasReward() && tier <= Contest::tiers; tier++)
			table.rewardItem.push_back(contest.RewardOf(tier));
	}
	return Util::Serialize(reply);
}

const Handler getPvPRewardInfo(GetPvPRewardInfo, Handler::TokenOptional, [](Request&) {
	return RewardTables<PvPRewardInfoClass, PvPContest>(ePvPType::TopPlayerPvP);
});

const Handler getGuildBattleRewardInfo(GetGuildBattleRewardInfo, Handler::TokenOptional, [](Request&) {
	// The end isn't included, so 3 gives the tables of types 1 and 2.
	return RewardTables<GuildBattleRewardInfoClass, GuildContest>(eGuildBattleType(3));
});
