/*
 * Turns report reasons, periods in days and trade counts into localized text. The functions keep
 * no state and don't call one another.
 */
#include "auction/auction_texts.h"

#include "auction/auction_records.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"

std::string Util::GetAuctionReportReason(eReportAuctionReasonType reason) {
	using enum eReportAuctionReasonType;
	switch (reason) {
	case TransferAssetBetweenAccount:
		return Locale::Text("본 계정과 부 계정 간의 재화 넘기기");
	case TransferAssetBetweenGuildMember:
		return Locale::Text("길드원들 간의 재화 넘기기");
	case UsingKnownBug:
		return Locale::Text("경매장 버그 악용");
	case Etc:
		return Locale::Text("기타 게임 경제에 악 영향을 미칠만한 부정 행위");
	case JustTest:
		return Locale::Text("신고 기능 테스트");
	default:
		return {};
	}
}

std::string Util::GetDurationDayToText(int32_t days) {
	// A period of one day reads as "today", not as a count.
	if (days == 1)
		return Locale::Text("오늘");
	if (days == 7)
		return Format(Locale::Text("{0} 주"), 1);
	// Just these two become months: 90 / 30 gives 3, while 60 falls through and stays 60 days.
	if (days == 30 || days == 90)
		return Format(Locale::Text("{0} 달"), days / 30);
	return Format(Locale::Text("{0} 일"), days);
}

std::string Util::GetTimesText(int32_t count) {
	return Format(Locale::Text("{0} 회"), ExtensionMethods::ToNumberFormat(int64_t(count)));
}
