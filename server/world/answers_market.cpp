/*
 * Answers the auction requests. Each handler makes a Market for its request, passes on what was
 * sent, and packs the result into the reply class. The rules of trade lie in Market; what is
 * decided here is which of its methods to call. The two handlers that list offers share Page.
 */
#include "server/handlers.h"
#include "server/world/market.h"

using enum eServerAPIType;

namespace {

// Takes the list by value so that it can be moved into the reply. The page size goes along with
// it.
std::string Page(SafeList<AuctionInfoClass> offers) {
	AuctionDataClass reply;
	reply.auctionDataList = std::move(offers);
	reply.paging = Market::rowsOfPage;
	reply.enabled = true;
	return Util::Serialize(reply);
}

} // namespace

const Handler getAuctionDataList(GetAuctionDataList, [](Request& request) {
	const auto wanted = request.Data<RequestAuctionDataClass>();
	const Market market(request);
	// Own offers are chosen by page alone, while the general list gets the whole request.
	return Page(wanted.requestMyAuctionData ? market.OwnOffers(wanted.page) : market.Offers(wanted));
});

const Handler getRecentlyAuctionDataList(GetRecentlyAuctionDataList, [](Request& request) {
	return Page(Market(request).SimilarSales(request.Data<RequestAuctionDataClass>()));
});

const Handler addAuctionData(AddAuctionData, Handler::Changes, [](Request& request) {
	return Util::Serialize(AddAuctionResultClass{Market(request).Add(request.Data<RequestAddAuctionDataClass>())});
});

const Handler deleteAuctionData(DeleteAuctionData, Handler::Changes, [](Request& request) {
	Market(request).Withdraw(request.Data<RequestAddAuctionDataClass>());
	return "";
});

const Handler requestAuction(RequestAuction, Handler::Changes, [](Request& request) {
	const auto wanted = request.Data<RequestAuctionClass>();
	Market market(request);
	// Purchase and cancel both need only the auction number. Any other state falls through to the
	// refusal at the end.
	if (wanted.requestAuctionState == eRequestAuctionStateType::Purchase)
		return Util::Serialize(market.Buy(wanted.auctionNo));
	if (wanted.requestAuctionState == eRequestAuctionStateType::Cancel)
		return Util::Serialize(market.Cancel(wanted.auctionNo));
	throw Refusal{Refusal::unreadable};
});

const Handler requestReturnMyAuctionItem(RequestReturnMyAuctionItem, Handler::Changes, [](Request& request) {
	return Util::Serialize(MyAuctionReturnItemClass{Market(request).TakeExpired()});
});

const Handler requestClaimMySoldAuctionProfit(RequestClaimMySoldAuctionProfit, Handler::Changes, [](Request& request) {
	return Util::Serialize(AssetDataInfoClass{Market(request).TakeProceeds()});
});
