#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

class LocalServer;
enum class eServerFault;

// Where the servers and the pages of the game are. All address settings stand here.
class ServerAddress {
public:
	static ServerAddress& Current();
	ServerAddress();
	~ServerAddress();

	// -- settings; a link that is empty is not shown

	std::string BASE_SERVER_URL; // of the server list and everything that is the same for all game servers
	std::string PATCH_URL;       // of the notices
	std::string DISCORD_URL;
	std::string KAKAO_URL;
	std::string CAFE_URL;
	std::string GUIDE_VIDEO_URLS[2];
	std::string TERMS_URL;                              // of use
	std::string SUPPORT_MAIL;                           // for who writes no request in the game
	std::string CREDIT_URL = "https://www.wesnoth.org"; // of those who drew most of what the game shows
	std::string TRANSLATE_URL = "https://translate.google.com/";
	bool isTestServer = false; // whose accounts do not last, as the title explains

	// For a player without a server: the game runs one, which keeps its accounts in the folder.
	// Its control page is for tests and runs that move the time.
	void UseLocalServer(const std::filesystem::path& folder, bool withControl = false);
	// False while that one starts, for the first time or again.
	bool IsReady();
	// Why it could not start, if so.
	eServerFault GetLocalFault() const;

	// -- the game server that the player chose

	// Takes the address that the server list gives. Refuses one over which others could read the player's data.
	bool SetServerURL(std::string_view url);

	// -- where requests go

	std::string URL() const;
	std::string GetLoadServerURL() const;
	std::string ACCOUNT_LIST_URL() const;
	std::string GetErrorReportURL() const;

	// -- pages for the player, in the game's language

	std::string GetPatchInfoURL() const;
	std::string GetGameRewardInfoURL() const;
	// With what somebody has written; empty without a service that translates it.
	std::string GetTranslationURL(std::string_view text) const;

private:
	std::string DEFAULT_SERVER_URL;
	std::unique_ptr<LocalServer> localServer;
};

namespace Util {

// https, or http to this machine.
bool IsSafeAddress(std::string_view address);

} // namespace Util
