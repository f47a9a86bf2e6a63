/*
 * Holds the fixed list of main server numbers and tests whether a number is in it.
 */
#include "server/main_servers.h"

#include <algorithm>

// Others were merged into these.
static constexpr int32_t mainServers[] = {1, 20, 21, 22};

std::span<const int32_t> MainServers() {
	return mainServers;
}

bool IsMainServer(int64_t number) {
	return std::ranges::find(mainServers, number) != std::end(mainServers);
}
