/*
 * Shows a player's totals and latest trades on one tab and the full lists of sales and purchases
 * on two others. Load looks at the selected tab: the summary is fetched once and kept in
 * detailData, while the lists are requested page by page with the chosen period and order.
 * ShowTrader draws the summary from detailData and also copes with its absence, so it serves
 * before, after and without a reply.
 */
#include "auction/auction_texts.h"
#include "auction/screens/auction_house_item.h"
#include "auction/screens/review_window.h"
#include "auction/screens/trader_badges.h"
#include "data/place_names.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/preference_keys.h"
#include "ui/doors/auction.h"
#include "ui/doors/social.h"
#include "ui/motifs.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

using enum eAuctionOrderType;

// One player's trades: the last ones at a glance, and all of them page by page.
class AuctionDetailReview : public ReviewWindow {
public:
	// The old details are dropped before anything is drawn, so the previous player's data never
	// appears under the new key. The titles must stand in the order of Tab, since menuTabIndex is
	// compared with it.
	void Show(const PlayerKey& shown) {
		trader = shown;
		detailData.reset();
		ShowTrader();
		Begin({"요약 정보", "판매 내역", "구매 내역"});
	}

	void OnClick_UserInfo() { Open::ShowUserInfo(this, trader.no, trader.server, eUserInfoType::Normal); }
	void OnClick_Blocked() {
		Toast::Instance().Show(eToastType::CenterMessage,
		                       Locale::Text("이 유저는 부정 사용자로 적발되어 접속 차단 중 입니다."));
	}

private:
	enum Tab { Summary, Sold, Purchased };

	// The column names the other side of the trade: sellers for purchases, buyers otherwise.
	std::vector<AuctionSortBar::Column> GetColumns() const override {
		if (menuTabIndex == Purchased)
			return {{Seller, "판매자"}, {Price, "가격"}};
		return {{Buyer, "구매자"}, {Price, "가격"}};
	}

	void Load() override {
		detailContent->SetActive(menuTabIndex == Summary);
		listContent->SetActive(menuTabIndex != Summary);
		if (menuTabIndex == Summary)
			return LoadTrader();
		emptyText = Locale::Text(menuTabIndex == Sold ? "판매 내역이 없습니다." : "구매 내역이 없습니다.");
		RequestAuctionReviewListData request;
		request.auctionReviewDataType =
		    menuTabIndex == Sold ? eGetAuctionReviewDataType::SoldAuction : eGetAuctionReviewDataType::BuyerList;
		request.server = trader.server;
		request.userNo = trader.no;
		request.duration = GetDuration();
		// Works on the request, so it has to run before ShowPages takes it.
		sortBar->Sort(request);
		ShowPages(request, [this](const AuctionReviewListDataClass& reply) {
			ShowTrades(rows, *grid, reply.dataList);
			return CountRows(reply.dataList);
		});
	}

	void LoadTrader() {
		// Coming back to the summary doesn't ask again. After a failure detailData is still empty,
		// so the next visit tries once more.
		if (detailData)
			return;
		RequestAuctionReviewDetailData request;
		request.mainServer = trader.server;
		request.userNo = trader.no;
		// Keeps the key that was asked for. If the window has moved on to another player when the
		// reply comes, the reply is dropped instead of being stored for the wrong one.
		const auto take = [this, asked = trader](const AuctionReviewDetailDataClass* reply) {
			if (asked != trader)
				return;
			if (reply)
				detailData = *reply;
			else
				Toast::Instance().Show(eToastType::CenterMessage, eToastMessage::OccurError);
			ShowTrader();
		};
		// A request that could not be sent takes the same path as a failed one: a toast and the
		// placeholders.
		if (!Requests::Send<RequestAuctionReviewDetailData>(this, request, take))
			take(nullptr);
	}

	void ShowTrader() {
		// Without details an empty record stands in, so counts are 0, the lists are empty and the
		// name is "-".
		const AuctionReviewDetailDataClass data = detailData.value_or(AuctionReviewDetailDataClass());
		portrait->Set("heroIcon", Util::GetPortrait(data.portrait));
		nickname->SetText(detailData ? GetFullName() : "-");
		soldCount->SetText(GetCount("전체 판매 수", data.totalSoldCount));
		purchasedCount->SetText(GetCount("전체 구매 수", data.totalPurchasedCount));
		badges->Show(data.guildNo, data.guildMark, data.location);
		blockedContainer->SetActive(data.blocked);
		ShowTrades(soldRows, *soldGrid, data.auctionSoldDataList);
		ShowTrades(purchasedRows, *purchasedGrid, data.auctionPurchasedDataList);
		// The notes about missing trades wait for the details; until then an empty list may just
		// mean that nothing has arrived.
		soldEmpty->SetActive(detailData && data.auctionSoldDataList.empty());
		purchasedEmpty->SetActive(detailData && data.auctionPurchasedDataList.empty());
	}

	// A count of 12345 gives "전체 판매 수: 12,345 회" before translation.
	static std::string GetCount(std::string_view title, int32_t count) {
		return Format("{0}: {1}", Locale::Text(title), Util::GetTimesText(count));
	}

	// With the server, when it is another one, and the guild.
	std::string GetFullName() const {
		// Needs detailData, which ShowTrader checks before the call. Server "Alpha" and guild
		// "Wolves" give "[Alpha-Wolves] Selene"; on the player's own server it is "[Wolves]
		// Selene", and without a guild just "Selene".
		std::string from = trader.server == Util::GetMainServerNo() ? "" : Util::GetMainServerName(trader.server);
		if (!detailData->guildName.empty())
			from += (from.empty() ? "" : "-") + detailData->guildName;
		return from.empty() ? detailData->nickName : Format("[{0}] {1}", from, detailData->nickName);
	}

	// Fills any of the three grids. Clicking a trade opens the report window for its number, with
	// no caller to hear the result.
	void ShowTrades(AuctionRows& list, Node& where, const SafeList<AuctionInfoClass>& trades) {
		list.Show(where, TradedItem::ReadAll(trades), AuctionHouseItem::Kind::Deal, this,
		          [](const TradedItem& trade) { Open::ReportAuctionItem(nullptr, trade.no); });
	}

	Ref<Sprite> portrait;
	Ref<Label> nickname;
	Ref<Label> soldCount;
	Ref<Label> purchasedCount;
	Ref<TraderBadges> badges;
	Ref<Node> blockedContainer;
	Ref<Node> detailContent;
	Ref<Node> soldGrid;
	Ref<Node> purchasedGrid;
	Ref<Node> soldEmpty;
	Ref<Node> purchasedEmpty;
	Ref<Node> listContent;
	BIND(AuctionDetailReview, portrait, nickname, soldCount, purchasedCount, badges, blockedContainer, detailContent,
	     soldGrid, purchasedGrid, soldEmpty, purchasedEmpty, listContent)
	HANDLERS(AuctionDetailReview, OnClick_UserInfo, OnClick_Blocked)

	PlayerKey trader;
	// Empty until a reply for the present trader has arrived, which tells "not loaded" from "no
	// trades".
	std::optional<AuctionReviewDetailDataClass> detailData;
	// One set of rows for each grid, so filling one leaves the others alone.
	AuctionRows rows, soldRows, purchasedRows;
};

static const auto entry = WindowOf<AuctionDetailReview>(Open::AuctionDetailReview).Sample([] {
	Open::AuctionDetailReview(nullptr, PlayerKey{7, 1'004});
});
