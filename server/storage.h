#pragma once

#include "server/database.h"

#include <filesystem>
#include <optional>
#include <string_view>

// The folder in which the server keeps everything. Only one server can have it; another one waits for it for 5 s. On
// each day of use it keeps a copy, of which the last three stay. What cannot be read stops the server with a message:
// nothing is ever replaced by something empty.
class Storage {
public:
	Storage(const std::filesystem::path& folder, std::string_view today);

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

	void Open(const std::filesystem::path& folder);

	std::optional<Lock> lock;
	std::optional<Database> database;
};
