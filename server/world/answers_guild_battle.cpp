/*
 * Answers the requests about guild battles: formations, opponents, starting and winning a battle,
 * the logs, and guilds of earlier seasons for predictions. A handler makes a Guilds from the
 * request and takes its guild from there; where battle rules matter, it also makes a GuildBattles
 * on that same Guilds, so both work on the same guild objects. Where Settle is called, it comes
 * before the guild's results are read or judged, and Keep follows it. Input that can't be accepted
 * ends in a thrown Refusal, so the code after a check can rely on it.
 */
#include "server/handlers.h"
#include "server/world/contests.h"
#include "server/world/guild_battles.h"

#include <algorithm>
#include <set>

using enum eServerAPIType;

namespace {

constexpr size_t guildsOfDay = 10;
constexpr size_t longestList = 20;

// Both the search and the practice battle pass through here, so every type but RepresentativeHero
// is refused as unreadable.
void CheckType(const RequestSearchGuildBattleClass& wanted) {
	if (wanted.battleType != eGuildBattleType::RepresentativeHero)
		throw Refusal{Refusal::unreadable};
}

// Who stands where, by what the master sent.
std::vector<int32_t> ReadPlaces(const Request& request, const Guild& guild) {
	const auto sent = request.Data<GuildArmyPositionInfoClass>().positionList;
	std::vector<int32_t> places;
	std::set<int32_t> placed;
	for (const auto& member : sent) {
		// An empty entry is kept as 0, because the index in the list is the place. Member 7,
		// nobody, member 9 becomes 7, 0, 9.
		places.push_back(member ? member->userNo : 0);
		// Whoever is named must belong to this guild. The insert reports false for a number
		// already in the set, so nobody can stand in two places.
		if (member && (!guild.Find(member->userNo) || !placed.insert(member->userNo).second))
			throw Refusal{Refusal::unreadable};
	}
	// The upper limit counts empty places too, the lower one only members. The list 7, 0, 9 counts
	// as three places but two members.
	if (places.size() > size_t(Guild::places) || placed.size() < CommonDefinition::MINMUM_GUILD_MEMBER_COUNT_FOR_BATTLE)
		throw Refusal{Refusal::unreadable};
	return places;
}

// The member pointer decides which formation is replaced, so defence and attack share the same
// checks.
template<std::vector<int32_t> Guild::*formation>
std::string SavePlaces(Request& request) {
	Guilds guilds(request);
	Guild& guild = guilds.AsMaster();
	// ReadPlaces throws before the assignment, so a refused list leaves the old formation as it
	// was and Keep isn't reached.
	guild.*formation = ReadPlaces(request, guild);
	guilds.Keep();
	return "";
}

} // namespace

const Handler requestGuildArmy(RequestGuildArmy, [](Request& request) {
	Guilds guilds(request);
	const Guild& guild = guilds.Own();
	// The order of the values matters: team, defence, attack. Both formations come from the same
	// function, so swapping them could go unnoticed.
	return Util::Serialize(GuildArmyInfoClass{GuildBattles(request, guilds).TeamOf(guild, request.account.number),
	                                          GuildBattles::PositionsOf(guild, guild.defence),
	                                          GuildBattles::PositionsOf(guild, guild.attack)});
});

// The default position is the defence formation; the other request saves the one for attack.
const Handler saveGuildDefaultBattlePosition(eServerAPIType::SaveGuildDefaultBattlePosition, Handler::Changes,
                                             &SavePlaces<&Guild::defence>);
const Handler saveGuildBattlePosition(eServerAPIType::SaveGuildBattlePosition, Handler::Changes,
                                      &SavePlaces<&Guild::attack>);

// The member asked about must be in the own guild but doesn't change the reply, which is the
// guild's defence formation for whoever is named.
const Handler requestGuildMemberFormation(RequestGuildMemberFormation, [](Request& request) {
	Guilds guilds(request);
	const Guild& guild = guilds.Own();
	if (!guild.Find(request.Data<RequestGuildMemberFormationInfoClass>().userNo))
		throw Refusal{Refusal::notFound};
	return Util::Serialize(GuildMemberFormationInfoClass{GuildBattles::PositionsOf(guild, guild.defence)});
});

