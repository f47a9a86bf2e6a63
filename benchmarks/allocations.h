#pragma once

#include <cstdint>

// How often the program has asked for memory so far; a benchmark takes the difference.
int64_t Allocations();
