#pragma once

#include "ui/doors/door.h"

// A page, and the kind of tips.
DOOR(TipDetailInfo, void(int32_t index, int32_t tipType))
