#pragma once

#include "foundation/record.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

// The packed state of an item: its id, its own numbers, and those of the gem in its socket. `ItemInfo` fills and reads
// it.
struct I1 {
	int32_t h = 0;
	std::vector<int32_t> a = std::vector<int32_t>(11);
	std::array<int32_t, 8> b{};
	FIELDS(I1, AsBi(h), AsBi(a), AsBi(b))
};

// One item, as saves and the server hold it.
struct ItemInfoClass {
	I1 i1;
	FIELDS(ItemInfoClass, i1)
};

// The player's items that nobody bought at the auction; each text is an `ItemInfoClass`.
struct MyAuctionReturnItemClass {
	std::vector<std::string> items;
	FIELDS(MyAuctionReturnItemClass, items)
};
