#include "net/server_address.h"

#include "engine/game.h"
#include "foundation/preference_keys.h"

#include <algorithm>

namespace {

constexpr std::string_view SERVER = "Server1";
constexpr std::string_view LOAD_SERVER_PAGE = "ExServer.aspx";

std::string Page(std::string_view address, std::string_view page) {
	return address.empty() ? std::string() : std::string(address).append("/").append(page);
}

} // namespace

ServerAddress& ServerAddress::Current() {
	return Game::Current().Slot<ServerAddress>();
}

bool ServerAddress::SetServerURL(std::string_view url) {
	if (!Util::IsSafeAddress(url))
		return false;
	DEFAULT_SERVER_URL = url;
	return true;
}

std::string ServerAddress::URL() const {
	return DEFAULT_SERVER_URL.empty() ? GetLoadServerURL() : Page(DEFAULT_SERVER_URL, std::string(SERVER) + ".aspx");
}

std::string ServerAddress::GetLoadServerURL() const {
	return Page(BASE_SERVER_URL, LOAD_SERVER_PAGE);
}

std::string ServerAddress::ACCOUNT_LIST_URL() const {
	return Page(BASE_SERVER_URL, "AccountList.aspx");
}

// Also errors from before the choice of a server get there.
std::string ServerAddress::ErrorReportURL() const {
	const int server = std::max(Util::GetMainServerNo(), 1);
	return Page(BASE_SERVER_URL, "s" + std::to_string(server) + "/" + std::string(SERVER) + ".aspx");
}

bool Util::IsSafeAddress(std::string_view address) {
	if (address.starts_with("https://"))
		return true;
	constexpr std::string_view open = "http://";
	if (!address.starts_with(open))
		return false;
	const std::string_view rest = address.substr(open.size());
	const std::string_view place = rest.substr(0, rest.find_first_of("/?#"));
	for (const std::string_view host : {"127.0.0.1", "localhost", "[::1]"})
		if (place.starts_with(host)) {
			const std::string_view port = place.substr(host.size());
			return port.empty() || (port[0] == ':' && port.find_first_not_of("0123456789", 1) == port.npos);
		}
	return false;
}
