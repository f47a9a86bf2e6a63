/*
 * Runs the titles over a list as a switch for its order. A tap reaches Choose, which works out the
 * new state, repaints the titles and emits changed; the owner then copies the state into its next
 * request with Sort.
 */
#include "auction/screens/auction_sort_bar.h"

#include "foundation/locale.h"

void AuctionSortColumn::Init(std::string_view title) {
	sortLabel->SetText(Locale::Text(title));
}

void AuctionSortColumn::ShowOrder(bool isSorted, eSortOrder order) {
	frame->SetName(isSorted ? "tab_on" : "tab_off");
	sortLabel->SetStyle(isSorted ? "tabOn" : "tabOff");
	arrow->SetActive(isSorted);
	arrow->SetName(order == eSortOrder::Asc ? "arrow_up" : "arrow_down");
}

void AuctionSortBar::Init(std::vector<Column> titles) {
	known = std::move(titles);
	for (size_t i = 0; i < columns.size(); i++) {
		columns[i]->SetActive(i < known.size());
		if (i >= known.size())
			continue;
		columns[i]->Init(known[i].title);
		columns[i]->clicked.DisconnectAll();
		columns[i]->clicked.Connect(this, &AuctionSortBar::Choose);
	}
	type = eAuctionOrderType::Default;
	order = eSortOrder::Desc;
	ShowOrder();
}

// Taps on an unsorted Price give Price ascending, Price descending, then Default with the order
// still Desc, just as Init leaves it.
void AuctionSortBar::Choose(AuctionSortColumn& column) {
	const size_t place = size_t(std::ranges::find(columns, &column, &Ref<AuctionSortColumn>::Get) - columns.begin());
	const bool isSame = known.at(place).type == type;
	if (isSame && order == eSortOrder::Desc)
		type = eAuctionOrderType::Default;
	else {
		order = isSame ? eSortOrder::Desc : eSortOrder::Asc;
		type = known[place].type;
	}
	ShowOrder();
	changed();
}

void AuctionSortBar::ShowOrder() {
	// Bounded by the titles, so there may be no more of them than columns in the layout.
	for (size_t i = 0; i < known.size(); i++)
		columns[i]->ShowOrder(known[i].type == type, order);
}
