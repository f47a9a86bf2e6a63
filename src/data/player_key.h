#pragma once

#include <compare>
#include <cstdint>

// What names a player: numbers repeat on each main server. Requests take server 0 for the player's own one.
struct PlayerKey {
	int32_t server = 0;
	int32_t no = 0;

	auto operator<=>(const PlayerKey&) const = default;
};

namespace Util {

// Whether it is the player on this device.
bool IsMe(const PlayerKey& player);
bool IsMe(int32_t userServer, int32_t userNo);

} // namespace Util
