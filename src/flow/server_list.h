#pragma once

#include <cstdint>
#include <string>
#include <vector>

// One main server, with what the player has there.
struct MainServerInfo {
	int32_t serverNo = 0;
	std::string serverName{};
	bool isNewServer = false;
	bool isEventServer = false;
	int32_t accountCount = 0;
	std::string lastLoginDate{}; // empty for never
};

// What the server list says: the servers, or the end of a maintenance.
struct ServerListReply {
	bool maintenance = false;
	std::string maintenanceEnd{};
	std::vector<MainServerInfo> servers{};
};

namespace Util {

// Throws for a list that cannot be read.
ServerListReply ReadServerList(const std::string& text);
// The one that the player used last comes first; equal ones stand in a new order each time.
void SortServers(std::vector<MainServerInfo>& servers);
// For a player who has chosen none yet.
int32_t ChooseFirstServer(const std::vector<MainServerInfo>& sorted);
// In place of a stored server that is gone: the one that took over its players, else as for a new player.
int32_t ChooseInsteadOf(int32_t goneServer, const std::vector<MainServerInfo>& sorted);
bool IsListed(int32_t server, const std::vector<MainServerInfo>& servers);

// The server into which this one was merged, or the same.
int32_t GetMovedServer(int32_t mainServer);

} // namespace Util
