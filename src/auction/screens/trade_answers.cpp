/*
 * Turns the results of trade requests into what the player reads. TellTradeOutcome handles what is
 * known right after the press, before any answer, and TellTradeAnswer handles what the server
 * replied, with GetRefusal supplying the text for a no. OfferGone gives access to a signal kept
 * with the current game, through which windows can learn that an offer is gone.
 */
#include "auction/screens/trade_answers.h"

#include "auction/auction_records.h"
#include "data/my_player.h"
#include "data/outcome.h"
#include "engine/game.h"
#include "foundation/day.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/numbers.h"
#include "foundation/time.h"
#include "ui/outcomes.h"
#include "ui/toast.h"

bool Util::TellTradeOutcome(const Outcome& outcome, iMessageBox* caller) {
	if (TellOutcome(outcome, caller))
		return true;
	// Checked after the outcome has been told, so a player without a nickname gets the reason and
	// then the window to choose one.
	if (!MyPlayer().userSaveData.settingNickname)
		MessageBoxManager::Instance().Show(caller, eMessageBoxType::SettingUserInfo);
	return false;
}

static std::string GetRefusal(const RequestAuctionResultClass& answer) {
	using enum eResultAuctionStateType;
	switch (answer.resultAuctionState) {
	case Canceled:
		return Locale::Text("이미 취소된 경매 물품 입니다.");
	case Sold:
		return Locale::Text("이미 판매된 경매 물품 입니다.");
	case Expired:
		return Locale::Text("경매 기간이 만료된 물품 입니다.");
	case ProhibitionNewAccount: // the answer has days and hours instead of a price
		// Here assetType is read as a number of days and assetAmount as hours. The hours are held
		// between 1 and 9999, so a remainder of 0 still reads as 1.
		return Format(
		    "{0}\r\n({1})",
		    Format(Locale::Text("신규 계정은 최대 {0}일 동안은 구매할 수 없습니다."), int32_t(answer.assetType)),
		    Format(Locale::Text("구매 가능까지 남은 시간: {0}시"), Util::Clamp(answer.assetAmount, 1, 9999)));
	case LimitPurchasedCount:
		return Format(
		    "{0}\r\n({1}: {2})", Locale::Text("일간 구매 가능 횟수를 초과해 오늘은 더 이상 구매할 수 없습니다."),
		    Locale::Text("구매 가능까지 남은 시간"), Util::GetRemainTimeInfoShortText2(Util::GetSecToMidnight(), true));
	default:
		// States without a text of their own give an empty string, which TellTradeAnswer takes as
		// nothing to show.
		return {};
	}
}

Signal<int64_t>& Util::OfferGone() {
	struct Offers {
		Signal<int64_t> gone;
	};
	return Game::Current().Slot<Offers>().gone;
}

bool Util::TellTradeAnswer(const RequestAuctionResultClass* answer, std::string_view done) {
	// No answer and the state Error both return false, but with different messages: the first asks
	// for a connection, the second reports an error.
	if (!answer || answer->resultAuctionState == eResultAuctionStateType::Error) {
		Toast::Instance().Show(eToastType::CenterMessage,
		                       answer ? eToastMessage::OccurError : eToastMessage::NeedToConnect);
		return false;
	}
	const bool isDone = answer->resultAuctionState == eResultAuctionStateType::Ok;
	if (const std::string text = isDone ? Locale::Text(done) : GetRefusal(*answer); !text.empty())
		Toast::Instance().Show(eToastType::CenterMessage, text);
	// Refusals return true as well: for Sold the player reads that the item is sold, and the
	// caller gets the same result as after a success.
	return true;
}
