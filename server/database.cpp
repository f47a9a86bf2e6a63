/*
 * Keeps one SQLite connection and reuses its prepared statements. A Rows object takes a statement
 * out of the idle map, or prepares one, and puts it back when destroyed, so two reads open at once
 * with the same SQL have a statement each. The Database must therefore outlive its Rows. Except in
 * Rollback and in cleaning up, a failed SQLite call ends in Fail, which throws.
 */
#include "server/database.h"

#include <sqlite3.h>

#include <utility>

Database::Database(const std::filesystem::path& file) {
	try {
		if (sqlite3_open_v2(file.c_str(), &connection, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr) !=
		    SQLITE_OK)
			Fail();
		Run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
	} catch (...) {
		// The destructor does not run when the constructor throws, and SQLite mostly gives a
		// handle even if opening failed, so it is closed here.
		sqlite3_close(connection);
		throw;
	}
}

Database::~Database() {
	// SQLite will not close a connection that still has statements.
	for (const auto& [sql, statements] : idle)
		for (sqlite3_stmt* statement : statements)
			sqlite3_finalize(statement);
	sqlite3_close(connection);
}

void Database::Run(const char* script) {
	if (sqlite3_exec(connection, script, nullptr, nullptr, nullptr) != SQLITE_OK)
		Fail();
}

void Database::Rollback() {
	sqlite3_exec(connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Fail() const {
	// The handle stays null only when SQLite had no memory for it, and then there is nothing to
	// ask for the error.
	if (!connection)
		throw DatabaseError("out of memory");
	const int code = sqlite3_errcode(connection);
	throw DatabaseError(sqlite3_errmsg(connection),
	                    code == SQLITE_READONLY || code == SQLITE_FULL || code == SQLITE_CANTOPEN);
}

Rows::Rows(Database& database, const char* sql) : database(database), sql(sql) {
	std::vector<sqlite3_stmt*>& idle = database.idle[sql];
	if (!idle.empty()) {
		statement = idle.back();
		idle.pop_back();
	} else if (sqlite3_prepare_v3(database.connection, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) !=
	           SQLITE_OK) {
		database.Fail();
	}
}

// The source is left without a statement, so its destructor does not hand the same one back twice.
Rows::Rows(Rows&& other) noexcept
    : database(other.database), sql(other.sql), statement(std::exchange(other.statement, nullptr)) {}

Rows::~Rows() {
	if (!statement)
		return;
	// Ends the reading even if rows were left over. A reset keeps the bound values, so they are
	// cleared separately before the next use.
	sqlite3_reset(statement);
	sqlite3_clear_bindings(statement);
	database.idle[sql].push_back(statement);
}

bool Rows::Next() {
	const int result = sqlite3_step(statement);
	if (result != SQLITE_ROW && result != SQLITE_DONE)
		database.Fail();
	return result == SQLITE_ROW;
}

int64_t Rows::Number(int column) const {
	return sqlite3_column_int64(statement, column);
}

std::string Rows::Text(int column) const {
	// The text is asked for before its size, because fetching it can convert the value and change
	// the count of bytes. NULL gives an empty string.
	const unsigned char* text = sqlite3_column_text(statement, column);
	return std::string(reinterpret_cast<const char*>(text), text ? size_t(sqlite3_column_bytes(statement, column)) : 0);
}

void Rows::BindNumber(int place, int64_t value) {
	if (sqlite3_bind_int64(statement, place, value) != SQLITE_OK)
		database.Fail();
}

void Rows::BindText(int place, std::string_view value) {
	// An empty view has no address, which would bind NULL.
	const char* text = value.empty() ? "" : value.data();
	// SQLite makes its own copy, as the caller's text may be gone before the first step.
	if (sqlite3_bind_text64(statement, place, text, value.size(), SQLITE_TRANSIENT, SQLITE_UTF8) != SQLITE_OK)
		database.Fail();
}
