/*
 * Opens the folder with a server's SQLite database and leaves it locked, checked and at the newest
 * table layout. The constructor makes the folder private to its owner, takes a file lock and then
 * runs `Open`, which checks the tables, brings them up to date by numbered steps in one
 * transaction and keeps a few dated copies. The order matters: the lock comes before the database
 * is looked at, and the check before a copy, since a new copy can push out an old one. Database
 * errors leave the constructor as a `StartError` that names the kind of fault.
 */
#include "server/storage.h"

#include "engine/log.h"
#include "net/local_server.h"

#include <algorithm>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// `KeepCopy` makes at most one copy for each value of `today`, so these are the last three days on
// which the server started, not the last three starts.
constexpr size_t keptCopies = 3;
// A server that starts while its predecessor is still ending gets this long before it gives up.
// With a pause of 20 milliseconds between tries, that makes about 250 of them.
constexpr auto waitForLock = std::chrono::seconds(5);

// Each brings the tables from one version to the next. One that players have is never changed: what is new comes in a
// further step. What belongs to an account goes with it.
constexpr const char* allSteps[] = {R"(
CREATE TABLE account (
	number INTEGER PRIMARY KEY,
	server INTEGER NOT NULL,
	userID TEXT NOT NULL,
	userSID TEXT NOT NULL,
	created TEXT NOT NULL,
	lastLogin TEXT NOT NULL DEFAULT '',
	blockEnd TEXT NOT NULL DEFAULT '',
	lastUse INTEGER NOT NULL DEFAULT 0,
	token TEXT NOT NULL DEFAULT '',
	nickname TEXT NOT NULL DEFAULT '',
	advertDate TEXT NOT NULL DEFAULT ''
);
CREATE INDEX account_by_user ON account (userID);
CREATE INDEX account_by_sign_in ON account (userSID) WHERE userSID <> '';
CREATE INDEX account_by_token ON account (token) WHERE token <> '';
CREATE INDEX account_by_nickname ON account (server, nickname) WHERE nickname <> '';

CREATE TABLE saved (
	id INTEGER PRIMARY KEY,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	part INTEGER NOT NULL,
	key TEXT NOT NULL,
	text TEXT NOT NULL,
	UNIQUE (account, part, key)
);
CREATE TABLE prefab (
	id INTEGER PRIMARY KEY,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	key TEXT NOT NULL,
	kind INTEGER NOT NULL,
	value TEXT NOT NULL,
	UNIQUE (account, key, kind)
);
CREATE TABLE jewel_log (
	id INTEGER PRIMARY KEY,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	text TEXT NOT NULL
);
CREATE INDEX jewel_log_by_account ON jewel_log (account);
CREATE TABLE mail (
	id INTEGER PRIMARY KEY,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	text TEXT NOT NULL,
	listed INTEGER NOT NULL DEFAULT 0,
	takenBy INTEGER NOT NULL DEFAULT 0
);
CREATE INDEX mail_by_account ON mail (account);
CREATE TABLE advert (
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	type INTEGER NOT NULL,
	count INTEGER NOT NULL,
	PRIMARY KEY (account, type)
) WITHOUT ROWID;
CREATE TABLE contact (
	id INTEGER PRIMARY KEY,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	date TEXT NOT NULL,
	email TEXT NOT NULL,
	text TEXT NOT NULL
);
CREATE TABLE event (
	id INTEGER PRIMARY KEY,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	text TEXT NOT NULL
);

CREATE TABLE reply (
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	api INTEGER NOT NULL,
	number INTEGER NOT NULL,
	time INTEGER NOT NULL,
	text TEXT NOT NULL,
	PRIMARY KEY (account, api, number)
) WITHOUT ROWID;
CREATE INDEX reply_by_time ON reply (time);
CREATE TABLE error (
	id INTEGER PRIMARY KEY,
	text TEXT NOT NULL UNIQUE,
	version TEXT NOT NULL,
	date TEXT NOT NULL,
	count INTEGER NOT NULL DEFAULT 1
);
CREATE TABLE setting (
	name TEXT PRIMARY KEY,
	value TEXT NOT NULL
) WITHOUT ROWID;
INSERT INTO setting VALUES ('newPlayerAmounts', '[300,5000,0,0,4,3,0,0,0]');
)",
                                    R"(
