#pragma once

#include <string_view>

class iMessageBox;
struct Outcome;
struct RequestAuctionResultClass;

namespace Util {

// Whether the press can go on. Otherwise the player reads why not, and who has no name yet chooses one.
bool TellTradeOutcome(const Outcome& outcome, iMessageBox* caller);

// Tells what came of buying or cancelling, and whether the offer is gone with that. `done` is what a yes means.
bool TellTradeAnswer(const RequestAuctionResultClass* answer, std::string_view done);

} // namespace Util
