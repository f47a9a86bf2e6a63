/*
 * Lists what similar items were sold for, below the item they are compared with. Both Show
 * overloads set the item, soldNo and the reference row, then call Begin, which resets the average
 * and the sorting before the first Load. Load chooses the request by soldNo, Ask sends it, and the
 * replies end in ShowSales. A new sorting enters again at Load and so keeps the average.
 */
#include "auction/auction_market.h"
#include "auction/screens/auction_house_item.h"
#include "auction/screens/auction_sort_bar.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "items/auction_stats.h"
#include "items/screens/item_samples.h"
#include "ui/doors/auction.h"
#include "ui/message_box_manager.h"
#include "ui/paged_window.h"
#include "ui/toast.h"
#include "ui/window_entry.h"

#include <optional>

// What items like one brought, with their average, so that the player can judge a price.
class RecentlyAuctionHouse : public PagedWindow {
public:
	void Made() override;
	void Show(const ItemInfo& like);
	void Show(const TradedItem& like, bool isSold);

	void OnClick_AverageInfo();

private:
	void Begin();
	void Load();
	template<class Request>
	void Ask(Request request);
	void ShowSales(std::vector<TradedItem> sales);

	Ref<AuctionSortBar> sortBar;
	Ref<AuctionHouseItem> reference;
	Ref<Label> average;
	BIND(RecentlyAuctionHouse, sortBar, reference, average)
	HANDLERS(RecentlyAuctionHouse, OnClick_AverageInfo)

	std::optional<ItemInfo> item;
	int64_t soldNo = 0; // of the reference, when it was sold
	bool hasAverage = false;
	AuctionRows rows;
};

static const auto entry = WindowOf<RecentlyAuctionHouse>(Open::RecentlyAuctionHouse).Sample([] {
	Open::RecentlyAuctionHouse(nullptr, ItemSamples::Gem());
});

void RecentlyAuctionHouse::Made() {
	emptyText = Locale::Text("유사 아이템의 경매 결과가 없습니다.");
	sortBar->changed.Connect(this, &RecentlyAuctionHouse::Load);
}

void RecentlyAuctionHouse::Show(const ItemInfo& like) {
	item = like;
	soldNo = 0;
	reference->Init(like);
	Begin();
}

void RecentlyAuctionHouse::Show(const TradedItem& like, bool isSold) {
	item = like.item;
	// Zero means that the reference is no sale; another number makes Load ask for completed sales
	// and ShowSales leave that one out.
	soldNo = isSold ? like.no : 0;
	reference->Init(like, isSold ? AuctionHouseItem::Kind::Sale : AuctionHouseItem::Kind::Offer);
	Begin();
}

void RecentlyAuctionHouse::Begin() {
	reference->SetActiveBorder(true);
	average->SetText("-");
	hasAverage = false;
	sortBar->Init({{eAuctionOrderType::TimeLeft, "경매 시간"},
	               {eAuctionOrderType::Seller, "판매자"},
	               {eAuctionOrderType::Price, "가격"}});
	// Init of the sort bar does not emit changed, so the first page has to be asked for here.
	Load();
}

template<class Request>
void RecentlyAuctionHouse::Ask(Request request) {
	request.itemType = int32_t(Util::GetItemTypeCodeForSearchAuction(*item));
	request.hashCode = Util::GetAutionItemStatsHashCode(*item);
	sortBar->Sort(request);
	ShowPages(request, [this](const typename Request::Reply& reply) {
		const auto show = [this](const auto& sales) {
			ShowSales(TradedItem::ReadAll(sales));
			return CountRows(sales);
		};
		// The two replies name their list differently, and the right member is chosen at compile
		// time.
		if constexpr (requires { reply.auctionDataList; })
			return show(reply.auctionDataList);
		else
			return show(reply.dataList);
	});
}

void RecentlyAuctionHouse::Load() {
	if (soldNo != 0)
		Ask(RequestAuctionReviewSalesCompletedDataClass());
	else
		Ask(RequestRecentlyAuctionData());
}

void RecentlyAuctionHouse::ShowSales(std::vector<TradedItem> sales) {
	// The sale being judged must not count in the average it is measured against.
	std::erase_if(sales, [this](const TradedItem& sale) { return sale.no == soldNo; });
	// Taken once after Begin, from a first page in the default order; a later sorting by price
	// would otherwise average just the cheapest or dearest sales. An empty first page uses up this
	// chance too and leaves the dash.
	if (page == 0 && !std::exchange(hasAverage, true) && !sales.empty())
		average->SetText(ExtensionMethods::ToNumberFormat(AuctionMarket::GetAveragePrice(sales)));
	rows.Show(*grid, sales, AuctionHouseItem::Kind::Sale, this,
	          [](const TradedItem& sale) { Open::ReportAuctionItem(nullptr, sale.no); });
}

void RecentlyAuctionHouse::OnClick_AverageInfo() {
	Toast::Instance().Show(
	    eToastType::CenterMessage,
	    Format(Locale::Text("최근 경매가 완료된 목록 중 최대 {0}회의 경매 판매액에 대한 평균 금액 입니다."),
	           AuctionMarket::comparedSales));
}