-- Events of made-up people have no account, and no number comes twice.
CREATE TABLE news (
	id INTEGER PRIMARY KEY AUTOINCREMENT,
	account INTEGER REFERENCES account ON DELETE CASCADE,
	text TEXT NOT NULL
);
INSERT INTO news SELECT id, account, text FROM event;
DROP TABLE event;
ALTER TABLE news RENAME TO event;
CREATE TRIGGER event_kept AFTER INSERT ON event BEGIN
	DELETE FROM event WHERE id <= NEW.id - 200;
END;
)",
                                    R"(
-- Lines of players have their account. The server is 0 for the whole world.
CREATE TABLE chat (
	id INTEGER PRIMARY KEY AUTOINCREMENT,
	type INTEGER NOT NULL,
	server INTEGER NOT NULL,
	language TEXT NOT NULL,
	account INTEGER REFERENCES account ON DELETE CASCADE,
	text TEXT NOT NULL
);
CREATE INDEX chat_by_channel ON chat (type, server, language, id);
CREATE INDEX chat_by_account ON chat (account) WHERE account IS NOT NULL;
CREATE TRIGGER chat_kept AFTER INSERT ON chat BEGIN
	DELETE FROM chat WHERE type = NEW.type AND server = NEW.server AND language = NEW.language AND id <= (
		SELECT id FROM chat WHERE type = NEW.type AND server = NEW.server AND language = NEW.language
		ORDER BY id DESC LIMIT 1 OFFSET 200);
END;
CREATE TABLE chat_channel (
	type INTEGER NOT NULL,
	server INTEGER NOT NULL,
	language TEXT NOT NULL,
	next INTEGER NOT NULL,
	answerTo TEXT NOT NULL,
	PRIMARY KEY (type, server, language)
) WITHOUT ROWID;
)",
                                    R"(
-- Matches of players, and attacks on them. Opponents are known by their numbers.
CREATE TABLE fight (
	id INTEGER PRIMARY KEY AUTOINCREMENT,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	attacked INTEGER NOT NULL,
	type INTEGER NOT NULL,
	season INTEGER NOT NULL,
	time INTEGER NOT NULL,
	opponent INTEGER NOT NULL,
	result INTEGER NOT NULL,
	change INTEGER NOT NULL DEFAULT 0,
	request INTEGER NOT NULL DEFAULT 0
);
CREATE INDEX fight_by_account ON fight (account, attacked, id);
CREATE TRIGGER fight_kept AFTER INSERT ON fight BEGIN
	DELETE FROM fight WHERE account = NEW.account AND attacked = NEW.attacked AND id <= (
		SELECT id FROM fight WHERE account = NEW.account AND attacked = NEW.attacked
		ORDER BY id DESC LIMIT 1 OFFSET 50);
END;
-- Who fought in a season. The reward waits at 0, then names the request that took it, and is settled below 0.
CREATE TABLE rating (
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	type INTEGER NOT NULL,
	season INTEGER NOT NULL,
	rating INTEGER NOT NULL,
	reward INTEGER NOT NULL DEFAULT 0,
	PRIMARY KEY (account, type, season)
) WITHOUT ROWID;
CREATE INDEX rating_by_season ON rating (type, season);
CREATE TABLE gold_record (
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	type INTEGER NOT NULL,
	gold INTEGER NOT NULL,
	PRIMARY KEY (account, type)
) WITHOUT ROWID;
-- Until when it is worked out what others did to a player.
CREATE TABLE worked_out (
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	what TEXT NOT NULL,
	time INTEGER NOT NULL,
	PRIMARY KEY (account, what)
) WITHOUT ROWID;
)",
                                    R"(
