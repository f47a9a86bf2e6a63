#pragma once

#include "foundation/game_kinds.h"

#include <cstdint>

class UserData;

namespace Util {

// A region opens when enough stages of the one before were reached, and stays open.
bool CanEnterStageMode(const UserData& player, eStageMode region);
int32_t GetRequireStageToEnter(eStageMode region);

// Every twentieth stage ends with a dragon; the other modes have none.
bool IsDragonBossStage(int32_t stage);

// The gold of a stage that was cleared before.
int64_t GetGoldAmountCleardStage(int32_t stage);

// By how much more a rebirth brings in the harder regions.
float GetRebirthPointFactor(eStageMode region);

} // namespace Util
