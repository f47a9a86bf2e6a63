#pragma once

#include "auction/auction_records.h"
#include "data/outcome.h"

#include <functional>

class UserData;

// Players watch over the market: they report trades that look wrong, and judge what others report. Both hand on the
// server's answer, or null when there was none, and only when they return `Done`.
namespace TradeReports {

using Reported = std::function<void(const ReportAuctionItemResultClass* answer)>;
Outcome Report(UserData& player, const ReportAuctionItemInfoClass& report, Reported then);

using Voted = std::function<void(const VoteReportAuctionItemResultClass* answer)>;
Outcome Vote(UserData& player, const ReportAuctionItemDetailInfoClass& report, bool agreed, Voted then);

} // namespace TradeReports