-- Guilds that have players, or had them. The text holds all of a guild; what stands beside it is only searched for.
CREATE TABLE guild (
	number INTEGER PRIMARY KEY AUTOINCREMENT,
	name TEXT NOT NULL UNIQUE,
	next INTEGER NOT NULL,
	founder INTEGER NOT NULL DEFAULT 0,
	request INTEGER NOT NULL DEFAULT 0,
	text TEXT NOT NULL
);
INSERT INTO sqlite_sequence VALUES ('guild', 1000);
CREATE TABLE guild_member (
	member INTEGER PRIMARY KEY,
	guild INTEGER NOT NULL REFERENCES guild ON DELETE CASCADE,
	account INTEGER REFERENCES account ON DELETE CASCADE,
	seen INTEGER NOT NULL,
	research INTEGER NOT NULL
);
CREATE INDEX guild_by_founder ON guild (founder) WHERE request > 0;
CREATE INDEX guild_member_by_guild ON guild_member (guild);
CREATE INDEX guild_member_by_account ON guild_member (account) WHERE account IS NOT NULL;
-- Who decides is a player where no time is due.
CREATE TABLE guild_application (
	guild INTEGER NOT NULL,
	applicant INTEGER NOT NULL,
	account INTEGER REFERENCES account ON DELETE CASCADE,
	due INTEGER NOT NULL,
	PRIMARY KEY (guild, applicant)
) WITHOUT ROWID;
CREATE INDEX guild_application_by_account ON guild_application (account) WHERE account IS NOT NULL;
CREATE TABLE guild_fight (
	id INTEGER PRIMARY KEY AUTOINCREMENT,
	guild INTEGER NOT NULL REFERENCES guild ON DELETE CASCADE,
	attacked INTEGER NOT NULL,
	attacker INTEGER NOT NULL,
	opponent INTEGER NOT NULL,
	time INTEGER NOT NULL,
	result INTEGER NOT NULL,
	change INTEGER NOT NULL DEFAULT 0,
	request INTEGER NOT NULL DEFAULT 0
);
CREATE INDEX guild_fight_by_guild ON guild_fight (guild, attacked, id);
CREATE INDEX guild_fight_by_attacker ON guild_fight (attacker, request) WHERE request > 0;
CREATE TRIGGER guild_fight_kept AFTER INSERT ON guild_fight BEGIN
	DELETE FROM guild_fight WHERE guild = NEW.guild AND attacked = NEW.attacked AND id <= (
		SELECT id FROM guild_fight WHERE guild = NEW.guild AND attacked = NEW.attacked
		ORDER BY id DESC LIMIT 1 OFFSET 200);
END;
-- When a player left his last guild, and which request a mail came with.
ALTER TABLE account ADD COLUMN guildLeft INTEGER NOT NULL DEFAULT 0;
ALTER TABLE mail ADD COLUMN madeBy INTEGER NOT NULL DEFAULT 0;
)",
                                    R"(
ALTER TABLE account ADD COLUMN lastChange INTEGER NOT NULL DEFAULT 0;
ALTER TABLE account ADD COLUMN language INTEGER NOT NULL DEFAULT 0;
-- What is for sale, and what was sold. A sale can lie in the future: then the buyer will come at that time, unless
-- somebody is faster. Listing, buying, cancelling and claiming each name their request until the player has saved; what
-- is settled is at -1, or at 0 for the first two.
CREATE TABLE auction (
	no INTEGER PRIMARY KEY AUTOINCREMENT,
	seller INTEGER NOT NULL,
	sellerName TEXT NOT NULL,
	account INTEGER REFERENCES account ON DELETE CASCADE,
	type INTEGER NOT NULL,
	hash INTEGER NOT NULL,
	item TEXT NOT NULL,
	stats TEXT NOT NULL,
	price INTEGER NOT NULL,
	start INTEGER NOT NULL,
	end INTEGER NOT NULL,
	buyer INTEGER NOT NULL DEFAULT 0,
	buyerName TEXT NOT NULL DEFAULT '',
	sale INTEGER NOT NULL DEFAULT 0,
	listedBy INTEGER NOT NULL DEFAULT 0,
	boughtBy INTEGER NOT NULL DEFAULT 0,
	cancelled INTEGER NOT NULL DEFAULT 0,
	claimed INTEGER NOT NULL DEFAULT 0
);
CREATE INDEX auction_by_account ON auction (account) WHERE account IS NOT NULL;
CREATE INDEX auction_by_end ON auction (end);
CREATE INDEX auction_by_sale ON auction (sale);
CREATE INDEX auction_by_seller ON auction (seller);
CREATE INDEX auction_by_buyer ON auction (buyer);
CREATE INDEX auction_by_hash ON auction (hash, sale);
-- Others vote until the report closes.
CREATE TABLE report (
	no INTEGER PRIMARY KEY AUTOINCREMENT,
	auction INTEGER NOT NULL UNIQUE REFERENCES auction ON DELETE CASCADE,
	reporter INTEGER NOT NULL,
	reason INTEGER NOT NULL,
	comment TEXT NOT NULL,
	time INTEGER NOT NULL,
	agreeing INTEGER NOT NULL,
	disagreeing INTEGER NOT NULL
);
CREATE TABLE vote (
	report INTEGER NOT NULL REFERENCES report ON DELETE CASCADE,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	agreed INTEGER NOT NULL,
	PRIMARY KEY (report, account)
) WITHOUT ROWID;
CREATE INDEX vote_by_account ON vote (account);
)",
                                    R"(
