#pragma once

#include "foundation/game_state.h"

#include <cstdint>

namespace Util {

// Every twentieth stage ends with a dragon; the other modes have none.
bool IsDragonBossStage(int32_t stage);

// By how much more a rebirth brings in the harder regions.
float GetRebirthPointFactor(eStageMode region);

} // namespace Util
