#pragma once

#include "data/unit_kinds.h"

#include <string>

// What a unit's attack sounds like: some have a sound of their own, all others that of their job. Empty: none.
std::string GetAttackSound(eUnitID unit, eUnitJob job);