-- Whoever came in by himself no longer waits to be let in.
DELETE FROM guild_application WHERE applicant IN (SELECT member FROM guild_member);
-- What guilds say of themselves was longer than players may write it.
UPDATE guild SET text = REPLACE(REPLACE(text,
	'Looking for people who join the battles.', 'Join us for guild battles!'),
	'Beginners welcome, we grow together.', 'Beginners are welcome here.');
)",
                                    R"(
-- The replies that an account got last, in the order in which they were stored.
CREATE TABLE kept_reply (
	id INTEGER PRIMARY KEY AUTOINCREMENT,
	account INTEGER NOT NULL REFERENCES account ON DELETE CASCADE,
	api INTEGER NOT NULL,
	number INTEGER NOT NULL,
	time INTEGER NOT NULL,
	text TEXT NOT NULL,
	UNIQUE (account, api, number)
);
INSERT INTO kept_reply (account, api, number, time, text)
	SELECT account, api, number, time, text FROM reply ORDER BY time, number;
DROP TABLE reply;
ALTER TABLE kept_reply RENAME TO reply;
CREATE INDEX reply_by_account ON reply (account, id);
CREATE TRIGGER reply_kept AFTER INSERT ON reply BEGIN
	DELETE FROM reply WHERE account = NEW.account AND id <= (
		SELECT id FROM reply WHERE account = NEW.account ORDER BY id DESC LIMIT 1 OFFSET 1000);
END;
-- The latest time that the server has seen. The market was worked out until then.
INSERT INTO setting SELECT 'latestTime', value FROM setting WHERE name = 'marketTime';
)",
                                    R"(
-- Reports accused at random, and so did those who voted. None of these trades was arranged.
UPDATE report SET agreeing = MIN(agreeing, disagreeing), disagreeing = MAX(agreeing, disagreeing);
UPDATE report SET reason = 3 WHERE reporter % 100000 <= 50000;
)",
                                    R"(
-- Who wrote last, and about what.
ALTER TABLE chat_channel ADD COLUMN last INTEGER NOT NULL DEFAULT 0;
ALTER TABLE chat_channel ADD COLUMN about INTEGER NOT NULL DEFAULT 0;
-- What people wrote within a day, before names and numbers came into it.
CREATE TABLE chat_said (
	type INTEGER NOT NULL,
	server INTEGER NOT NULL,
	language TEXT NOT NULL,
	person INTEGER NOT NULL,
	text TEXT NOT NULL,
	time INTEGER NOT NULL
);
)",
                                    R"(
-- Between which times somebody has played without a long break, and what the clock showed at the end of that.
CREATE TABLE played (
	since INTEGER PRIMARY KEY,
	until INTEGER NOT NULL
);
INSERT INTO played SELECT COALESCE((SELECT MIN(unixepoch(created)) FROM account), value), value
	FROM setting WHERE name = 'latestTime';
UPDATE setting SET name = 'latestClock' WHERE name = 'latestTime';
)"};

// In the order in which they were made.
std::vector<fs::path> Copies(const fs::path& folder) {
	std::vector<fs::path> copies;
	// Both the start and the ending of the name must fit. "copy.unfinished" has no dash after
	// "copy", so a copy that was cut off is not counted and cannot push out a whole one.
	for (const auto& file : fs::directory_iterator(folder))
		if (file.path().filename().string().starts_with("copy-") && file.path().extension() == ".db")
			copies.push_back(file.path());
	// The time of writing decides, not the date in the name: a copy made while the clock was a
	// year ahead has the later name but may be the older one. The path settles equal times, so the
	// order is the same on each run.
	std::ranges::sort(copies, {}, [](const fs::path& copy) { return std::pair(fs::last_write_time(copy), copy); });
	return copies;
}

