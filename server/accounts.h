#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class Database;

// Who sends a request: an installation of the game, and the sign-in if the player has one.
struct Caller {
	std::string userID;
	std::string userSID;
};

// With which players and guilds begin to compete.
inline constexpr int32_t firstRating = 1'000;

// Two names that differ in capitals alone have the same key.
std::string NameKey(std::string_view name);

struct Account {
	int32_t number = 0;
	int32_t server = 0;
	std::string userID{};  // empty for one that was deleted
	std::string userSID{}; // the sign-in it is linked to
	std::string created{};
	std::string lastLogin{};
	std::string blockEnd{}; // "" while it is not blocked
	int64_t lastChange = 0; // the last request that changed something
	int32_t language = 0;   // `eSupportLanguage`, by the heartbeat

	// An account is reached from the installation that made it, and from every other one through its sign-in.
	bool BelongsTo(const Caller& caller) const;
	bool IsDeleted() const { return number != 0 && userID.empty(); }
};

// The accounts of all main servers. What they saved is in SavedParts.
class Accounts {
public:
	explicit Accounts(Database& database) : database(database) {}

	// Last used first.
	std::vector<Account> Of(const Caller& caller) const;
	Account WithToken(std::string_view token) const; // number 0 when there is none
	Account WithNumber(int32_t number) const;
	std::vector<Account> All() const;

	// A new player, with all that the client needs for its first start.
	int32_t Create(int32_t server, const Caller& caller, std::string_view now);
	// A sign-in. The client counts its requests anew, perhaps from a lower number: its clock can have been ahead
	// before.
	void Use(int32_t number, std::string_view token, std::string_view now);
	void Delete(int32_t number);
	int32_t Copy(int32_t number, std::string_view now);

	// Tells of names that no account can take, since other people have them. A library above this one sets it.
	static inline bool (*isNameReserved)(std::string_view nickname) = nullptr;

	bool HasNickname(int32_t server, std::string_view nickname) const;
	bool IsNicknameTaken(int32_t number, int32_t server, std::string_view nickname) const;
	// Gives the account the name. False when names may not look like this, or when another player has it.
	bool TakeNickname(int32_t number, std::string_view nickname);

private:
	Database& database;
};
