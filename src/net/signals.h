#pragma once

#include "engine/signal.h"
#include "foundation/system_popup.h"
#include "net/api.h"

#include <string>

// Goods that the server handed out. Whoever reads the reply says what came of it; goods that nobody takes stay due.
struct ClaimedGoods {
	eServerAPIType apiType;
	const std::string& reply;
	bool taken = false;     // the reply was read
	bool delivered = false; // ... and something was in it
};

// What the link found out, for all that show it or act on it.
struct LinkSignals {
	static LinkSignals& Current();

	Signal<> networkMissed;  // by something that the player just tried
	Signal<bool> pressWaits; // for its answer, or has it

	Signal<const SystemPopupInfo&> popupShown;
	Signal<> popupClosed;
	Signal<const SystemPopupInfo&> bannerShown;

	Signal<> auctionNews; // something was offered since the last look
	Signal<> researchFinished;
	Signal<ClaimedGoods&> goodsClaimed;
	Signal<> saveNeeded;            // of goods just received
	Signal<> saveForQuittingNeeded; // before a message that ends the game

	// After a pause the clock asks for the server's time, until it has it.
	Signal<> synchronising;
	Signal<> synchronised;
};
