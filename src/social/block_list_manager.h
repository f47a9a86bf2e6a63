#pragma once

#include "data/player_key.h"
#include "engine/signal.h"
#include "foundation/record.h"
#include "foundation/singleton.h"

#include <string>

// A blocked player, as he was at the time.
struct BlockListInfo {
	int32_t server = 0;
	int32_t userNo = 0;
	int32_t portrait = 0;
	std::string nickname;
	std::string date;
	FIELDS(BlockListInfo, KeysByName(), server, userNo, portrait, nickname, date)

	PlayerKey Key() const { return {server, userNo}; }
};

// Whom the player does not want to hear in the chat. Only this device knows.
class BlockListManager : public Singleton<BlockListManager> {
public:
	// Once it is known which server is played on.
	void Init();

	void AddBlockList(PlayerKey player, const std::string& nickname, int32_t portrait);
	void RemoveBlockList(PlayerKey player);
	bool IsInBlockList(PlayerKey player) const;
	// In the order in which they were blocked.
	const SafeList<BlockListInfo>& GetBlockList() const { return blockList; }

	Signal<> changed;

private:
	void SaveBlockList();

	SafeList<BlockListInfo> blockList;
};
