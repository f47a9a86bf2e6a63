#include "server/storage.h"

#include "engine/log.h"

#include <algorithm>
#include <thread>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr int64_t version = 1;
constexpr size_t keptCopies = 3;
constexpr auto waitForLock = std::chrono::seconds(5);

// What belongs to an account goes with it.
constexpr char tables[] = R"(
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
)";

std::vector<fs::path> Copies(const fs::path& folder) {
	std::vector<fs::path> copies;
	for (const auto& file : fs::directory_iterator(folder))
		if (file.path().filename().string().starts_with("copy-") && file.path().extension() == ".db")
			copies.push_back(file.path());
	std::ranges::sort(copies);
	return copies;
}

void KeepCopy(Database& database, const fs::path& folder, std::string_view today) {
	const fs::path copy = folder / ("copy-" + std::string(today) + ".db");
	if (fs::exists(copy))
		return;
	// A copy that was cut off has another name.
	const fs::path unfinished = folder / "copy.unfinished";
	fs::remove(unfinished);
	database.Do("VACUUM INTO ?", unfinished.string());
	fs::rename(unfinished, copy);
	std::vector<fs::path> copies = Copies(folder);
	while (copies.size() > keptCopies) {
		fs::remove(copies.front());
		copies.erase(copies.begin());
	}
}

} // namespace

Storage::Lock::Lock(const fs::path& folder)
    : file(open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
	if (file < 0)
		throw std::runtime_error("Nothing can be written to " + folder.string());
	const auto end = std::chrono::steady_clock::now() + waitForLock;
	while (flock(file, LOCK_EX | LOCK_NB) != 0) {
		if (std::chrono::steady_clock::now() >= end) {
			close(file);
			throw std::runtime_error("Another server uses " + folder.string());
		}
		std::this_thread::sleep_for(std::chrono::milliseconds(20));
	}
}

Storage::Lock::~Lock() {
	close(file);
}

Storage::Storage(const fs::path& folder, std::string_view today) {
	fs::create_directories(folder);
	fs::permissions(folder, fs::perms::owner_all);
	lock.emplace(folder);
	try {
		Open(folder);
	} catch (const DatabaseError& error) {
		throw std::runtime_error("The accounts in " + folder.string() + " cannot be read: " + error.what() +
		                         ". The files copy-*.db there hold earlier states.");
	}
	try {
		KeepCopy(*database, folder, today);
	} catch (const std::exception& error) {
		Log::Error(std::string("The accounts cannot be copied: ") + error.what());
	}
}

void Storage::Open(const fs::path& folder) {
	const fs::path file = folder / "game.db";
	const bool isEmpty = !fs::exists(file) || fs::file_size(file) == 0;
	if (isEmpty && !Copies(folder).empty())
		throw DatabaseError("game.db is missing or empty");
	database.emplace(file);
	database->Run("PRAGMA foreign_keys = ON");
	const std::string state = database->ReadText("PRAGMA quick_check(1)").value_or("");
	if (state != "ok")
		throw DatabaseError(state);
	const int64_t found = database->ReadNumber("PRAGMA user_version");
	if (found > version)
		throw DatabaseError("they come from a later version of the game");
	if (found == 0) {
		database->Begin();
		database->Run(tables);
		database->Run("PRAGMA user_version = 1");
		database->Commit();
	}
}
