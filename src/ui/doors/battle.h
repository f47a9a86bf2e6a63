#pragma once

#include "ui/doors/door.h"

struct DamageInfo;

// One blow, in all its parts.
DOOR(DPSDetailLog, void(const DamageInfo&))
