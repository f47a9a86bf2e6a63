#pragma once

#include "auction/traded_item.h"
#include "items/screens/item_light.h"
#include "items/screens/item_summary.h"

#include <optional>

// A sale that is looked at closely: its item in the light of its grade, the price, and who has sold and bought it.
class TradeView : public Component {
public:
	// Until the trade has come.
	void Clear();
	void Show(const TradedItem& shown);

	void OnClick_Seller() { Tap(&TradedItem::trader); }
	void OnClick_Buyer() { Tap(&TradedItem::buyer); }
	void OnClick_Similar();

	Signal<const PlayerKey&> traderTapped;

private:
	void Tap(PlayerKey TradedItem::*side);
	void ShowNames(const std::string& sellerName, const std::string& buyerName);

	Ref<Node> item;
	Ref<ItemLight> light;
	Ref<ItemSummary> summary;
	Ref<Sprite> priceIcon;
	Ref<Label> price;
	Ref<Label> priceAbb;
	Ref<Label> seller;
	Ref<Label> buyer;
	BIND(TradeView, item, light, summary, priceIcon, price, priceAbb, seller, buyer)
	HANDLERS(TradeView, OnClick_Seller, OnClick_Buyer, OnClick_Similar)

	std::optional<TradedItem> trade;
};
