/*
 * Takes a guild's battles through their states, each a row in `guild_fight`. Search writes a row
 * that is merely searched, Begin opens it and starts its clock, Win marks it won, and Settle marks
 * as lost what stayed open too long. Rating and tallies are changed in the Guild by Fight and
 * TakeBackLoss, and the change of rating is kept in the row, so that a win told after Settle can
 * undo exactly that loss. Rows with `attacked` set are battles in which the guild was the target.
 */
#include "server/world/guild_battles.h"

#include "server/goods.h"
#include "server/world/contests.h"
#include "server/world/mails.h"
#include "server/world/matches.h"
#include "server/world/profiles.h"

#include <algorithm>
#include <cmath>

using namespace CommonDefinition;

namespace {

// Below 0, so that the queries with `result >= 0` pass over it: it costs no ticket and cannot be
// won.
constexpr int32_t searched = -1; // and not yet begun
constexpr size_t nearbyGuilds = 5;
constexpr int32_t rememberedGuilds = 3, listedBattles = 50;

// Puts begun battles without a result back to searched, so that Begin can find them again. The -1
// in the text has to stay equal to `searched`.
const OpenActs openActs{{.takeBackMissed = "UPDATE guild_fight SET result = -1, request = 0 WHERE attacker = ? AND "
                                           "result = 0 AND request BETWEEN ? AND ?"}};

} // namespace

GuildBattles::GuildBattles(const Request& request, Guilds& guilds)
    : request(request), guilds(guilds), now(request.Seconds()) {}

void GuildBattles::Settle(Guild& guild) {
	struct Forgotten {
		int64_t id;
		int32_t attacker;
		int64_t time;
	};
	// Collected first, because the updates below change the column by which the rows are picked.
	std::vector<Forgotten> battles;
	Rows rows = request.database.Read("SELECT id, attacker, time FROM guild_fight WHERE guild = ? AND attacked = 0 "
	                                  "AND result = 0 AND time < ?",
	                                  guild.number, now - Matches::shortestFight);
	while (rows.Next())
		battles.push_back({rows.Number(0), int32_t(rows.Number(1)), rows.Number(2)});
	// The time of the battle is handed on, so that a loss settled later still counts in the season
	// in which it was fought.
	for (const Forgotten& battle : battles)
		request.database.Do("UPDATE guild_fight SET result = ?, change = ? WHERE id = ?", Matches::lost,
		                    guild.Fight(battle.attacker, false, battle.time), battle.id);
}

int32_t GuildBattles::TicketsOf(int32_t member) const {
	// The join ties the count to the guild he is in now; battles for an earlier guild use up
	// nothing here. Days begin where the seconds divide evenly by `day`.
	const int64_t used = request.database.ReadNumber(
	    "SELECT COUNT(*) FROM guild_fight JOIN guild_member USING (guild) WHERE member = ?1 AND attacked = 0 AND "
	    "attacker = ?1 AND result >= 0 AND time >= ?2",
	    member, now - now % day);
	return std::max(GUILD_BATTLE_COUNT_PER_DAY - int32_t(used), 0);
}

bool GuildBattles::MayFight(const Guild& guild) const {
	return guild.CanFight() && TicketsOf(request.account.number) > 0;
}

// Members without a profile are left out, so the team can be smaller than the guild. With 0 for
// `without` nobody is skipped.
SafeList<SaveDataClass> GuildBattles::TeamOf(const Guild& guild, int32_t without) const {
	SafeList<SaveDataClass> team;
	for (const GuildMember& member : guild.members)
		if (member.number != without)
			if (auto profile = ProfileForGuild(request, member.number))
				team.push_back(std::move(*profile));
	return team;
}

GuildArmyPositionInfoClass GuildBattles::PositionsOf(const Guild& guild, const std::vector<int32_t>& places) {
	GuildArmyPositionInfoClass positions;
	positions.positionList.resize(Guild::places);
	for (size_t i = 0; i < size_t(Guild::places); i++) {
		// An arrangement of {7, 0, 9} fills the first and third position and leaves the rest
		// empty. Without any arrangement the members stand in the order in which they joined.
		const int32_t member = !places.empty()            ? (i < places.size() ? places[i] : 0)
		                       : i < guild.members.size() ? guild.members[i].number
		                                                  : 0;
		if (member != 0)
			positions.positionList[i] = GuildBasicUserInfoClass{Population::ServerOf(member), member};
	}
	return positions;
}

SearchGuildBattleResultClass GuildBattles::Against(const Guild& opponent) const {
	SearchGuildBattleResultClass found;
	found.guildNo = opponent.number;
	found.guildMark = opponent.mark;
	found.guildName = opponent.name;
	found.guildExperience = opponent.experience;
	found.opponent = TeamOf(opponent);
	found.opponentPosition = PositionsOf(opponent, opponent.defence);
	return found;
}

