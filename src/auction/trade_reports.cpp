/*
 * Sends reports and votes on auction trades to the server. Both go through Ask, which checks that
 * the player may trade, then that a request can go out. The returned outcome tells only whether it
 * was sent; the server's verdict comes later through the callback.
 */
#include "auction/trade_reports.h"

#include "auction/auction_market.h"
#include "data/user_data.h"
#include "items/inventory_manager.h"

template<class Request>
static Outcome Ask(UserData& player, const Request& request, std::function<void(const typename Request::Reply*)> then) {
	if (const Outcome can = AuctionMarket::CanTrade(player); !can)
		return can;
	// Send is not tried without a network. The request belongs to the player's InventoryManager
	// and not to the window that asked.
	if (!player.HasNetwork() || !Requests::Send<Request>(&player.Get<InventoryManager>(), request, std::move(then)))
		return eOutcome::NoNetwork;
	return eOutcome::Done;
}

Outcome TradeReports::Report(UserData& player, const ReportAuctionItemInfoClass& report, Reported then) {
	return Ask(player, report, std::move(then));
}

Outcome TradeReports::Vote(UserData& player, const ReportAuctionItemDetailInfoClass& report, bool agreed, Voted then) {
	// Refused here before anything is sent, so a report that takes no votes costs no request.
	if (!report.canVote)
		return eOutcome::NotOffered;
	return Ask(player, RequestAuctionReportItemAgreeClass{report.reportNo, report.auctionNo, agreed}, std::move(then));
}
