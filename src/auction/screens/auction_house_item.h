#pragma once

#include "auction/traded_item.h"
#include "items/screens/item_summary.h"
#include "ui/cell_list.h"

#include <functional>
#include <optional>
#include <vector>

// An item with its price, on the ground of its grade: for sale, sold, or the one that others are compared with.
class AuctionHouseItem : public Component {
public:
	// A deal is a sale among those of one player: its name is that of the other side.
	enum class Kind { Offer, Sale, Deal, Own, Claim };
	void Init(const TradedItem& shown, Kind kind);
	void Init(const ItemInfo& shown);
	// The item that the others are compared with.
	void SetActiveBorder(bool active) { border->SetActive(active); }
	void HideItem();
	void Forget();

	// Nothing for the item alone.
	const TradedItem* GetTrade() const { return trade ? &*trade : nullptr; }

	// An offer that is over goes by itself.
	void Step() override;

	// The line itself, or the button on it.
	void OnClick_Buy();
	void OnClick_Seller();
	Signal<const TradedItem&> clicked;
	Signal<> gone; // an offer that is over, or that flew out

private:
	void ShowItem(const ItemInfo& item);
	void UpdateTime();
	Task<> FlyOut();
	void Vanish();

	Ref<Sprite> ground;
	Ref<Node> border;
	Ref<ItemSummary> summary;
	Ref<Node> priceContainer;
	Ref<Sprite> currency;
	Ref<Label> price;
	Ref<Node> sellerButton;
	Ref<Label> seller;
	Ref<Label> time;
	Ref<Node> ownButton; // that takes the item or its price back
	Ref<Label> ownLabel;
	BIND(AuctionHouseItem, ground, border, summary, priceContainer, currency, price, sellerButton, seller, time,
	     ownButton, ownLabel)
	HANDLERS(AuctionHouseItem, OnClick_Buy, OnClick_Seller)

	std::optional<TradedItem> trade;
	Kind kind = Kind::Offer;
	Task<> leaving;
};

// The rows of a list. Those that have just come jump in one after the other.
class AuctionRows {
public:
	void Show(Node& grid, const std::vector<TradedItem>& list, AuctionHouseItem::Kind kind, Object* owner,
	          const std::function<void(const TradedItem&)>& tapped);
	// An offer that is gone flies out.
	void Remove(int64_t no);
	Signal<> emptied; // the last one has gone

private:
	void TellEmptied();

	CellList<AuctionHouseItem> rows{"AuctionHouseItem"};
};
