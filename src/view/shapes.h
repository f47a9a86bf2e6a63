#pragma once

#include "view/image.h"

#include <string_view>

// Pictures that no package has: gems, ingots, tickets, and the soft shapes of particles. Each is drawn in one colour.
namespace Shapes {

// Nothing for a name that is no shape.
Image Draw(std::string_view name, int size, Color color);

} // namespace Shapes
