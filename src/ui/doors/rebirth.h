#pragma once

#include "ui/doors/door.h"

enum class eStageMode : int32_t;

// What a region brings.
DOOR(RebirthStageModeInfo, void(eStageMode))
// The points that a rebirth has brought.
DOOR(RebirthResultWindow, void(int64_t points))
