#pragma once

#include "engine/signal.h"

#include <cstdint>
#include <string_view>

class iMessageBox;
struct Outcome;
struct RequestAuctionResultClass;

namespace Util {

// Whether the press can go on. Otherwise the player reads why not, and who has no name yet chooses one.
bool TellTradeOutcome(const Outcome& outcome, iMessageBox* caller);

// Tells what came of buying or cancelling, and whether the offer is gone with that. `done` is what a yes means.
bool TellTradeAnswer(const RequestAuctionResultClass* answer, std::string_view done);

// An offer, by its number, is gone although the player no longer looks at it.
Signal<int64_t>& OfferGone();

} // namespace Util
