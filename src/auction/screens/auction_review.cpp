/*
 * Lists finished sales, sellers or buyers, one tab for each, and leads from a row to the trade or
 * the trader behind it. Load picks the request for the tab, Ask fills in what all three requests
 * share, and the type of the reply selects the ShowRows overload that reads it. Sales and traders
 * have separate cell lists in the same grid, so each overload clears the other list before it
 * fills its own.
 */
#include "auction/auction_texts.h"
#include "auction/screens/review_window.h"
#include "auction/screens/trader_badges.h"
#include "auction/traded_item.h"
#include "data/qualities.h"
#include "engine/game.h"
#include "foundation/amount_text.h"
#include "foundation/format.h"
#include "foundation/locale.h"
#include "foundation/names.h"
#include "foundation/time.h"
#include "items/screens/item_summary.h"
#include "ui/cell_list.h"
#include "ui/doors/auction.h"
#include "ui/doors/dialogs.h"
#include "ui/icons.h"
#include "ui/motifs.h"
#include "ui/one_by_one.h"
#include "ui/window_entry.h"

using enum eAuctionOrderType;

// A sale with both its sides. The whole line can be tapped.
class AuctionReviewSoldItem : public Component {
public:
	// The trade is kept for the click handlers, which read it without a test, so Init has to come
	// before the first tap.
	void Init(const TradedItem& shown) {
		trade = shown;
		ground->SetName(Util::GetQualityPicture("row", shown.item.itemQuality));
		summary->Show(ItemInfo(shown.item));
		Util::SetAssetIcon(shown.assetType, *currency);
		price->SetText(ExtensionMethods::ToNumberFormat(shown.price));
		seller->SetText(shown.nickname);
		buyer->SetText(shown.buyerNickname);
		time->SetText(Util::GetRecentlyTime(shown.time));
	}

	void OnClick_Detail() { Open::ReportAuctionItem(nullptr, trade->no); }
	void OnClick_Seller() { Open::AuctionDetailReview(nullptr, trade->trader); }
	void OnClick_Buyer() { Open::AuctionDetailReview(nullptr, trade->buyer); }

private:
	Ref<Sprite> ground;
	Ref<ItemSummary> summary;
	Ref<Sprite> currency;
	Ref<Label> price;
	Ref<Label> seller;
	Ref<Label> buyer;
	Ref<Label> time;
	BIND(AuctionReviewSoldItem, ground, summary, currency, price, seller, buyer, time)
	HANDLERS(AuctionReviewSoldItem, OnClick_Detail, OnClick_Seller, OnClick_Buyer)

	std::optional<TradedItem> trade;
};

// A trader, and how often he has sold or bought.
class AuctionReviewCountContentItem : public Component {
public:
	void Init(const AuctionReviewInfoClass& shown) {
		// This key is what OnClick_Detail opens the trader's review with; the user number is
		// narrowed to 32 bits for it.
		trader = {shown.server, int32_t(shown.userNo)};
		portrait->Set("heroIcon", Util::GetPortrait(shown.portrait));
		nickname->SetText(shown.nickname);
		count->SetText(Util::GetTimesText(shown.totalCount));
		time->SetText(Util::GetRecentlyTime(shown.updateDate));
		badges->Show(shown.guildNo, shown.guildMark, shown.location);
	}

	void OnClick_Detail() { Open::AuctionDetailReview(nullptr, trader); }

private:
	Ref<Sprite> portrait;
	Ref<Label> nickname;
	Ref<Label> count;
	Ref<Label> time;
	Ref<TraderBadges> badges;
	BIND(AuctionReviewCountContentItem, portrait, nickname, count, time, badges)
	HANDLERS(AuctionReviewCountContentItem, OnClick_Detail)

	PlayerKey trader;
};

// Who sold what to whom, for everybody to see: nobody shall move riches to himself or a friend.
class AuctionReview : public ReviewWindow {
public:
	void Show() {
		Begin({"판매 완료 내역", "판매자 내역", "구매자 내역"});
		// The exchange returns the old value and sets the flag in one step: the first Show reads
		// false and opens the help, the next ones read true. The flag lives in a slot of the
		// current Game and not in the preferences.
		if (!std::exchange(Game::Current().Slot<Help>().shown, true))
			OnClick_Help();
	}

