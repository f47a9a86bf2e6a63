#pragma once

#include "ui/ui_manager.h"

// The designed heights of the frames that follow the screen. The game reads them from assets/text/FrameInfo.txt.
namespace FrameTable {

// Goes through all that the game can show, on a screen of 720 x 1280, and measures each frame that is asked for.
std::vector<FrameInfoClass> Measure();
void Write();

} // namespace FrameTable
