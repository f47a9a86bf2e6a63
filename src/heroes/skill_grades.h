#pragma once

#include <cstdint>

// The promotion grade at which each skill of a hero opens, in their order.
constexpr int32_t gradesOfSkills[] = {1, 1, 3, 5, 8};
