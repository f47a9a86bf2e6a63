#include "server/wrong_clock.h"

#include "server/request.h"
#include "server/saved_parts.h"

static constexpr int64_t secondsBetweenNotes = 60;

static void ReturnAccounts(const Request& request) {
	const std::string now = request.Now(), nowInRecord = Util::Serialize(now);
	request.database.Do("UPDATE account SET created = MIN(created, ?1), lastLogin = MIN(lastLogin, ?1), "
	                    "advertDate = MIN(advertDate, ?1)",
	                    now);
	request.database.Do("UPDATE saved SET text = ?1 WHERE part = ?2 AND key = ?3 AND text > ?1", nowInRecord,
	                    SavedParts::record, SavedParts::Key(&UserSaveDataOrgClass::createDate));
}

void FollowClock(const Request& request) {
	Database& database = request.database;
	const int64_t now = request.Seconds();
	const int64_t latest = database.ReadNumber("SELECT value FROM setting WHERE name = 'latestTime'");
	if (now >= latest && now < latest + secondsBetweenNotes)
		return;
	if (now < latest) {
		ReturnAccounts(request);
		for (const ReturnToNow follow : ClockFollowers())
			follow(request, latest - now);
	}
	database.Do("INSERT OR REPLACE INTO setting VALUES ('latestTime', ?)", now);
}
