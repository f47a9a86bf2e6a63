#pragma once

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;
class Database;

struct DatabaseError : std::runtime_error {
	explicit DatabaseError(const std::string& text, bool isRefused = false)
	    : std::runtime_error(text), isRefused(isRefused) {}

	const bool isRefused; // by the disk, which is full or not to be written
};

// The rows that a question finds, read one after the other:
//
//     for (Rows rows = database.Read("SELECT text FROM mail WHERE account = ?", account); rows.Next();)
//         texts.push_back(rows.Text(0));
class Rows {
public:
	Rows(Rows&& other) noexcept;
	~Rows();

	bool Next();
	int64_t Number(int column) const;
	std::string Text(int column) const;

private:
	friend class Database;
	Rows(Database& database, const char* sql);
	template<class Value>
	void Bind(int place, const Value& value) {
		if constexpr (std::convertible_to<Value, std::string_view>)
			BindText(place, value);
		else
			BindNumber(place, int64_t(value));
	}
	void BindNumber(int place, int64_t value);
	void BindText(int place, std::string_view value);

	Database& database;
	const char* sql;
	sqlite3_stmt* statement;
};

// One file of tables. What was changed since `Begin` lies safely on the disk once `Commit` returns. Every error throws
// a DatabaseError. Values only come in through the question marks of a statement.
class Database {
public:
	explicit Database(const std::filesystem::path& file);
	~Database();
	Database(const Database&) = delete;

	template<class... Values>
	Rows Read(const char* sql, const Values&... values) {
		Rows rows(*this, sql);
		int place = 0;
		(rows.Bind(++place, values), ...);
		return rows;
	}
	// The first value of the first row.
	template<class... Values>
	std::optional<std::string> ReadText(const char* sql, const Values&... values) {
		Rows rows = Read(sql, values...);
		return rows.Next() ? std::optional(rows.Text(0)) : std::nullopt;
	}
	// The same as a number, 0 without a row.
	template<class... Values>
	int64_t ReadNumber(const char* sql, const Values&... values) {
		Rows rows = Read(sql, values...);
		return rows.Next() ? rows.Number(0) : 0;
	}
	template<class... Values>
	void Do(const char* sql, const Values&... values) {
		Read(sql, values...).Next();
	}
	// Several statements without values.
	void Run(const char* script);

	void Begin() { Do("BEGIN"); }
	void Commit() { Do("COMMIT"); }
	// Takes back what was changed since `Begin`, unless an error did so already.
	void Rollback();

private:
	friend class Rows;
	[[noreturn]] void Fail() const;

	sqlite3* connection = nullptr;
	std::map<const char*, std::vector<sqlite3_stmt*>> idle; // by the text's address: all of them are literals
};
