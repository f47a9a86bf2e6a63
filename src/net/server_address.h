#pragma once

#include <string>
#include <string_view>

// Where the servers and the game's pages are. The settings stand here and nowhere else.
struct ServerAddress {
	static ServerAddress& Current();

	// -- settings

	std::string BASE_SERVER_URL; // of the server list; the game's own server on this machine has one too
	std::string PATCH_URL;       // of the notice pages

	// -- the game server that was chosen

	std::string DEFAULT_SERVER_URL;

	// Takes the address that the server list gave. Refuses one that would carry the player's data in the open.
	bool SetServerURL(std::string_view url);

	std::string URL() const;              // requests of the game
	std::string GetLoadServerURL() const; // server list, time and maintenance state
	std::string ACCOUNT_LIST_URL() const;
	std::string ErrorReportURL() const;
};

namespace Util {

// https, or http to this machine.
bool IsSafeAddress(std::string_view address);

} // namespace Util
