#pragma once

#include "engine/component.h"

#include <cstdint>

// How often a component that steps in this phase has come, gone, moved among its siblings, been shown or hidden, or
// begun or ended its rest. While this stays, the same ones step in the same order.
int64_t& TreeChanges(Phase phase);
