#pragma once

#include "server/database.h"

#include <filesystem>
#include <optional>
#include <span>
#include <stdexcept>
#include <string_view>

enum class eServerFault;

// Why the server cannot start: for the game, which tells the player, and for a terminal.
struct StartError : std::runtime_error {
	StartError(eServerFault fault, const std::string& text) : std::runtime_error(text), fault(fault) {}

	const eServerFault fault;
};

// The folder in which the server keeps everything. Only one server can have it; another one waits for it for 5 s. On
// each day of use it keeps a copy, of which the last three stay. What cannot be read stops the server with a message:
// nothing is ever replaced by something empty.
class Storage {
public:
	Storage(const std::filesystem::path& folder, std::string_view today);
	// With other steps than the server's own, for tests. Each is a script that brings the tables to the next version.
	Storage(const std::filesystem::path& folder, std::string_view today, std::span<const char* const> steps);
	// The server's own.
	static std::span<const char* const> Steps();

	Database& GetDatabase() { return *database; }

private:
	class Lock {
	public:
		explicit Lock(const std::filesystem::path& folder);
		~Lock();
		Lock(const Lock&) = delete;

	private:
		int file;
	};

	void Open(const std::filesystem::path& folder, std::string_view today, std::span<const char* const> steps);

	std::optional<Lock> lock;
	std::optional<Database> database;
};