const Handler requestGuildCurrentBattleInfo(eServerAPIType::RequestGuildCurrentBattleInfo, [](Request& request) {
	Guilds guilds(request);
	const Guild* guild = guilds.Find(request.Data<RequestGuildInfoClass>().guildNo);
	if (!guild)
		throw Refusal{Refusal::notFound};
	// This compares pointers, so it holds only when the guild asked for is the requester's own.
	// Without a guild, own is null and can't match. Settling comes before the wins, losses and
	// ladders are read below; other guilds are shown as they stand.
	if (Guild* const own = guilds.Joined(); own == guild) {
		GuildBattles(request, guilds).Settle(*own);
		guilds.Keep();
	}
	GuildCurrentBattleInfoClass reply;
	reply.totalWin = guild->wins;
	reply.totalLose = guild->losses;
	// The index is the battle type itself here, starting from 0.
	for (size_t i = 0; i < reply.rankRating.size(); i++) {
		const auto type = eGuildBattleType(i);
		const auto ladder = guilds.LadderOf(type, GuildContest::Of(type).SeasonAt(request.now).number);
		const auto place = std::ranges::find(ladder, guild->number, &Guilds::Place::number);
		const bool takesPart = place != ladder.end();
		// A guild on the ladder shows its score. One that isn't there shows firstRating for
		// RepresentativeHero and 0 for the other types.
		reply.rankRating[i] = takesPart ? place->score : type == eGuildBattleType::RepresentativeHero ? firstRating : 0;
		// The distance from the start of the ladder counts from 0, so the first guild gets rank 1.
		reply.rankRanking[i] = takesPart ? int32_t(place - ladder.begin()) + 1 : MyPvPInfoClass::notRanked;
		// Taken from the rating just set, so a guild without a place still gets a grade.
		reply.rankGrade[i] = Guilds::GradeOf(type, reply.rankRating[i]);
	}
	return Util::Serialize(reply);
});

// -- a battle

// The own guild, when it can fight now.
static Guild& GetReady(Guilds& guilds, GuildBattles& battles) {
	Guild& guild = guilds.Own();
	battles.Settle(guild);
	// Keep comes before MayFight is asked, so it is reached even when the fight is then refused.
	guilds.Keep();
	if (!battles.MayFight(guild))
		throw Refusal{Refusal::forbidden};
	return guild;
}

// The empty reply means yes; a no arrives as the refusal thrown by GetReady.
const Handler checkDoGuildBattle(eServerAPIType::CheckDoGuildBattle, [](Request& request) {
	Guilds guilds(request);
	GuildBattles battles(request, guilds);
	GetReady(guilds, battles);
	return "";
});

const Handler searchGuildBattle(SearchGuildBattle, Handler::Changes, [](Request& request) {
	// Checked first, so a wrong type is refused before the guild is settled.
	CheckType(request.Data<RequestSearchGuildBattleClass>());
	Guilds guilds(request);
	GuildBattles battles(request, guilds);
	return Util::Serialize(battles.Search(GetReady(guilds, battles)));
});

// Practice against a guild the player names. It doesn't go through GetReady, so nothing is settled
// and MayFight isn't asked.
const Handler testGuildBattle(TestGuildBattle, [](Request& request) {
	const auto wanted = request.Data<RequestSearchGuildBattleClass>();
	CheckType(wanted);
	Guilds guilds(request);
	(void)guilds.Own();
	const Guild* const opponent = guilds.Find(wanted.guildNo);
	if (!opponent)
		throw Refusal{Refusal::notFound};
	return Util::Serialize(GuildBattles(request, guilds).Against(*opponent));
});

const Handler consumeGuildBattleTicket(eServerAPIType::ConsumeGuildBattleTicket, Handler::Changes,
                                       [](Request& request) {
	                                       Guilds guilds(request);
	                                       if (!GuildBattles(request, guilds).Begin(guilds.Own()))
		                                       throw Refusal{Refusal::forbidden};
	                                       return "";
                                       });