	void OnClick_Help() {
		Open::SimpleOK(this,
		               Locale::Text("경매 검토 기능은 경매장 사용 시 본 계정, 부 계정간의 재화 이동 및 길드원들간의 "
		                            "몰아주기 등의 게임 밸런스를 해치는 행위를 단속하기 유저들이 경매장의 모든 거래 "
		                            "내역을 열람할 수 있는 기능입니다."));
	}

private:
	// The values are compared with menuTabIndex, so they must follow the order of the titles in
	// Begin: 0 for sales, 1 for sellers, 2 for buyers.
	enum Tab { Sales, Sellers, Buyers };
	// It opens by itself once in each run of the game.
	struct Help {
		bool shown = false;
	};

	std::vector<AuctionSortBar::Column> GetColumns() const override {
		if (menuTabIndex == Sales)
			return {{Seller, "판매자"}, {Buyer, "구매자"}, {Price, "가격"}};
		if (menuTabIndex == Sellers)
			return {{Count, "총 판매 수"}, {RecentlyTime, "최근 판매"}};
		return {{Count, "총 구매 수"}, {RecentlyTime, "최근 구매"}};
	}

	void Load() override {
		if (menuTabIndex == Sales)
			Ask(RequestAuctionReviewSalesCompletedDataClass(), "판매 완료된 경매 물품이 없습니다.");
		else if (menuTabIndex == Sellers)
			Ask(RequestAuctionVendors(), "판매자가 없습니다.");
		else
			Ask(RequestAuctionBuyers(), "구매자가 없습니다.");
	}

	// Takes any request that has these two fields, can be sorted by the bar and names its Reply
	// type.
	template<class Request>
	void Ask(Request request, std::string_view empty) {
		emptyText = Locale::Text(empty);
		// The tab index is cast straight to the enum, so moving a tab also changes what is asked
		// for.
		request.auctionReviewDataType = eGetAuctionReviewDataType(menuTabIndex);
		request.duration = GetDuration();
		sortBar->Sort(request);
		ShowPages(request, [this](const typename Request::Reply& reply) { return ShowRows(reply); });
	}

	size_t ShowRows(const AuctionReviewSoldItemDataClass& reply) {
		traders.Clear();
		ShowRows(sales, TradedItem::ReadAll(reply.dataList));
		return CountRows(reply.dataList);
	}
	size_t ShowRows(const AuctionReviewDataClass& reply) {
		sales.Clear();
		// A copy, because the reply is const and its full list is still needed for the count
		// below.
		std::vector<AuctionReviewInfoClass> known = reply.auctionReviewDataList;
		// Traders without a readable date are dropped, since their row passes it to
		// GetRecentlyTime. Of 20 traders with one such date, 19 get a row, yet all 20 are counted.
		std::erase_if(known, [](const auto& trader) { return !Util::TryDateTimeParse(trader.updateDate); });
		ShowRows(traders, known);
		return CountRows(reply.auctionReviewDataList);
	}
	template<class Cell, class Things>
	void ShowRows(CellList<Cell>& rows, const Things& things) {
		std::vector<Ref<Node>> nodes;
		rows.Show(grid.Get(), things, [&](Cell& row, const auto& thing) {
			// These rows handle their taps themselves and have no signals to disconnect, so Init
			// alone is enough to fill one again.
			row.Init(thing);
			nodes.emplace_back(row.GetNode());
		});
		OneByOne::Play(*grid, std::move(nodes), 0.04f);
	}

	CellList<AuctionReviewSoldItem> sales{"AuctionReviewSoldItem"};
	CellList<AuctionReviewCountContentItem> traders{"AuctionReviewCountContentItem"};
	BIND(AuctionReview)
	HANDLERS(AuctionReview, OnClick_Help)
};

static void ShowSample(int tab) {
	MessageBoxManager& windows = MessageBoxManager::Instance();
	windows.Show(nullptr, eMessageBoxType::AuctionReview);
	// The first Show of a run puts the help on top. It is closed so that the current window is the
	// review, whose tabs are looked up next.
	windows.Close(eMessageBoxType::SimpleOK);
	if (tab > 0)
		windows.GetCurrentMessageBoxObject()->GetAllInChildren<TabControlItem>().at(size_t(tab))->OnClick_Tab();
}
static const auto entry = WindowOf<AuctionReview>(eMessageBoxType::AuctionReview).Sample([] { ShowSample(0); });
static const bool sellers = Motifs::Add("AuctionReviewSellers", &ShowSample, 1);