SearchGuildBattleResultClass GuildBattles::Search(const Guild& guild) {
	// His own last opponents, not those of the whole guild.
	std::vector<int32_t> last;
	Rows rows =
	    request.database.Read("SELECT opponent FROM guild_fight WHERE guild = ? AND attacked = 0 AND attacker = ? "
	                          "AND result >= 0 ORDER BY id DESC LIMIT ?",
	                          guild.number, request.account.number, rememberedGuilds);
	while (rows.Next())
		last.push_back(int32_t(rows.Number(0)));
	const int32_t season = GuildContest::Of(eGuildBattleType::RepresentativeHero).SeasonAt(request.now).number;
	const std::vector<Guilds::Place> ladder = guilds.LadderOf(eGuildBattleType::RepresentativeHero, season);
	const auto own = std::ranges::find(ladder, guild.number, &Guilds::Place::number);
	// A guild that has not fought this season is missing from the current ladder and counts with
	// the rating everybody starts with.
	const int32_t rating = own == ladder.end() ? firstRating : own->score;
	const double power = guilds.PowerOf(guild.number);

	// The order of the fields is the order of sorting: rating first, then power, then the number,
	// so that equal ones always come out alike.
	struct Candidate {
		int32_t fromRating;
		double fromPower;
		int32_t number;
		auto operator<=>(const Candidate&) const = default;
	};
	std::vector<Candidate> others;
	// The logarithm makes ratios count: a guild half as strong and one twice as strong are both
	// 0.69 away.
	for (const Guilds::Place& place : ladder)
		if (place.number != guild.number && std::ranges::find(last, place.number) == last.end() &&
		    guilds.Find(place.number)->CanFight())
			others.push_back({std::abs(place.score - rating), std::abs(std::log(guilds.PowerOf(place.number) / power)),
			                  place.number});
	// When a season begins, many ratings are the same.
	std::ranges::sort(others);
	others.resize(std::min(others.size(), nearbyGuilds));
	// Among the nearest by rating, the nearest in power is taken.
	const Guild& opponent = *guilds.Find(std::ranges::min(others, {}, &Candidate::fromPower).number);
	SearchGuildBattleResultClass found = Against(opponent);
	request.database.Do("INSERT INTO guild_fight (guild, attacked, attacker, opponent, time, result) "
	                    "VALUES (?, 0, ?, ?, ?, ?)",
	                    guild.number, request.account.number, opponent.number, now, searched);
	// Has to follow the insert directly, as another insert would change the answer.
	found.pvpNo = int32_t(request.database.ReadNumber("SELECT last_insert_rowid()"));
	return found;
}

bool GuildBattles::Begin(const Guild& guild) {
	// The newest search counts when he searched more than once.
	const int64_t battle = request.database.ReadNumber(
	    "SELECT id FROM guild_fight WHERE guild = ? AND attacked = 0 AND attacker = ? AND result = ? ORDER BY id DESC",
	    guild.number, request.account.number, searched);
	if (battle == 0 || !MayFight(guild))
		return false;
	// The time is set anew, because tickets, Settle and Win all reckon from the beginning of the
	// battle and not from the search.
	request.database.Do("UPDATE guild_fight SET result = ?, time = ?, request = ? WHERE id = ?", Matches::open, now,
	                    request.number, battle);
	// Paid for beginning, whatever the result will be.
	SendMail(request, request.account.number, "길드전 보상", request.now,
	         {{eAssetType::Gold, GUILD_BATTLE_REWARD_GOLD}}, request.number);
	return true;
}

void GuildBattles::Win(Guild& guild, int32_t battle) {
	int64_t time = 0;
	int32_t result = 0, change = 0;
	{
		// The block closes the read before the same row is written.
		Rows rows = request.database.Read("SELECT time, result, change FROM guild_fight WHERE id = ? AND guild = ? AND "
		                                  "attacker = ? AND attacked = 0 AND result >= 0",
		                                  battle, guild.number, request.account.number);
		if (!rows.Next())
			throw Refusal{Refusal::forbidden};
		time = rows.Number(0);
		result = int32_t(rows.Number(1));
		change = int32_t(rows.Number(2));
	}
	// A win told twice or too late changes nothing and is not refused.
	if (result == Matches::won || time < now - Matches::latestReport)
		return;
	// Settle was faster: its loss is taken back first, then Fight below counts the win as if
	// nothing had been lost.
	if (result == Matches::lost)
		guild.TakeBackLoss(change, time);
	request.database.Do("UPDATE guild_fight SET result = ?, change = ? WHERE id = ?", Matches::won,
	                    guild.Fight(request.account.number, true, time), battle);
}

SafeList<GuildBattleLogInfoClass> GuildBattles::Log(const Guild& guild, bool attacked) const {
	SafeList<GuildBattleLogInfoClass> log;
	// The limit applies before rows with an unknown opponent or attacker are dropped, so fewer can
	// come out.
	Rows rows = request.database.Read("SELECT opponent, result, time, attacker FROM guild_fight WHERE guild = ? AND "
	                                  "attacked = ? AND result > 0 ORDER BY time DESC, id DESC LIMIT ?",
	                                  guild.number, attacked, listedBattles);
	while (rows.Next()) {
		const Guild* const opponent = guilds.Find(int32_t(rows.Number(0)));
		const auto attacker = FindAnybody(request, int32_t(rows.Number(3)));
		if (opponent && attacker)
			log.push_back({eGuildBattleType::RepresentativeHero,
			               opponent->number,
			               opponent->name,
			               opponent->mark,
			               int32_t(rows.Number(1)),
			               TimeText(rows.Number(2)),
			               {attacker->server, attacker->number, attacker->nickname}});
	}
	return log;
}