// Called outside a transaction, because SQLite refuses VACUUM inside one. A copy that already
// exists for `today` is left as it is, so it holds the state at the first start of that day and
// not the latest.
void KeepCopy(Database& database, const fs::path& folder, std::string_view today) {
	const fs::path copy = folder / ("copy-" + std::string(today) + ".db");
	if (fs::exists(copy))
		return;
	// A copy that was cut off has another name.
	const fs::path unfinished = folder / "copy.unfinished";
	// VACUUM INTO fails on a target that already has content, so what an interrupted run left
	// behind has to go first. Removing a file that does not exist is no error.
	fs::remove(unfinished);
	database.Do("VACUUM INTO ?", unfinished.string());
	// Read before the new copy gets its final name, so the list holds earlier copies and `back` is
	// the youngest of them. If that one is stamped 12:00:10 and the clock now says 11:00:00, the
	// new copy is stamped 12:00:11 and still sorts last.
	std::vector<fs::path> copies = Copies(folder);
	// The times of copies count up, also when the clock was ahead and is right again.
	if (!copies.empty())
		fs::last_write_time(unfinished, std::max(fs::last_write_time(unfinished),
		                                         fs::last_write_time(copies.back()) + std::chrono::seconds(1)));
	// Renaming within one folder happens in a single step, so a file with a copy's name is a
	// finished one. The time was set before this, so the copy does not appear with a stamp that
	// sorts it wrongly.
	fs::rename(unfinished, copy);
	copies.push_back(copy);
	// Old copies go after the new one is in place, so a failure on the way leaves more copies
	// rather than fewer. With three there already, the new one is the fourth, and the one at the
	// front, the oldest, is removed.
	while (copies.size() > keptCopies) {
		fs::remove(copies.front());
		copies.erase(copies.begin());
	}
}

std::string CannotWrite(const fs::path& folder) {
	return "Nothing can be written to " + folder.string();
}

// SQLite stops at the first fault because of the 1 and answers "ok" when it finds none. An empty
// text, for no answer at all, counts as a fault in `Check`, since it differs from "ok".
std::string FirstFault(Database& database) {
	return database.ReadText("PRAGMA integrity_check(1)").value_or("");
}

// An index only repeats what its table holds, so it can be made anew from that.
void Check(Database& database) {
	const std::string fault = FirstFault(database);
	if (fault == "ok")
		return;
	// quick_check leaves out the comparison of indexes with their tables. If it is content where
	// integrity_check was not, the fault lies in what an index holds and can be mended; otherwise
	// the tables themselves are damaged, and the first fault is reported.
	if (database.ReadText("PRAGMA quick_check(1)") != "ok")
		throw DatabaseError(fault);
	Log::Error("The accounts have a damaged index, which is made anew: " + fault);
	// The rebuilt indexes are committed after a second full check has passed. If a fault remains,
	// the exception leaves before `Commit`, and the file is not left with a half-done repair.
	database.Begin();
	database.Run("REINDEX");
	if (FirstFault(database) != "ok")
		throw DatabaseError(fault);
	database.Commit();
}

} // namespace

// The lock belongs to the open file, not to the file's existence, so a "lock" file left by an
// earlier run stops nobody. The system drops it when the process ends, also after a crash.
// O_CLOEXEC keeps programs started from this process from inheriting the descriptor and holding
// the lock on.
Storage::Lock::Lock(const fs::path& folder)
    : file(open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
	if (file < 0)
		throw StartError(eServerFault::NotWritable, CannotWrite(folder));
	const auto end = std::chrono::steady_clock::now() + waitForLock;
	// LOCK_NB makes the call return at once instead of waiting without limit, so the loop can
	// watch the time itself. The steady clock is used because a change of the system's time must
	// not stretch or cut the wait.
	while (flock(file, LOCK_EX | LOCK_NB) != 0) {
		if (std::chrono::steady_clock::now() >= end) {
			// The destructor does not run for an object whose constructor throws, so the
			// descriptor is closed by hand here.
			close(file);
			throw StartError(eServerFault::InUse, "Another server uses " + folder.string());
		}
		std::this_thread::sleep_for(std::chrono::milliseconds(20));
	}
}

