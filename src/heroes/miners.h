#pragma once

#include "foundation/enum.h"

#include <cstdint>

// Four kinds of miners, each in three tiers.
ENUM(eMinerID, Miner1C, Miner1B, Miner1A, Miner2C = 30, Miner2B, Miner2A, Miner3C = 60, Miner3B, Miner3A, Miner4C = 90,
     Miner4B, Miner4A, Max)

// What cards know of a miner.
struct MinerState {
	eMinerID id{};
	int32_t grade = 1;     // the promotions, 1 to 35
	int32_t purchased = 0; // 0 or 1
};

// The miners of a player. The part that keeps them implements this; without one there are no cards of miners.
class Miners {
public:
	virtual MinerState& GetMinerState(eMinerID id) = 0;

protected:
	~Miners() = default;
};
