// What others did while the clock was ahead, once it is right again. Their last days move back with the clock, so that
// nothing lies in the future, and lists have as much to tell as before.
#include "data/chat_record.h"
#include "server/world/contests.h"
#include "server/world/guilds.h"
#include "server/world/profiles.h"
#include "server/wrong_clock.h"

#include <algorithm>

namespace {

void ReturnChat(const Request& request, int64_t ahead) {
	Database& database = request.database;
	const std::string now = request.Now();
	std::vector<std::pair<int64_t, ChatInfo>> early;
	{
		Rows rows = database.Read("SELECT id, text FROM chat");
		while (rows.Next())
			if (auto line = Util::Deserialize<ChatInfo>(rows.Text(1)); line && line->date > now)
				early.emplace_back(rows.Number(0), std::move(*line));
	}
	for (auto& [id, line] : early) {
		line.date = std::min(Util::GetAddTime(line.date, -ahead), now);
		database.Do("UPDATE chat SET text = ? WHERE id = ?", Util::Serialize(line), id);
	}
}

void ReturnMarket(Database& database, int64_t now, int64_t ahead) {
	// What others have offered since the last full hour comes again with the next one.
	const int64_t fullHour = now - now % hour;
	database.Do("DELETE FROM auction WHERE account IS NULL AND start > ? AND buyer NOT IN (SELECT number FROM account)",
	            fullHour);
	database.Do("UPDATE auction SET start = MIN(start - ?2, ?1), end = end - ?2, sale = MAX(sale - ?2, 0) "
	            "WHERE start > ?1",
	            now, ahead);
	// What players had of an offer stays had.
	database.Do("UPDATE auction SET sale = MIN(sale, ?1), end = MIN(end, ?1) WHERE claimed <> 0", now);
	database.Do("UPDATE auction SET sale = ?1 WHERE sale > ?1 AND buyer IN (SELECT number FROM account)", now);
	database.Do("UPDATE report SET time = MIN(time - ?2, ?1) WHERE time > ?1", now, ahead);
	database.Do("UPDATE setting SET value = ?1 WHERE name = 'marketTime' AND value + 0 > ?1", fullHour);
	// After months nothing is left of what the others had traded before: then all of it is made anew.
	if (database.ReadNumber("SELECT COUNT(*) FROM auction WHERE account IS NULL AND end < ?", now) == 0) {
		database.Do("DELETE FROM auction WHERE account IS NULL AND buyer NOT IN (SELECT number FROM account)");
		database.Do("DELETE FROM setting WHERE name = 'marketTime'");
	}
}

void Return(const Request& request, int64_t ahead) {
	Database& database = request.database;
	const int64_t now = request.Seconds();
	request.server.game.reset(); // it remembers what was then
	database.Do("UPDATE setting SET value = MIN(value, ?) WHERE name = 'worldStart'", request.Now());
	database.Do("UPDATE setting SET value = MIN(value + 0, ?) WHERE name = 'nextEvent'", now + 1);
	database.Do("UPDATE chat_channel SET next = MIN(next, ?)", now + 1);
	database.Do("UPDATE worked_out SET time = MIN(time, ?)", now);
	database.Do("UPDATE account SET guildLeft = MIN(guildLeft, ?)", now);
	database.Do("UPDATE guild_application SET due = MIN(due, ?)", now);
	database.Do("UPDATE fight SET time = MIN(time - ?2, ?1) WHERE time > ?1", now, ahead);
	database.Do("UPDATE guild_fight SET time = MIN(time - ?2, ?1) WHERE time > ?1", now, ahead);
	ReturnChat(request, ahead);
	ReturnMarket(database, now, ahead);
	Guilds(request).Return(ahead);
}

const bool entered = (ClockFollowers().push_back(&Return), true);

} // namespace

void Guilds::Return(int64_t ahead) {
	Database& database = request.database;
	std::vector<int32_t> applicants;
	{
		Rows rows = database.Read("SELECT applicant FROM guild_application WHERE account IS NULL");
		while (rows.Next())
			applicants.push_back(int32_t(rows.Number(0)));
	}
	for (const int32_t applicant : applicants)
		if (!FindAnybody(request, applicant))
			database.Do("DELETE FROM guild_application WHERE applicant = ?", applicant);
	for (auto& [number, guild] : stored) {
		guild.until = std::min(guild.until, now);
		std::erase_if(guild.scores, [&](const GuildScore& score) {
			return score.season > GuildContest::Of(score.type).SeasonAt(request.now).number;
		});
		for (GuildExperience& gain : guild.log)
			if (gain.time > now)
				gain.time = std::min(gain.time - ahead, now);
		// Who came in then may not have begun to play yet.
		for (const GuildMember& member : std::vector(guild.members))
			if (!member.IsPlayer() && !FindAnybody(request, member.number))
				Leave(guild, member.number, now);
		// A master who was away only by the wrong clock leads his guild again.
		const GuildMember master = guild.awayMaster;
		if (std::exchange(guild.masterChange, 0) > now &&
		    database.ReadNumber("SELECT COUNT(*) FROM account WHERE number = ? AND userID <> '' AND number NOT IN "
		                        "(SELECT member FROM guild_member)",
		                        master.number) > 0) {
			const auto newest =
			    std::ranges::find(guild.members.rbegin(), guild.members.rend(), false, &GuildMember::IsPlayer);
			if (guild.IsFull() && newest != guild.members.rend())
				Leave(guild, newest->number, now);
			guild.members.insert(std::ranges::upper_bound(guild.members, master.joined, {}, &GuildMember::joined),
			                     master);
			guild.master = master.number;
		}
		for (GuildMember& member : guild.members) {
			member.joined = std::min(member.joined, now);
			if (member.lastSeen > now)
				member.lastSeen = now - now % day - 1; // today's attendance is still to come
			const int64_t early = std::max<int64_t>(member.researchStart - now, 0);
			member.researchStart -= early;
			member.researchEnd = member.research == GuildMember::noResearch ? std::min(member.researchEnd, now)
			                                                                : member.researchEnd - early;
		}
		texts[number].clear(); // it is written, also when only its time is new
	}
	Keep();
}