Storage::Lock::~Lock() {
	// Closing the descriptor gives up the lock. The file stays on purpose: if it were deleted, one
	// server could hold the lock on the deleted file while another locks a new one of the same
	// name.
	close(file);
}

Storage::Storage(const fs::path& folder, std::string_view today, std::span<const char* const> steps) {
	try {
		fs::create_directories(folder);
		// Set on each start, so a folder that existed before with wider rights is narrowed too. If
		// the rights cannot be changed, the start fails as NotWritable, just as when the folder
		// cannot be made.
		fs::permissions(folder, fs::perms::owner_all);
	} catch (const fs::filesystem_error& error) {
		throw StartError(eServerFault::NotWritable, error.what());
	}
	// Taken before `Open` looks for game.db or its copies, as another server might be creating or
	// replacing them. The lock is a member, so it is held as long as this object lives and is
	// given up if the constructor throws further down.
	lock.emplace(folder);
	try {
		Open(folder, today, steps);
	} catch (const DatabaseError& error) {
		// Both kinds reach the player as different faults: a refused access is a matter of the
		// folder's rights or space, while anything else is told as damage, with a hint at the
		// copies. `main` prints the fault's name on its output.
		if (error.isRefused)
			throw StartError(eServerFault::NotWritable, CannotWrite(folder) + ": " + error.what());
		throw StartError(eServerFault::Damaged, "The accounts in " + folder.string() + " cannot be read: " +
		                                            error.what() + ". The files copy-*.db there hold earlier states.");
	}
}

// Uses the full list of steps. The other constructor takes a list, so a database can also be
// brought to the version of a shorter one.
Storage::Storage(const fs::path& folder, std::string_view today) : Storage(folder, today, Steps()) {}

std::span<const char* const> Storage::Steps() {
	return allSteps;
}

void Storage::Open(const fs::path& folder, std::string_view today, std::span<const char* const> steps) {
	const fs::path file = folder / "game.db";
	// A file of size 0 is treated like a missing one: a first start that was cut off before
	// anything was committed can leave it behind, and then there is no copy either, so the start
	// goes on as a new world.
	const bool isEmpty = !fs::exists(file) || fs::file_size(file) == 0;
	// SQLite would make a new, empty database in place of a lost one, and the player would find
	// all accounts gone without a word. Copies show that there was a world before, so the start
	// stops here, before the file is opened.
	if (isEmpty && !Copies(folder).empty())
		throw DatabaseError("game.db is missing or empty");
	database.emplace(file);
	// Comes before the copying, or a damaged database could replace the oldest good copy a little
	// more with each day.
	Check(*database);
	// The version is the number of steps already run, and SQLite starts a new database at 0. A
	// negative number turns into a huge one by the cast and is therefore refused as too new.
	const auto found = size_t(database->ReadNumber("PRAGMA user_version"));
	if (found > steps.size())
		throw StartError(eServerFault::TooNew,
		                 "The accounts in " + folder.string() + " come from a later version of the game");
	// A failed copy, for example on a full disk, is logged and does not keep the server from
	// starting.
	const auto keepCopy = [&] {
		try {
			KeepCopy(*database, folder, today);
		} catch (const std::exception& error) {
			Log::Error(std::string("The accounts cannot be copied: ") + error.what());
		}
	};
	const bool isNew = found == 0;
	// An existing world is copied before the steps change it, so the state from before an update
	// can be brought back. A new one has no tables yet, so its first copy waits until they are
	// made.
	if (!isNew)
		keepCopy();
	if (found < steps.size()) {
		// The steps and the new version number are committed together. If one step fails or the
		// power goes, the file keeps its old tables with the old number, and the next start begins
		// again from there.
		database->Begin();
		// A database at version 8 with 11 steps runs those at positions 8, 9 and 10 and then gets
		// the number 11. Steps are found by position, so a new one may only be added at the end.
		for (const char* const step : steps.subspan(found))
			database->Run(step);
		database->Run(("PRAGMA user_version = " + std::to_string(steps.size())).c_str());
		// Has to come before foreign keys are switched on, since SQLite ignores that setting
		// inside a transaction.
		database->Commit();
	}
	// From the first start on there is a copy, by which a later start can notice that game.db was
	// lost.
	if (isNew)
		keepCopy();
	// A step may replace a table, which must not take what belongs to its rows.
	database->Run("PRAGMA foreign_keys = ON");
}
