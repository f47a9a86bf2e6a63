#pragma once

#include "ui/door.h"

enum class eStageMode : int32_t;

// What a region brings.
DOOR(RebirthStageModeInfo, void(eStageMode))
