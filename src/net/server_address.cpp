/*
 * Builds the addresses for requests and pages out of a few base settings, and decides which server
 * addresses are accepted. With a local server the base address is known only once that server has
 * started, so IsReady has to be called until it returns true before an address is built.
 */
#include "net/server_address.h"

#include "engine/game.h"
#include "engine/log.h"
#include "foundation/locale.h"
#include "foundation/plain_text.h"
#include "foundation/preference_keys.h"
#include "foundation/version.h"
#include "net/local_server.h"

#include <algorithm>
#include <thread>

namespace {

constexpr std::string_view SERVER = "Server1.aspx";
constexpr std::string_view LOAD_SERVER_PAGE = "ExServer.aspx";
constexpr std::string_view ACCOUNT_LIST_PAGE = "AccountList.aspx";

std::string Page(const std::string& address, std::string_view page) {
	return (address + '/').append(page);
}

} // namespace

ServerAddress& ServerAddress::Current() {
	return Game::Current().Slot<ServerAddress>();
}

ServerAddress::ServerAddress() = default;
ServerAddress::~ServerAddress() = default;

void ServerAddress::UseLocalServer(const std::filesystem::path& folder, bool withControl) {
	localServer = std::make_unique<LocalServer>(folder, std::filesystem::path(), withControl);
}

// True also after a failed start, so a caller has to ask GetLocalFault as well. Polling goes on
// with each call, which is how a failed or ended server gets started again.
bool ServerAddress::IsReady() {
	if (!localServer)
		return true;
	const auto isStarting = [this] {
		Log::Guard([this] { localServer->Poll(); }, [] { return "the start of the local server"; });
		return localServer->GetState() == LocalServer::State::Starting;
	};
	bool starting = isStarting();
	// A run that does not follow the wall clock waits, so that it goes the same way each time.
	while (starting && Game::Current().clock.MovesByHand()) {
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
		starting = isStarting();
	}
	// Overwrites both settings at each call, so with a local server a value set by hand does not
	// last.
	BASE_SERVER_URL = PATCH_URL = localServer->Address();
	return !starting;
}

eServerFault ServerAddress::GetLocalFault() const {
	return localServer && localServer->GetState() == LocalServer::State::Failed ? localServer->GetFault()
	                                                                            : eServerFault::None;
}

// A refused address changes nothing: the one chosen before stays in use.
bool ServerAddress::SetServerURL(std::string_view url) {
	if (!Util::IsSafeAddress(url))
		return false;
	DEFAULT_SERVER_URL = url;
	return true;
}

std::string ServerAddress::URL() const {
	// Before a game server is chosen, requests go to the page that all servers share.
	return DEFAULT_SERVER_URL.empty() ? GetLoadServerURL() : Page(DEFAULT_SERVER_URL, SERVER);
}

std::string ServerAddress::GetLoadServerURL() const {
	return Page(BASE_SERVER_URL, LOAD_SERVER_PAGE);
}

std::string ServerAddress::ACCOUNT_LIST_URL() const {
	return Page(BASE_SERVER_URL, ACCOUNT_LIST_PAGE);
}

// Errors can come before the choice of a server.
std::string ServerAddress::GetErrorReportURL() const {
	// A server number below 1 counts as 1, so the path then has "/s1/" in it.
	return Page(Page(BASE_SERVER_URL, "s" + std::to_string(std::max(Util::GetMainServerNo(), 1))), SERVER);
}

std::string ServerAddress::GetPatchInfoURL() const {
	return Page(PATCH_URL, "PatchEx/?lang=")
	    .append(EnumName(Locale::GetCurrentSupportLanguage()))
	    .append("&Mode=Notice&OS=")
	    .append(EnumName(eSystemOS::Android));
}

std::string ServerAddress::GetGameRewardInfoURL() const {
	return Page(BASE_SERVER_URL, "RewardInfo/?lang=").append(EnumName(Locale::GetCurrentSupportLanguage()));
}

std::string ServerAddress::GetTranslationURL(std::string_view text) const {
	if (TRANSLATE_URL.empty())
		return {};
	return (TRANSLATE_URL + "?sl=auto&tl=")
	    .append(Locale::GetCurrentTransFlag())
	    .append("&text=")
	    .append(Util::ToWebParameter(text));
}

bool Util::IsSafeAddress(std::string_view address) {
	if (address.starts_with("https://"))
		return true;
	constexpr std::string_view open = "http://";
	if (!address.starts_with(open))
		return false;
	address.remove_prefix(open.size());
	// Only the part before the path, query or fragment names the host: "localhost:8080/a?b" leaves
	// "localhost:8080".
	const std::string_view place = address.substr(0, address.find_first_of("/?#"));
	for (const std::string_view host : {"127.0.0.1", "localhost", "[::1]"})
		if (place.starts_with(host)) {
			// What follows the host name must be nothing, or a colon with digits only. So ":8080"
			// passes, while "localhost.net" leaves ".net" and is refused, as is a port followed by
			// "@" and another host.
			const std::string_view port = place.substr(host.size());
			return port.empty() || (port[0] == ':' && port.find_first_not_of("0123456789", 1) == port.npos);
		}
	return false;
}
