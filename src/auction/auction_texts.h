#pragma once

#include <cstdint>
#include <string>

enum class eReportAuctionReasonType : int32_t;

namespace Util {

// Empty for a reason that this client does not know.
std::string GetAuctionReportReason(eReportAuctionReasonType reason);
// How far back a list of trades goes: "3 일", "1 주".
std::string GetDurationDayToText(int32_t days);

// "1,234 회"
std::string GetTimesText(int32_t count);

} // namespace Util
