#pragma once

#include "foundation/enum.h"

#include <cstdint>

ENUM(eItemQuality, C, B, A, S, Max)
