/*
 * Guides a client to a main server: the time, whether there is maintenance, where the files lie,
 * which servers there are and the address of the chosen one. The replies are plain text joined
 * with signs such as "@", "|" and commas, not JSON. A number from the server list comes back in
 * the envelope and is turned into an address by the last handler.
 */
#include "server/handlers.h"
#include "server/main_servers.h"
#include "server/request.h"

#include <algorithm>

using enum eServerAPIType;

static constexpr int64_t newServer = 22; // a new player's first choice

const Handler getServerTime("GetServerTime", GetServerTime, &Request::Now);
const Handler getServerTimeInGame(GetServerTime, Handler::TokenOptional, &Request::Now);

// Times are compared as text, which works because they run from year to second in fixed width.
// Without maintenance the end is "", which sorts before every time.
const Handler getMaintanceInfo("GetMaintanceInfo", GetMaintanceInfo, [](Request& request) {
	return request.server.maintenanceEnd > request.Now() ? "1@" + EndForPlayers(request.server.maintenanceEnd) : "0@";
});

const Handler getDownloadURL("GetDownloadURL", GetDownloadURL,
                             [](Request& request) { return request.server.baseAddress + "/files"; });

// For each server its number, whether it is new, whether it has an event, the caller's accounts there and the last
// sign-in to one of them.
const Handler getServerList("GetServerListV7", GetServerList, [](Request& request) {
	if (request.server.maintenanceEnd > request.Now())
		return "@" + EndForPlayers(request.server.maintenanceEnd);
	const std::vector<Account> accounts = Accounts(request.database).Of(request.From());
	std::string list;
	for (const int32_t server : MainServers()) {
		const auto isHere = [server](const Account& account) { return account.server == server; };
		const auto lastUsed = std::ranges::find_if(accounts, isHere);
		// Accounts come last used first, so the first match has the latest sign-in. A server 5
		// without accounts gives "5,0,0,0,".
		list += (list.empty() ? "" : "|") + std::to_string(server) + (server == newServer ? ",1" : ",0") + ",0," +
		        std::to_string(std::ranges::count_if(accounts, isHere)) + ',' +
		        (lastUsed == accounts.end() ? "" : lastUsed->lastLogin);
	}
	return list;
});

const Handler getMainServerURL("GetMainServerURL", GetMainServerURL, [](Request& request) {
	// The number comes from the client, so it must be a known server before it becomes part of an
	// address.
	const int64_t server = ReadNumber(request.envelope.mainServer);
	if (!IsMainServer(server))
		throw Refusal{Refusal::notFound};
	return request.server.baseAddress + "/s" + std::to_string(server);
});
