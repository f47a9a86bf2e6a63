#include "foundation/text_hash.h"

#include "foundation/utf8.h"

int32_t TextHash(std::string_view utf8) {
	uint32_t hashes[2] = {5381, 5381};
	int turn = 0;
	const auto add = [&](uint32_t unit) {
		hashes[turn] = (hashes[turn] * 33) ^ unit;
		turn ^= 1;
	};
	while (!utf8.empty() && utf8.front()) {
		const uint32_t character = TakeCharacter(utf8);
		if (character < 0x10000) {
			add(character);
		} else {
			add(0xD7C0 + (character >> 10));
			add(0xDC00 + (character & 0x3FF));
		}
	}
	return int32_t(hashes[0] + hashes[1] * 1566083941u);
}
