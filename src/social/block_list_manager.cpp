/*
 * Keeps the list of blocked players in memory and stores it as text in the preferences after each
 * change. Players are compared by server and number, with server 0 first replaced by the main
 * server.
 */
#include "social/block_list_manager.h"

#include "engine/log.h"
#include "engine/preferences.h"
#include "foundation/preference_keys.h"
#include "foundation/time.h"

#include <algorithm>

namespace {

std::string GetKey() {
	return Util::GetServerKey("BlockList");
}

// With main server 3, {0, 42} becomes {3, 42}, so both forms find the same entry.
PlayerKey WithServer(PlayerKey player) {
	return {player.server == 0 ? Util::GetMainServerNo() : player.server, player.no};
}

} // namespace

void BlockListManager::Init() {
	blockList = {};
	Log::Guard(
	    [this] {
		    // Text that can't be read gives the list emptied above, so no entries from an earlier
		    // call remain.
		    blockList = Util::Deserialize<SafeList<BlockListInfo>>(Preferences::GetText(GetKey())).value_or(blockList);
	    },
	    [] { return "the list of blocked players"; });
}

void BlockListManager::SaveBlockList() {
	Preferences::SetText(GetKey(), Util::Serialize(blockList));
	changed();
}

void BlockListManager::AddBlockList(PlayerKey player, const std::string& nickname, int32_t portrait) {
	// A player blocked already keeps his first entry, with its old name and date.
	if (IsInBlockList(player))
		return;
	player = WithServer(player);
	blockList.push_back({player.server, player.no, portrait, nickname, Util::Now()});
	SaveBlockList();
}

void BlockListManager::RemoveBlockList(PlayerKey player) {
	// Without a match nothing is stored and no signal is sent.
	if (std::erase_if(blockList, [&](const BlockListInfo& one) { return one.Key() == WithServer(player); }) > 0)
		SaveBlockList();
}

bool BlockListManager::IsInBlockList(PlayerKey player) const {
	return std::ranges::find(blockList, WithServer(player), &BlockListInfo::Key) != blockList.end();
}
