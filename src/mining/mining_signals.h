#pragma once

#include "data/place_names.h"
#include "engine/signal.h"

#include <cstdint>

struct MineItemInfo;

// What happens in the mines and in the village's buildings, for all that show it or act on it.
struct MiningSignals {
	static MiningSignals& Current();

	Signal<eMineType> minerPlaced;
	Signal<eMineType> minerStruck; // a blow at the rock
	Signal<eMineType, const MineItemInfo&> loadDelivered;
	Signal<eMineType> pieceTaken; // gold or silver from the floor, and the player has it
	Signal<> bagChanged;
	Signal<const MineItemInfo&, int32_t> batchRefined; // the ingots, and the number of the machine
	Signal<> refineryChanged;                          // machines or queue
	Signal<> refineryDone;                             // the last batch, and nothing waits
	Signal<> levelChanged;                             // of the refinery or the smithy
	Signal<> itemForged;                               // one, or a set
	Signal<> forgedDecided;                            // worn or sold
	Signal<> autoForgeChanged;                         // whether the smithy works by itself
};
