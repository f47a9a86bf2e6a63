#pragma once

#include "foundation/record.h"
#include "foundation/system_popup.h"
#include "foundation/time.h"
#include "foundation/version.h"
#include "server/accounts.h"
#include "server/database.h"

#include <charconv>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

class Game;

// What every request carries around its data. All values are texts.
struct Envelope {
	std::string mode; // the API's number, or a name in the directory
	std::string userID;
	std::string userSID;
	std::string saveToken;
	std::string userNo;
	std::string mode2; // counts the requests of one client
	std::string mainServer;
	std::string data;
	FIELDS(Envelope, Key("Mode", mode), Key("UserID", userID), Key("UserSID", userSID), Key("SaveToken", saveToken),
	       Key("UserNo", userNo), Key("Mode2", mode2), Key("MainServer", mainServer), Key("Data", data))
};

// Ends a request with an HTTP status instead of a reply. Nothing that it changed stays.
struct Refusal {
	static constexpr int unreadable = 400, forbidden = 403, notFound = 404, fault = 500, blocked = 601,
	                     signInAgain = 602;

	int status;
};

// A number that a request carries as a text, 0 where it carries none. Whatever else stands there is refused.
inline int64_t ReadNumber(std::string_view text) {
	int64_t number = 0;
	const char* const end = text.data() + text.size();
	const auto [rest, error] = std::from_chars(text.data(), end, number);
	if (!text.empty() && (error != std::errc() || rest != end))
		throw Refusal{Refusal::unreadable};
	return number;
}

// Stored times are in seconds, as those of `Request::Seconds`.
inline constexpr int64_t hour = 3'600, day = 24 * hour;
inline DateTime TimeAt(int64_t seconds) {
	return DateTime(std::chrono::seconds(seconds));
}
inline std::string TimeText(int64_t seconds) {
	return Util::ToTimeText(TimeAt(seconds));
}

// The end of what stays until somebody ends it. Players are told no end then.
inline constexpr char never[] = "9999-12-31 23:59:59";
inline std::string EndForPlayers(const std::string& end) {
	return end == never ? "" : end;
}

// What the server announces to every client with the next heartbeats.
struct Announcement {
	int32_t id = 0;
	SystemPopupInfo message;
	std::optional<Version> minVersion; // the client's own otherwise
	std::optional<Version> latestVersion;
	std::string releaseBlockDate;
};

// What all requests share beside the stored data.
struct ServerState {
	std::string baseAddress = "http://127.0.0.1";
	std::string maintenanceEnd; // empty while the servers are open
	Announcement announcement;
	std::function<uint32_t()> chance;
	mutable std::shared_ptr<Game> game; // for the libraries above that follow the game's rules
};

// A request on its way through the server, with what its handler may use.
struct Request {
	Database& database;
	const ServerState& server;
	const Envelope& envelope;
	const DateTime now;
	const int32_t mainServer; // by the address
	const Account account;    // number 0 for a caller without a token
	const int64_t number;     // in the client's count of its requests; 0 when it does not count

	std::string Now() const { return Util::ToTimeText(now); }
	int64_t Seconds() const { return now.time_since_epoch().count(); }
	Caller From() const { return {envelope.userID, envelope.userSID}; }
	// The data as a record; one with its first values when there is none.
	template<class T>
	T Data() const {
		return Util::Deserialize<T>(envelope.data).value_or(T());
	}
};
