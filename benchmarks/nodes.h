#pragma once

#include "engine/node.h"

// All objects of a scene from this one down.
inline size_t CountNodes(const Node& node) {
	size_t count = 1;
	for (const auto& child : node.Children())
		count += CountNodes(*child);
	return count;
}