const Handler sendGuildBattleWin(SendGuildBattleWin, Handler::Changes, [](Request& request) {
	Guilds guilds(request);
	Guild& guild = guilds.Own();
	// A battle for practice has no number.
	if (const int32_t battle = request.Data<RequestSendGuildBattleWinClass>().pvpNo; battle != 0) {
		// Win and Keep run only for a numbered battle. With number 0 both are skipped, and the
		// reply is the same empty text.
		GuildBattles(request, guilds).Win(guild, battle);
		guilds.Keep();
	}
	return "";
});

const Handler guildBattleLogList(GuildBattleLogList, [](Request& request) {
	const int32_t type = request.Data<RequestGuildBattleLogClass>().logType;
	if (type != 0 && type != 1)
		throw Refusal{Refusal::unreadable};
	Guilds guilds(request);
	GuildBattles battles(request, guilds);
	Guild& guild = guilds.Own();
	// Settled before the log is read, so the log is taken from the settled state.
	battles.Settle(guild);
	guilds.Keep();
	return Util::Serialize(GuildBattleLogDataClass{battles.Log(guild, type == 1)});
});

const Handler requestGuildBattleActivityLog(RequestGuildBattleActivityLog, [](Request& request) {
	const auto asked = request.Data<RequestGuildBattleActivityLogClass>().guildMember;
	// Twenty members are still accepted, twenty-one are refused.
	if (asked.size() > longestList)
		throw Refusal{Refusal::unreadable};
	Guilds guilds(request);
	const GuildBattles battles(request, guilds);
	const Guild& guild = guilds.Own();
	GuildBattleActivityLogDataClass reply;
	// Numbers outside the own guild are left out without a refusal, so the reply can be shorter
	// than the question. The server number is handed back as it was sent.
	for (const GuildBasicUserInfoClass& member : asked)
		if (guild.Find(member.userNo))
			reply.logList.push_back({member.userServer, member.userNo, battles.TicketsOf(member.userNo)});
	return Util::Serialize(reply);
});

// -- predictions

// The best guilds of a season that has ended, another one each day.
const Handler requestTopGuilds(RequestTopGuilds, [](Request& request) {
	Guilds guilds(request);
	const GuildContest& contest = GuildContest::Of(eGuildBattleType::RepresentativeHero);
	// Whole days since the epoch, modulo seasonsBefore, plus 1, gives 1 to seasonsBefore. Were
	// that 3, days 19, 20 and 21 would give 2, 3 and 1.
	const int32_t before = 1 + int32_t(request.now.time_since_epoch() / std::chrono::days(1)) % Contest::seasonsBefore;
	// Keeps the season number at 1 or above: in season 2, going 3 back gives -1, which becomes 1.
	const int32_t season = std::max(contest.SeasonAt(request.now).number - before, 1);
	RequestTopGuildsDataClass reply;
	// Guilds numbered above madeUp are passed over and don't use up one of the ten. The others
	// keep the order of the ladder.
	for (const Guilds::Place& place : guilds.LadderOf(eGuildBattleType::RepresentativeHero, season))
		if (place.number <= Guilds::madeUp && reply.data.size() < guildsOfDay) {
			const Guild& guild = *guilds.Find(place.number);
			reply.data.push_back({guild.number, guild.name, guild.mark});
		}
	return Util::Serialize(reply);
});

const Handler requestTopGuildsData(RequestTopGuildsData, [](Request& request) {
	const auto wanted = request.Data<RequestTopGuildsDataClass>().data;
	if (wanted.size() != 2)
		throw Refusal{Refusal::unreadable};
	Guilds guilds(request);
	// The order sent decides the sides: the first guild is the ally, the second the opponent. Both
	// are shown in their defence formation.
	const Guild *const ally = guilds.Find(wanted[0].guildNo), *const opponent = guilds.Find(wanted[1].guildNo);
	if (!ally || !opponent)
		throw Refusal{Refusal::notFound};
	const GuildBattles battles(request, guilds);
	return Util::Serialize(TopGuildBattleResultClass{battles.TeamOf(*ally), battles.TeamOf(*opponent),
	                                                 GuildBattles::PositionsOf(*ally, ally->defence),
	                                                 GuildBattles::PositionsOf(*opponent, opponent->defence)});
});
