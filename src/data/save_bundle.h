#pragma once

#include "foundation/record.h"

#include <array>
#include <string>

// What goes to the server at each save and comes back at the start: the texts of all parts, by the numbers that they
// have for ever. An empty text means that nothing changed.
struct SaveDataClass {
	std::array<std::string, 19> parts;
	FIELDS(SaveDataClass, parts[0], parts[1], parts[2], parts[3], parts[4], parts[5], parts[6], parts[7], parts[8],
	       parts[9], parts[10], parts[11], parts[12], parts[13], parts[14], parts[15], parts[16], parts[17], parts[18])
};
