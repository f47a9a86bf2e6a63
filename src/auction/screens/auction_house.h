#pragma once

#include "auction/screens/auction_house_item.h"
#include "auction/screens/auction_sort_bar.h"
#include "ui/message_box_manager.h"
#include "ui/paged_window.h"

// The market: what all players sell, page by page.
class AuctionHouse : public PagedWindow, public iMessageBox {
public:
	void Made() override;
	void Show();
	void OnResult(eMessageBoxType type, eMessageBoxResult result, Node* window) override;

	void OnClick_MyAuction();
	void OnClick_Review();
	void OnClick_Report();
	void OnClick_Filter();

private:
	void Load();
	size_t ShowOffers(const AuctionDataClass& reply);
	void Choose(const TradedItem& offer);

	Ref<AuctionSortBar> sortBar;
	BIND(AuctionHouse, sortBar)
	HANDLERS(AuctionHouse, OnClick_MyAuction, OnClick_Review, OnClick_Report, OnClick_Filter)

	AuctionRows rows;
	int64_t chosen = 0; // the offer that the player looks at
};
