/*
 * Opens the storage on real folders and reads back what it leaves behind: dated copies, table
 * versions, rows and a rebuilt index. A Storage gets a folder and a day, and opening the same
 * folder again plays a restart. The number of steps handed to it sets the version its tables are
 * brought to, so a shorter span acts as an older program and a longer one as a newer.
 */
#include "server/storage.h"

#include "engine/log.h"
#include "net/local_server.h"
#include "tests/server/test_client.h"

namespace {

// Takes the ten characters after "copy-", as long as a day like 2024-01-02. A folder is listed in
// no fixed order, hence the sorting.
std::vector<std::string> CopiesIn(const std::filesystem::path& folder) {
	std::vector<std::string> copies;
	for (const auto& entry : std::filesystem::directory_iterator(folder))
		if (const std::string name = entry.path().filename(); name.starts_with("copy-"))
			copies.push_back(name.substr(5, 10));
	std::ranges::sort(copies);
	return copies;
}

// Gives None when the start succeeds. Only a StartError is turned into a value, any other
// exception goes on to the test.
eServerFault FaultOf(const std::function<void()>& start) {
	Log::SetPrinting(false);
	eServerFault fault = eServerFault::None;
	try {
		start();
	} catch (const StartError& error) {
		fault = error.fault;
	}
	Log::SetPrinting(true);
	return fault;
}

} // namespace

TEST(Storage, KeepsTheCopiesThatWereMadeLast) {
	TestFolder folder;
	// The last copy made bears an older day than the two before it. Were the copies dropped by
	// name, 2024-01-02 would go before those of 2030.
	for (const char* day : {"2024-01-01", "2030-05-01", "2030-05-02", "2024-01-02"})
		Storage(folder.path, day);
	EXPECT_EQ(CopiesIn(folder.path), (std::vector<std::string>{"2024-01-02", "2030-05-01", "2030-05-02"}));
	for (const char* day : {"2024-01-03", "2024-01-04"})
		Storage(folder.path, day);
	EXPECT_EQ(CopiesIn(folder.path), (std::vector<std::string>{"2024-01-02", "2024-01-03", "2024-01-04"}));
}

TEST(Storage, TakesOldTablesStepByStepToNewOnes) {
	TestFolder folder;
	// The second step drops a table that hero refers to. In SQLite that deletes its rows first
	// and, with foreign keys on, would take the heroes along. The third step fails only after its
	// UPDATE has run.
	constexpr const char* steps[] = {
	    "CREATE TABLE player (id INTEGER PRIMARY KEY);"
	    "CREATE TABLE hero (player INTEGER REFERENCES player ON DELETE CASCADE)",
	    "CREATE TABLE fresh (id INTEGER PRIMARY KEY, name TEXT);"
	    "INSERT INTO fresh SELECT id, 'Guest' FROM player; DROP TABLE player; ALTER TABLE fresh RENAME TO player",
	    "UPDATE player SET name = 'nobody'; DROP TABLE nothing",
	};
	const auto open = [&](size_t version) { return Storage(folder.path, "2024-01-02", std::span(steps, version)); };
	Storage(folder.path, "2024-01-01", std::span(steps, 1))
	    .GetDatabase()
	    .Run("INSERT INTO player VALUES (7); INSERT INTO hero VALUES (7)");
	{
		// The block closes this storage before the folder is opened again.
		Storage storage = open(2);
		EXPECT_EQ(storage.GetDatabase().ReadText("SELECT name FROM player WHERE id = 7"), "Guest");
		EXPECT_EQ(storage.GetDatabase().ReadNumber("SELECT COUNT(*) FROM hero"), 1);
	}
	EXPECT_EQ(CopiesIn(folder.path), (std::vector<std::string>{"2024-01-01", "2024-01-02"}));
	EXPECT_EQ(FaultOf([&] { open(3); }), eServerFault::Damaged);
	// The folder has taken two steps by now, and this opening knows just one.
	EXPECT_EQ(FaultOf([&] { open(1); }), eServerFault::TooNew);
	EXPECT_EQ(open(2).GetDatabase().ReadText("SELECT name FROM player"), "Guest") << "a step works as a whole or not";
}

TEST(Storage, PlayersOfTheFirstVersionGoOn) {
	TestFolder folder;
	Storage(folder.path, "2024-01-01", Storage::Steps().first(1))
	    .GetDatabase()
	    .Run("INSERT INTO account (number, server, userID, userSID, created) VALUES (7, 1, 'device', '', '');"
	         "INSERT INTO saved (account, part, key, text) VALUES (7, 0, '', 'progress');"
	         "INSERT INTO event (id, account, text) VALUES (3, 7, 'won');"
	         "INSERT INTO reply (account, api, number, time, text) VALUES (7, 6, 5000, 1, 'stored')");
	Storage storage(folder.path, "2024-01-02");
	Database& database = storage.GetDatabase();
	EXPECT_EQ(database.ReadText("SELECT text FROM saved WHERE account = 7"), "progress");
	EXPECT_EQ(database.ReadText("SELECT text FROM event WHERE id = 3 AND account = 7"), "won");
	EXPECT_EQ(database.ReadText("SELECT text FROM reply WHERE account = 7 AND api = 6 AND number = 5000"), "stored");
	database.Run("DELETE FROM account");
	EXPECT_EQ(database.ReadNumber("SELECT COUNT(*) FROM event"), 0) << "it still goes with its player";
}

// The table says "device", its index still "other": the player would begin anew.
TEST(Storage, MakesADamagedIndexAnew) {
	TestServer server;
	TestClient client(server);
	client.Load();
	const int32_t number = client.userNo;
	server.server.reset();
	const auto file = server.folder.path / "game.db";
	// The index is hidden from the schema while its pages still say "other". The second Database
	// reads the schema afresh, so its UPDATE passes the index by before the entry is put back.
	Database(file).Run("UPDATE account SET userID = 'other'; PRAGMA writable_schema = ON;"
	                   "CREATE TABLE hidden AS SELECT * FROM sqlite_schema WHERE name = 'account_by_user';"
	                   "DELETE FROM sqlite_schema WHERE name = 'account_by_user'");
	Database(file).Run("UPDATE account SET userID = 'device'; PRAGMA writable_schema = ON;"
	                   "INSERT INTO sqlite_schema SELECT * FROM hidden; DROP TABLE hidden");
	Log::SetPrinting(false);
	server.Start();
	Log::SetPrinting(true);
	// Without his number the player can only be found by his userID, which goes through the index.
	client.userNo = 0;
	client.Load();
	EXPECT_EQ(client.userNo, number);
}
