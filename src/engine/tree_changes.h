#pragma once

#include <cstdint>

// How often a node or component has come, gone, moved among its siblings, been shown or been hidden. While this stays,
// the same components step in the same order.
int64_t& TreeChanges();
