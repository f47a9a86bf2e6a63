#pragma once

#include "auction/auction_records.h"
#include "engine/binding.h"
#include "engine/controls.h"

#include <string_view>
#include <vector>

// The title of a column, by which the list can be sorted.
class AuctionSortColumn : public Component {
public:
	void Init(std::string_view title);
	void ShowOrder(bool isSorted, eSortOrder order);
	void OnClick_Sort() { clicked(*this); }
	Signal<AuctionSortColumn&> clicked;

private:
	Ref<Sprite> frame;
	Ref<Label> sortLabel;
	Ref<Sprite> arrow;
	BIND(AuctionSortColumn, frame, sortLabel, arrow)
	HANDLERS(AuctionSortColumn, OnClick_Sort)
};

// The titles over a list. A tap sorts by that column, the next one turns the order round, and a third ends it.
//
//     <Row name="sortBar" class="AuctionSortBar" gap="6"><Use layout="AuctionSortColumn" name="columns"
//     count="3"/></Row>
class AuctionSortBar : public Component {
public:
	struct Column {
		eAuctionOrderType type;
		std::string_view title; // in Korean
	};

	// Every list begins unsorted.
	void Init(std::vector<Column> titles);
	// Into the request for a page of the list.
	template<class Request>
	void Sort(Request& request) const {
		request.sortOrderType = type;
		request.sortOrder = order;
	}
	Signal<> changed;

private:
	void Choose(AuctionSortColumn& column);
	void ShowOrder();

	std::vector<Ref<AuctionSortColumn>> columns;
	BIND(AuctionSortBar, columns)

	std::vector<Column> known;
	eAuctionOrderType type{};
	eSortOrder order = eSortOrder::Desc;
};
