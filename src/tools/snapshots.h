#pragma once

#include <string>

namespace Snapshots {

// Writes each motif as NAME.png into the folder, on a window of this size, and prints which names of pictures, clips
// and sounds the art list does not know.
void Take(const std::string& folder, int width, int height);

} // namespace Snapshots
