#pragma once

#include <cstdint>
#include <string_view>

// The game's one hash of a text: the key of the text tables, and what change hashes take for a text. It runs over
// UTF-16 units, as the keys were made, and ends early at a zero.
int32_t TextHash(std::string_view utf8);
