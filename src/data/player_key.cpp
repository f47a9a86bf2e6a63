/*
 * Compares a key with this device's player, taking server 0 as the own one.
 */
#include "data/player_key.h"

#include "foundation/preference_keys.h"

bool Util::IsMe(const PlayerKey& player) {
	return (player.server == 0 || player.server == GetMainServerNo()) && player.no == GetUserNo();
}

bool Util::IsMe(int32_t userServer, int32_t userNo) {
	return IsMe(PlayerKey{userServer, userNo});
}
