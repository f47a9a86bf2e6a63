#pragma once

#include "foundation/record.h"

#include <array>
#include <cstdint>

// The packed state of an item: its id, its own numbers, and those of the gem in its socket. `ItemInfo` fills and reads
// it.
struct I1 {
	int32_t h = 0;
	std::array<int32_t, 11> a{};
	std::array<int32_t, 8> b{};
	FIELDS(I1, AsBi(h), AsBi(a), AsBi(b))
};

// One item, as saves and the server hold it.
struct ItemInfoClass {
	I1 i1;
	FIELDS(ItemInfoClass, i1)
};
