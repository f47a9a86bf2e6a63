#pragma once

#include <map>
#include <string>

// The designed heights of the frames that follow the screen. The game reads them from assets/frames, where each
// window or menu has a file.
namespace FrameTable {

// Goes through all that the game can show, on a screen of 720 x 1280, and measures each frame that is asked for.
// The packed tables come by the name of their window or menu.
std::map<std::string, std::string> Measure();
void Write();

} // namespace FrameTable
