/*
 * Mixes the UTF-16 units of a text by turns into two hashes and joins them.
 */
#include "foundation/text_hash.h"

#include "engine/utf8.h"

int32_t TextHash(std::string_view utf8) {
	// The two hashes take turns.
	uint32_t next = 5381, other = 5381;
	bool odd = false;
	const auto add = [&](uint32_t unit) {
		const uint32_t mixed = (next * 33) ^ unit;
		next = other;
		other = mixed;
		odd = !odd;
	};
	while (!utf8.empty() && utf8.front()) {
		const uint32_t character = Utf8::Take(utf8);
		if (character < 0x10000) {
			add(character);
		} else {
			// A surrogate pair: 0x1F600 becomes 0xD83D and 0xDE00.
			add(0xD7C0 + (character >> 10));
			add(0xDC00 + (character & 0x3FF));
		}
	}
	// After an odd count the two have changed places.
	return int32_t(odd ? other + next * 1566083941u : next + other * 1566083941u);
}
