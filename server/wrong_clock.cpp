#include "server/wrong_clock.h"

#include "server/request.h"
#include "server/saved_parts.h"

namespace {

constexpr int64_t betweenNotes = 60;
constexpr int64_t longestBreak = 3 * day; // less than guilds wait for somebody
constexpr int64_t longestHoliday = 30 * day;
constexpr int64_t inexact = hour;               // by so much a right clock may differ from one before it
constexpr int64_t firstVersion = 1'700'000'000; // nobody has played before

void ReturnAccounts(const Request& request) {
	const std::string now = request.Now(), nowInRecord = Util::Serialize(now);
	request.database.Do("UPDATE account SET created = MIN(created, ?1), lastLogin = MIN(lastLogin, ?1), "
	                    "advertDate = MIN(advertDate, ?1)",
	                    now);
	request.database.Do("UPDATE saved SET text = ?1 WHERE part = ?2 AND key = ?3 AND text > ?1", nowInRecord,
	                    SavedParts::record, SavedParts::Key(&UserSaveDataOrgClass::createDate));
}

// Under a clock without a battery the world and its first player began decades ago. They begin once it is right.
void BeginNow(const Request& request) {
	const std::string now = request.Now(), first = TimeText(firstVersion);
	request.server.game.reset(); // it remembers who was there
	request.database.Do("UPDATE setting SET value = ? WHERE name = 'worldStart' AND value < ?", now, first);
	request.database.Do("UPDATE account SET created = ? WHERE created <> '' AND created < ?", now, first);
	request.database.Do("UPDATE saved SET text = ? WHERE part = ? AND key = ? AND text < ?", Util::Serialize(now),
	                    SavedParts::record, SavedParts::Key(&UserSaveDataOrgClass::createDate), Util::Serialize(first));
}

// The clock shows a time at which nobody has played. Either that was a break, or all play since then had a wrong clock.
bool WasAhead(Database& database, int64_t clock, int64_t latest) {
	const int64_t before =
	    database.ReadNumber("SELECT until FROM played WHERE since <= ? ORDER BY since DESC LIMIT 1", clock);
	if (clock < firstVersion || before == latest || before > clock + inexact)
		return false;
	const int64_t next = database.ReadNumber("SELECT MIN(since) FROM played WHERE since > ?", clock);
	if (next - clock < longestHoliday)
		return before != 0 && latest - next < day;
	// Of two clocks that differ by so much the one with less play was wrong.
	const int64_t moreSince = database.ReadNumber(
	    "SELECT SUM(CASE WHEN since > ? THEN until - since ELSE since - until END) FROM played", clock);
	return moreSince < day;
}

void Note(Database& database, int64_t now, int64_t clock) {
	const int64_t latest = database.ReadNumber("SELECT MAX(until) FROM played");
	if (now - latest > longestBreak)
		database.Do("INSERT INTO played VALUES (?1, ?1)", now);
	else
		database.Do("UPDATE played SET until = ? WHERE until = ?", now, latest);
	database.Do("INSERT OR REPLACE INTO setting VALUES ('latestClock', ?)", clock);
}

} // namespace

int64_t FollowClock(const Request& request) {
	Database& database = request.database;
	const int64_t clock = request.Seconds();
	const int64_t latest = database.ReadNumber("SELECT MAX(until) FROM played");
	if (clock < latest && WasAhead(database, clock, latest)) {
		ReturnAccounts(request);
		for (const ReturnToNow follow : ClockFollowers())
			follow(request, latest - clock);
		database.Do("DELETE FROM played WHERE since > ?", clock);
		Note(database, clock, clock);
		return 0;
	}
	if (latest < firstVersion && clock >= firstVersion)
		BeginNow(request);
	// When a clock that is behind jumps by more than a few days, somebody has set it.
	const int64_t passed = clock - database.ReadNumber("SELECT value FROM setting WHERE name = 'latestClock'");
	const int64_t now = clock >= latest ? clock : latest + (passed > 0 && passed <= longestBreak ? passed : 0);
	if (now - latest >= betweenNotes || now - latest != passed)
		Note(database, now, clock);
	return now - clock;
}
