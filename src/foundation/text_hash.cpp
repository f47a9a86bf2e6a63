#include "foundation/text_hash.h"

int32_t TextHash(std::string_view utf8) {
	uint32_t hashes[2] = {5381, 5381};
	int turn = 0;
	const auto add = [&](uint32_t unit) {
		hashes[turn] = (hashes[turn] * 33) ^ unit;
		turn ^= 1;
	};
	for (size_t at = 0; at < utf8.size() && utf8[at];) {
		uint32_t sign = uint8_t(utf8[at++]);
		if (sign >= 0x80) {
			const int following = sign >= 0xF0 ? 3 : sign >= 0xE0 ? 2 : 1;
			sign &= 0x3F >> following;
			for (int i = 0; i < following && at < utf8.size() && (utf8[at] & 0xC0) == 0x80; i++)
				sign = sign << 6 | (utf8[at++] & 0x3F);
		}
		if (sign < 0x10000) {
			add(sign);
		} else {
			add(0xD7C0 + (sign >> 10));
			add(0xDC00 + (sign & 0x3FF));
		}
	}
	return int32_t(hashes[0] + hashes[1] * 1566083941u);
}
